/*
 * Plays the part of a store on the desktop. A purchase gets a receipt that is saved in _pending
 * before the listener sees it, and it leaves there only when it is confirmed. Whatever is still
 * pending is delivered again at the next Initialize(), so a listener must expect the same receipt
 * more than once.
 */
#include "framework/store/DesktopStore.h"

#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/platform/StoredSettings.h"

namespace Zavel::Purchasing {

static constexpr const char* kPendingKey = "Store.Pending";

void DesktopStore::Initialize(StoreListener& listener, const std::vector<ProductDefinition>& products) {
    _listener = &listener;
    for (const auto& definition : products) AddProduct(definition);
    // With exceptions turned off, unreadable text gives a value that is no object, and the store
    // starts with nothing added to _pending.
    auto stored = nlohmann::json::parse(StoredSettings::GetString(kPendingKey), nullptr, false);
    if (stored.is_object())
        for (const auto& [id, receipt] : stored.items())
            if (receipt.is_string()) _pending[id] = receipt.get<std::string>();
    if (_products.empty())
        return listener.OnInitializeFailed(Exceptions::InitializationFailureReason::NoProductsAvailable);
    listener.OnInitialized();
    // Comes after OnInitialized(), so the listener knows the store is ready before old purchases
    // arrive.
    RestoreTransactions({});
}

void DesktopStore::AddProduct(const ProductDefinition& definition) {
    _products[definition.id] = {definition, true, definition.price, {}};
}

const Product* DesktopStore::WithId(const std::string& id) const {
    auto it = _products.find(id);
    return it == _products.end() ? nullptr : &it->second;
}

void DesktopStore::InitiatePurchase(const std::string& id) {
    if (_pending.contains(id)) return Deliver(id);  // paid for already
    auto answer = [this, id](Outcome outcome) {
        if (outcome == Outcome::Refuse)
            return _listener->OnPurchaseFailed(_products[id], PurchaseFailureReason::UserCancelled);
        // The listener hears nothing and no receipt is stored, so the purchase can be tried again.
        if (outcome == Outcome::Hang) return;
        // The server knows a purchase by its payload: delivered again it must be the same.
        nlohmann::json receipt = {{"Store", "Desktop"},
                                  {"Payload", id + "-" + std::to_string(Clock::CalendarTicks())}};
        // Saved before delivery: if the game ends in between, the next start still finds the
        // purchase.
        _pending[id] = receipt.dump();
        SavePending();
        if (outcome == Outcome::Succeed) return Deliver(id);
        Start([self = weak_from_this(), id]() -> Task<> {
            co_await Delay(kLater);
            // By now the store may be gone, or the purchase confirmed after a second
            // InitiatePurchase() delivered it early.
            if (auto store = self.lock(); store && store->_pending.contains(id)) store->Deliver(id);
        });
        _listener->OnPurchaseFailed(_products[id], PurchaseFailureReason::ExistingPurchasePending);
    };
    if (_ask)
        _ask(_products[id], answer);
    else
        answer(Outcome::Succeed);
}

void DesktopStore::Deliver(const std::string& id) {
    // A product that isn't offered keeps its entry in _pending, so it is delivered when a later
    // start offers it again.
    auto it = _products.find(id);
    if (it == _products.end()) return;  // no longer on offer
    // The id must already be in _pending, since operator[] would add an empty receipt.
    it->second.receipt = _pending[id];
    // With another result the purchase stays pending until ConfirmPendingPurchase() is called for
    // it.
    if (_listener->ProcessPurchase(it->second) == PurchaseProcessingResult::Complete)
        ConfirmPendingPurchase(id);
}

void DesktopStore::RestoreTransactions(std::function<void(bool)> done) {
    // Loops over a copy, because Deliver() can erase the entry from _pending and so invalidate the
    // iterator.
    auto pending = _pending;
    for (const auto& [id, receipt] : pending) Deliver(id);
    if (done) done(true);
}

void DesktopStore::ConfirmPendingPurchase(const std::string& id) {
    // An unknown or already confirmed id erases nothing and causes no write.
    if (_pending.erase(id)) SavePending();
}

void DesktopStore::SavePending() const {
    StoredSettings::Set(kPendingKey, nlohmann::json(_pending).dump());
    StoredSettings::Save();  // it is paid for
}

}  // namespace Zavel::Purchasing
