// The store of the desktop, where no real money is taken: whoever plays, or tests, says how a purchase ends.
// What was paid for and not confirmed is delivered again at the next start.
#pragma once

#include <map>

#include "engine/core/Task.h"
#include "framework/store/PurchasingService.h"

namespace Zavel::Purchasing {

class DesktopStore : public PurchasingService, public std::enable_shared_from_this<DesktopStore> {
public:
    // Delivered later, a purchase is over for whoever waits; what was paid for arrives by itself.
    enum class Outcome { Succeed, Refuse, Hang, DeliverLater };
    static constexpr int kLater = 20'000;  // milliseconds
    // Asked for each purchase; the answer may come at any time.
    using Ask = std::function<void(const Product& product, std::function<void(Outcome)> answer)>;

    explicit DesktopStore(Ask ask = {}) : _ask(std::move(ask)) {}
    void Initialize(StoreListener& listener, const std::vector<ProductDefinition>& products) override;
    void AddProduct(const ProductDefinition& product) override;
    const Product* WithId(const std::string& id) const override;
    void InitiatePurchase(const std::string& id) override;
    void ConfirmPendingPurchase(const std::string& id) override;
    void RestoreTransactions(std::function<void(bool)> done) override;

private:
    void Deliver(const std::string& id);
    void SavePending() const;

    Ask _ask;
    StoreListener* _listener = nullptr;
    std::map<std::string, Product> _products;
    std::map<std::string, std::string> _pending;  // receipts by product
};

}  // namespace Zavel::Purchasing
