#include "engine/core/Clock.h"
#include "engine/ui/UIPointer.h"
#include "story/story_battle/StoryScript.h"

// Lines at which something happens
static constexpr int kHalfBeaten = 4, kNearlyBeaten = 6, kGoodNight = 9, kFallingAsleep = 10, kWakingUp = 11,
                     kLast = 29;
static constexpr float kTapPause = 1.3f;    // seconds between two taps that count
static constexpr float kAsleep = 5;         // the line of the one who falls asleep goes by itself
static constexpr float kImpactEnds = 4.5f;  // seconds
static constexpr float kDawn = 30;          // seconds; "It's so dark" is said in the first of them
enum { BattleMusic, ManyFight, FewFight, Surroundings, TalkMusic };

// A fade that stands still for a second and then gathers speed: 0 to 1 within 3.1 seconds.
static float Gathered(float seconds) { return Clamp01((seconds * seconds - 1) / 8.5f); }
static constexpr float kGathered = 3.1f;

StoryFighter* StoryScript::Boss() {
    for (StoryFighter& fighter : _theirs.fighters)
        if (fighter.IsBoss()) return &fighter;
    return nullptr;
}

void StoryScript::OnUpdate() {
    Super::OnUpdate();
    GameSpeedScrip->StoryTime = !SpeedUpbool                  ? 1
                                : Word_Status_Ram < kWakingUp ? SpeedUpbool_Value_1
                                                              : SpeedUpbool_Value_2;
    // Where frames take so long that the story falls behind, people tap no later.
    int64_t now = Clock::Milliseconds(), passed = now - std::exchange(_lastFrame, now);
    HitBug_Time -= std::max(Clock::FrameTime(), float(passed) / 1000);
    CloseDown();
    Open();
    ShowTransition();
    PlayMusic();
    for (StorySide* side : {&_ours, &_theirs})
        for (StoryFighter& fighter : side->fighters) fighter.animator->SetEnabled(true);
    Stun(_ours);
    LightFloor();
    if (GameStatus == Status::Dialogue) ListenForTap();
    if (GameStatus != Status::SkillPause && GameStatus != Status::End) FollowBoss();
    if (GameStatus == Status::Impact) Strike();
    for (StorySide* side : {&_ours, &_theirs}) Fade(*side);
    if (GameStatus == Status::Battle) Fight();
    if (GameStatus == Status::SkillPause) Cast();
    Talk();
}

void StoryScript::SpeedUp(bool on) { SpeedUpbool = on; }

void StoryScript::Enter(Status status) {
    if (GameStatus == status) return;
    GameStatus = status;
    DialogBox_Close = status != Status::Dialogue;
    _brighten = status != Status::SkillPause;
    BossHp->SetActive(status == Status::Battle);
    for (StorySide* side : {&_ours, &_theirs}) ShowBars(*side, status == Status::Battle);
    if (status != Status::End && status != Status::TransitionPicture) return;
    GameSpeedButton->SetActive(false);
    EndVFX->SetActive(false);
    SpeedUpbool = false;
    GameSpeedScrip->StoryTime = 1;
}

// ---------------------------------------------------------------- beginning and end

void StoryScript::Open() {
    if (GameStatusPart2 == BossIsHere) return;
    GameStatusPart2_Time += Clock::FrameTime();
    Startimage->SetAlpha(1 - Gathered(GameStatusPart2_Time));
    if (GameStatusPart2_Time < kGathered) return;
    GameStatusPart2 = BossIsHere;
    Startimage->SetEnabled(false);
    GameSpeedButton->SetActive(true);
    for (int music : {BattleMusic, Surroundings}) BGM_list.at(size_t(music))->SetActive(true);
    StoryFighter* boss = Boss();
    if (!boss) return Enter(Status::Battle);
    boss->animator->SetTrigger("Haunt");
    PlayEffect(BossSkillVFX.at(1), boss->At(), {}, *boss->useVFXBox);
    Enter(Status::Dialogue);
}

// Everybody has fallen: the closing picture comes black. Its day breaks slowly while they wake up and talk.
void StoryScript::CloseDown() {
    if (_ours.teamLife > 0 || Word_Status_Ram < kFallingAsleep) return;
    EndTime += Clock::FrameTime();
    if (Word_Status_Ram >= kWakingUp) _dawn = Clamp01(_dawn + Clock::FrameTime() / kDawn);
    float light = _dawn * _dawn;
    Endimage->SetEnabled(true);
    Endimage->SetColor({light, light, light, Gathered(EndTime)});
}

// A stage may begin with the picture instead of the fight.
void StoryScript::ShowTransition() {
    if (GameStatus != Status::TransitionPicture) return;
    EndTime += Clock::FrameTime();
    float light = Gathered(EndTime);
    Endimage->SetEnabled(true);
    Endimage->SetColor({light, light, light, 1});
    if (light < 1) return;
    Word_Status_Ram = kWakingUp;
    Enter(Status::Dialogue);
}

// ---------------------------------------------------------------- sound and light

void StoryScript::ShowOnly(int music) {
    for (int i = 0; i < int(BGM_list.size()); ++i) BGM_list[size_t(i)]->SetActive(i == music);
}

void StoryScript::PlayMusic() {
    constexpr int kFew = 3;  // fighters
    constexpr float kRise = 5, kFall = 0.5f;
    if (Word_Status_Ram >= kWakingUp) return ShowOnly(TalkMusic);
    bool fights = GameStatus == Status::Battle || GameStatus == Status::SkillPause;
    if (fights) {
        bool many = _ours.teamLife + _theirs.teamLife >= kFew;
        BGM_list.at(ManyFight)->SetActive(many);
        BGM_list.at(FewFight)->SetActive(!many);
    }
    if (!fights && (GameStatus != Status::Dialogue || Word_Status_Ram < 3)) return;
    for (int music : {ManyFight, FewFight}) {
        auto& source = *BGM_list.at(size_t(music));
        source.SetVolume(Clamp01(source.Volume() + (fights ? kRise : -kFall) * Clock::FrameTime()));
    }
    auto& battle = *BGM_list.at(BattleMusic);
    if (Word_Status_Ram == kFallingAsleep)
        battle.SetVolume(Clamp01(battle.Volume() - Clock::FrameTime() / 10));
}

// Skills are cast in the dark. A large floor has sky behind its ground, with a light of its own.
void StoryScript::LightFloor() {
    constexpr float kSpeed = 4, kDark = 0.15f, kSkyGreen = 117 / 255.0f, kSkyBlue = 188 / 255.0f;
    constexpr size_t kGround = 116;  // pieces
    float before = Color_Time, step = (_brighten ? kSpeed : -kSpeed) * Clock::FrameTime();
    for (auto [light, most] :
         {std::pair(&Color_Time, 1.0f), {&SkyColor_G_Time, kSkyGreen}, {&SkyColor_B_Time, kSkyBlue}})
        *light = std::clamp(*light + step, kDark, most);
    if (Color_Time == before) return;
    const Color ground{Color_Time, Color_Time, Color_Time, 1},
        sky{Color_Time, SkyColor_G_Time, SkyColor_B_Time, 1};
    for (size_t i = 0; i < floor_Zone.size(); ++i)
        floor_Zone[i]->OwnMaterial().Set("_Main_Color", i < kGround ? ground : sky);
}

// ---------------------------------------------------------------- from line to line

bool StoryScript::TapCounts() const { return HitBug_Time <= 0 && Word_Status_Ram != kFallingAsleep; }

void StoryScript::ListenForTap() {
    _lineTime += Clock::FrameTime();
    if (Word_Status_Ram == kFallingAsleep) {
        if (_lineTime < kAsleep) return;
        NextLine();
        HitBug_Time = 1;
    }
    // A tap on the speed control is only that.
    if (!TapCounts() || !UIPointer::Released() || UIPointer::OverUI()) return;
    HitBug_Time = kTapPause;
    NextLine();
    if (Word_Status_Ram == kHalfBeaten || Word_Status_Ram == kNearlyBeaten) Enter(Status::Battle);
    if (Word_Status_Ram == kGoodNight) Enter(Status::Impact);
    if (Word_Status_Ram > kLast) Enter(Status::End);
}

// The fight stops when the demon king is half beaten, and again when he nearly is. The story also goes on
// when nobody is left to beat him.
void StoryScript::FollowBoss() {
    const StoryFighter* boss = Boss();
    if (!boss || GameStatus != Status::Battle) return;
    float left = boss->hp / boss->hpMax, until = Word_Status_Ram == kHalfBeaten ? 0.5f : 0.25f;
    if (left <= until || _ours.teamLife == 0) {
        _lineTime = 0;
        Enter(Status::Dialogue);
    }
}

// He dashes among the others, and sends them all to sleep.
void StoryScript::Strike() {
    constexpr float kSpeed = 35, kNear = 2;  // units
    StoryFighter* boss = Boss();
    if (!boss) return Enter(Status::Dialogue);
    float time = Devil_The_End_CdTime += Clock::FrameTime();
    SceneObject& king = *boss->object;
    Vec3 middle{-1.09f, Holder().WorldPosition().y, -1.648f};
    auto show = [&](size_t effect, const Quat& turn) {
        PlayEffect(BossSkillVFX.at(effect), boss->At(), turn, *boss->useVFXBox);
    };
    if (time - Clock::FrameTime() <= 0) {
        for (StorySide* side : {&_ours, &_theirs}) side->bulletBox->SetActive(false);
        for (StoryFighter& fighter : _ours.fighters) fighter.agent->SetEnabled(false);
        king.LookAt(middle);
        boss->animator->SetTrigger("Skill_2");
    }
    if (Devil_The_End == Aims && time > 1) {
        show(2, king.WorldRotation());
        Devil_The_End = Dashes;
    }
    if (Devil_The_End == Dashes) {
        float way =
            std::min(kSpeed * Clock::FrameTime(), std::max(Distance(boss->At(), middle) - kNear, 0.0f));
        king.SetWorldPosition(boss->At() + king.Forward() * way);
        if (Distance(boss->At(), middle) <= kNear + 0.01f) {
            boss->animator->SetTrigger("Skill_1");
            show(0, king.WorldRotation());
            Devil_The_End = Lands;
        }
    }
    if (Devil_The_End == Lands && time >= 2.2f) {
        show(1, {});
        for (StoryFighter& fighter : _ours.fighters) Hurt(fighter, fighter.hp);
        Devil_The_End = HasStruck;
    }
    if (time < kImpactEnds) return;
    _lineTime = 0;
    Enter(Status::Dialogue);
}

// Who has fallen burns away and leaves the field.
void StoryScript::Fade(StorySide& side) {
    constexpr float kBurns = 2.5f, kLeaves = 2;  // seconds
    side.teamLife = 0;
    for (StoryFighter& fighter : side.fighters) {
        if (fighter.status != StoryFighter::Dead) {
            ++side.teamLife;
            continue;
        }
        if (fighter.dieTime >= kLeaves) {
            fighter.object->SetActive(false);
            continue;
        }
        fighter.dieTime += Clock::FrameTime();
        for (auto& material : fighter.materials) {
            material->SetFloat("_Dissolve", 1);
            material->SetFloat("_Dissovle_Value", fighter.dieTime / kBurns);
        }
    }
}
