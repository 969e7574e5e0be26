/*
 * Decides which hero may cast next and carries a cast through, frame by frame. GrantSkill lets a
 * hero go by setting skillCd to 0; once a fighter has the status Skill, Cast finds him and moves
 * his cast on. A hero follows a table of timed effects and strikes at the end, while the demon
 * king throws up the other side and leaves it stunned, which Stun then counts down. Both casts end
 * by giving skillCd a new value and going back to Status::Battle.
 */
#include "engine/core/Clock.h"
#include "story/story_battle/StoryScript.h"

namespace {

using S = StoryScript;

// Played once, in the frame in which the cast passes time. effect names a field of StoryEffects,
// not an effect, so a row shows what the caster's own profession has there.
struct Moment {
    float time;
    enum { AtCaster, AtTarget, AtStruck } where;
    std::shared_ptr<ObjectTemplate> StoryEffects::*effect;
};
struct HeroSkill {
    int profession;
    float length;  // seconds; then it strikes
    float radius;  // around the target; 0: a strip before the caster
    std::vector<Moment> moments;
};
// In the order in which the heroes cast them, each once.
const HeroSkill kSkills[] = {
    {S::DivineSword,
     2.29f,
     0,
     {{0, Moment::AtCaster, &StoryEffects::SkillVFX}, {2, Moment::AtStruck, &StoryEffects::HitVFX}}},
    {S::ElfArcher,
     3,
     2.06f,
     {{0.3f, Moment::AtCaster, &StoryEffects::SkillVFX},
      {1.7f, Moment::AtTarget, &StoryEffects::SkillShootVFX}}},
    {S::NinjaHero,
     2.3f,
     1.67f,
     {{0, Moment::AtCaster, &StoryEffects::SkillVFX},
      {0, Moment::AtTarget, &StoryEffects::SkillShootVFX},
      {0.2f, Moment::AtStruck, &StoryEffects::SkillHitVFX}}},
    {S::MainFighter,
     2.6f,
     1.25f,
     {{0, Moment::AtCaster, &StoryEffects::SkillVFX},
      {0.3f, Moment::AtTarget, &StoryEffects::SkillShootVFX},
      {1.55f, Moment::AtStruck, &StoryEffects::SkillHitVFX}}},
};
constexpr float kHarm = 15, kHarmToBoss = 10;
constexpr int kNextSkill = 3, kNextWave = 10;

bool Strikes(const HeroSkill& skill, const StoryFighter& hero, const StoryFighter& target,
             const StoryFighter& enemy) {
    constexpr float kHalfWidth = 1, kFar = 6;
    if (!enemy.Alive()) return false;
    if (skill.radius > 0) return Distance(enemy.At(), target.At()) < skill.radius;
    // The way is split into ahead and aside: an enemy 3 ahead and 0.5 to the right is struck, one
    // 7 ahead or behind the hero is not.
    Vec3 way = enemy.At() - hero.At();
    float ahead = Dot(way, hero.object->Forward());
    return std::abs(Dot(way, hero.object->Right())) < kHalfWidth && ahead > 0 && ahead < kFar;
}

// How high the demon king's wave throws the others, so many seconds after it came.
float Bounce(float time) {
    // Up to 0.6 in the first 0.1 seconds, down to 0.05 at 0.2 and to the ground just before 0.21,
    // then slowly up again. CastOfBoss ends the wave at 0.5, when the height is about 0.19.
    constexpr float kTop = 0.1f, kDown = 0.21f;
    if (time < kTop) return 6 * time;
    if (time < kDown) return std::max(6 * kTop - 5.5f * (time - kTop), 0.0f);
    return std::min(0.67f * (time - kDown), 0.2f);
}

}  // namespace

void StoryScript::GrantSkill() {
    GamePlaySkillCdTime += Clock::FrameTime();
    // Clock and turn change only when the hero whose turn it is has been found standing. After the
    // fourth skill the index equals the size of kSkills, and nothing more is granted.
    if (GamePlaySkillCdTime <= GamePlaySkillCdTime_Value || GamePlaySkill_Value >= int(std::size(kSkills)))
        return;
    for (StoryFighter& fighter : _ours.fighters) {
        if (!fighter.Alive() || fighter.profession != kSkills[GamePlaySkill_Value].profession) continue;
        fighter.skillCd = 0;
        GamePlaySkillCdTime = 0;
        ++GamePlaySkill_Value;
        return;
    }
}

// Everybody else stands still meanwhile. Who falls while casting leaves the fight to the others.
void StoryScript::Cast() {
    StoryFighter* caster = nullptr;
    for (StorySide* side : {&_ours, &_theirs})
        for (StoryFighter& fighter : side->fighters) {
            bool casts = fighter.status == StoryFighter::Skill && fighter.Alive();
            if (casts) caster = &fighter;
            // The fallen keep their animator, so that their fall plays on while the others freeze.
            fighter.animator->SetEnabled(casts || !fighter.Alive());
        }
    if (!caster) return Enter(Status::Battle);
    caster->IsBoss() ? CastOfBoss(*caster) : CastOfHero(*caster);
}

void StoryScript::CastOfHero(StoryFighter& hero) {
    // Only a hero with a row in kSkills may come here; those are the ones GrantSkill serves.
    const HeroSkill* skill = std::ranges::find(kSkills, hero.profession, &HeroSkill::profession);
    StoryFighter& target = _theirs.fighters.at(size_t(hero.battleTarget));
    // This frame lies between before and now. skillCdTime has to be 0 when a cast begins, as the
    // first frame is known by it and starts the clip.
    float before = std::exchange(hero.skillCdTime, hero.skillCdTime + Clock::FrameTime()),
          now = hero.skillCdTime;
    if (before == 0) hero.animator->SetTrigger("Skill_1");
    for (const Moment& moment : skill->moments) {
        // A moment at 0.3 is played in the frame from 0.29 to 0.31; in the next one before is
        // already past it. A long frame can play several.
        if (now <= moment.time || (before > 0 && before > moment.time)) continue;
        const auto& effect = _effects.at(size_t(hero.profession)).*moment.effect;
        auto show = [&](const StoryFighter& at, float height) {
            PlayEffect(effect, at.At() + Vec3{0, height, 0}, at.object->WorldRotation(), *hero.useVFXBox);
        };
        if (moment.where != Moment::AtStruck) {
            show(moment.where == Moment::AtCaster ? hero : target, 0);
            continue;
        }
        for (const StoryFighter& enemy : _theirs.fighters)
            if (Strikes(*skill, hero, target, enemy)) show(enemy, 0.3f);
    }
    if (now < skill->length) return;
    std::vector<StoryFighter*> struck;  // before the first falls, or the target could be gone for the rest
    for (StoryFighter& enemy : _theirs.fighters)
        if (Strikes(*skill, hero, target, enemy)) struck.push_back(&enemy);
    for (StoryFighter* enemy : struck) Hurt(*enemy, enemy->IsBoss() ? kHarmToBoss : kHarm);
    hero.skillCd = kNextSkill;
    hero.status = StoryFighter::Move;
    Enter(Status::Battle);
}

// A wave throws all others up; when they come down they are dizzy.
void StoryScript::CastOfBoss(StoryFighter& boss) {
    constexpr float kShows = 0.3f, kThrows = 0.5f, kEnds = 1;
    float before = std::exchange(boss.skillCdTime, boss.skillCdTime + Clock::FrameTime()),
          now = boss.skillCdTime;
    if (before == 0) boss.animator->SetTrigger("Critical");
    if (before < kShows && now >= kShows)
        PlayEffect(_effects.at(DemonKing).SkillVFX, boss.At(), {}, *boss.useVFXBox);
    bool ends = now >= kEnds;
    float ground = Holder().WorldPosition().y;
    for (StoryFighter& fighter : _ours.fighters) {
        if (!fighter.Alive() || now < kThrows) continue;
        Vec3 at = fighter.At();
        // The agent is off in the air, so that it doesn't work against the height set here. That
        // height is counted from the ground each time, so it can't add up.
        fighter.agent->SetEnabled(ends);
        fighter.object->SetWorldPosition({at.x, ground + (ends ? 0 : Bounce(now - kThrows)), at.z});
        if (!ends) continue;
        fighter.status = StoryFighter::Stunned;
        fighter.statusCdTime = 0;
        fighter.statusVFX->SetActive(true);
    }
    if (!ends) return;
    boss.skillCd = kNextWave;
    boss.status = StoryFighter::Move;
    Enter(Status::Battle);
}

void StoryScript::Stun(StorySide& side) {
    constexpr float kLasts = 0.5f;
    for (StoryFighter& fighter : side.fighters) {
        if (!fighter.statusVFX->ActiveSelf()) continue;
        fighter.statusCdTime += Clock::FrameTime();
        // Set anew in each call, so a status given elsewhere meanwhile doesn't end the dizziness
        // early; only the 0.5 seconds do.
        fighter.status = StoryFighter::Stunned;
        if (fighter.statusCdTime < kLasts) continue;
        fighter.statusVFX->SetActive(false);
        fighter.status = StoryFighter::Idle;
    }
}
