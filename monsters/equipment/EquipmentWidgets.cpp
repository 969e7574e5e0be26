/*
 * Shows equipment in small parts, from a single piece up to all that a monster wears.
 * Group_MonsterEquipment turns the monster's pieces into a list of sequence ids, looks each up
 * among the player's pieces and hands it to the groove of its place, which draws it and opens the
 * fitting popup on a tap. Its buttons send requests and then raise Changed. It remembers the last
 * set it was dressed in, to tell when there is nothing better to put on.
 */
#include "monsters/equipment/EquipmentWidgets.h"

#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "monsters/equipment/EquipmentPops.h"
#include "monsters/equipment/SuitPop.h"
#include "shell/Notice.h"
#include "shell/Services.h"

static EquipSystem& Equipment() { return *System<EquipSystem>(); }

// Its pieces by place; 0: none.
static std::vector<int> WornBy(const UserMonsterDataModel& monster) {
    std::vector<int> pieces;
    // The place itself is dropped, so entry 0 counts as place 1, entry 1 as place 2, and so on.
    // SetData_Equipment relies on that order.
    for (const auto& [place, sequenceId] : monster.EquipItems) pieces.push_back(sequenceId);
    return pieces;
}

void Slot_SimpleEquipment::SetSimpleEqData(const MonsterEquipDataModel* row, bool isMissing, bool inSuit,
                                           bool bShowLV, bool isHighlight, bool bSuitLight) {
    _icon->SetActive(row);
    // A piece at level 0 shows no level, rather than "+0".
    _level->SetActive(row && bShowLV && row->Fluxing > 0);
    _mask->SetActive(row && isMissing);
    SetSuitActive(row && inSuit);
    Highlight->SetActive(row && isHighlight);
    _light->SetActive(row && bSuitLight);
    // A rank beyond the borders takes the last one: with three sprites, rank 5 uses index 2.
    _border->SetSprite(
        row ? RankBorders.at(size_t(std::clamp(row->EquipRank, 0, int(RankBorders.size()) - 1)))
            : _spriteEmpty);
    if (!row) return;
    ShowItemIcon(_icon, row->EquipId);
    _level->SetText(Format("+{0}", row->Fluxing));
}

void Slot_EquipmentGroove::SetGrooveData(Enum_EquipPlace place, MonsterSystem::Monster monster,
                                         EquipSystem::Piece piece, bool bSuitActive, Action0 FriendEvent) {
    SelPlace = place;
    _monster = std::move(monster), _piece = std::move(piece), _friendEvent = std::move(FriendEvent);
    EqSet->SetSimpleEqData(_piece ? _piece->EquipBaseData.get() : nullptr, false, bSuitActive);
}

void Slot_EquipmentGroove::OpenEvent() {
    if (!_monster) return;
    // The screen's own event goes before everything else, so with one set neither popup opens,
    // whether or not the place holds a piece.
    if (_friendEvent)
        _friendEvent();
    else if (_piece)
        EquipmentConfirmPop::Open("Refine", _piece);
    else
        ChangeEquipmentPop::Open(SelPlace, _monster->SequenceId, _monster->Arms());
}

void Slot_EquipPropertyData::SetPropertyDatas(const std::vector<EquipSystem::Line>& lines) {
    // The rows of the layout set the limit. With four rows and two lines, the last two rows are
    // hidden; lines beyond the rows are not shown.
    for (size_t i = 0; i < BuffGroup.size(); ++i) {
        BuffGroup[i]->SetActive(i < lines.size());
        if (i >= lines.size()) continue;
        BuffTitles.at(i)->SetText(Text(std::stoi(lines[i].titleId)));
        BuffValues.at(i)->SetText(lines[i].number);
    }
}

// ---------------------------------------------------------------- what a monster wears

void Group_MonsterEquipment::SetData_Equipment(const MonsterSystem::Monster& monster) {
    // This compares the old monster with the new one, so it must come before _monster is replaced.
    if (_monster && _monster->Arms() != monster->Arms()) AllSetEqSeqIDs.clear();  // others fit it now
    _monster = monster;
    auto worn = WornBy(*monster);
    auto suit = Equipment().CheckSuitActiveState(worn);
    auto members = suit ? suit->GetEqIDs() : std::vector<int32_t>();
    for (size_t i = 0; i < EqSlots.size(); ++i) {
        // An id that is not among the player's pieces, or a slot beyond the list, leaves the
        // groove empty.
        auto* piece = i < worn.size() ? User().UserMonsterEquips.Find(worn[i]) : nullptr;
        EqSlots[i]->SetGrooveData(Enum_EquipPlace(i + 1), monster, piece ? *piece : nullptr,
                                  piece && std::ranges::count(members, (*piece)->EquipID()) > 0);
    }
    SuitVFX->SetActive(bool(suit));
    // One piece that nobody wears is enough to enable the button, even if it does not fit this
    // monster; ShowDressed tells the player when nothing could be worn.
    SpeedAddBtn->SetInteractable(std::ranges::any_of(
        User().UserMonsterEquips, [](const auto& owned) { return owned.second->EquipMonsterSeqID == 0; }));
    SpeedRemoveBtn->SetInteractable(std::ranges::any_of(worn, [](int piece) { return piece > 0; }));
}

static void SayItWearsTheBest() {
    constexpr int kNothingBetter = 2533, kBestAlready = 2534;
    ShowNotice(kNothingBetter, kBestAlready);
}

void Group_MonsterEquipment::AllEquipPutOn() {
    auto before = WornBy(*_monster);
    if (AllSetEqSeqIDs == before) return SayItWearsTheBest();
    Equipment().SetMonsterAllEquipPacket(_monster->SequenceId, Enum_SetEquipType::PUT_ON,
                                         [self = Ref<Group_MonsterEquipment>(this), before](int) {
                                             if (self) self->ShowDressed(before);
                                         });
}

void Group_MonsterEquipment::ShowDressed(const std::vector<int>& before) {
    constexpr int kEquipment = 2507;
    // Listeners come first: one that passes the updated monster to SetData_Equipment has then
    // replaced _monster before its pieces are read below.
    Changed();
    AllSetEqSeqIDs = WornBy(*_monster);
    if (std::ranges::any_of(AllSetEqSeqIDs, [](int piece) { return piece > 0; })) {
        // From {11, 0} to {11, 12} the change speaks for itself; {11, 0} again means that nothing
        // better was found.
        if (AllSetEqSeqIDs == before) SayItWearsTheBest();
        return;
    }
    // If the empty places were remembered, the next tap would match them and claim that the
    // monster wears the best.
    AllSetEqSeqIDs.clear();
    ShowNotice(kEquipment, EquipSystem::NothingToWear(_monster->Arms()));
}

void Group_MonsterEquipment::AllEquipTakeOff() {
    Equipment().SetMonsterAllEquipPacket(_monster->SequenceId, Enum_SetEquipType::TAKE_OFF,
                                         [self = Ref<Group_MonsterEquipment>(this)](int) {
                                             // The remembered set can stay: unless empty it holds
                                             // at least one piece, so it does not match a bare
                                             // monster.
                                             if (self) self->Changed();
                                         });
}

void Group_MonsterEquipment::OpenEquipSuitPop() {
    std::vector<int> worn;
    // Suits are made up of kinds, so this collects equipment ids, not the sequence ids that WornBy
    // gives.
    for (const auto& piece : Equipment().GetMonsterEquips(*_monster)) worn.push_back(piece->EquipID());
    SuitPop::Open(worn, _monster->Arms());
}

COMPONENTS(Slot_SimpleEquipment, Slot_EquipmentGroove, Slot_EquipPropertyData, Group_MonsterEquipment)
