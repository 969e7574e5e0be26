/*
 * Places a class's monster entries in the fixed slots of a tree and shows the chest that goes with
 * them. The entry count is compared with the slot count: an exact match fills slot after slot, any
 * other count goes through the places that SmallTree() gives. The chest's first look comes from
 * BookArmsRewards, and a claim the server accepts changes it on the spot.
 */
#include "monsters/book/OccupationTrees.h"

#include <numeric>

#include "data/MonsterKeys.h"
#include "data/tables/CollectionBook.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

using Status = MonsterSystem::BookStatus;

void Slot_OccupationTree_UR::Fill(const std::vector<IllustrateMonsterData>& datas,
                                  const std::vector<size_t>& places) {
    // A count that doesn't match is logged and no slot is touched, so the tree keeps what it
    // showed before.
    if (datas.size() != places.size()) return LogError(Format("個數對不上 Data數量:{0}", datas.size()));
    for (size_t i = 0; i < datas.size(); ++i) TreeSlots.at(places[i])->SetMonsterFileDatas(datas[i]);
}

void Slot_OccupationTree_UR::SetTreeSlots(const std::vector<IllustrateMonsterData>& datas) {
    std::vector<size_t> all(TreeSlots.size());
    std::iota(all.begin(), all.end(), 0);
    Fill(datas, all);
}

void Slot_OccupationTree_N::SetTreeSlots(const std::vector<IllustrateMonsterData>& datas, int ClassID,
                                         int BookArmsId) {
    ThisBookArmsID = BookArmsId;
    ShowPicture(OccupationIcon, ClassIconKey(ClassID));
    // With four places, three entries go to 0, 1 and 3, so the last entry skips place 2. The
    // override in Slot_OccupationTree_R sends five to 0, 1, 2, 5 and 6.
    bool large = datas.size() == TreeSlots.size();
    Row3set->SetActive(large);
    if (Row2set) Row2set->SetActive(!large);
    if (large)
        Super::SetTreeSlots(datas);
    else
        Fill(datas, SmallTree());
    const auto& states = System<MonsterSystem>()->BookArmsRewards;
    auto state = std::ranges::find(states, BookArmsId, &ZVIllustratedBookArmsList::_IllustratedBookArmsId);
    // A book without an entry in the list gets a closed chest that can't be pressed.
    ShowChest(state == states.end() ? int(Status::NoReward) : state->_Status);
}

void Slot_OccupationTree_R::SetTreeSlots(const std::vector<IllustrateMonsterData>& datas, int ClassID,
                                         int BookArmsId) {
    Super::SetTreeSlots(datas, ClassID, BookArmsId);
    if (SlotRows.size() > 1) SlotRows[1]->SetActive(datas.size() == TreeSlots.size());
}

void Slot_OccupationTree_N::ShowChest(int status) {
    ChestSprite->SetSprite(status == Status::RewardClaimed ? ChestOpen : ChestClose);
    ChestBtn->SetInteractable(status == Status::RewardWaits);
}

void Slot_OccupationTree_N::GetArmsRewardBtnEvent() {
    if (ThisBookArmsID == 0) return;  // nobody has filled it yet
    System<MonsterSystem>()->GetArmsBookReward(
        ThisBookArmsID, [self = Ref<Slot_OccupationTree_N>(this)](int errorCode, const auto& answer) {
            if (errorCode != 0) return;
            // The widget may be gone when the answer arrives, but the reward is shown either way.
            if (self) self->ShowChest(Status::RewardClaimed);
            ShowBookReward(answer->_ItemList);
        });
}

void Slot_EthnicityIcon::SetEthnicity(const IllustratedBookDataModel& bookDataModel) {
    _id = bookDataModel.Id;
    ShowPicture(MonsterIcon, bookDataModel.IconId);
}

COMPONENTS(Slot_OccupationTree_UR, Slot_OccupationTree_N, Slot_OccupationTree_R, Slot_EthnicityIcon)
