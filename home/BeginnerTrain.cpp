#include "home/BeginnerTrain.h"

#include "economy/ItemSystem.h"
#include "framework/ZVDebugMsg.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

static constexpr int kRecruitTicket = 303;

// The pieces and monsters that every player begins with have fixed numbers.
static bool SwordIsRefined() {
    auto* sword = User().UserMonsterEquips.Find(1);
    return !sword || (*sword)->Level > 0;
}

static std::string GetBeginnerTrainKey() {
    const UserDataModel& user = User();
    if (user.GameStage() <= 5) return "Guidebook_mainquest";
    auto* monster = user.UserMonsters.Find(1);
    if (user.GameStage() != 6 || !monster) return {};
    if (!SwordIsRefined()) return (*monster)->Level < 3 ? "Guidebook_lvup1" : "Guidebook_equip";
    auto items = System<ItemSystem>();
    return user.CachaponNum == 0 && items->GetOwnItemCount(kRecruitTicket) > 0 ? "Guidebook_gacha" : "";
}

// Whether what a lesson teaches is still to be done, can't be done yet, or has been done meanwhile.
enum class Lesson { Due, Later, Done };

static Lesson StateOf(const std::string& key) {
    using enum Lesson;
    if (key == "Guidebook_equip") return SwordIsRefined() ? Done : Due;
    if (key == "Guidebook_gacha") return User().UserMonsters.Count() < 3 ? Due : Done;
    if (key == "Guidebook_farewell")
        return User().CachaponNum > 0 ? Due : Done;  // or the recruit comes first
    constexpr struct {
        const char* key;
        int fromLevel, toLevel, tier;
    } kGrowth[] = {{"Guidebook_lvup1", 0, 10, 1},
                   {"Guidebook_transfer1", 10, 10, 1},
                   {"Guidebook_lvup2", 0, 30, 2},
                   {"Guidebook_transfer2", 30, 30, 2}};
    for (const auto& [its, fromLevel, toLevel, tier] : kGrowth) {
        if (key != its) continue;
        auto* pupil = User().UserMonsters.Find(2);
        if (!pupil) return Done;
        int level = (*pupil)->Level, itsTier = (*pupil)->MonsterData.OccupationHierarchy;
        if (itsTier != tier) return itsTier < tier ? Later : Done;
        return level < fromLevel ? Later : level <= toLevel ? Due : Done;
    }
    return Due;
}

static std::string SuccessorOf(const std::string& key) {
    bool known = !Content::Locate(key, typeid(GuidebookAsset)).empty();
    return known ? Content::Get<GuidebookAsset>(key)->NextGuidebook : "";
}

// Who left the game between a lesson's deed and its end goes on with the next one.
std::string DueGuidebook() {
    auto guide = System<GuideSystem>();
    std::string key = guide->GuidebookPrefs();
    while (!key.empty() && StateOf(key) == Lesson::Done) key = SuccessorOf(key);
    if (key.empty()) return guide->SkipBeginnerTrain() ? "" : GetBeginnerTrainKey();
    if (StateOf(key) == Lesson::Due) return key;
    ZVDebugMsg::CustomLogWarn(key + " 導引開啟條件不符。");
    return {};
}
