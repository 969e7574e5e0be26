/*
 * Runs a battle in fixed steps: Begin takes the stones, time limit and fighters from a
 * BattleManager, and each frame then plays as many steps as KivoCommon reports due. A step moves
 * the fighters, counts time, lets soul balls and stones work, and finally asks whether a side is
 * gone or time is up. That verdict clears _startFire, which stops the steps, and starts the End
 * routine, whose last act completes the task behind Finished. Fighters, clock and pause are shared
 * static state in KivoCommon, so Begin must fill it before the first step.
 */
#include "battle/flow/KivoMainCamera.h"

#include "battle/BattleKind.h"
#include "data/WeaponClass.h"
#include "data/tables/Growth.h"
#include "engine/core/Clock.h"
#include "engine/core/Number.h"
#include "engine/world/Animator.h"
#include "engine/world/NavAgent.h"
#include "framework/audio/AudioManager.h"
#include "framework/content/ZVAddressable.h"
#include "shell/Services.h"

static constexpr int64_t kTicksPerSecond = 10'000'000;

void KivoMainCamera::OnCreate() {
    ZVBehaviour::OnCreate();
    KivoCommon::StartSet();
}

void KivoMainCamera::Begin(BattleManager& battle) {
    _battle = battle;
    _playersStones = StonesOf(battle.PlayersStoneLv);
    _enemysStones = StonesOf(battle.EnemysStoneLv);
    bool fast = BattleSetting::DoubleSpeed();
    Clock::SetTimeScale(fast ? 2 : 1);
    KivoCommon::_Tempo = fast ? 2 : 1;
    KivoCommon::_SkillAuto = BattleSetting::StageAuto();
    const IStageData& stage = *battle.StageData();
    KivoCommon::SetGameTimeTicks(stage.TimeLimit * kTicksPerSecond);
    KivoCommon::_StageSoulBall = stage.StageSBProbability;
    KivoCommon::_KillSoulBall = stage.KillSBProbability;
    // Not awaited: the fight starts without its noises, and PlayBGS has nothing to loop over until
    // the first pair of clips is there.
    LoadAudioData();
    Join(battle.Players(), 0);
    Join(battle.Enemys(), 1);
    _startFire = true;
}

// Who makes way for whom: the large and the rare stand their ground.
static int AvoidancePriority(const KivoRoleObject& fighter) {
    if (fighter._TeamType == 1) {
        if (std::to_string(fighter._MonsterId).starts_with("21")) return 0;
        if (fighter._SizeScale >= 2.5f) return 1;
        if (fighter._SizeScale >= 1.5f) return 2;
    }
    // Rarities 1, 2 and 3 give 5, 4 and 3; a rarity outside that range gets 3 as well.
    return fighter._RarityId >= 1 && fighter._RarityId <= 3 ? 6 - fighter._RarityId : 3;
}

void KivoMainCamera::Join(const BattleManager::Side& side, int teamType) {
    int index = 0;
    for (const auto& [point, placed] : side) {
        // Counted before the check, so an entry without data or model still uses up its number: if
        // the second of three is missing, the others get 0 and 2.
        int pointId = index++;
        if (!placed.Data || !placed.Object) continue;
        auto fighter = teamType == 0 ? KivoCommon::CreateRoleObject(*placed.Data)
                                     : KivoCommon::CreateArenaEnemyObject(*placed.Data);
        fighter->_BattlePower = placed.FullAP;
        KivoRoleObject& joined = KivoCommon::Register(
            std::move(fighter), {placed.Object, placed.Data, placed.Equipment},
            teamType == 0 ? "Role" : "Emeny", pointId, teamType == 0 ? 1 : placed.Data->Magnification);
        if (joined._NavMeshAgent) joined._NavMeshAgent->avoidancePriority = AvoidancePriority(joined);
    }
}

// The level at index i belongs to stone i + 1, and level 0 means there is none: {0, 3, 0, 1, 0}
// looks up stone 2 at level 3 and stone 4 at level 1. UseStones picks a timer by StoneId - 1 out
// of five, so ids must stay within 1 to 5.
KivoMainCamera::Stones KivoMainCamera::StonesOf(const std::vector<int>& levels) {
    Stones side;
    for (size_t i = 0; i < levels.size(); ++i)
        if (auto stone = levels[i] > 0 ? KivoCommon::SearchSoulStone(int(i) + 1, levels[i]) : nullptr)
            side.stones.push_back(*stone);
    return side;
}

// ---------------------------------------------------------------- a frame

void KivoMainCamera::OnUpdate() {
    if (!_startFire) return;
    if (KivoCommon::_Pause) return CloseBGS();
    PlayBGS();
    // _startFire is asked again before each step because a step may end the fight; steps still due
    // are then dropped, and End isn't started twice.
    for (int steps = KivoCommon::CheckNextTick(); steps > 0 && _startFire; --steps) Step();
}

void KivoMainCamera::Step() {
    KivoCommon::Step();
    CountTime();
    Decide();
}

// The clock counts what was fought: nobody loses by time because the machine is slow.
void KivoMainCamera::CountTime() {
    KivoCommon::SetGameTimeTicks(KivoCommon::GameTimeTicks() -
                                 int64_t(KivoCommon::kStepTime * float(kTicksPerSecond)));
    _soulBallTime += KivoCommon::kStepTime;
    DropSoulBall();
    UseStones(_playersStones, 0);
    UseStones(_enemysStones, 1);
}

void KivoMainCamera::DropSoulBall() {
    constexpr float kBetweenBalls = 20;
    if (_soulBallTime < kBetweenBalls || !BattleKind::Now().soulBalls) return;
    // Reset before the draw, so a try that yields no ball also costs the full 20 seconds.
    _soulBallTime = 0;
    auto enemies = KivoCommon::Fighters(1);
    std::erase_if(enemies, [](auto& enemy) { return enemy->HP() <= 0; });
    int ball = KivoCommon::TryStageSoulBall();
    if (ball == 0 || enemies.empty()) return;
    KivoCommon::CreateSoulBall(ball,
                               enemies[size_t(Random::Shared().Range(0, int(enemies.size())))]->Position());
}

void KivoMainCamera::UseStones(Stones& side, int teamType) {
    for (float& time : side.time) time += KivoCommon::kStepTime;
    for (const SoulStoneDataModel& stone : side.stones) {
        float& time = side.time[size_t(stone.StoneId - 1)];
        // Timers start at 0, so a stone with a cycle of 5 seconds first works after 5 seconds, not
        // at once.
        if (time < stone.CycleValue) continue;
        time = 0;
        for (auto& fighter : KivoCommon::Fighters(teamType))
            if (fighter->HP() > 0) fighter->AddSoulStone(&stone);
    }
}

// ---------------------------------------------------------------- the noise of the fight

Task<> KivoMainCamera::LoadAudioData() {
    static const struct {
        std::vector<int> arms;
        int (BattleManager::*few)() const;
        const char *loud, *quiet;
    } kNoises[] = {{{1, 2, 5, 7}, &BattleManager::SwordLow, "20632_InBattle_Sword", "20642_InBattle_Sword2"},
                   {{3}, &BattleManager::ArrowLow, "20633_InBattle_Arrow", "20643_InBattle_Arrow2"},
                   {{6}, &BattleManager::CannonLow, "20634_InBattle_Cannon1", "20644_InBattle_Cannon3"},
                   {{4}, &BattleManager::SpellLow, "20636_InBattle_Spell", "20646_InBattle_Spell2"}};
    Keep<KivoMainCamera> self(*this);
    auto source = [this](const std::shared_ptr<AudioClip>& clip) {
        auto& made = _battle->InitializeAudioSource(true, AudioManager::AudioMixerGroupSoundEffect());
        made.clip = clip;
        return Ref<AudioSource>(made);
    };
    for (const auto& noise : kNoises) {
        auto loud = co_await AudioManager::GetAudioAsset(noise.loud);
        auto quiet = co_await AudioManager::GetAudioAsset(noise.quiet);
        // The component may have been destroyed while the clips loaded, so this comes before
        // anything is made from them.
        if (!Alive()) co_return;
        _noises.push_back({noise.arms, ((*_battle).*noise.few)(), source(loud), source(quiet)});
    }
}

void KivoMainCamera::PlayBGS() {
    for (Noise& noise : _noises) {
        int count = 0;
        for (int teamType : {0, 1})
            for (const auto& [point, fighter] : KivoCommon::SideOf(teamType))
                count += std::find(noise.arms.begin(), noise.arms.end(), fighter->_Arms) != noise.arms.end();
        // Both sides count together, and the threshold itself still belongs to the quiet loop:
        // with few at 3, three fighters sound quiet and four loud.
        AudioSource& on = count > noise.few ? *noise.loud : *noise.quiet;
        AudioSource& off = count > noise.few ? *noise.quiet : *noise.loud;
        off.Stop();
        if (count > 0 && !on.IsPlaying()) on.Play();
    }
}

void KivoMainCamera::CloseBGS() {
    for (Noise& noise : _noises) {
        noise.loud->Stop();
        noise.quiet->Stop();
    }
}

// ---------------------------------------------------------------- the end

void KivoMainCamera::Decide() {
    // The quantities are looked at before the clock, so a last enemy who falls in the very step in
    // which time runs out still makes a Victory. Only when both sides are gone at the same check
    // is it a Tie.
    bool players = KivoCommon::PalyerQuantity() > 0, enemies = KivoCommon::EnemyQuantity() > 0;
    if (players && enemies && KivoCommon::GameTimeTicks() > 0) return;
    _startFire = false;
    auto status = !players && !enemies ? BattleResultStatus::Tie
                  : !players           ? BattleResultStatus::Failed
                  : !enemies           ? BattleResultStatus::Victory
                                       : BattleResultStatus::TimeOver;
    StartRoutine(End(status));
    Decided(status);
}

Routine KivoMainCamera::End(BattleResultStatus status) {
    constexpr float kPause = 2;  // seconds
    Clock::SetTimeScale(1);
    // BeginCreateSupportMonster reads this too: friends who arrive from now on are no longer added
    // to the fight.
    KivoCommon::BattleEnd = true;
    KivoCommon::ClearVFXObject();
    CloseBGS();
    // Also who has just fallen, or has run out of time.
    for (int teamType : {0, 1})
        for (auto& fighter : KivoCommon::Fighters(teamType)) {
            if (fighter->_NavMeshAgent) fighter->_NavMeshAgent->SetEnabled(false);
            if (fighter->_Animator) fighter->_Animator->SetBool("Move", false);
            fighter->_SufferControl.CloseSet();
        }
    // The side that cheers: the enemies after a defeat, a tie or time over. The check of HP below
    // leaves out the fallen.
    int left = status == BattleResultStatus::Victory ? 0 : 1;
    co_await WaitSeconds(kPause);
    StartRoutine(FadeFallen());
    for (auto& fighter : KivoCommon::Fighters(left))
        if (fighter->HP() > 0 && fighter->_Animator) fighter->_Animator->SetTrigger("Happy");
    if (auto music = GameApplication::Instance()->MainMusic()) music->SetVolume(0);
    if (_battle) _battle->BattleResultPlayOneShot(status);
    if (left == 1) CountEnemies();
    co_await WaitSeconds(kPause);
    // Two pauses of 2 seconds lie behind, so whoever awaits Finished goes on about 4 seconds after
    // the verdict.
    _finished.SetResult();
}

// The battle's steps, with which the fallen fade, ended while some of them lay there.
Routine KivoMainCamera::FadeFallen() {
    // Goes on until a pass finds no fallen fighter whose _IsDieValue is still unset. It waits one
    // battle step between passes, so that Dissolve is called at the pace of the fight.
    for (bool fading = true; fading;) {
        fading = false;
        for (int teamType : {0, 1})
            for (auto& fighter : KivoCommon::Fighters(teamType))
                if (fighter->HP() <= 0 && !fighter->_IsDieValue) {
                    fighter->SetMaterial("_Dissolve", 1);
                    fighter->Dissolve();
                    fading = true;
                }
        co_await WaitSeconds(KivoCommon::kStepTime);
    }
}

void KivoMainCamera::CountEnemies() {
    struct Members {
        int32_t Failed::*most, Failed::*last;
    };
    static const std::map<int, Members> kMembers = {
        {WeaponClass::Sword, {&Failed::_SwordHp, &Failed::_SwordHpLast}},
        {WeaponClass::Archer, {&Failed::_ArcherHp, &Failed::_ArcherHpLast}},
        {WeaponClass::Mage, {&Failed::_MageHp, &Failed::_MageHpLast}},
        {WeaponClass::Rogue, {&Failed::_RougeHp, &Failed::_RougeHpLast}},
        {WeaponClass::Spear, {&Failed::_SpearHp, &Failed::_SpearHpLast}}};
    // Adds to the totals in BattleSetting::failed without clearing them. Two archers with 1000 hit
    // points each, left with 300 and 200, raise _ArcherHp by 2000 and _ArcherHpLast by 500.
    for (const auto& [point, fighter] : KivoCommon::_EnemyRole) {
        auto members = kMembers.find(fighter->_Arms);
        if (members == kMembers.end()) continue;
        // Added in 64 bits, so the sum can't overflow before Narrow fits it into the 32-bit field.
        auto count = [](int32_t& sum, int64_t hp) { sum = Narrow(sum + hp); };
        count(BattleSetting::failed.*members->second.most, fighter->_HPMax);
        count(BattleSetting::failed.*members->second.last, fighter->HP());
    }
}

COMPONENTS(KivoMainCamera)
