/*
 * Shows the collection book one weapon class at a time, with the reward states that MonsterSystem
 * holds. The popup first asks the server for these states; only the answer connects the tabs and
 * fills the groups, and an error closes the popup. From then on a change of tab or a return of
 * focus runs through UpdateSelectOccupationDatas, which has the groups fill their slots and passes
 * the red dots on to RedDotSystem. The tabs' vectors run parallel to ArmRedDots, so their order
 * and number must agree.
 */
#include "monsters/book/MonsterFilesPop.h"

#include "data/MonsterKeys.h"
#include "data/tables/CollectionBook.h"
#include "economy/items/MessageGetItemPop.h"
#include "framework/ui/UIManager.h"
#include "monsters/detail/MonsterInfoUIPop.h"
#include "shell/Pictures.h"
#include "shell/RedDotSystem.h"
#include "shell/Services.h"

using Status = MonsterSystem::BookStatus;

static MonsterSystem& Monsters() { return *System<MonsterSystem>(); }

void ShowBookReward(const std::vector<ZVItemList>& items) {
    constexpr int kTitle = 2608, kContent = 2609;
    ShowReceived(items, Text(kContent), kTitle);
}

// ---------------------------------------------------------------- an entry

void Slot_MonsterFile::SetMonsterFileDatas(const IllustrateMonsterData& data) {
    saveData = data;
    ShowPicture(MonsterIcon, MonsterIconKey(data.MonsterId, data.OccupationId));
    MonsterName->SetText(DataText("OCCUPATION_NAME_", data.OccupationId));
    int status = Monsters().GetBookStatus(data.MonsterId, data.OccupationId, data.RarityId);
    Mask->SetActive(status == Status::NotCollected);
    RedDot->SetActive(status == Status::RewardWaits);
}

void Slot_MonsterFile::OpenInfo() {
    // The entry is copied because the popup opens later, and by then this slot may show another
    // one.
    UIManager::Instance()->OpenPopAsync<MonsterInfoUIPop>([entry = saveData](MonsterInfoUIPop& pop) {
        pop.ReceiveMessage(
            {"MonsterDataByBook", entry.MonsterId, entry.OccupationId, entry.RarityId, entry.ArmsType});
    });
}

// ---------------------------------------------------------------- a rarity

void Slot_MonsterGroup::Show(const IllustratedBookArmsDataModel& tab) {
    const auto& groups = SelectIllustratedBookRarityByBookId(tab.Id);
    auto group = std::ranges::find(groups, RarityId, &IllustratedBookRarityDataModel::RarityId);
    // 0 stands for a tab without a group of this rarity; the group then hides itself below.
    BookRarityId = group == groups.end() ? 0 : group->Id;
    const auto entries = SelectIllustratedBookOccupationByBookId(BookRarityId);
    SetActive(BookRarityId != 0 && !entries.empty());
    if (!Holder().ActiveSelf()) return;

    // The prefab serves as the first slot itself. Slots are reused from tab to tab: with 8 of them
    // and 5 entries, the last 3 are hidden.
    if (Slots.empty()) Slots.push_back(Monster_Prefab);
    while (Slots.size() < entries.size()) Slots.push_back(&SceneObject::Clone(Monster_Prefab, Area));
    int collected = 0, waiting = 0;
    for (size_t i = 0; i < Slots.size(); ++i) {
        Slots[i]->SetActive(i < entries.size());
        if (i >= entries.size()) continue;
        const auto& entry = entries[i];
        Slots[i]->SetMonsterFileDatas({entry.MonsterId, entry.OccupationId, entry.RarityId, tab.Arms});
        int status = Monsters().GetBookStatus(entry.MonsterId, entry.OccupationId, entry.RarityId);
        // A waiting reward counts as collected too. One claimed, one waiting and one missing entry
        // give "2/3" and one waiting.
        collected += status != Status::NotCollected;
        waiting += status == Status::RewardWaits;
    }
    Count->SetText(Format("{0}/{1}", collected, entries.size()));
    int chest = Monsters().GetBookGroupStatus(BookRarityId);
    ShowChest(chest);
    bool shines = waiting > 0 || chest == Status::RewardWaits;
    RedDot->SetActive(shines);
    System<RedDotSystem>()->SetRedDot(MonsterSystem::GetMapEnumbyID(tab.Arms, RarityId), shines);
}

void Slot_MonsterGroup::ShowChest(int status) {
    Chest->SetSprite(status == Status::RewardClaimed ? ChestOpen : ChestClose);
    Chest->SetAlpha(status == Status::NotCollected ? 0.5f : 1);
    // The chest can be tapped only while its reward waits, neither before the group is complete
    // nor after it was claimed.
    ChestBtn->SetInteractable(status == Status::RewardWaits);
}

void Slot_MonsterGroup::OpenChest() {
    Monsters().GetRarityBookReward(BookRarityId, [self = Ref<Slot_MonsterGroup>(this), id = BookRarityId](
                                                     int errorCode, const auto& answer) {
        if (errorCode != 0) return;
        // The player may have changed the tab before the answer came, and this group would then
        // show another chest. What was received is shown either way.
        if (self && self->BookRarityId == id) self->ShowChest(Status::RewardClaimed);
        ShowBookReward(answer->_ItemList);
    });
}

// ---------------------------------------------------------------- the book

void MonsterFilesPop::Initialize() {
    for (auto& group : Groups) group->SetActive(false);  // until it is known what has been collected
    size_t tab = 0;
    for (const auto& [arms, shines] : Monsters().ArmRedDots) {
        RowRedDots.at(tab)->SetActive(false);
        // The title's text id is stored as a string and has to be a number, or stoi throws.
        for (const auto& row : SelectAllIllustratedBookArms())
            if (row.Arms == arms) OccClassStrings.at(tab)->SetText(Text(std::stoi(row.TitleTextId)));
        ++tab;
    }
}

void MonsterFilesPop::OnStart() {
    Super::OnStart();
    Monsters().SendGetBookRewardList(
        [self = Ref<MonsterFilesPop>(this)](int errorCode) {
            // Without the reward states there is nothing to show, so an error closes the popup.
            if (self) errorCode == 0 ? self->SetInitPop() : self->Close();
        },
        true);
}

void MonsterFilesPop::SetInitPop() {
    size_t tab = 0;
    for (const auto& [arms, shines] : Monsters().ArmRedDots)
        ArmsToggles.at(tab++)->onValueChanged.Add([this, arms](bool isOn) {
            // Tabs are connected only here, after the answer, so no tap can fill the groups from
            // states that haven't arrived.
            if (!isOn) return;
            SelArmsType = arms;
            UpdateSelectOccupationDatas();
            StartRoutine(ScrollToReward(), "scroll");
        });
    // The first tab is shown directly, for SelArmsType as it stands, without waiting for a toggle
    // to change.
    UpdateSelectOccupationDatas();
    StartRoutine(ScrollToReward(), "scroll");
    bStartFinish = true;
}

void MonsterFilesPop::UpdateSelectOccupationDatas() {
    const auto& tabs = SelectAllIllustratedBookArms();
    auto tab = std::ranges::find(tabs, SelArmsType, &IllustratedBookArmsDataModel::Arms);
    // For a class that the table doesn't have, the groups and dots stay as they were.
    if (tab == tabs.end()) return;
    for (auto& group : Groups) group->Show(*tab);
    size_t place = 0;
    for (const auto& [arms, shines] : Monsters().ArmRedDots) RowRedDots.at(place++)->SetActive(shines);
    // The way here shines for all tabs, not only for those that were looked at.
    System<RedDotSystem>()->SetRedDot(
        Enum_RedDotType::Set_MonsterFiles,
        std::ranges::any_of(Monsters().ArmRedDots, [](const auto& dot) { return dot.second; }));
}

// Among hundreds of entries, nobody would find the one whose reward waits. Without one the list begins at its
// top.
Routine MonsterFilesPop::ScrollToReward() {
    NormalList->SetNormalizedPosition(1, 1);
    co_await NextFrame();  // then all stand in their places
    auto slots = NormalList->Holder().GetAll<Slot_MonsterFile>(false);
    auto waiting = std::ranges::find_if(slots, [](const auto& slot) { return slot->HasReward(); });
    if (waiting == slots.end()) co_return;
    const UIRect &list = *NormalList->content, &slot = UIRect::Ensure((*waiting)->Holder());
    // hidden is the height by which the content exceeds the view, which is how far the list can
    // scroll.
    float view = UIRect::Ensure(NormalList->Holder()).RectSize().y, hidden = list.RectSize().y - view;
    // The height of the slot's center above the lower edge of the content.
    float below = list.ScreenToLocal(slot.LocalToScreen(slot.LocalRect().Center())).y - list.LocalRect().y;
    // Puts the slot in the middle of the view, where 1 is the top. With a view of 800 in a content
    // of 2000, a center at 1400 gives (1400 - 400) / 1200 = 0.83; one at 1900 would give 1.25 and
    // is held at 1. If everything fits, there is nothing to scroll or to divide by.
    if (hidden > 0) NormalList->SetNormalizedPosition(Clamp01((below - view / 2) / hidden), 1);
}

// What was claimed meanwhile no longer shines.
void MonsterFilesPop::OnUIFocus(bool isFocus) {
    // Focus can come before the server's answer; SetInitPop fills the page then.
    if (!isFocus || !bStartFinish) return;
    // Has to come first, as the tabs' dots are read from ArmRedDots right after.
    Monsters().UpdateArmRedDotState();
    UpdateSelectOccupationDatas();
}

COMPONENTS(Slot_MonsterFile, Slot_MonsterGroup, MonsterFilesPop)
