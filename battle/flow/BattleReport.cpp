// Tells the server how a battle ended, applies what that changes and shows the result. Each kind of battle
// has a request of its own.
#include "battle/BattleSetting.h"
#include "battle/KivoExtension.h"
#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Guilds.h"
#include "data/tables/Modes.h"
#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "framework/ui/UIManager.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/material/ActionSystem.h"
#include "modes/tower/TowerSystem.h"
#include "net/packets/StagePacket.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"
#include "social/guild/GuildSystem.h"
#include "social/ranking/GrailSystem.h"

using Page = BattleResultUIPage;

namespace {

struct Ended {
    BattleResultStatus status;
    int32_t power, enemyPower;  // the low half, as requests carry them
    bool Won() const { return status == BattleResultStatus::Victory; }
};

// What became of a request, for whoever has awaited it.
struct Outcome {
    int error = 0;
    auto Told() {
        return [this](int errorCode) { error = errorCode; };
    }
};
template <class T>
struct Answer : Outcome {
    std::shared_ptr<T> data;
    PacketCallback<T> Taken() {
        constexpr int kUselessAnswer =
            10021;  // the server says that all went well, but answers something else
        return [this](int errorCode, const std::shared_ptr<T>& answer) {
            error = errorCode == 0 && !answer ? kUselessAnswer : errorCode;
            data = answer;
        };
    }
};

template <class T>
Ref<T> System() {
    return GameApplication::Instance()->GetSystem<T>();
}

// ---------------------------------------------------------------- stages

enum { kMainLine = 1, kHell };

bool Hell() { return BattleSetting::StageType == BattleSetting::Hell_Main_Line; }

RewardItems Without(RewardItems items, bool (*empty)(const RewardItem&)) {
    std::erase_if(items, empty);
    return items;
}

// What the page shows is what the tables promise.
RewardItems StageItems() {
    if (Hell())
        return Without(SelectHellStage(BattleSetting::StageId)->GetItemDataEnumerable(),
                       [](const RewardItem& item) { return item.ItemId <= 0; });
    RewardItems items;
    for (const auto& row : SelectStageRewardByStageId(BattleSetting::StageId))
        items.push_back({row.ItemId, row.Quantity});
    return items;
}
RewardItems BonusItems() {
    auto row = SelectStageBonus(BattleSetting::StageId, Hell() ? kHell : kMainLine);
    return Without(row ? row->GetBonusItemDataEnumerable() : RewardItems(),
                   [](const RewardItem& item) { return item.ItemId <= 0 || item.ItemQuantity <= 0; });
}

// Some stages open something new; the home page celebrates it.
void MoveOn() {
    UserDataModel& user = User();
    if (Hell()) return void(++user.HellGameStage);
    if (BattleSetting::StageType == BattleSetting::Main_Line_Hard)
        return user.GameStage_Hard.push_back(BattleSetting::StageId);
    for (int milestone : {20, 30, 40, 60, 200})
        if (user.GameStage() == milestone) user.ShowCases.push_back(milestone);
    if (user.GameStage() <= Tables().MainLineMaxStage()) user.SetGameStage(user.GameStage() + 1);
}

Task<int> ReportStage(Ended ended, Page::Status won, Page::Status lost) {
    Answer<ZVRR_StageGetRewardList> answer;
    co_await StagePacket().SendGetStageReward(Hell() ? kHell : kMainLine, BattleSetting::StageId, ended.Won(),
                                              ended.power, ended.enemyPower,
                                              KivoExtension::GetNowTeamId(User()), answer.Taken());
    if (!ended.Won()) co_return co_await Page::OpenFailed(lost), 0;
    if (answer.error != 0) co_return answer.error;
    int extra = answer.data->_BounsReward;
    RewardItems items = StageItems(), bonus = extra == 1 ? BonusItems() : RewardItems();
    System<ItemSystem>()->ReceiveRewards(answer.data->Rewards());
    MoveOn();
    ValueList message = {Hell() ? "HellMainLineVictory" : "MainLineVictory",
                         ColumnOf(items, &RewardItem::ItemId), ColumnOf(items, &RewardItem::ItemQuantity),
                         ColumnOf(bonus, &RewardItem::ItemId), ColumnOf(bonus, &RewardItem::ItemQuantity)};
    if (!Hell())
        for (int notice : {answer.data->_NoticeId1, answer.data->_NoticeId2, answer.data->_NoticeId3})
            message.push_back(notice);
    message.push_back(extra);
    message.push_back(won);
    co_await Page::Open(std::move(message));
    co_return 0;
}

// ---------------------------------------------------------------- the other battles

Task<int> ReportMaterial(Ended ended) {
    if (!ended.Won()) co_return co_await Page::OpenFailed(Page::Material_Failed), 0;
    Outcome outcome;
    auto sent = System<ActionSystem>()->SendSuccesGetMaterialReward(BattleSetting::ActionId, outcome.Told());
    System<ActionSystem>()->AddCanClearance(BattleSetting::ActionId);
    co_await sent;
    co_return outcome.error;
}

Task<int> ReportCrusade(Ended ended) {
    enum { kWon = 1, kLost };
    bool friends = BattleSetting::StageType == BattleSetting::Cursade_Multi;
    Outcome outcome;
    co_await System<CursadeSystem>()->GetCursadeRewardRequest(
        BattleSetting::StageId, ended.Won() ? kWon : kLost, friends ? BattleSetting::FriendUserId1 : 0,
        friends ? BattleSetting::FriendUserId2 : 0, outcome.Told());
    co_return outcome.error;
}

Task<int> ReportArena(Ended ended) {
    enum { kWon, kLost, kTimeOver, kAfterBattle = 0 };
    bool late = ended.status == BattleResultStatus::TimeOver;
    Answer<ZVRR_ArenaSendAns> answer;
    ArenaSystem::RankChange change;
    co_await System<ArenaSystem>()->SendArenaSendAnsAsync(
        *BattleSetting::EnemyArenaRank,
        ended.Won() ? kWon
        : late      ? kTimeOver
                    : kLost,
        ended.power, ended.enemyPower, [&](int errorCode, const auto& data, ArenaSystem::RankChange now) {
            answer.Taken()(errorCode, data);
            change = now;
        });
    if (!ended.Won())
        co_await Page::Open({"ArenaFailed", change.before, change.after, change.points, Page::Arena_Failed});
    else if (answer.error == 0)
        co_await Page::Open({"ArenaVictory", ColumnOf(answer.data->_DataList, &ZVItemList::_ItemId),
                             ColumnOf(answer.data->_DataList, &ZVItemList::_Quantity), change.before,
                             change.after, change.points, Page::Arena_Victory});
    co_await System<ArenaSystem>()->SendArenaGetEnemyAsync(kAfterBattle);
    co_return ended.Won() ? answer.error : 0;
}

void GoHome() { GameApplication::Instance()->LoadingScene("002_Main", true, false); }

Task<int> ReportTower(Ended ended) {
    constexpr int kSeasonOver = 20700;
    if (!ended.Won()) co_return co_await Page::OpenFailed(Page::MagicTower_Failed), 0;
    Answer<ZVRR_GetTowerReward> answer;
    co_await System<TowerSystem>()->SendTowerGetRewardAsync(
        BattleSetting::MagicTowerLayerId, BattleSetting::MagicTowerTowerId, BattleSetting::MagicTowerRewardId,
        answer.Taken());
    if (answer.error == kSeasonOver) {
        co_await GameApplication::Instance()->OpenMessageText1Pop(
            "Please go back to the homepage and try again", "Error", "Confirm", false, GoHome);
        co_return 0;
    }
    if (answer.error == 0) co_await Page::OpenVictory(answer.data->_DataList, Page::MagicTower_Victory);
    co_return answer.error;
}

// The altars' stages are asked for anew before the result is shown: its buttons lead to the next one.
Task<int> ReportAltar(Ended ended) {
    auto altars = System<AltarSystem>();
    const ZVAltarList* stage = altars->GetAltarStageData(BattleSetting::AltarId);
    if (!stage) throw ArgumentException("no such altar: " + std::to_string(BattleSetting::AltarId));
    Answer<ZVRR_GetAltarReward> answer;
    co_await altars->SendGetAltarStageRewardAsync(BattleSetting::AltarId, ended.Won(), stage->_ActiveDay,
                                                  answer.Taken(), true);
    if (answer.error == 0) co_await altars->UpdateChallengeStatusAsync(answer.Told());
    if (answer.error != 0) co_return answer.error;
    if (!ended.Won()) co_return co_await Page::OpenFailed(Page::AltarTower_Failed), 0;
    System<ItemSystem>()->ModifyUserItems(answer.data->_DataList, QuantityChange::Add);
    co_await Page::OpenVictory(answer.data->_DataList, Page::AltarTower_Victory);
    co_return 0;
}

Task<int> ReportDailyChallenge(Ended ended) {
    if (!ended.Won()) co_return co_await Page::OpenFailed(Page::DailyChallenge_Failed), 0;
    auto [stageId, time] = BattleSetting::DailyChallenge;
    Answer<ZVRR_DailyChallengeGetReward> answer;
    co_await System<DailyChallengeSystem>()->SendArenaGetRewardAsync(stageId, time, ended.power,
                                                                     ended.enemyPower, answer.Taken());
    if (answer.error != 0) co_return answer.error;
    auto stage = SelectDailyChallengeStage(stageId);
    int bonus = answer.data->_BounsReward;
    auto items = Without(bonus == 1 ? stage->GetAllItemDataEnumerable() : stage->GetItemDataEnumerable(),
                         [](const RewardItem& item) { return item.ItemId <= 0; });
    co_await Page::Open({"DailyChallengeVictory", ColumnOf(items, &RewardItem::ItemId),
                         ColumnOf(items, &RewardItem::ItemQuantity), bonus, Page::DailyChallenge_Victory});
    co_return 0;
}

// Whatever the giant has lost counts, also when it still stands.
Task<int> ReportGuild(Ended ended) {
    constexpr int kEnded = 1;
    int stageId = BattleSetting::GuildBattle.StageId();
    int active = SelectGuildStage(stageId)->ActiveValue;
    int64_t left = 0;
    for (const auto& [point, enemy] : KivoCommon::_EnemyRole) left += enemy->HP();
    int damage = int(std::clamp<int64_t>(BattleSetting::GuildBattle.RemainHp - left, 0, INT32_MAX));
    Answer<ZVRR_GuildSendAns> answer;
    co_await System<GuildSystem>()->GuildSendAnsAsync(User().GuildBattleId,
                                                      GameSetting::CurrentTime().DayOfWeek(), stageId, damage,
                                                      kEnded, answer.Taken());
    if (answer.error != 0)
        co_await Page::Open({"GuildError", answer.error, Page::Guild_Error});
    else if (ended.Won())
        co_await Page::Open(
            {"GuildVictory", 0, Page::Guild_Victory, answer.data->_WeekRanking, 0, damage, active});
    else
        co_await Page::Open({"GuildFailed", 0, Page::Guild_Failed, answer.data->_WeekRanking,
                             answer.data->_GuildStageHP, damage, active});
    co_return 0;
}

Task<int> ReportRichMan(Ended ended) {
    enum { kWon, kLost, kIsles = 25 };
    auto events = System<NewActivitySystem>();
    int node = events->AllRichManCount % kIsles;
    Answer<ZVRR_RichManSendBattleAns> answer;
    co_await events->SendRichManBattleAns(node ? node : kIsles, ended.Won() ? kWon : kLost, ended.power,
                                          ended.enemyPower, answer.Taken());
    if (answer.error != 0) co_return answer.error;
    events->RichManBattleResult = ended.Won() ? 1 : 2;
    if (!ended.Won()) co_return co_await Page::OpenFailed(Page::Activity_RichMan_Failed), 0;
    auto items = Without(SelectNewStageInfo(BattleSetting::RichManActivity.StageId)->GetItemDataEnumerable(),
                         [](const RewardItem& item) { return item.ItemId <= 0; });
    co_await Page::Open({"Victory", ColumnOf(items, &RewardItem::ItemId),
                         ColumnOf(items, &RewardItem::ItemQuantity), Page::Activity_RichMan_Victory});
    co_return 0;
}

// Who arranges a defence fights nobody.
Task<int> ReportNothing() { co_return 0; }

// Done when the result is shown; gives the error code of a report that the server has refused.
Task<int> Report(Ended ended) {
    using Battle = BattleSetting;
    switch (Battle::StageType) {
        case Battle::Main_Line:
            return ReportStage(ended, Page::MainLine_Victory, Page::MainLine_Failed);
        case Battle::Main_Line_Hard:
            return ReportStage(ended, Page::MainLineHard_Victory, Page::MainLineHard_Failed);
        case Battle::Hell_Main_Line:
            return ReportStage(ended, Page::HellMainLine_Victory, Page::HellMainLine_Failed);
        case Battle::Material:
            return ReportMaterial(ended);
        case Battle::Cursade:
        case Battle::Cursade_Multi:
            return ReportCrusade(ended);
        case Battle::Arena:
        case Battle::Arena_Virtual:
            return ReportArena(ended);
        case Battle::MagicTower:
            return ReportTower(ended);
        case Battle::Altar:
            return ReportAltar(ended);
        case Battle::Daily_Challenge:
            return ReportDailyChallenge(ended);
        case Battle::Guild:
            return ReportGuild(ended);
        case Battle::Activity_RichMan:
            return ReportRichMan(ended);
        default:
            return ReportNothing();
    }
}

// The player reads why first; then there is nothing left to do on the field.
Task<> LeaveRefused() {
    constexpr int kPopOpens = 500;  // milliseconds
    co_await Delay(kPopOpens);
    auto reads = [] {
        auto pop = UIManager::Instance()->GetSceneUI("Pop_MessageError");
        return pop && pop->IsActive();
    };
    while (reads()) co_await NextFrameTask();
    GoHome();
}

}  // namespace

Task<> BattleManager::BattleResult(BattleResultStatus status) {
    int error = co_await Report({status, int32_t(PlayerPower()), int32_t(EnemyPower())});
    if (error != 0) co_return co_await LeaveRefused();
    co_await System<GrailSystem>()->SendGetGrailCountAsync({});
}
