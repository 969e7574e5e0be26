/*
 * Two popups deal with a single piece of equipment, and two helpers give its rank a name and a
 * colour for other screens too. EquipmentConfirmPop shows the piece it was opened with and leads
 * on to refining it or to ChangeEquipmentPop. That one lists what fits a place, sorted once per
 * message, and a tap sends the change and closes the popup when the answer comes. Its cells and
 * taps find their piece by index in the same list, so the list must not change order without a
 * refill.
 */
#include "monsters/equipment/EquipmentPops.h"

#include "data/MonsterKeys.h"
#include "framework/ui/UIManager.h"
#include "monsters/equipment/RefinePop.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

static EquipSystem& Equipment() { return *System<EquipSystem>(); }

std::string EquipRankName(int rank) {
    constexpr int kFirstRank = 2525;
    // Names are consecutive texts: rank 0 is 2525, rank 1 is 2526. A rank outside the enum takes
    // the nearest name instead of some unrelated text.
    return Text(kFirstRank + std::clamp(rank, 0, int(Enum_EquipRank::Max) - 1));
}
Color EquipRankColor(int rank) {
    static constexpr uint32_t kColors[] = {0x7E5A3AFF, 0x1C5F8CFF, 0x96540AFF};
    // The upper bound is the last index of kColors and has to grow with it; rank 5 now gets the
    // third colour.
    return Color::Hex(kColors[std::clamp(rank, 0, 2)]);
}

// ---------------------------------------------------------------- one piece

Task<> EquipmentConfirmPop::Open(std::string mode, EquipSystem::Piece piece) {
    co_await OpenWith<EquipmentConfirmPop>({std::move(mode), std::move(piece)});
}

void EquipmentConfirmPop::ReceiveMessage(const ValueList& parameters) {
    SelGroup = parameters.at(0).As<std::string>();
    OwnMonsterEqData = parameters.at(1).As<EquipSystem::Piece>();
    ShowPiece();
}

// A refined piece is another object.
void EquipmentConfirmPop::OnUIFocus(bool isFocus) {
    if (!isFocus || !OwnMonsterEqData) return;
    // The sequence id stays the same through refining, so it finds the new object. If the player
    // no longer has the piece, the old one stays on show.
    if (auto* piece = User().UserMonsterEquips.Find(OwnMonsterEqData->SequenceID)) OwnMonsterEqData = *piece;
    ShowPiece();
}

void EquipmentConfirmPop::ShowPiece() {
    constexpr int kRefine = 2805, kHighest = 2806;
    const auto& row = OwnMonsterEqData->EquipBaseData;
    if (!row) return;
    // Level 9 counts as highest: the button is then disabled and its caption changes. At 8 one
    // more try is open.
    bool isHighest = row->Fluxing >= kMaxRefineLevel;
    _icon->SetSimpleEqData(row.get());
    _textName->SetText(DataText("ITEM_NAME_", row->EquipId));
    _textRank->SetText(EquipRankName(row->EquipRank));
    _textRank->SetColor(EquipRankColor(row->EquipRank));
    _textArms->SetText(Text(std::stoi(EquipSystem::GetArmsNameKey(row->Arms))));
    ShowPicture(_imageArms, ClassIconKey(row->Arms));
    PropertyDatas->SetPropertyDatas(EquipSystem::GetEquipBuffNumbers(*row));
    // The same equipment at level 9, for comparison. A piece already there has nothing to compare
    // with, and its group is hidden.
    auto best = isHighest ? nullptr : SelectEquipMent(row->EquipId, kMaxRefineLevel);
    _groupMax->SetActive(bool(best));
    if (best) MaxPropertyDatas->SetPropertyDatas(EquipSystem::GetEquipBuffNumbers(*best));
    _groupRefine->SetActive(SelGroup == "Refine");
    _groupInfo->SetActive(SelGroup != "Refine");
    Equipping->SetActive(SelGroup == "Info" && OwnMonsterEqData->EquipMonsterSeqID > 0);
    _buttonRefine->SetInteractable(!isHighest);
    _textRefine->SetText(Text(isHighest ? kHighest : kRefine));
}

void EquipmentConfirmPop::OpenRefinePop() { RefinePop::Open(OwnMonsterEqData); }

void EquipmentConfirmPop::OpenChangeEquipPop() {
    const auto& piece = *OwnMonsterEqData;
    // The values are copied into the callback, so it needs neither this popup nor its piece when
    // it runs.
    CloseThen([place = piece.EquipPlace(), wearer = piece.EquipMonsterSeqID, arms = piece.Arms()] {
        ChangeEquipmentPop::Open(place, wearer, arms);
    });
}

// ---------------------------------------------------------------- others

Task<> ChangeEquipmentPop::Open(Enum_EquipPlace place, int monsterSeqID, int arms) {
    co_await OpenWith<ChangeEquipmentPop>({place, monsterSeqID, arms});
}

void ChangeEquipmentPop::Initialize() {
    EquipList->DataSetEvent.Add(this, &ChangeEquipmentPop::FillCell);
    EquipList->Clicked.Add(this, &ChangeEquipmentPop::OnPieceClicked);
}

// What it wears comes first, then what nobody wears, the strongest before the others.
void ChangeEquipmentPop::ReceiveMessage(const ValueList& parameters) {
    constexpr int kAnyRank = -1;
    SelfMonsSeqID = parameters.at(1).As<int>();
    int arms = parameters.at(2).As<int>();
    MonsterEqList = Equipment().GetSpecPlaceEquipList(parameters.at(0).As<Enum_EquipPlace>(), kAnyRank, arms);
    std::ranges::stable_sort(MonsterEqList, {}, [this](const EquipSystem::Piece& piece) {
        // Tuples compare from left to right, and false sorts before true. For monster 7, its own
        // piece gives (false, 7), a free one (true, 0) and one worn by monster 3 (true, 3), so
        // they come in that order. Power and rank are negated to put high values first.
        return std::tuple(piece->EquipMonsterSeqID != SelfMonsSeqID, piece->EquipMonsterSeqID,
                          -piece->Power(), -piece->EquipRank(), piece->EquipID());
    });
    EmptySet->SetActive(MonsterEqList.empty());
    EmptySet->SetText(Text(EquipSystem::NothingToWear(arms)));
    EquipList->totalCount = int(MonsterEqList.size());
    EquipList->RefillCells();
}

void ChangeEquipmentPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const auto& piece = *MonsterEqList.at(size_t(e.index));
    // A cast to a reference throws on any other type, so the list's cells must be
    // ScrollCell_Equipment.
    dynamic_cast<ScrollCell_Equipment&>(cell).SetEquipSlot(piece, piece.EquipMonsterSeqID == SelfMonsSeqID,
                                                           piece.EquipMonsterSeqID > 0);
}

void ChangeEquipmentPop::OnPieceClicked(ScrollCellBase&, MyButtonEventArgs e) {
    const auto& piece = MonsterEqList.at(size_t(e.index));
    bool isWorn = piece->EquipMonsterSeqID == SelfMonsSeqID;
    // A piece on another monster is listed but can't be taken from it here: for monster 7, a tap
    // on what monster 3 wears does nothing.
    if (piece->EquipMonsterSeqID > 0 && !isWorn) return;
    Equipment().SetMonsterEquipPacket(piece, SelfMonsSeqID,
                                      isWorn ? Enum_SetEquipType::TAKE_OFF : Enum_SetEquipType::PUT_ON,
                                      [self = Ref<ChangeEquipmentPop>(this)](int) {
                                          if (self) self->Close();
                                      });
}

COMPONENTS(EquipmentConfirmPop, ChangeEquipmentPop)
