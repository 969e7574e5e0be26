/*
 * Plays the effects that accompany a monster's growth. PlayFed and PlayLevel hand PlayOver a key,
 * a duration and a function that fills the effect; PlayOver borrows the object from the pool, lays
 * it over the widget and gives it back. The other effects are filled by their owners and switch
 * themselves on.
 */
#include "monsters/detail/GrowthEffects.h"

#include "economy/items/ItemWidgets.h"
#include "framework/ZVDebugMsg.h"
#include "framework/content/MonoObjectPool.h"

// An effect that lies over a screen goes with it when that is closed meanwhile.
template <class TEffect>
static Task<> PlayOver(Ref<UIRect> place, std::string key, int milliseconds,
                       std::function<void(TEffect&)> play) {
    Ref<UIRect> effect = co_await MonoObjectPool::GetAddressableUIObjectAsync(key);
    // The widget may have vanished while the effect was loading; then nothing is played, but the
    // object still goes back to the pool.
    if (effect && place) {
        effect->Holder().SetParent(&place->Holder());
        effect->Holder().scale = {1, 1, 1};
        effect->Stretch();
        effect->SetActive(true);
        play(*effect->Holder().Get<TEffect>());
        co_await Delay(milliseconds);
    }
    if (effect) MonoObjectPool::RecycleAddressableUIObject(key, effect);
}

Task<> PlayFed(Ref<UIRect> place, int exp) {
    return PlayOver<VFX_100051>(place, "100051", 1000, [exp](auto& effect) { effect.SetVFXContent(exp); });
}

Task<> PlayLevel(Ref<UIRect> place, int level, bool isLong) {
    return PlayOver<VFX_100073>(place, "100073", 433, [=](auto& effect) {
        effect.SetNumber(level);
        isLong ? effect.PlayAnimLong() : effect.PlayAnimShort();
    });
}

void VFX_100050::SetVFXContent(int feedItemID) {
    SetActive(false);
    for (auto& part : FoodImage) ShowItemIcon(part, feedItemID);
    SetActive(true);
}

void VFX_100032::SetContent(const UserMonsterDataModel& Main_Monster, const MonsterList& Slave_Monsters,
                            const UserMonsterDataModel& Final_Monster) {
    int rarity = Main_Monster.RarityId;
    // Returns before SetActive(true), so a mixed group doesn't bring the effect up.
    if (std::ranges::any_of(Slave_Monsters, [=](const auto& slave) { return slave->RarityId != rarity; }))
        return ZVDebugMsg::CustomDebugLog("不應該會發生的狀況");
    // Rarities count from 1: rarity 3 takes CardBacks[2]. One outside the list leaves the sprite
    // as it is.
    if (rarity >= 1 && rarity <= int(CardBacks.size())) CardBack->SetSprite(CardBacks[size_t(rarity - 1)]);
    Main_Mons->SetScrollCell(Main_Monster, Main_Monster.InBattleTeam(), false, false, false);
    // Cells without a monster are hidden, and monsters beyond the last cell are left out.
    for (size_t i = 0; i < Slave_Mons.size(); ++i) {
        Slave_Mons[i]->SetActive(i < Slave_Monsters.size());
        if (i < Slave_Monsters.size()) Slave_Mons[i]->SetScrollCell(*Slave_Monsters[i], false);
    }
    Finial_Mons->SetScrollCell(Final_Monster, Final_Monster.InBattleTeam(), false, false, false);
    SetActive(true);
}

COMPONENTS(VFX_100051, VFX_100050, VFX_100073, VFX_100032, VFX_100092)
