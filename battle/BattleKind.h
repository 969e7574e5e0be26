// What one kind of battle does in its own way. The mode that it belongs to declares it, in a file such as
// modes/tower/TowerBattle.cpp; battles ask here for everything that differs, and know no mode. What a kind
// doesn't name is as in most battles.
//
//     static const bool declared = BattleKind::Register(
//         {BattleSetting::Daily_Challenge},
//         {.name = [] { return Text(kChallenge); },
//          .enemies = [] { return OpponentsOf(SelectDailyChallengeEnemyByStageId(stage)); },
//          .report = {ReportChallenge, DailyChallengePacket::NetSysEvt::DailyChallenge_Get_Reward},
//          .back = {290, "OpenBattleListPage"}});
#pragma once

#include "battle/BattleSetting.h"
#include "battle/ModeTeam.h"
#include "battle/flow/BattleReport.h"
#include "battle/flow/Opponents.h"
#include "data/CheckpointDataAssets.h"
#include "monsters/MonsterLists.h"
#include "shell/FeatureSystem.h"

class BattleResultUIPage;

// What a battle may bring.
struct BattlePrize {
    RewardItem item;
    bool certain = true;
    bool operator==(const BattlePrize&) const = default;
};
using BattlePrizes = std::vector<BattlePrize>;
BattlePrizes PrizesOf(const RewardItems& items);
template <class Row>
BattlePrizes PrizesOf(const std::shared_ptr<Row>& row) {
    return row ? PrizesOf(row->GetItemDataEnumerable()) : BattlePrizes();
}

struct BattleKind {
    // While the program starts, in any order; so this is no time to ask for a kind.
    static bool Register(const std::vector<BattleSetting::BattleType>& types, const BattleKind& kind);
    static const BattleKind& Of(BattleSetting::BattleType type);
    static const BattleKind& Now() { return Of(BattleSetting::StageType); }
    // Whether it is one of the first five stages, which are fought against set teams.
    static bool IsTraining() { return Now().isTraining && BattleSetting::StageId <= 5; }

    // ---- where it is fought, and against whom
    std::function<std::string()> name = [] { return std::string(); };
    std::function<std::string()> nameInPause;  // none: the same
    // Floor, music, time and the enemies' soul stones. Without a row it is fought on a plain floor.
    std::function<std::shared_ptr<IStageData>()> stage = StageInfo;
    std::function<Opponents()> enemies = StageEnemies;
    bool soulBalls = true;    // appear on the field now and then
    bool mayGiveUp = true;    // once it has begun
    bool isTraining = false;  // its first stages are: they are easier and come with lessons

    // ---- the player's team
    bool hell = false;  // one of the numbered teams for hell fights, under hell's title
    // The one team of a mode that keeps its own, or none when there is no such altar. Without this the
    // numbered teams fight.
    std::function<std::optional<ModeTeam>()> team;
    std::function<Task<bool>(FeatureSystem::Done)> saveTeam = SaveNumberedTeams;
    std::function<void(MonsterList&)> exclude;  // takes out who may not join; without it all may
    // How many may join, against so many enemies; without it that grows with the player's progress.
    std::function<CheckpointDataAssets::CheckpointData(const CheckpointDataAssets&, int enemies)> quota;
    enum class Locks { Progress, ArenaTiers, None };
    Locks locks = Locks::Progress;  // what opens the places that carry a lock

    // ---- before the fight
    std::string page = "MainPage_Battle";  // its content key; the class derives from BattleMainPageBase
    std::function<BattlePrizes()> prizes = [] { return BattlePrizes(); };
    std::function<std::shared_ptr<IStageBonus>()> bonus = [] { return nullptr; };  // pages ask Bonus()
    std::string bonusText = "STAGEBONUS_NAME_";  // how the names of the texts about it begin
    bool bonusInFormation = true;                // the formation page tells the power that it asks for
    std::function<std::string()> note = [] { return ""; };  // stands in the bonus's place when there is none
    bool startsByItself = false;                 // while the player wants that; pages ask StartsByItself()
    std::function<void()> leave = LeaveToPage;
    std::function<Task<bool>()> admit;    // asks the server whether it may begin; without it it may
    std::function<void()> begun = [] {};  // the fighters are on the field

    // ---- after it
    // Also opens BattleResultUIPage, with one of the messages that it takes. Done when the player sees it.
    BattleReport report;
    // The way back: its button's text, and what the home page is told to open (home/MainMainPage.cpp).
    struct Back {
        int text = 0;
        std::string page;
    } back;
    std::function<void()> again;  // offered after a defeat, beside what makes a team stronger
    // Gives the result page its buttons, if it takes more than the above.
    std::function<void(BattleResultUIPage&, bool won)> waysOn = LeadBack;

    bool StartsByItself() const { return startsByItself && BattleSetting::TowerAuto(); }
    // The extra rewards on offer, or none.
    std::shared_ptr<IStageBonus> Bonus() const;

    // ---- what most do
    static std::shared_ptr<IStageData> StageInfo();  // of BattleSetting::StageId
    static Opponents StageEnemies();
    static Task<bool> SaveNumberedTeams(FeatureSystem::Done done);
    static void LeaveToPage();  // the way back
    static void LeadBack(BattleResultUIPage& page, bool won);
};
