/*
 * Shows a single errand and redraws everything from it whenever it may have changed. Refresh takes
 * the held errands from SendSystem, Next picks one into dispatchData, and ShowErrand fills the two
 * slot panels, the stages and the button by its state. The button sets out or collects, and both
 * ways lead back to Refresh. CountDown runs beside this and redraws once the time is up.
 * SendSystem puts new errand objects in place of the old with each list, so the page's pointer is
 * out of date until the next Refresh.
 */
#include "modes/dispatch/DispatchUIPage.h"

#include "data/MonsterKeys.h"
#include "economy/items/ItemPops.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/scene/Tween.h"
#include "framework/ui/UIManager.h"
#include "modes/dispatch/DispatchMonsterSetPop.h"
#include "modes/dispatch/Slot_MonsterSend.h"
#include "monsters/MonsterSystem.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "social/friends/SocialSystem.h"

using State = DispatchDataModel::State;

static Ref<SendSystem> Errands() { return System<SendSystem>(); }

// ---------------------------------------------------------------- who goes

void Slot_DispatchMonsterSetup::SetSlot(const DispatchDataModel& errand) {
    // The picture is a lock for a place that isn't open yet, so an errand can have an empty first
    // place and a locked second one side by side.
    for (size_t place = 0; place < monsterArms.size(); ++place)
        ShowPicture(monsterArms[place], errand.PictureOf(place));
    ShowCompany(monsterSlots, *friendSlot, errand.SequenceIds(), errand.FriendId);
}

// ---------------------------------------------------------------- what may be found

void Slot_DispatchRewardPreview::SetSlot(const DispatchDataModel& errand) {
    static constexpr int kTexts[] = {21521, 21522, 21523};
    static constexpr Slot_RewardItem::DispatchType kSizes[] = {
        Slot_RewardItem::Small, Slot_RewardItem::Medium, Slot_RewardItem::Large};
    // The chances depend on the monsters and the friend chosen at the moment, so the slot must be
    // set again after each change of company.
    auto chances = errand.Chances();
    for (size_t i = 0; i < std::size(kTexts); ++i) {
        const auto& find = errand.RewardPreviews[i];
        // The chance is a fraction: 0.35 is written as 35 percent. Checked access means that fewer
        // than three texts or slots in the layout throw here, which also covers the plain index
        // into rewardItemSlots below.
        rateContents.at(i)->SetText(Text(kTexts[i]) + Format("{0:P0}", chances[i]));
        rewardItemSlots.at(i)->SetActive(find.ItemId > 0);
        rewardItemSlots[i]->SetSlot({find.ItemId, find.Quantity}, kSizes[i]);
    }
    // SetSlot runs again on each redraw, and without this the finds of the last errand would stay
    // in the list.
    _finds.clear();
    for (const auto& find : errand.RewardPreviews)
        if (find.ItemId > 0) _finds.push_back({find.ItemId, find.Quantity});
    // Five real finds and three slots give "+2". With three or fewer the number is zero or
    // negative, and the label is hidden.
    int more = int(std::ssize(_finds) - std::ssize(rewardItemSlots));
    moreFinds->SetActive(more > 0);
    moreFinds->SetText(Format("+{0}", more));
}

// Opens the whole list, with the finds that already have a slot, as two columns in which the same
// index means the same find.
void Slot_DispatchRewardPreview::ShowFinds() {
    ItemBackpackUIPop::Open(ColumnOf(_finds, &ZVItemList::_ItemId), ColumnOf(_finds, &ZVItemList::_Quantity));
}

// ---------------------------------------------------------------- the page

void DispatchUIPage::OnEnable() {
    UIPageBase::OnEnable();
    // On a second opening the last errand is still held, so it stays visible while the new data is
    // on its way.
    Holder().FindNamed("body")->SetActive(bool(dispatchData));  // until the errands are known
    Refresh();
    // Refresh isn't awaited, so the countdown may run before there is an errand and has to bear
    // with a null dispatchData.
    StartRoutine(CountDown());
}

void DispatchUIPage::OnUIFocus(bool isFocus) {
    constexpr int kFestivalTokens = 710;
    if (isFocus)
        GameApplication::Instance()->SetPageTopBar({{kFestivalTokens, false}, {kDiamondBalls, true}});
}

Task<> DispatchUIPage::Refresh() {
    auto errands = co_await Errands()->GetAllDispatchDataAsync();
    // The page may have been closed while the answer was awaited, and then its members mustn't be
    // touched.
    if (!Alive()) co_return;
    dispatchData = Next(errands);
    ShowErrand();
}

// Whoever is back comes first, then those who are out, and then the farthest place that is open. Of several
// alike the page stays with the one that it shows: the server may list them in another order by now.
SendSystem::Errand DispatchUIPage::Next(std::vector<SendSystem::Errand> errands) const {
    // Works on the page's own copy of the list. Moving the shown errand to the front makes it win
    // among errands of the same state, while a more urgent state still goes before it.
    if (dispatchData)
        std::ranges::stable_partition(
            errands, [this](const auto& errand) { return errand->SendId == dispatchData->SendId; });
    for (State state : {State::Finished, State::Dispatching, State::Preparing})
        for (const auto& errand : errands)
            if (errand->CurrentState() == state) return errand;
    // With nothing held, the last row in table order whose stage the player has reached is
    // offered. With rows at stages 5, 12 and 20 and a player at 14, that is the second. The new
    // errand has nobody chosen and isn't known to SendSystem until a choice is sent.
    int id = 0;
    for (const auto& row : SelectAllSendProbability())
        if (row.GameStage <= User().GameStage()) id = row.SendId;
    return id ? std::make_shared<DispatchDataModel>(ZVSendList{id}) : nullptr;
}

void DispatchUIPage::ShowErrand() {
    constexpr int kTakes = 21534, kSetOut = 21529, kCollect = 211;
    // Null means that nothing is held and no row is within the player's reach, so there is nothing
    // to show.
    if (!dispatchData) return Close();
    Holder().FindNamed("body")->SetActive(true);
    State state = dispatchData->CurrentState();
    ShowPicture(locationBanner, Format("{0}_DispatchBanner", dispatchData->LandId));
    locationText->SetText(dispatchData->LandName());
    // For 90 minutes the text gets "01", "30" and a fixed "00" for the seconds.
    int minutes = dispatchData->Minutes();
    timePreviewText->SetActive(state == State::Preparing);
    timePreviewText->SetText(
        Format(Text(kTakes), Format("{0:00}", minutes / 60), Format("{0:00}", minutes % 60), "00"));
    rewardPreviewSlot->SetActive(state != State::Finished);
    rewardPreviewSlot->SetSlot(*dispatchData);
    monsterSetupSlot->SetActive(state == State::Preparing);
    monsterSetupSlot->SetSlot(*dispatchData);
    dispatchingGroup->SetActive(state == State::Dispatching);
    // An errand has two places and at() checks the index, so the layout may hold at most two
    // stages.
    for (size_t place = 0; place < monsterStages.size(); ++place) {
        const auto& monster = dispatchData->Monsters.at(place);
        bool walks = state == State::Dispatching && monster.MonsterId > 0;
        monsterStages[place]->SetActive(walks);
        auto own = System<MonsterSystem>()->GetMonsterBySequenceId(monster.SequenceId);
        if (walks && own) monsterStages[place]->Show(ModelKey(*own));
    }
    resultGroup->SetActive(state == State::Finished);
    if (state == State::Finished) ShowResult();
    dispatchButton->SetActive(state != State::Dispatching);
    // Finds can be collected at once, but to set out at least one of the two places must be taken.
    // A friend alone isn't enough.
    dispatchButton->SetInteractable(state == State::Finished ||
                                    dispatchData->SequenceIds() != std::array<int, 2>{});
    dispatchButtonText->SetText(Text(state == State::Finished ? kCollect : kSetOut));
}

void DispatchUIPage::ShowResult() {
    struct Size {
        std::shared_ptr<Sprite> picture;
        int text;
        Slot_RewardItem::DispatchType frame;
    };
    const Size sizes[] = {{smallResultSprite, 21504, Slot_RewardItem::Small},
                          {mediumResultSprite, 21505, Slot_RewardItem::Medium},
                          {largeResultSprite, 21506, Slot_RewardItem::Large}};
    RewardItems found;
    // A missing row leaves the list empty, which is drawn below as a return without finds.
    if (auto finds = SelectSendItem(dispatchData->SearchId)) found = finds->GetItemIdAndQuantitys();
    std::erase_if(found, [](const RewardItem& item) { return item.ItemId <= 0; });
    for (size_t i = 0; i < rewardSlots.size(); ++i) {
        rewardSlots[i]->SetActive(i < found.size());
        if (i < found.size())
            rewardSlots[i]->SetSlot(found[i], sizes[std::min(i, std::size(sizes) - 1)].frame);
    }
    resultImage->SetActive(!found.empty());
    resultText->SetText("");
    // Must come before the size is chosen, because a count of zero less one would wrap round to a
    // huge index.
    if (found.empty()) return;
    // One find gives the first size, two the second, and three or more the third: five finds
    // become min(5, 3) - 1 = 2.
    const Size& size = sizes[std::min(found.size(), std::size(sizes)) - 1];
    resultText->SetText(Text(size.text));
    resultImage->SetSprite(size.picture);
    // Starts from nothing so that the picture springs up to full size on each redraw of the
    // result.
    resultImage->Holder().scale = {0, 0, 1};
    Tween::Scale(resultImage->Holder(), {1, 1, 1}, 0.5f, {.ease = Ease::OutBack});
}

Routine DispatchUIPage::CountDown() {
    constexpr int kLeft = 21551;
    while (true) {
        if (dispatchData && dispatchingGroup->IsActive()) {
            TimeSpan left = dispatchData->FinishTime - GameSetting::CurrentTime();
            // Zero counts as over, just as in CurrentState, so ShowErrand finds the errand
            // finished and hides dispatchingGroup. That ends the redraws, though the routine keeps
            // running for the next errand.
            if (left.Ticks() <= 0)
                ShowErrand();
            else
                dispatchingCountdown->SetText(
                    Format(Text(kLeft), Format("{0:00}", left.Days() * 24 + left.Hours()),
                           Format("{0:00}", left.Minutes()), Format("{0:00}", left.Seconds())));
        }
        co_await WaitSeconds(1);
    }
}

void DispatchUIPage::Dispatch() {
    if (!dispatchData) return;
    // The state is read once, so an errand that comes back in between can't be both collected and
    // sent out by one press.
    State state = dispatchData->CurrentState();
    if (state == State::Finished) Collect();
    if (state == State::Preparing)
        AskAndStart({dispatchData->SendId}, [self = Ref<DispatchUIPage>(this)] {
            if (self) self->Refresh();
        });
}

Task<> DispatchUIPage::Collect() {
    constexpr int kYouGot = 10008, kReceived = 10009, kConfirm = 9903;
    // Keeps a second press from asking for the same reward while the first is under way. The next
    // ShowErrand sets the button anew.
    dispatchButton->SetInteractable(false);
    std::vector<ZVItemList> found;
    co_await Errands()->SendGetRewardAsync({dispatchData->SendId}, [&](int, const auto& answer) {
        if (answer) found = answer->_ItemList;
    });
    if (found.empty()) {  // it may have been collected elsewhere
        // The held list may be behind the server, so it is fetched before the redraw. Refresh
        // alone would reuse what is held.
        co_await Errands()->SendGetListAsync();
        if (Alive()) Refresh();
        co_return;
    }
    co_await GameApplication::Instance()->OpenMessageGetItemScrollUIPop(
        ColumnOf(found, &ZVItemList::_ItemId), ColumnOf(found, &ZVItemList::_Quantity), Text(kYouGot),
        Text(kReceived), Text(kConfirm), false, [self = Ref<DispatchUIPage>(this)] {
            if (self) self->LookForNext();
        });
}

Task<> DispatchUIPage::LookForNext() {
    constexpr int kRested = 60503, kWhereNext = 60504;
    co_await Errands()->SendGetListAsync();
    if (!Alive()) co_return;
    co_await Refresh();
    // The notice invites the player to choose again, so it is left out when the next errand is
    // already away or back.
    if (dispatchData && dispatchData->CurrentState() == State::Preparing) ShowNotice(kRested, kWhereNext);
}

void DispatchUIPage::Edit() {
    constexpr int kDispatch = 21538, kFull = 60501;
    // An errand that is held already counts towards the limit, so it can be changed even when the
    // limit is reached. Only one that isn't held would add monsters.
    bool held = bool(Errands()->Find(dispatchData->SendId));
    if (!held && Errands()->MonstersOut() >= User().MaxSendRoleNum) return void(ShowNotice(kDispatch, kFull));
    DispatchMonsterSetPop::Open(dispatchData, [self = Ref<DispatchUIPage>(this)] {
        if (self) self->Refresh();
    });
}

void DispatchUIPage::EditSecondPlace() {
    // Places count from zero, so 1 is the second. While it is locked the player is told what opens
    // it, and the choice doesn't open.
    if (!dispatchData->IsOpen(1)) return void(TellWhatOpensSecondPlace(dispatchData->SendId));
    Edit();
}

void DispatchUIPage::Close() { UIManager::Instance()->CloseUI(*this, false); }

COMPONENTS(Slot_DispatchMonsterSetup, Slot_DispatchRewardPreview, DispatchUIPage)
