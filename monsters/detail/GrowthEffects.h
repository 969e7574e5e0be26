// The effects of growth that say something: what a treat has given, which level was reached, who left for a
// star. Each is named after the content key of its object.
#pragma once

#include "engine/world/Animator.h"
#include "monsters/MonsterCells.h"
#include "monsters/MonsterLists.h"
#include "monsters/detail/MonsterWidgets.h"

// Over a widget, for as long as they last.
Task<> PlayFed(Ref<UIRect> place, int exp);
Task<> PlayLevel(Ref<UIRect> place, int level, bool isLong);

class VFX_100051 : public Component {
    PANEL(VFX_100051, Component, field(_value))

public:
    void SetVFXContent(int expValue) { _value->SetText("+" + std::to_string(expValue)); }

private:
    Ref<UIText> _value;
};

// A treat on its way to a monster, and the crumbs.
class VFX_100050 : public Component {
    PANEL(VFX_100050, Component, field(FoodImage))

public:
    // Begins anew when it is still on its way.
    void SetVFXContent(int feedItemID);

private:
    std::vector<Ref<UIImage>> FoodImage;
};

class VFX_100073 : public Component {
    PANEL(VFX_100073, Component, field(_textNumbers))

public:
    void SetNumber(int number) {
        for (auto& text : _textNumbers) text->SetText(std::to_string(number));
    }
    void PlayAnimShort() { Holder().Get<Animator>()->SetTrigger("Short"); }
    void PlayAnimLong() { Holder().Get<Animator>()->SetTrigger("Long"); }

private:
    std::vector<Ref<UIText>> _textNumbers;  // itself and its echoes
};

// Monsters fly to another one, which becomes a card and turns round as a new one.
class VFX_100032 : public Component {
    PANEL(VFX_100032, Component, field(CardBack), field(CardBacks), field(Main_Mons), field(Slave_Mons),
          field(Finial_Mons))

public:
    // Shows itself. All but the last are of the same rarity, or nothing is shown.
    void SetContent(const UserMonsterDataModel& Main_Monster, const MonsterList& Slave_Monsters,
                    const UserMonsterDataModel& Final_Monster);

private:
    Ref<UIImage> CardBack;
    std::vector<std::shared_ptr<Sprite>> CardBacks;  // by rarity
    Ref<ScrollCell_Monster> Main_Mons, Finial_Mons;
    std::vector<Ref<ScrollCell_Monster>> Slave_Mons;
};

// With the stars that it has now.
class VFX_100092 : public VFX_100032 {
    PANEL(VFX_100092, VFX_100032, field(star))

public:
    void SetContent(const UserMonsterDataModel& Main_Monster, const MonsterList& Slave_Monsters,
                    const UserMonsterDataModel& Final_Monster) {
        star->SetStar(Final_Monster.Star);
        VFX_100032::SetContent(Main_Monster, Slave_Monsters, Final_Monster);
    }

private:
    Ref<Group_EvolveStar> star;
};
