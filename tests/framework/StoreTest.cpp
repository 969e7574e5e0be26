/*
 * Plays purchases through a controller and a desktop store whose answers the test gives by hand. A
 * purchase stays open until the test calls pending with an outcome, so the state in between can be
 * examined. Start builds the host, the service and the controller anew while stored settings
 * remain, which is how a restart between payment and confirmation is imitated. Purchasing has to
 * be initialized after each Start before anything can be bought.
 */
#include <gtest/gtest.h>

#include "engine/platform/StoredSettings.h"
#include "engine/scene/Loop.h"
#include "framework/store/DesktopStore.h"
#include "framework/store/ZVStoreController.h"

using namespace Zavel;
using namespace Zavel::Purchasing;
using Outcome = DesktopStore::Outcome;

class Store : public testing::Test {
protected:
    void SetUp() override {
        StoredSettings::Open("");
        // The tests count deliveries exactly, so none may be left over from before.
        StoredSettings::Delete("Store.Pending");
        mask = SceneObject::Create("mask");
        mask->SetActive(false);
        Start();
    }
    void TearDown() override { Loop::Clear(); }
    // As a new run of the program would.
    void Start() {
        // On the first call there is no host yet. Later the old one goes first, while late keeps
        // its receipts so that runs can be compared.
        if (host) Destroy(host->Holder());
        host = SceneObject::Create("host").Add<ZVBehaviour>();
        // Keeps the answer function instead of calling it, which leaves the purchase waiting.
        service = std::make_shared<DesktopStore>([this](const Product&, auto answer) { pending = answer; });
        store = host->AddController<ZVStoreController>(
            service, [this] { return mask; }, false);
        store->AddProduct({"12", ProductType::Consumable, "gems.small"});
        store->AddProduct({"13", ProductType::Consumable, "gems.large"});
        // Collects the receipts that arrive by the event and not through a buyer's own callback.
        store->PurchaseDelivered.Add([this](const Product& product) { late.push_back(product.receipt); });
    }
    // The task's exception comes out only when its result is asked for.
    Exceptions::ZVPurchaseFailureReason ReasonOf(Task<> task) {
        try {
            task.Result();
        } catch (const Exceptions::BuyProductException& e) {
            return e.PurchaseFailed();
        }
        ADD_FAILURE() << "it did not fail";
        return {};
    }
    Ref<SceneObject> mask;
    Ref<ZVBehaviour> host;
    std::shared_ptr<DesktopStore> service;
    Ref<ZVStoreController> store;
    std::function<void(Outcome)> pending;
    std::vector<std::string> late;
};

TEST_F(Store, SellsOneThingAtATime) {
    int nothings = 0;
    auto nothing = [&](const Product* product) { nothings += product == nullptr; };
    // Not being ready ends the task normally with a null product, whereas an unknown product below
    // throws.
    store->BuyProductIdAsync("12", nothing).Result();
    EXPECT_EQ(nothings, 1) << "it isn't ready";
    store->InitializePurchasingAsync().Result();
    EXPECT_EQ(ReasonOf(store->BuyProductIdAsync("99", {})), PurchaseFailureReason::NoProductNumber);

    std::string receipt;
    auto first = store->BuyProductIdAsync("12", [&](const Product* product) { receipt = product->receipt; });
    EXPECT_TRUE(mask->IsActive());
    // A second purchase ends at once with null and must leave the first one alone.
    store->BuyProductIdAsync("12", nothing).Result();
    EXPECT_EQ(nothings, 2);
    EXPECT_TRUE(mask->IsActive()) << "the running purchase keeps its mask";
    pending(Outcome::Succeed);
    first.Result();
    EXPECT_NE(receipt.find("Payload"), std::string::npos);
    EXPECT_FALSE(mask->IsActive());
    receipt.clear();
    // The first purchase isn't confirmed yet, so this one finishes without pending being called
    // again.
    store->BuyProductIdAsync("12", [&](const Product* product) { receipt = product->receipt; }).Result();
    EXPECT_NE(receipt, "") << "what is paid for is delivered, not paid for again";
    store->ConfirmPendingPurchase("12");

    auto refused = store->BuyProductIdAsync("12", {});
    pending(Outcome::Refuse);
    EXPECT_EQ(ReasonOf(refused), PurchaseFailureReason::UserCancelled);
}

TEST_F(Store, APaidPurchaseIsDeliveredUntilItIsConfirmed) {
    store->InitializePurchasingAsync().Result();
    // Paid for, but not handed over in this run. The receipt first turns up after the next Start.
    store->BuyProductIdAsync("12", {});
    pending(Outcome::DeliverLater);
    for (int run = 0; run < 2; ++run) {
        Start();
        store->InitializePurchasingAsync().Result();
    }
    ASSERT_EQ(late.size(), 2u);
    EXPECT_EQ(late[0], late[1]) << "the server must recognise it";
    store->ConfirmPendingPurchase("12");
    Start();
    store->InitializePurchasingAsync().Result();
    // Without the confirmation this third run would have made it 3.
    EXPECT_EQ(late.size(), 2u);
}

TEST_F(Store, AnEarlierPurchaseDoesNotEndTheRunningOne) {
    store->InitializePurchasingAsync().Result();
    store->BuyProductIdAsync("12", {});
    pending(Outcome::DeliverLater);
    Start();
    store->InitializePurchasingAsync().Result();
    std::string bought;
    auto running =
        store->BuyProductIdAsync("13", [&](const Product* product) { bought = product->definition.id; });
    // Delivers product 12 again while 13 is still open. If the controller took any delivery for
    // the running purchase, the buyer of 13 would get the wrong product and the mask would vanish
    // too early.
    store->RestorePurchases();
    EXPECT_EQ(late.size(), 2u) << "at the start and now";
    EXPECT_FALSE(running.Completed());
    EXPECT_TRUE(mask->IsActive());
    pending(Outcome::Succeed);
    running.Result();
    EXPECT_EQ(bought, "13");
}
