/*
 * Builds both sides of the fight from the objects of the scene, with tables for who stands where
 * and how strong each profession is. OnStart hides the templates, loads the texts and then calls
 * SetUpSide for each side, which fills one StoryFighter per object and has AddMarks hang copies of
 * the templates under it. The frame limit is set in OnCreate and given back in OnDisable.
 * PlayEffect serves the fight later on, for effects that pass.
 */
#include "engine/core/FrameRate.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Texts.h"
#include "story/story_battle/StoryScript.h"

namespace {

struct Profession {
    float hp, normalAtk, range, atkCdTime;  // atkCdTime: seconds between two blows
};
// One row for each profession, in the order of the enum, which is the index. A normalAtk of 0, as
// the main fighter and the demon king have, stays 0 whatever the factor.
constexpr Profession kProfessions[] = {
    {30, 0, 3, 1.5f},    {20, 1, 1, 1.2f},    {20, 1, 1, 1.1f}, {20, 1, 2.5f, 1},    {20, 1, 2.5f, 1.1f},
    {20, 1, 2.5f, 1.7f}, {10, 1, 0.9f, 0.9f}, {10, 1, 2.2f, 1}, {10, 1, 2.3f, 2.5f}, {10, 1, 2.3f, 1.9f},
    {10, 1, 2, 2.2f},    {10, 1, 2.4f, 1.5f}, {10, 1, 1, 1.2f}, {10, 1, 1, 1.3f},    {50, 0, 3, 1.3f}};

using S = StoryScript;
// Who stands at each place.
constexpr int kOurs[] = {S::SwordDemon,  S::DivineSword, S::NinjaHero, S::Assassin,      S::Ninja,
                         S::Monk,        S::Mage,        S::Artillery, S::Sharpshooter,  S::ElfArcher,
                         S::MainFighter, S::MasterChef,  S::Swordsman, S::GreatSwordsman};
constexpr int kTheirs[] = {S::Swordsman, S::GreatSwordsman, S::Assassin,  S::Ninja,    S::Sharpshooter,
                           S::Monk,      S::Mage,           S::Artillery, S::DemonKing};

// The names follow the lines directly, 9130 to 9132, in the order of Speaker. A row added to the
// table in StoryDialogue.cpp needs a text here too, as TypeLine reads Word at the same index.
constexpr int kFirstLine = 9100, kLines = 30, kFirstName = 9130, kNames = 3;
// Above 0, so that nobody starts ready to cast. After a cast StorySkills.cpp gives new values, 3
// to a hero and 10 to the demon king.
constexpr int kOurSkillCd = 3, kTheirSkillCd = 2;

SceneObject& Copy(const Ref<SceneObject>& original, SceneObject& fighter) {
    SceneObject& copy = SceneObject::Clone(*original, fighter);
    copy.position = {};
    copy.SetActive(true);
    return copy;
}

}  // namespace

bool StoryFighter::IsHero() const { return profession <= StoryScript::MasterChef; }
bool StoryFighter::IsBoss() const { return profession == StoryScript::DemonKing; }

void StoryScript::OnCreate() {
    Super::OnCreate();
    FrameRate::SetLimit(Fpsframe);
}

void StoryScript::OnDisable() {
    FrameRate::SetLimit(FrameRate::kUsual);
    Super::OnDisable();
}

void StoryScript::OnStart() {
    Super::OnStart();
    ShowOnly(-1);
    Endimage->SetEnabled(false);
    for (auto& hidden : {EndVFX, BossHp, PlayHP_Canvas, EmenyHP_Canvas, PlayFloor, EmenyFloor, RoleStatusVFX,
                         GameSpeedButton})
        hidden->SetActive(false);
    SetUpLines();
    floor_Zone = floor->GetAll<ModelRenderer>();
    // SetUpSide chooses its table and factors by this flag, so it has to be set before.
    _ours.ours = true;
    _ours.bulletBox = Play_Bullte_VFXBox;
    _theirs.bulletBox = Emeny_Bullte_VFXBox;
    SetUpSide(_ours, Play);
    SetUpSide(_theirs, Emeny);
}

void StoryScript::SetUpLines() {
    HitBug_Time = HitBug_Time_Value;
    _lastFrame = Clock::Milliseconds();
    for (int i = 0; i < kLines; ++i) Word.push_back(Texts::Get(kFirstLine + i));
    for (int i = 0; i < kNames; ++i) Speaker_Name.push_back(Texts::Get(kFirstName + i));
    // The dialogue is still closed at this point, so this only hides its widgets.
    Talk();
}

void StoryScript::SetUpSide(StorySide& side, const Objects& objects) {
    std::span<const int> places = side.ours ? std::span<const int>(kOurs) : kTheirs;
    side.fighters.resize(objects.size());
    side.teamLife = int(objects.size());
    for (size_t i = 0; i < objects.size(); ++i) {
        StoryFighter& fighter = side.fighters[i];
        fighter.object = objects[i];
        fighter.animator = fighter.object->GetInChildren<Animator>();
        fighter.agent = fighter.object->Get<NavAgent>();
        fighter.materials = fighter.object->GetAll<ModelRenderer>();
        // An object beyond the end of the table becomes a main fighter.
        fighter.profession = i < places.size() ? places[i] : MainFighter;
        const auto& values = kProfessions[fighter.profession];
        bool ours = side.ours;
        // The BossMagnification factors hold for the whole other side, not for the king alone:
        // with BossMagnification_Hp at 2 a swordsman has 20 and the king 100.
        fighter.hp = fighter.hpMax = values.hp * (ours ? 1 : BossMagnification_Hp);
        fighter.normalAtk = values.normalAtk * (ours ? 1 : BossMagnification_NormalAtk);
        fighter.range = values.range * (ours ? 1 : BossMagnification_distance);
        fighter.atkCdTimeValue = values.atkCdTime;
        fighter.skillCd = ours ? kOurSkillCd : kTheirSkillCd;
        AddMarks(fighter, ours);
    }
}

void StoryScript::AddMarks(StoryFighter& fighter, bool ours) {
    // Bars for plain fighters, heroes and the demon king lie in the template one after the other.
    int look = fighter.IsBoss() ? 2 : ours && fighter.IsHero() ? 1 : 0;
    fighter.hpUI = Copy(ours ? PlayHP_Canvas : EmenyHP_Canvas, *fighter.object);
    auto bars = fighter.hpUI->Children();
    for (int i = 0; i < int(bars.size()); ++i) bars[size_t(i)]->SetActive(i == look);
    fighter.hpBar = UIRect::Of(*bars.at(size_t(look)));
    fighter.hpImage = bars[size_t(look)]->Child(0).Get<UIImage>();
    fighter.hpUI->SetActive(false);

    fighter.campVFX = Copy(ours ? PlayFloor : EmenyFloor, *fighter.object);
    float ring = fighter.IsBoss() ? 4 : ours && fighter.IsHero() ? 1.5f : 1;
    fighter.campVFX->scale = fighter.campVFX->scale * ring;
    fighter.useVFXBox = Copy(DieBox, *fighter.object);
    fighter.statusVFX = Copy(RoleStatusVFX, *fighter.object);
    // Stun takes an active statusVFX as the sign that a fighter is dizzy, and Copy has just
    // switched it on.
    fighter.statusVFX->SetActive(false);
}

void StoryScript::PlayEffect(const std::shared_ptr<ObjectTemplate>& effect, Vec3 position,
                             const Quat& rotation, SceneObject& parent) {
    constexpr float kLife = 3;
    if (!effect) return;
    SceneObject& copy = SceneObject::Clone(effect->Object(), parent);
    // The place is set in world units after cloning, so it doesn't matter where the parent stands.
    copy.SetWorldPosition(position);
    copy.SetWorldRotation(rotation);
    Loop::DestroyAfter(copy, kLife);
}

COMPONENTS(StoryScript)
