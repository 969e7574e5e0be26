// One of the monsters that a player lends: as much of it as others may know.
//
//     SupportMonsterInfoPop::Open(monster);
#pragma once

#include "data/state/SimpleMonsterData.h"
#include "framework/ui/UIManager.h"
#include "monsters/detail/MonsterStage.h"
#include "monsters/detail/MonsterWidgets.h"
#include "monsters/equipment/EquipmentWidgets.h"
#include "shell/MessagePops.h"

// Shows a single lent monster to whoever opens it with Open. The monster travels as the only entry
// of the message, and ReceiveMessage takes it out again and fills the widgets, so both must agree
// on its type and position. The two actions for taps rely on that having happened.
class SupportMonsterInfoPop : public MessagePopBase {
    PANEL(SupportMonsterInfoPop, MessagePopBase, field(_stage), field(TitleName), field(OccupationIcon),
          field(RarityIcon), field(ClassIcon), field(ClassName), field(ATKInfo), field(Stars), field(Level),
          field(AP), field(StrengthenBG), field(StrengthenNum), field(_spritesStrengthen),
          field(EquipGrooves), action(OnMagnifierClick), action(ShowEqsDetail), action(Close))

public:
    static Task<Ref<SupportMonsterInfoPop>> Open(const SimpleMonsterData& monster) {
        return OpenWith<SupportMonsterInfoPop>({monster});
    }
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void SetPop();
    void ShowModel();
    void SetData_StrengthenCount();
    void SetData_Equipment();
    // The ids of the pieces in use, without the empty places.
    std::vector<int> Worn() const;
    void OnMagnifierClick();
    void ShowEqsDetail();

    Ref<MonsterStage> _stage;
    Ref<UIText> TitleName, ClassName, ATKInfo, Level, AP, StrengthenNum;
    Ref<UIImage> OccupationIcon, RarityIcon, ClassIcon, StrengthenBG;
    Ref<Group_EvolveStar> Stars;
    std::vector<std::shared_ptr<Sprite>> _spritesStrengthen;
    std::vector<Ref<Slot_SimpleEquipment>> EquipGrooves;  // by place

    // A copy of its own, so the pop doesn't depend on the opener's data.
    SimpleMonsterData ThisSimpleMonData;
    // Empty until ShowModel has built a monster.
    std::string _modelKey;
};
