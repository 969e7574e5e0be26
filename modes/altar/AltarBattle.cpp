// A battle at one of the altars, with the team of its door.
#include "battle/BattleKind.h"
#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Modes.h"
#include "economy/ItemSystem.h"
#include "engine/core/Format.h"
#include "modes/altar/AltarSystem.h"

using Battle = BattleSetting;

static Ref<AltarSystem> Altars() { return System<AltarSystem>(); }

static std::string Name() {
    return Format("{0}·{1}", DataText("ALTARID_NAME_", Battle::AltarId),
                  Text(AltarSystem::GetStageOrderStringDbId(Battle::AltarStageOrder)));
}

// Each door admits three classes.
static void ExcludeOtherClasses(MonsterList& monsters) {
    // Without a row for the door every monster is removed.
    auto door = SelectAltarDefine(Battle::StageAltarType);
    std::erase_if(monsters, [&](const auto& monster) { return !door || !door->Admits(monster->Arms()); });
}

// The active day is read from the stored stage before the wait, because a new list would replace
// the stage that the pointer names. An error goes back before any item or result page is touched;
// a loss shows its page and then reports 0, as a win does.
static Task<int> ReportAltar(BattleEnd ended) {
    const ZVAltarList* stage = Altars()->GetAltarStageData(Battle::AltarId);
    if (!stage) throw ArgumentException("no such altar: " + std::to_string(Battle::AltarId));
    Answer<ZVRR_GetAltarReward> answer;
    co_await Altars()->SendGetAltarStageRewardAsync(Battle::AltarId, ended.Won(), stage->_ActiveDay,
                                                    answer.Taken(), true);
    if (answer.error != 0) co_return answer.error;
    if (!ended.Won()) co_return co_await BattleResultUIPage::OpenFailed(), 0;
    System<ItemSystem>()->ModifyUserItems(answer.data->_DataList, QuantityChange::Add);
    co_await BattleResultUIPage::OpenVictory(answer.data->_DataList);
    co_return 0;
}

// Another day has other stages.
static Task<> AddNextStage(Ref<BattleResultUIPage> page) {
    auto door = Battle::StageAltarType;
    if (Altars()->CheckDateSpan()) co_return;
    auto next = co_await Altars()->GetNextAvailableAltarStageAsync(door);
    // The result page may be gone by the time the server has answered. An empty next stands for a
    // finished run as well as for a failed request.
    if (!next || !page) co_return;
    // The stage and the door are held by value, since this coroutine has ended when the button is
    // pressed. The day is checked again at that moment because the page can stay open past
    // midnight.
    page->Add({WayOn::Next([stage = *next, door] {
        if (Altars()->CheckDateSpan()) return GoHome(BattleKind::Now().back.page);
        GameApplication::Instance()->StartAltarBattle(stage._AltarId, stage._StageOrder, door);
    })});
}

// Yesterday's stages don't count any more.
static Task<bool> IsToday() {
    constexpr int kNews = 2573, kChanged = 2574;
    // On the same day the right side isn't evaluated and the battle is admitted at once; otherwise
    // TurnBack's answer decides.
    co_return !Altars()->CheckDateSpan() || co_await TurnBack(kNews, kChanged);
}

// Runs during static initialization, so the name, stage, enemies and team are given as functions
// that read the battle's settings when called.
static const bool declared = BattleKind::Register(
    {Battle::Altar},
    {.name = Name,
     .nameInPause = [] { return DataText("ALTARID_NAME_", Battle::AltarId); },
     .stage = [] { return SelectAltarReward(Battle::AltarId); },
     .enemies = [] { return OpponentsOf(SelectAltarStage(Battle::AltarId)); },
     .team = [] { return AltarSystem::Team(Battle::StageAltarType); },
     .saveTeam =
         [](auto done) { return Altars()->SendAltarBattleTeamSetAsync(Battle::StageAltarType, done, true); },
     .exclude = ExcludeOtherClasses,
     .quota = [](const auto& limits, int) { return limits.AltarData; },
     .prizes = [] { return PrizesOf(SelectAltarReward(Battle::AltarId)); },
     .admit = IsToday,
     .report = {ReportAltar, AltarPacket::NetSysEvt::GetAltarReward},
     .back = {2575, "OpenAltarPage"},
     .waysOn =
         [](BattleResultUIPage& page, bool won) {
             page.Add({WayOn::Back()});
             // Not awaited, so the way back doesn't wait for the server's list.
             if (won) AddNextStage(&page);
         }});
