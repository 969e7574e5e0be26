#include "home/BeginnerTrain.h"

#include "shell/Services.h"
#include "economy/ItemSystem.h"
#include "framework/ZVDebugMsg.h"
#include "story/guide/GuideSystem.h"

static constexpr int kRecruitTicket = 303;

// The pieces and monsters that every player begins with have fixed numbers.
static std::string GetBeginnerTrainKey() {
    const UserDataModel& user = User();
    if (user.GameStage() <= 5) return "Guidebook_mainquest";
    auto* sword = user.UserMonsterEquips.Find(1);
    auto* monster = user.UserMonsters.Find(1);
    if (user.GameStage() != 6 || !sword || !monster) return {};
    if ((*sword)->Level < 1) return (*monster)->Level < 3 ? "Guidebook_lvup1" : "Guidebook_equip";
    auto items = GameApplication::Instance()->GetSystem<ItemSystem>();
    return user.CachaponNum == 0 && items->GetOwnItemCount(kRecruitTicket) > 0 ? "Guidebook_gacha" : "";
}

// Whether it still fits: the player may have done what it teaches.
static bool CanGoOn(const std::string& key) {
    if (key == "Guidebook_gacha") return User().UserMonsters.Count() < 3;
    struct Lesson {
        const char* key;
        int fromLevel, toLevel, tier;
    };
    static constexpr Lesson kLessons[] = {{"Guidebook_lvup1", 0, 10, 1},
                                          {"Guidebook_transfer1", 10, 10, 1},
                                          {"Guidebook_lvup2", 0, 30, 2},
                                          {"Guidebook_transfer2", 30, 30, 2}};
    for (const Lesson& lesson : kLessons) {
        if (key != lesson.key) continue;
        auto* pupil = User().UserMonsters.Find(2);
        return pupil && (*pupil)->Level >= lesson.fromLevel && (*pupil)->Level <= lesson.toLevel &&
               (*pupil)->MonsterData.OccupationHierarchy == lesson.tier;
    }
    return true;
}

std::string DueGuidebook() {
    auto guide = GameApplication::Instance()->GetSystem<GuideSystem>();
    std::string key = guide->GuidebookPrefs();
    if (key.empty()) return guide->SkipBeginnerTrain() ? "" : GetBeginnerTrainKey();
    if (CanGoOn(key)) return key;
    ZVDebugMsg::CustomLogWarn(key + " 導引開啟條件不符。");
    return {};
}
