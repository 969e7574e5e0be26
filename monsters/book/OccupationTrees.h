// Other ways to show the collection book's entries: the occupations of a class as a tree with the class's
// chest, and the icon of a monster's family.
#pragma once

#include "monsters/book/MonsterFilesPop.h"

struct IllustratedBookDataModel;

// One place for each entry.
class Slot_OccupationTree_UR : public Component {
    PANEL(Slot_OccupationTree_UR, Component, field(TreeSlots))

public:
    void SetTreeSlots(const std::vector<IllustrateMonsterData>& datas);

protected:
    void Fill(const std::vector<IllustrateMonsterData>& datas, const std::vector<size_t>& places);
    std::vector<Ref<Slot_MonsterFile>> TreeSlots;
};

// Four places, of which three entries leave the third free.
class Slot_OccupationTree_N : public Slot_OccupationTree_UR {
    PANEL(Slot_OccupationTree_N, Slot_OccupationTree_UR, field(OccupationIcon), field(Row3set),
          optional(Row2set), field(ChestSprite), field(ChestBtn), field(ChestClose), field(ChestOpen),
          action(GetArmsRewardBtnEvent))

public:
    void SetTreeSlots(const std::vector<IllustrateMonsterData>& datas, int ClassID, int BookArmsId);

protected:
    // Where the entries stand when there are too few for all places.
    virtual std::vector<size_t> SmallTree() const { return {0, 1, 3}; }

private:
    void ShowChest(int status);
    void GetArmsRewardBtnEvent();

    Ref<UIImage> OccupationIcon, ChestSprite;
    Ref<SceneObject> Row3set, Row2set;  // only in the large tree, and only in the small one
    Ref<AudioButton> ChestBtn;
    std::shared_ptr<Sprite> ChestClose, ChestOpen;
    int ThisBookArmsID = 0;
};

// Seven places, of which five entries leave the fourth and fifth free.
class Slot_OccupationTree_R : public Slot_OccupationTree_N {
    PANEL(Slot_OccupationTree_R, Slot_OccupationTree_N, optional(SlotRows))

public:
    void SetTreeSlots(const std::vector<IllustrateMonsterData>& datas, int ClassID, int BookArmsId);

protected:
    std::vector<size_t> SmallTree() const override { return {0, 1, 2, 5, 6}; }

private:
    std::vector<Ref<SceneObject>> SlotRows;  // three, of which the small tree leaves out the second
};

class Slot_EthnicityIcon : public Component {
    PANEL(Slot_EthnicityIcon, Component, field(MonsterIcon), action(ToggleEvent))

public:
    void SetEthnicity(const IllustratedBookDataModel& bookDataModel);
    std::function<void(int id)> ToggleFunction;  // the family was chosen

private:
    void ToggleEvent(bool isOn) {
        if (isOn && ToggleFunction) ToggleFunction(_id);
    }

    Ref<UIImage> MonsterIcon;
    int _id = 0;
};
