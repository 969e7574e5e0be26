/*
 * Fills the pop from one message that names a pool. The share of each rarity is worked out from
 * the pool's thresholds, while the single monsters come from the rate list, whose texts are shown
 * as they are. The panel has a fixed number of slots for each rarity; they are filled from the
 * front and the rest are hidden.
 */
#include "economy/gacha/CachaponInfoPop.h"

#include "data/MonsterKeys.h"
#include "data/tables/Monsters.h"
#include "shell/Pictures.h"

using Rarity = Enum_MonsterRarityType;

// The lower rarities bring their names and pictures; the highest shows the occupation that it comes with.
void Slot_RateInfo::SetRateInfo(const ZVCachaponChanceList& chance) {
    std::string name = chance._ShowString, picture = chance._ShowImageId;
    // Either an empty name or "0" means that none is given. Monster 12 then gets the text key
    // MONSTER_NAME_12.
    if (name.empty() || name == "0") name = Format("MONSTER_NAME_{0}", chance._MonsterId);
    Name->SetText(DataText(name));
    // If the monster isn't in the table, the plain name and the listed picture stay.
    if (chance._RarityId >= int(Rarity::UR))
        if (auto kind = SelectMonsterBase(chance._MonsterId)) {
            picture = MonsterIconKey(kind->Id, kind->HighOccupation);
            Name->SetText(
                Format("{0}-{1}", DataText("OCCUPATION_NAME_", kind->HighOccupation), DataText(name)));
        }
    ShowPicture(MonsterIcon, picture);
    Rate->SetText(chance._ClientChanceValue);
    Crown->SetActive(chance._ThisWeekChanceBouns == 1);
}

void CachaponInfoPop::ReceiveMessage(const ValueList& parameters) {
    auto* what = parameters.at(0).Try<std::string>();
    if (!what || *what != "poolID") return;
    auto recruitment = System<CachaponSystem>();
    const CachaponDataModel& pool = recruitment->Pool(parameters.at(1).As<int>());
    auto rates = recruitment->GetCachaponRateList(pool.CachaponId);
    bool features = std::ranges::any_of(rates, [](auto& rate) { return rate._ThisWeekChanceBouns == 1; });
    m_title->SetActive(features);
    m_info->SetActive(features);

    // The pool's values are running totals, so a rarity's share is the difference to the one
    // below. Values of 8000, 9700 and 10000 give N 80.00%, R 17.00% and UR 3.00%.
    const struct {
        Rarity rarity;
        int chance;  // in 1/10,000
        Ref<UIText>& text;
        Ref<SceneObject>& group;
        std::vector<Ref<Slot_RateInfo>>& slots;
    } rarities[] = {{Rarity::UR, pool.ChanceValue3 - pool.ChanceValue2, m_RateUR, URGroup, URInfos},
                    {Rarity::R, pool.ChanceValue2 - pool.ChanceValue1, m_RateR, RGroup, RInfos},
                    {Rarity::N, pool.ChanceValue1, m_RateN, NGroup, NInfos}};
    for (const auto& part : rarities) {
        part.text->SetText(Format("{0:0.00}%", float(part.chance) / 100));
        part.group->SetActive(part.chance > 0);
        size_t shown = 0;
        // Rates beyond the last slot of their rarity are left out.
        for (const auto& rate : rates)
            if (rate._RarityId == int(part.rarity) && shown < part.slots.size())
                part.slots[shown++]->SetRateInfo(rate);
        for (size_t i = 0; i < part.slots.size(); ++i) part.slots[i]->SetActive(i < shown);
    }
}

COMPONENTS(Slot_RateInfo, CachaponInfoPop)
