// Soul balls, which help a whole side for a moment, and the altars' stones, which do so all through a battle.
#include <numbers>

#include "battle/flow/BattleManager.h"
#include "data/tables/Growth.h"
#include "engine/scene/Tween.h"
#include "engine/world/Collider.h"
#include "engine/world/ParticleEffect.h"
#include "framework/ZVDebugMsg.h"
#include "framework/audio/AudioManager.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/ui/ZVTouch.h"

namespace {

struct Ball {
    int id, purpose;
    float harmRatio, seconds;
    int hitEffect;
};
// The order counts for BeginKivoSoulBallSkillNew, which goes through the rows in turn;
// GetSoulBallId draws among them with equal chances.
constexpr Ball kBalls[] = {
    {72001, Purpose::MoreHarm, 0.25f, 5, 70001},       // more damage
    {72002, Purpose::LessHarm, 0.25f, 5, 70002},       // less harm
    {72003, Purpose::CriticalChance, 0.1f, 5, 70011},  // critical hits
    {72004, Purpose::Life, 0.05f, 1, 70004},           // hit points
};

const Ball* FindBall(int id) {
    for (const Ball& ball : kBalls)
        if (ball.id == id) return &ball;
    return nullptr;
}

}  // namespace

// ---------------------------------------------------------------- whether there is one

int KivoCommon::GetSoulBallId() { return kBalls[Random::Shared().Range(0, int(std::size(kBalls)))].id; }

// Returns 0, the number of no ball, when the draw fails. The draw starts at 1, so a percent of 0
// never gives a ball.
static int TryBall(float percent) {
    return percent >= float(Random::Shared().Range(1, 100)) ? KivoCommon::GetSoulBallId() : 0;
}
int KivoCommon::TrySoulBall() { return TryBall(_KillSoulBall); }
int KivoCommon::TryStageSoulBall() { return TryBall(_StageSoulBall); }

// ---------------------------------------------------------------- one to tap

static void PutAway(const Ref<ParticleEffect>& ball) {
    // The flight must stop before the ball goes back to the pool, or it would go on moving an
    // object that may already be in use elsewhere. The touch handler is cleared because ZVTouch
    // stays on the object, and the next showing adds its own; an old one would fire along with it.
    Tween::Cancel(ball->Holder());
    ball->Holder().Get<ZVTouch>()->onClick.Clear();
    Zavel::MonoObjectPool::RecycleAddressableParticle(ball->Name(), ball);
}

// How much nearer than its goal the ball ends, and how much smaller, so that it looks the same: the camera
// may have come so low that the goal lies in the ground.
static constexpr float kWay = 0.5f;

// Moves with the camera, and lies within the window, whatever its shape.
static Vec3 GoalOfBalls(const Ref<Camera>& camera) {
    // An offset from the camera's parent, so it can only be used as a place in the world when
    // there is no such parent to add.
    constexpr Vec3 kGoal{1.25f, 4.5f, -2};
    constexpr float kMargin = 0.12f;  // of the window's shorter side
    if (!camera || !camera->Holder().Parent()) return kGoal;
    Vec3 eye = camera->Holder().WorldPosition();
    // Only half the way from the eye to the goal is taken. Half as far and half as large looks the
    // same on the screen.
    Vec3 seen = camera->WorldToScreen(eye + (kGoal + camera->Holder().Parent()->position - eye) * kWay);
    Vec2 view = camera->ViewSize();
    float margin = std::min(view.x, view.y) * kMargin;
    // In a window of 1000 by 2000 the margin is 120, so x is kept within 120 to 880 and y within
    // 120 to 1880. The depth is left alone, so the ball moves sideways but not nearer.
    return camera->ScreenToWorld(
        {std::clamp(seen.x, margin, view.x - margin), std::clamp(seen.y, margin, view.y - margin), seen.z});
}

// It flies towards the player, and away if nobody taps it.
static Task<> ShowBall(const Ball& kind, Vec3 position) {
    // kind is a reference that is read again after the wait for the effect, so it has to outlive
    // this call; CreateSoulBall passes a row of the constant table.
    constexpr float kSize = 1.1f, kTouchRadius = 0.3f, kHeight = 0.5f, kFlight = 12;
    Ref<ParticleEffect> ball =
        co_await Zavel::MonoObjectPool::GetAddressableParticleAsync(std::to_string(kind.id));
    if (!ball) co_return;
    // The battle may have ended while the effect was loading; the ball is then handed back without
    // being shown.
    if (KivoCommon::BattleEnd)
        co_return Zavel::MonoObjectPool::RecycleAddressableParticle(ball->Name(), ball);
    SceneObject& object = ball->Holder();
    object.SetWorldPosition(position + Vec3{0, kHeight, 0});
    object.scale = {kSize, kSize, kSize};
    object.GetOrAdd<SphereCollider>().radius = kTouchRadius;
    object.GetOrAdd<ZVTouch>().onClick.Add([ball, id = kind.id] {
        if (auto battle = BattleManager::Instance())
            Zavel::AudioManager::PlaySoundEffect(battle->AudioClipSoulBall());
        PutAway(ball);
        KivoCommon::CreateSoulBallNew(id, 0);
    });
    ball->SetActive(true);
    ball->Play();
    Ref<Camera> camera = Camera::Main();
    // The same condition as in GoalOfBalls: without a camera and its parent the goal is not
    // brought nearer, so the ball must not shrink either.
    if (camera && camera->Holder().Parent())
        Tween::Scale(object, object.scale * kWay, kFlight, {.ease = Ease::OutExpo});
    Tween::Value(object, 0, 1, kFlight,
                 [ball, camera, from = object.WorldPosition()](float way) {
                     // The goal is worked out anew at each step, so the ball keeps heading for the
                     // right place on the screen while the camera moves.
                     ball->Holder().SetWorldPosition(Lerp(from, GoalOfBalls(camera), way));
                 },
                 {.ease = Ease::OutExpo, .done = [ball] { PutAway(ball); }});
}

void KivoCommon::CreateSoulBall(int ballId, Vec3 position) {
    const Ball* ball = FindBall(ballId);
    if (!ball) return Zavel::ZVDebugMsg::CustomLogWarn("傳送編號錯誤");
    ShowBall(*ball, position);
}

Task<> KivoCommon::BeginKivoSoulBallSkill(Vec3 position, float radius, int count, int interval) {
    // The number of the battle is remembered because a new one may begin during a delay; BattleEnd
    // alone could then be false again, and the remaining balls would fall into the wrong battle.
    for (int i = 0, battle = _battleNumber; i < count && !BattleEnd && battle == _battleNumber; ++i) {
        float angle = Random::Shared().Range(0.f, 2 * std::numbers::pi_v<float>);
        Vec3 way{std::cos(angle), 0, std::sin(angle)};
        // Angle and distance are drawn separately, so balls lie closer together near the middle
        // than at the rim.
        CreateSoulBall(GetSoulBallId(), position + way * Random::Shared().Range(0.f, radius));
        co_await Delay(interval);
    }
}

// ---------------------------------------------------------------- what they give

bool KivoCommon::TrySoulBallHitVFXId(int ballId, int& effectId) {
    // effectId is written in either case, with 0 for an unknown ball, so callers need not set it
    // beforehand.
    const Ball* ball = FindBall(ballId);
    effectId = ball ? ball->hitEffect : 0;
    return ball;
}

void KivoCommon::CreateSoulBallNew(int ballId, int teamType) {
    constexpr int kShown = 1000;  // milliseconds
    int effect;
    if (!TrySoulBallHitVFXId(ballId, effect)) return;
    for (const auto& fighter : Fighters(teamType)) {
        // The fallen get neither the effect nor the gain.
        if (fighter->HP() <= 0) continue;
        Zavel::MonoObjectPool::GetAddressableParticleAuto(std::to_string(effect), fighter->Position(),
                                                          kShown);
        fighter->AddSoulGain(ballId);
    }
}

void KivoCommon::BeginKivoSoulBallSkillNew(int count, int teamType) {
    // Gives them at once, without a draw or a delay. A count of 6 gives the four rows in order and
    // then the first two again.
    for (int i = 0; i < count && !BattleEnd; ++i)
        CreateSoulBallNew(kBalls[size_t(i) % std::size(kBalls)].id, teamType);
}

// Each renews those of its kind that the fighter already has.
void KivoRoleObject::AddSoulGain(int ballId) {
    const Ball* ball = FindBall(ballId);
    if (!ball) return;
    // The ball is dressed as a skill that carries its number, purpose, strength and duration, so
    // that _SufferControl can treat it like other gains.
    auto skill = std::make_shared<KivoSkillObject>();
    skill->_SkillId = ballId;
    skill->_PurposeType = ball->purpose;
    skill->_HarmRatio = ball->harmRatio;
    skill->_LifeCycle = ball->seconds;
    skill->_CycleType = 1;
    _SufferControl.AddGain(skill);
    // Runs after AddGain and passes the ball's number to each gain held, leaving it to the gain
    // what to do with that number.
    for (const auto& gain : _SufferControl._QualitySuffer) gain->ResetGainControl(ballId);
}

void KivoRoleObject::AddSoulStone(const SoulStoneDataModel* stone) {
    constexpr int kRain = 5;
    if (!stone) return;
    auto skill = std::make_shared<KivoSkillObject>();
    // The offset keeps stones apart from the balls' numbers: stone 5 becomes 80005. That stone
    // alone gets cycle type 2.
    skill->_SkillId = 80000 + stone->StoneId;
    skill->_PurposeType = stone->PurposeType;
    skill->_HarmRatio = stone->HarmRatio;
    skill->_HarmFix = stone->HarmFix;
    skill->_LifeCycle = stone->LifeCycle;
    skill->_CycleType = stone->StoneId == kRain ? 2 : 1;
    _SufferControl.AddGain(skill);
}

// ---------------------------------------------------------------- what the battle page shows

// Of the first who lives; all of a side have the same.
template <class Status>
static Status StatusOf(const KivoCommon::Side& side, Status (SufferControl::*status)() const) {
    // Whoever has fallen is passed over, as it need not hold the side's gains any more. With
    // nobody alive, or an empty side, the answer is a default status.
    for (const auto& [key, fighter] : side)
        if (fighter->HP() > 0) return (fighter->_SufferControl.*status)();
    return {};
}
SoulBollStatus KivoCommon::GetBollStatus() { return StatusOf(_MyRole, &SufferControl::GetSoulBollStatus); }
SoulStoneStatus KivoCommon::GetMyStoneStatus() {
    return StatusOf(_MyRole, &SufferControl::GetSoulStoneStatus);
}
SoulStoneStatus KivoCommon::GetEnemyStoneStatus() {
    return StatusOf(_EnemyRole, &SufferControl::GetSoulStoneStatus);
}
