/*
 * Fills two popups from the values given to their Open calls. The first looks up the collection
 * book's row for a monster, shows its picture and texts, and then reports the viewing unless a
 * stored key marks it as already counted. The second hands a model key to its stage. Each Open
 * packs its arguments into a list that ReceiveMessage reads back by position, so the two have to
 * change together.
 */
#include "monsters/detail/MonsterIntroducePop.h"

#include "data/tables/CollectionBook.h"
#include "engine/core/Format.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ui/UIManager.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

Task<> MonsterIntroducePop::Open(int monsterId, int rarityId, int occupationId) {
    co_await OpenWith<MonsterIntroducePop>({monsterId, rarityId, occupationId});
}

void MonsterIntroducePop::ReceiveMessage(const ValueList& parameters) {
    int monster = parameters.at(0).As<int>(), rarity = parameters.at(1).As<int>(),
        occupation = parameters.at(2).As<int>();
    // The list carries rarity before occupation, while this lookup wants occupation before rarity.
    // All are plain ints, so a mix-up would still compile.
    auto row = SelectIllustratedBookOccupation(monster, occupation, rarity);
    if (!row) return;
    ShowPicture(MonsterIcon, row->MonsterImageId);
    Name->SetText(
        Format("{0} - {1}", DataText("OCCUPATION_NAME_", occupation), DataText("MONSTER_NAME_", monster)));
    Race->SetText(DataText("MONSTERBOOK_RACE_", occupation));
    Expertise->SetText(DataText("MONSTERBOOK_EXPERTISE_", occupation));
    Likes->SetText(DataText("MONSTERBOOK_LIKE_THING_", occupation));
    Dislikes->SetText(DataText("MONSTERBOOK_NOTLIKE_THING_", occupation));
    Story->SetText(DataText("MONSTERBOOK_STORY_1_", occupation) + "\n\n" +
                   DataText("MONSTERBOOK_STORY_2_", occupation));
    TellFirstView(occupation);
}

// Counts for a task, once for each player and occupation.
void MonsterIntroducePop::TellFirstView(int occupationId) {
    constexpr int kViewed = 90538;
    std::string key = Format("{0}_{1}", User().Id, occupationId);
    if (StoredSettings::Has(key)) return;
    // The key is stored only once the server has accepted the report, so a failed one is tried
    // again at the next opening. The callback keeps its own copy of the key.
    _taskPacket.SendTaskResponse(kViewed, occupationId, 1, [key](int errorCode, const auto&) {
        if (errorCode == 0) StoredSettings::Set(key, 1);
    });
}

Task<> MonsterInteractivePop::Open(std::string modelKey) {
    co_await OpenWith<MonsterInteractivePop>({std::move(modelKey)});
}

void MonsterInteractivePop::ReceiveMessage(const ValueList& parameters) {
    _stage->Show(parameters.at(0).As<std::string>());
}

COMPONENTS(MonsterIntroducePop, MonsterInteractivePop)
