/*
 * Lets the player choose a kind of equipment by place, order it, and see the finished piece.
 * SmithyPage keeps the kinds of the current tab in MenuListDatas and the choice in SelData, from
 * which the preview, the button and the mark in the list are drawn. MakeEquipmentPop shows the
 * chosen kind and starts its counter. MakeEqResultPage plays the making of a piece and closes by
 * itself or when skipped, then calls whoever opened it.
 */
#include "monsters/equipment/Smithy.h"

#include "economy/ItemSystem.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "monsters/equipment/EquipmentPops.h"
#include "shell/Services.h"

static void ShowKind(Slot_SimpleEquipment& slot, int equipId) {
    auto row = SelectEquipMent(equipId, 0);
    // A new piece has level 0. The slot reads the row at once and keeps no pointer, so the row may
    // end with this function; without a row the slot is drawn empty.
    slot.SetSimpleEqData(row.get());
}

void ScrollCell_EquipmentSelect::SetEquipSelSlot(const MonsterEquipDataModel& kind, int count) {
    _piece->SetSimpleEqData(&kind);
    EquipCount->SetText(std::to_string(count));
    // Cells are used again for other kinds, so an old mark has to go. FillCell sets the right one
    // afterwards.
    SetSelected(false);
}

// ---------------------------------------------------------------- the page

void SmithyPage::Initialize() {
    for (size_t i = 0; i < _places.size(); ++i)
        _places[i]->onValueChanged.Add([=, this](bool isOn) {
            // Toggle 0 stands for place 1. The one that goes off reports too and is ignored, or
            // the list would be filled for the place just left.
            if (isOn) ShowPlace(Enum_EquipPlace(i + 1));
        });
    MakeMenuList->DataSetEvent.Add(this, &SmithyPage::FillCell);
    MakeMenuList->Clicked.Add(this, &SmithyPage::OnKindClicked);
}

// Whoever has spent gold meanwhile may have other pieces now.
void SmithyPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar({{kSoulGold, false}, {kDiamondBalls, true}});
    int gold = System<ItemSystem>()->GetOwnItemCount(kSoulGold);
    // The new amount is stored in any case. From 500 to 300 the page starts over; at 300 again,
    // the tab and the choice are kept.
    if (std::exchange(SaveOriMoneyCount, gold) != gold) ResetPage();
}

void SmithyPage::ResetPage() {
    SelData.reset();
    ShowSelected();
    // Set without notice, since the handler would fill the list and the next line does so anyway.
    // The choice is cleared before that, because FillCell reads it.
    _places.at(0)->SetIsOnWithoutNotify(true);
    ShowPlace(Enum_EquipPlace::Weapon);
}

void SmithyPage::ShowPlace(Enum_EquipPlace place) {
    MenuListDatas = System<EquipSystem>()->GetAllSepcPlaceList(place);
    MakeMenuList->totalCount = int(MenuListDatas.size());
    MakeMenuList->RefillCells();
}

void SmithyPage::ShowSelected() {
    constexpr int kChoose = 61113;
    NoSelEqIcon->SetActive(!SelData);
    Sel_WantMakeEq->SetActive(SelData.has_value());
    GroupPropertyDatas->SetActive(SelData.has_value());
    MakeBtn->SetInteractable(SelData.has_value());
    WantMakeEqName->SetText(SelData ? DataText("ITEM_NAME_", SelData->EquipId) : Text(kChoose));
    WantEqRank->SetText(SelData ? EquipRankName(SelData->EquipRank) : "");
    // Everything below reads the chosen kind, so it must stay behind this check.
    if (!SelData) return;
    WantEqRank->SetColor(EquipRankColor(SelData->EquipRank));
    Sel_WantMakeEq->SetSimpleEqData(&*SelData);
    GroupPropertyDatas->SetPropertyDatas(EquipSystem::GetEquipBuffNumbers(*SelData));
}

void SmithyPage::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const auto& kind = MenuListDatas.at(size_t(e.index));
    auto& shown = dynamic_cast<ScrollCell_EquipmentSelect&>(cell);
    // Counts the pieces of this kind that are free: of three owned with one worn, the cell shows
    // 2.
    shown.SetEquipSelSlot(kind, int(std::ranges::count_if(User().UserMonsterEquips, [&](const auto& owned) {
                              return owned.second->EquipID() == kind.EquipId &&
                                     owned.second->EquipMonsterSeqID == 0;
                          })));
    shown.SetSelected(SelData && SelData->EquipId == kind.EquipId);
}

void SmithyPage::OnKindClicked(ScrollCellBase&, MyButtonEventArgs e) {
    // A copy of the row, so the choice outlives MenuListDatas when another tab replaces it.
    SelData = MenuListDatas.at(size_t(e.index));
    // Draws the visible cells again to move the mark, which works only once SelData is set.
    MakeMenuList->RefreshCells();
    ShowSelected();
}

// Needs a choice; ShowSelected keeps the button disabled without one.
void SmithyPage::OpenMakeEquipPop() { MakeEquipmentPop::Open(*SelData); }
void SmithyPage::ClosePage() { UIManager::Instance()->CloseUI(*this, true); }

// ---------------------------------------------------------------- an order

Task<> MakeEquipmentPop::Open(MonsterEquipDataModel kind) {
    co_await OpenWith<MakeEquipmentPop>({std::move(kind)});
}

void MakeEquipmentPop::ReceiveMessage(const ValueList& parameters) {
    constexpr int kMost = 99;
    const auto& kind = parameters.at(0).As<MonsterEquipDataModel>();
    _piece->SetSimpleEqData(&kind);
    _textName->SetText(DataText("ITEM_NAME_", kind.EquipId));
    MakeCount->Begin(kMost);
}

// ---------------------------------------------------------------- a new piece

Task<> VFX_100068::SetDataToSlotAndStart(int MaterialEqID, int FinalEqID) {
    constexpr int kBefore = 150;  // ms
    for (auto& material : Materials) ShowKind(*material, MaterialEqID);
    ShowKind(*Finial_Item, FinalEqID);
    // The slots are filled before the wait, so the effect does not appear with old pieces in it.
    co_await Delay(kBefore);
    if (Alive()) SetActive(true);
}

Task<> MakeEqResultPage::Open(int materialEqID, int smithyEqID, Enum_EquipRank rank, Action0 closed) {
    co_await OpenWith<MakeEqResultPage>({materialEqID, smithyEqID, int(rank), std::move(closed)});
}

void MakeEqResultPage::ReceiveMessage(const ValueList& parameters) {
    int material = parameters.at(0).As<int>(), made = parameters.at(1).As<int>(),
        rank = parameters.at(2).As<int>();
    // Without both ids and a real rank there is nothing to show, so the page closes before any
    // effect starts.
    if (!material || !made || rank == int(Enum_EquipRank::Max)) return ClosePage();
    AfterEvet = CallbackIn(parameters, 3);
    Name->SetText(DataText("ITEM_NAME_", made));
    Rank->SetText(EquipRankName(rank));
    ShowKind(*FinalEq, made);
    StartRoutine(ShowResult(material, made));
}

Routine MakeEqResultPage::ShowResult(int materialEqID, int smithyEqID) {
    // Not awaited, so its 150 ms run within the 3 seconds below and the effect is seen for about
    // 2.85. The page closes after 4.2 seconds in all.
    MakeEqVFX->SetDataToSlotAndStart(materialEqID, smithyEqID);
    bCanSkip = true;
    co_await WaitSeconds(3);
    MakeEqVFX->SetActive(false);
    FinalEqGroup->SetActive(true);
    AudioManager::PlaySoundEffect("Sound_LevelUp");
    co_await WaitSeconds(1.2f);
    ClosePage();
}

void MakeEqResultPage::DoubleClickSkip() {
    // Works once, and not before the effect has been started; later taps find the flag cleared.
    if (std::exchange(bCanSkip, false)) ClosePage();
}

void MakeEqResultPage::ClosePage() {
    // Taken out before the page closes, so it can be called without touching the page again. A
    // second close, by the routine after a skip, would find it empty and not call it twice.
    Action0 closed = std::exchange(AfterEvet, {});
    UIManager::Instance()->CloseUI(*this, true);
    if (closed) closed();
}

COMPONENTS(ScrollCell_EquipmentSelect, SmithyPage, MakeEquipmentPop, VFX_100068, MakeEqResultPage)
