// What the game needs of a store: products with their prices, one purchase after the other, and purchases
// that stay pending until the game's server has granted them.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "framework/Exceptions.h"

namespace Zavel::Purchasing {

enum class ProductType { Consumable, NonConsumable, Subscription };
enum class PurchaseProcessingResult { Complete, Pending };
using PurchaseFailureReason = Exceptions::ZVPurchaseFailureReason;

struct ProductDefinition {
    std::string id;
    ProductType type = ProductType::Consumable;
    std::string storeSpecificId;
    std::string price;  // for a store that has none of its own
    bool operator==(const ProductDefinition&) const = default;
};

struct Product {
    ProductDefinition definition;
    bool availableToPurchase = false;
    std::string localizedPrice;  // as the store writes it for this player, with its currency
    std::string receipt;         // JSON with the field "Payload"; empty until it was bought
};

class StoreListener {
public:
    virtual void OnInitialized() = 0;
    virtual void OnInitializeFailed(Exceptions::InitializationFailureReason reason) = 0;
    virtual PurchaseProcessingResult ProcessPurchase(const Product& product) = 0;
    virtual void OnPurchaseFailed(const Product& product, PurchaseFailureReason reason) = 0;

protected:
    ~StoreListener() = default;
};

class PurchasingService {
public:
    virtual ~PurchasingService() = default;
    // Answers through the listener, which then also hears of purchases left pending by earlier runs.
    virtual void Initialize(StoreListener& listener, const std::vector<ProductDefinition>& products) = 0;
    // One more to sell, once it is initialised.
    virtual void AddProduct(const ProductDefinition& product) = 0;
    virtual const Product* WithId(const std::string& id) const = 0;
    virtual void InitiatePurchase(const std::string& id) = 0;
    virtual void ConfirmPendingPurchase(const std::string& id) = 0;
    // Delivers anew what was paid for and not confirmed; then tells whether it could.
    virtual void RestoreTransactions(std::function<void(bool)> done) = 0;
};

}  // namespace Zavel::Purchasing
