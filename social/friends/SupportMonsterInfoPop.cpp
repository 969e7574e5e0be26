/*
 * Fills the pop for one lent monster from the SimpleMonsterData in its message. ReceiveMessage
 * keeps a copy and SetPop spreads it over the widgets: names and icons straight from the ids, then
 * strengthening, equipment and the model. The later taps work from that copy and from the model
 * key that ShowModel leaves behind.
 */
#include "social/friends/SupportMonsterInfoPop.h"

#include "data/MonsterBattlePower.h"
#include "data/MonsterKeys.h"
#include "economy/items/ItemPops.h"
#include "monsters/MonsterSystem.h"
#include "monsters/detail/MonsterIntroducePop.h"
#include "shell/Pictures.h"

void SupportMonsterInfoPop::ReceiveMessage(const ValueList& parameters) {
    ThisSimpleMonData = parameters.at(0).As<SimpleMonsterData>();
    SetPop();
}

void SupportMonsterInfoPop::SetPop() {
    const SimpleMonsterData& monster = ThisSimpleMonData;
    TitleName->SetText(Format("{0} - {1}", DataText("OCCUPATION_NAME_", monster.OccupationId),
                              DataText("MONSTER_NAME_", monster.MonsterId)));
    ShowPicture(RarityIcon, RarityIconKey(monster.RarityId));
    ShowPicture(OccupationIcon, OccupationIconKey(monster.OccupationId));
    ShowPicture(ClassIcon, ClassIconKey(monster.ArmsId));
    ClassName->SetText(MonsterSystem::GetArmsNameByArmsId(monster.ArmsId));
    AP->SetText(std::to_string(monster.Power));
    Stars->SetStar(monster.Star);
    SetData_StrengthenCount();
    SetData_Equipment();
    ShowModel();
}

// The rest follows from the tables.
void SupportMonsterInfoPop::ShowModel() {
    const SimpleMonsterData& data = ThisSimpleMonData;
    // The message has no maximum level, attack range or model key, so a full monster is built from
    // its ids to ask for them.
    auto monster = UserMonsterDataModel::Create({0, data.MonsterId, data.RarityId, data.OccupationId},
                                                data.Level, data.Star, data.ScaleSize);
    // With no such monster the level, the attack text and the model are left as they were.
    if (!monster) return;
    Level->SetText(Format("{0}/{1}", data.Level, monster->MaxLevel()));
    ATKInfo->SetText(AttackRange(*monster));
    // Kept for OnMagnifierClick, which does nothing while it is empty.
    _modelKey = ModelKey(*monster);
    _stage->Show(_modelKey);
    _stage->Shine(data.OccupationId);
}

void SupportMonsterInfoPop::SetData_StrengthenCount() {
    int count = ThisSimpleMonData.Strength;
    StrengthenNum->SetText(std::to_string(count));
    // The count is first turned into a badge number; at() throws when there is no sprite for it.
    StrengthenBG->SetSprite(_spritesStrengthen.at(StrengthenBadge(count)));
}

// ---------------------------------------------------------------- what it wears

std::vector<int> SupportMonsterInfoPop::Worn() const {
    // The result closes up over empty places, so an index in it is no place number.
    // SetData_Equipment goes through EquipDatas for that reason.
    std::vector<int> worn;
    for (const auto& piece : ThisSimpleMonData.EquipDatas)
        if (piece._EquipId > 0) worn.push_back(piece._EquipId);
    return worn;
}

// A suit shines as its weakest piece does.
void SupportMonsterInfoPop::SetData_Equipment() {
    const auto& pieces = ThisSimpleMonData.EquipDatas;  // none: it wears nothing
    auto suit = MonsterEquipment::CheckSuitActiveStateEquip(Worn());
    auto members = suit ? suit->GetEqIDs() : std::vector<int32_t>();
    // Starts at the top so that the first worn piece sets it: pieces at 5, 3 and 7 end at 3.
    int level = INT_MAX;
    for (size_t place = 0; place < EquipGrooves.size(); ++place) {
        // The list may be shorter than the grooves, so the size is checked before the piece is
        // read.
        bool worn = place < pieces.size() && pieces[place]._EquipId > 0;
        EquipGrooves[place]->SetActive(worn);
        auto row = worn ? SelectEquipMent(pieces[place]._EquipId, pieces[place]._EquipFluxing) : nullptr;
        // A groove without a row gets null. The last argument tells whether the piece belongs to
        // the active suit.
        EquipGrooves[place]->SetSimpleEqData(row ? &*row : nullptr, false,
                                             row && std::ranges::count(members, row->EquipId) > 0);
        if (worn) level = std::min(level, int(pieces[place]._EquipFluxing));
    }
    _stage->Wear(suit ? suit->GetSuitVFX(level).value_or("") : "");
}

void SupportMonsterInfoPop::ShowEqsDetail() {
    constexpr int kTitle = 2513;
    auto worn = Worn();
    // The item pop takes ids and quantities as two lists of equal length, so each piece is given a
    // quantity of 1.
    if (!worn.empty()) ItemBackpackUIPop::Open(worn, std::vector<int>(worn.size(), 1), Text(kTitle));
}

void SupportMonsterInfoPop::OnMagnifierClick() {
    if (!_modelKey.empty()) MonsterInteractivePop::Open(_modelKey);
}

COMPONENTS(SupportMonsterInfoPop)
