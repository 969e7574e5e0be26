// Sells the goods that cost real money: one purchase at a time, behind a wait mask. A purchase stays pending
// in the store until the game's server has granted it; one that is delivered outside a running purchase (it
// was paid in an earlier run) is told through PurchaseDelivered, so that its receipt still reaches the
// server.
#pragma once

#include "framework/ServiceHost.h"
#include "framework/store/PurchasingService.h"

namespace Zavel::Purchasing {

class ZVStoreController : public ControllerBase, private StoreListener {
public:
    using MaskObject = std::function<Ref<SceneObject>()>;
    using Bought = std::function<void(const Product* product)>;  // none: nothing was bought

    // With `returnComplete` the store need not wait for a confirmation.
    ZVStoreController(std::shared_ptr<PurchasingService> service, MaskObject maskObj, bool returnComplete)
        : _service(std::move(service)), m_MaskObj(std::move(maskObj)), m_ReturnComplete(returnComplete) {}

    bool Initialized() const { return _initialized; }
    void AddProduct(ProductDefinition product);
    const std::vector<ProductDefinition>& Products() const { return _products; }
    // None when the store has no such product.
    const Product* StoreProduct(const std::string& id) const {
        return _initialized ? _service->WithId(id) : nullptr;
    }

    // Fails with InitializePurchaseException.
    Task<> InitializePurchasingAsync();
    // Fails with BuyProductException. Before the store is ready, or while another purchase is under way,
    // which goes on undisturbed, nothing is bought: the task completes and the callback gets no product.
    Task<> BuyProductIdAsync(const std::string& productId, Bought callback);
    void ConfirmPendingPurchase(const std::string& productId);
    // Asks the store for earlier purchases; they come through PurchaseDelivered.
    void RestorePurchases();

    Event<Product> PurchaseDelivered;

protected:
    void Initialize() override {}

private:
    void OnInitialized() override;
    void OnInitializeFailed(Exceptions::InitializationFailureReason reason) override;
    PurchaseProcessingResult ProcessPurchase(const Product& product) override;
    void OnPurchaseFailed(const Product& product, PurchaseFailureReason reason) override;
    void ShowMask(bool show) const;
    // The store may tell of an earlier purchase while another one is under way.
    bool IsBeingBought(const Product& product) const {
        return _purchaseTask && product.definition.id == _purchaseId;
    }
    // Ends the purchase under way and gives what waits for it.
    std::pair<TaskCompletionSource<>, Bought> EndPurchase();

    std::shared_ptr<PurchasingService> _service;
    MaskObject m_MaskObj;
    bool m_ReturnComplete;
    std::vector<ProductDefinition> _products;
    std::optional<TaskCompletionSource<>> _initializeTask, _purchaseTask;
    std::string _purchaseId;
    Bought _purchaseCallback;
    bool _initialized = false;
};

}  // namespace Zavel::Purchasing
