/*
 * Runs one frame of the battle between two sides of fighters. Fight first sets off the bullets
 * made in the frame before, then lets our side act and aim, then theirs, so a blow of ours counts
 * before the enemy's turn in the same frame. Aim chooses target and status, Act carries the status
 * out by walking, striking or starting a skill, and Blow passes the harm through Hurt to Die.
 * battleTarget is an index into the other side's fighters and has to stay valid even when that
 * fighter is dead.
 */
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/scene/Loop.h"
#include "engine/world/Camera.h"
#include "story/story_battle/StoryScript.h"

static constexpr float kSwift = 0.2f, kSlow = 0.5f;  // until the first blow after a walk, in seconds
static constexpr float kAtBoss = 0.5f;               // he is so large that he is reached from farther away

// For these a blow sends off a bullet; the others, the boss aside, show their hit effect on the
// target at once.
static bool Shoots(int profession) {
    using S = StoryScript;
    static constexpr int kShooters[] = {S::MainFighter, S::NinjaHero, S::ElfArcher, S::MasterChef,  S::Ninja,
                                        S::Monk,        S::Mage,      S::Artillery, S::Sharpshooter};
    return std::ranges::find(kShooters, profession) != std::end(kShooters);
}

// Where a bar hangs over its fighter, in canvas units.
static float HeightOfBar(const StoryFighter& fighter) {
    return fighter.IsBoss() ? 400 : fighter.profession == StoryScript::MainFighter ? 150 : 110;
}

void StoryScript::Fight() {
    GrantSkill();
    for (StorySide* side : {&_ours, &_theirs}) {
        ShowBars(*side, true);
        // Taking the list out first leaves loaded empty, so no bullet is sent off twice; one that
        // is gone by now is passed over.
        for (auto& bullet : std::exchange(side->loaded, {}))
            if (bullet) side->ours ? bullet->PlayShoot() : bullet->EmenyShoot();
    }
    for (auto [side, others] : {std::pair(&_ours, &_theirs), std::pair(&_theirs, &_ours)}) {
        for (StoryFighter& fighter : side->fighters) Act(*side, fighter, *others);
        for (StoryFighter& fighter : side->fighters) {
            if (!fighter.Alive()) continue;
            // The comparison relies on the order of the status values: only those before Stunned
            // choose a target again.
            if (fighter.status < StoryFighter::Stunned) Aim(*side, fighter, *others);
            fighter.animator->SetBool(
                "Idle", fighter.status != StoryFighter::Move && fighter.status != StoryFighter::Victory);
            fighter.animator->SetBool("Move", fighter.status == StoryFighter::Move);
            fighter.animator->SetBool("Happy", fighter.status == StoryFighter::Victory);
        }
    }
}

void StoryScript::ShowBars(StorySide& side, bool shown) {
    Ref<Camera> camera = Camera::Main();
    for (StoryFighter& fighter : side.fighters) {
        float left = std::max(fighter.hp, 0.0f) / fighter.hpMax;
        if (fighter.IsBoss()) BossHp_Image->SetFillAmount(left);
        fighter.hpUI->SetActive(shown && fighter.Alive());
        if (!fighter.hpUI->IsActive() || !camera) continue;
        fighter.hpImage->SetFillAmount(left);
        Vec3 screen = camera->WorldToScreen(fighter.At());
        // The fighter's place goes from world to screen to canvas; the height is added last, as it
        // is in canvas units.
        Vec2 place = fighter.hpUI->Get<UICanvas>()->ScreenToCanvas({screen.x, screen.y});
        fighter.hpBar->SetAnchoredPosition(place + Vec2{0, HeightOfBar(fighter)});
    }
}

void StoryScript::Act(StorySide& side, StoryFighter& fighter, StorySide& others) {
    if (!fighter.Alive()) return;
    if (others.teamLife == 0) {
        fighter.status = StoryFighter::Victory;
        return;
    }
    StoryFighter& target = others.fighters.at(size_t(fighter.battleTarget));
    if (fighter.status == StoryFighter::Move) {
        // Walking keeps the cooldown almost full: with atkCdTimeValue 1.5, one of ours starts at
        // 1.3 and strikes about 0.2 seconds after it arrives.
        fighter.atkCdTime = fighter.atkCdTimeValue - (side.ours ? kSwift : kSlow);
        float speed = side.ours ? PlayRunSpeed_Value : EmenyRunSpeed_Value;
        // The way leads to the target only because Aim has turned the fighter towards it.
        fighter.object->SetWorldPosition(fighter.At() +
                                         fighter.object->Forward() * (speed * Clock::FrameTime()));
    } else if (fighter.status == StoryFighter::Seek) {
        Aim(side, fighter, others);
    } else if (fighter.status == StoryFighter::Attack) {
        // There is no return here: a blow that falls due still plays its clip and ShootVFX, while
        // Blow leaves out the harm and the hit.
        if (!target.Alive()) fighter.status = StoryFighter::Seek;
        fighter.atkCdTime += Clock::FrameTime();
        if (fighter.atkCdTime > fighter.atkCdTimeValue) Blow(side, fighter, target);
        // One after the other: while somebody casts, all others stand still.
        bool ready =
            fighter.IsBoss() ? fighter.skillCd == 0 : side.ours && fighter.IsHero() && fighter.skillCd < 1;
        if (!ready || !target.Alive() || GameStatus != Status::Battle) return;
        fighter.status = StoryFighter::Skill;
        fighter.skillCdTime = 0;
        Enter(Status::SkillPause);
    }
}

void StoryScript::Blow(StorySide& side, StoryFighter& fighter, StoryFighter& target) {
    constexpr Vec3 kMiddle{0, 0.2f, 0};
    fighter.animator->SetTrigger(Format("Atk_{0}", fighter.normalAtkNo));
    fighter.atkCdTime = 0;
    const StoryEffects& looks = _effects.at(size_t(fighter.profession));
    SceneObject& own = *fighter.object;
    if (target.Alive()) {
        // Switches between 1 and 2 after the clip was chosen; below, 2 - normalAtkNo therefore
        // gives effect 0 for blow 1 and effect 1 for blow 2.
        fighter.normalAtkNo = 3 - fighter.normalAtkNo;
        // The harm is done now and doesn't wait for a bullet to arrive.
        Hurt(target, fighter.normalAtk);
        if (!side.ours) --fighter.skillCd;
        if (fighter.IsBoss()) {
            // At 0 the skill is due, so the blow that brings the count there shows no normal
            // effect.
            if (fighter.skillCd > 0)
                PlayEffect(BossNormalVFX.at(size_t(2 - fighter.normalAtkNo)), fighter.At(),
                           own.WorldRotation(), *fighter.useVFXBox);
        } else if (Shoots(fighter.profession)) {
            SceneObject& bullet = SceneObject::Create("bullet", side.bulletBox);
            bullet.SetWorldPosition(fighter.At() + kMiddle);
            bullet.SetWorldRotation(own.WorldRotation());
            bullet.Add<StoryVFXScript>().BulletHitVFX = looks.HitVFX;
            if (looks.BulletVFX) SceneObject::Clone(looks.BulletVFX->Object(), bullet);
            side.loaded.push_back(bullet.Get<StoryVFXScript>());
        } else {
            PlayEffect(looks.HitVFX, target.At() + kMiddle, target.object->WorldRotation(),
                       *fighter.useVFXBox);
        }
    }
    PlayEffect(looks.ShootVFX, fighter.At(), own.WorldRotation(), *fighter.useVFXBox);
}

// Only somebody nearer draws a fighter away from its target.
void StoryScript::Aim(StorySide& side, StoryFighter& fighter, const StorySide& others) {
    auto away = [&](int i) { return Distance(fighter.At(), others.fighters[size_t(i)].At()); };
    // A dead target counts as infinitely far, so the nearest living fighter replaces it; at equal
    // distance the old target stays.
    float nearest =
        others.fighters.at(size_t(fighter.battleTarget)).Alive() ? away(fighter.battleTarget) : INFINITY;
    for (int i = 0; i < int(others.fighters.size()); ++i) {
        if (!others.fighters[size_t(i)].Alive() || away(i) >= nearest) continue;
        nearest = away(i);
        fighter.battleTarget = i;
    }
    // Nobody over there is alive: status and direction stay as they are.
    if (nearest == INFINITY) return;
    const StoryFighter& target = others.fighters[size_t(fighter.battleTarget)];
    // With range 1.2 and a distance of 1.5, the boss is within our reach of 1.7, while another
    // fighter has to be walked up to.
    float reach = fighter.range + (side.ours && target.IsBoss() ? kAtBoss : 0);
    fighter.status = nearest < reach ? StoryFighter::Attack : StoryFighter::Move;
    fighter.object->LookAt(target.At());
}

void StoryScript::Hurt(StoryFighter& fighter, float harm) {
    if (!fighter.Alive()) return;
    fighter.hp = std::max(fighter.hp - harm, 0.0f);
    if (!fighter.Alive()) Die(fighter);
}

void StoryScript::Die(StoryFighter& fighter) {
    fighter.status = StoryFighter::Dead;
    // A switched-off animator wouldn't play the clip, so it is enabled before the trigger.
    fighter.animator->SetEnabled(true);
    fighter.animator->SetTrigger("Die");
    fighter.agent->SetEnabled(false);
    for (auto& mark : {fighter.hpUI, fighter.campVFX, fighter.statusVFX, fighter.useVFXBox})
        mark->SetActive(false);
}
