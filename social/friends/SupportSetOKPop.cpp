/*
 * Opens a pop with a row of lent monsters and fills it. OpenMonstersPop packs its arguments into a
 * message, ReceiveMessage unpacks them by position and hands one monster to each slot, and a
 * tapped slot opens SupportMonsterInfoPop with the copy it kept.
 */
#include "social/friends/SupportSetOKPop.h"

#include "data/MonsterBattlePower.h"
#include "data/MonsterKeys.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"
#include "shell/Pictures.h"
#include "social/friends/SupportMonsterInfoPop.h"

Task<> GameApplication::OpenMonstersPop(std::string content, std::string title, Monsters datalist, int type) {
    // The title goes first here although content is the first parameter; ReceiveMessage reads them
    // in this order.
    co_await OpenWith<SupportSetOKPop>({title, content, datalist, type});
}

void Slot_SupportMonster::SetSupportMonster(const SimpleMonsterData& monster) {
    m_saveSimpleMonsterData = monster;
    ShowPicture(OccClassIcon, ClassIconKey(monster.ArmsId));
    ShowPicture(MonsterFullIcon, MonsterIconKey(monster.MonsterId, monster.OccupationId));
    constexpr int kHighest = 9;
    std::vector<int32_t> worn;
    // Starts at the highest and falls to the least refined piece: 9, 4 and 6 give 4.
    int refined = kHighest;  // as far as all pieces are
    for (const auto& piece : monster.EquipDatas) {
        if (piece._EquipId <= 0) continue;
        worn.push_back(piece._EquipId);
        refined = std::min(refined, piece._EquipFluxing);
    }
    HasEqIcon->SetActive(!worn.empty());
    auto suit = MonsterEquipment::CheckSuitActiveStateEquip(worn);
    Border->SetActive(bool(suit));
    // The frame keeps its old sprite, but it has just been hidden.
    if (!suit) return;
    const std::vector<std::shared_ptr<Sprite>>* frames[] = {&Rank0_SuitBorders, &Rank1_SuitBorders,
                                                            &Rank2_SuitBorders};
    const auto& frame = *frames[std::clamp(suit->EquipSuitRank, 0, 2)];
    // Spreads 0 to 9 evenly over the frames. With four of them, 0 gives 0, 5 gives 20 / 10 = 2 and
    // 9 gives 36 / 10 = 3, so the index stays below the size.
    Border->SetSprite(frame.at(frame.size() * size_t(refined) / (kHighest + 1)));
}

void Slot_SupportMonster::OpenSupportMonsterInfo() { SupportMonsterInfoPop::Open(m_saveSimpleMonsterData); }

void SupportSetOKPop::ReceiveMessage(const ValueList& parameters) {
    Title->SetText(parameters.at(0).As<std::string>());
    const auto& content = parameters.at(1).As<std::string>();
    Content->SetText(content);
    Content->SetActive(!content.empty());
    const auto& monsters = parameters.at(2).As<std::vector<SimpleMonsterData>>();
    for (size_t i = 0; i < MonsList.size(); ++i) {
        // Slots without a monster are hidden; monsters beyond the last slot are not shown.
        MonsList[i]->SetActive(i < monsters.size());
        if (i < monsters.size()) MonsList[i]->SetSupportMonster(monsters[i]);
    }
}

COMPONENTS(Slot_SupportMonster, SupportSetOKPop)
