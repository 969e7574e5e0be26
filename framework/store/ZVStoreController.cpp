/*
 * Runs one store purchase at a time and turns the store's answers into tasks and callbacks.
 * Starting the store and buying each keep a task in a member until the listener methods, which the
 * store calls, take it out and complete it. A delivery that matches the purchase under way ends
 * it; others go out through PurchaseDelivered. The store may answer inside the very call that asks
 * it, so the members are set before it is called.
 */
#include "framework/store/ZVStoreController.h"

#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

namespace Zavel::Purchasing {

using Exceptions::BuyProductException;
using Exceptions::InitializePurchaseException;

// The reason's number is the index, so the names must keep the order of the enumeration.
static const char* NameOf(PurchaseFailureReason reason) {
    static constexpr const char* names[] = {
        "PurchasingUnavailable", "ExistingPurchasePending", "ProductUnavailable",   "SignatureInvalid",
        "UserCancelled",         "PaymentDeclined",         "DuplicateTransaction", "Unknown",
        "NoProductNumber"};
    return names[int(reason)];
}

void ZVStoreController::AddProduct(ProductDefinition product) {
    // Compares whole definitions: the same id with another price counts as a new product.
    if (std::find(_products.begin(), _products.end(), product) != _products.end()) return;
    // Before the store is ready the list alone grows; Initialize gets it as a whole.
    if (_initialized) _service->AddProduct(product);
    _products.push_back(std::move(product));
}

void ZVStoreController::ShowMask(bool show) const {
    // Both the function and the object it gives may be absent; then there is just no mask.
    if (auto mask = m_MaskObj ? m_MaskObj() : Ref<SceneObject>()) mask->SetActive(show);
}

Task<> ZVStoreController::InitializePurchasingAsync() {
    if (_initialized) {
        TaskCompletionSource<> done;
        done.SetResult();
        return done.GetTask();
    }
    if (!_initializeTask) {
        // Shares its state with the member, which OnInitialized may empty during the call below.
        // Later callers get the same task while the store is still starting.
        auto task = _initializeTask.emplace();
        try {
            _service->Initialize(*this, _products);
        } catch (...) {
            // With the member empty, the next call tries again.
            _initializeTask.reset();
            task.SetException(std::current_exception());
        }
        return task.GetTask();  // the store may have answered already
    }
    return _initializeTask->GetTask();
}

void ZVStoreController::OnInitialized() {
    // Set before the task completes, so that whoever resumes can buy at once.
    _initialized = true;
    if (auto task = std::exchange(_initializeTask, std::nullopt)) task->SetResult();
}

void ZVStoreController::OnInitializeFailed(Exceptions::InitializationFailureReason reason) {
    static constexpr const char* names[] = {"PurchasingUnavailable", "NoProductsAvailable", "AppNotKnown"};
    if (auto task = std::exchange(_initializeTask, std::nullopt))
        task->Fail(InitializePurchaseException(
            Format("OnInitializeFailed InitializationFailureReason:{0}", names[int(reason)]), reason));
}

Task<> ZVStoreController::BuyProductIdAsync(const std::string& productId, Bought callback) {
    TaskCompletionSource<> task;
    // The running purchase keeps its own task and callback; this caller gets a finished task of
    // its own.
    if (!_initialized || _purchaseTask) {
        task.SetResult();
        if (callback) callback(nullptr);
        return task.GetTask();
    }
    const Product* product = _service->WithId(productId);
    if (!product || !product->availableToPurchase) {
        task.Fail(
            BuyProductException("BuyProductID: FAIL. Not purchasing product, either is not found or is "
                                "not available for purchase",
                                PurchaseFailureReason::NoProductNumber));
        return task.GetTask();
    }
    ShowMask(true);
    // ProcessPurchase recognises the purchase by this task and id, so both must be there before
    // the store is asked.
    _purchaseTask = task;
    _purchaseId = productId;
    _purchaseCallback = std::move(callback);
    try {
        _service->InitiatePurchase(productId);
    } catch (...) {
        // If the store had already ended the purchase, this yields a fresh source that nobody
        // waits for, and no callback.
        auto [waiting, bought] = EndPurchase();
        waiting.SetException(std::current_exception());
        if (bought) bought(nullptr);
    }
    return task.GetTask();
}

// Empties the members before the caller runs the callback, so that the callback can start the next
// purchase.
std::pair<TaskCompletionSource<>, ZVStoreController::Bought> ZVStoreController::EndPurchase() {
    auto task = std::exchange(_purchaseTask, std::nullopt);
    ShowMask(false);
    return {task.value_or(TaskCompletionSource<>()), std::exchange(_purchaseCallback, nullptr)};
}

PurchaseProcessingResult ZVStoreController::ProcessPurchase(const Product& product) {
    if (IsBeingBought(product)) {
        auto [task, bought] = EndPurchase();
        try {
            // The callback runs before the task completes, so whoever awaits the task finds its
            // work done.
            if (bought) bought(&product);
            task.SetResult();
        } catch (...) {
            task.SetException(std::current_exception());
            throw;
        }
    } else {
        PurchaseDelivered(product);
    }
    return m_ReturnComplete ? PurchaseProcessingResult::Complete : PurchaseProcessingResult::Pending;
}

void ZVStoreController::OnPurchaseFailed(const Product& product, PurchaseFailureReason reason) {
    if (!IsBeingBought(product)) return;
    // The callback is dropped without a call; the task alone tells of the failure.
    EndPurchase().first.Fail(
        BuyProductException(Format("OnPurchaseFailed: FAIL. Product: '{0}', PurchaseFailureReason: {1}",
                                   product.definition.storeSpecificId, NameOf(reason)),
                            reason));
}

void ZVStoreController::ConfirmPendingPurchase(const std::string& productId) {
    // Gives none before the store is ready, so an early confirmation does nothing.
    const Product* product = StoreProduct(productId);
    if (product && product->availableToPurchase) _service->ConfirmPendingPurchase(productId);
}

void ZVStoreController::RestorePurchases() {
    if (!_initialized) return ZVDebugMsg::CustomDebugLog("RestorePurchases FAIL. Not initialized.");
    _service->RestoreTransactions([](bool result) {
        ZVDebugMsg::CustomDebugLog(
            Format("RestorePurchases continuing: {0}. If no further messages, no "
                   "purchases available to restore.",
                   result));
    });
}

}  // namespace Zavel::Purchasing
