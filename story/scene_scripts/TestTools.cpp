/*
 * The components here each drive one part of a test scene from OnUpdate, mostly by mouse and
 * keyboard, without a link between them. Play_Ver1 and Enemy_Ver1 load in the background when the
 * wanted name changes, and keep the last name asked for so that the next frame doesn't ask again.
 * CameraTest and RoleScript are small state machines: the one counts clicks, the other runs a
 * timed list of events and then restores the start.
 */
#include "story/scene_scripts/TestTools.h"

#include "data/MonsterKeys.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UICanvas.h"
#include "framework/content/ZVAddressable.h"

using Zavel::ZVAddressable;

static bool KeyPressed(const std::string& key) {
    return UIPointer::KeyPressed(key.empty() ? "space" : ToLower(key));
}

// ---------------------------------------------------------------- Play_Ver1

static constexpr int kTwoSkills = 12999;  // monsters up to here have no third skill

void Play_Ver1::OnStart() {
    Super::OnStart();
    // Numbers left at zero in the scene get a default, so a model appears without any settings.
    if (MonsterID.x == 0) MonsterID.x = 11101;
    if (MonsterID.y == 0) MonsterID.y = 111101;
    if (JoyiconSize <= 0) JoyiconSize = 100;
    Joy_Target = &Joyicon->Child(0);
    PlayModel = &Play->Child(0);
    SkillVfx = SkillVfxArray->GetAll<ParticleEffect>();
    for (auto& effect : SkillVfx) effect->SetActive(false);
    Joyicon->SetActive(false);
}

void Play_Ver1::OnUpdate() {
    Super::OnUpdate();
    FollowModel();
    FollowStick();
    if (!animator) return;
    Run();
    Strike();
    Cast("q", "Skill_1", 0);
    Cast("w", "Skill_2", 1);
    if (MonsterID.x > kTwoSkills) Cast("e", "Skill_3", 2);
}

// Another number brings another model.
void Play_Ver1::FollowModel() {
    std::string key = ModelKey(int(MonsterID.x), int(MonsterID.y));
    if (key == _wanted) return;
    // Noted before the load begins, so the following frames don't ask again; a failed load isn't
    // repeated until the number changes.
    _wanted = key;
    Start([this, self = Ref(this), key]() -> Task<> {
        Ref<SceneObject> model = co_await ZVAddressable::InstantiateAsync(key, {}, PlayModel);
        if (self) AssetLoaded(key, model);
    });
}

void Play_Ver1::AssetLoaded(const std::string& key, const Ref<SceneObject>& model) {
    if (!model) return;
    // Loads may finish out of order: a model that is no longer wanted goes, and the old one stays
    // until the right one has come.
    if (key != _wanted) return Destroy(*model);
    for (auto& old : PlayModel->Children())
        if (old != model) Destroy(*old);
    animator = model->Get<Animator>();
}

void Play_Ver1::FollowStick() {
    if (UIPointer::Pressed()) Joyicon_Set_pos = UIPointer::Position();
    Joyicon->SetActive(UIPointer::Held());
    Vec2 way = UIPointer::Position() - Joyicon_Set_pos;
    float most = JoyiconSize / 3;
    // Each axis is held on its own: with size 100 a pull of (80, 10) gives about (33.3, 10).
    _knob = {std::clamp(way.x, -most, most), std::clamp(way.y, -most, most)};
    if (!UIPointer::Held()) return;
    Ref<UICanvas> canvas = Joyicon->GetInParents<UICanvas>();
    // Child 1 stays where the press began and child 2 is displaced by the knob; both go from
    // screen pixels to canvas units.
    for (auto [part, at] : {std::pair(1, Joyicon_Set_pos), std::pair(2, Joyicon_Set_pos + _knob)}) {
        UIRect& rect = UIRect::Ensure(Joyicon->Child(part));
        rect.SetAnchoredPosition(canvas->ScreenToCanvas(at));
        rect.SetRectSize(Vec2{JoyiconSize, JoyiconSize} / canvas->ScaleFactor());
    }
    // Up on the screen is forward in the world, so y becomes z; without a pull there is no
    // direction to look in.
    if (way.Length() > 0) Play->LookAt(Play->WorldPosition() + Vec3{way.x, 0, way.y});
}

void Play_Ver1::Run() {
    bool runs = UIPointer::Held() && _knob.Length() > 0, dashes = UIPointer::KeyPressed("space");
    animator->SetBool("Move", runs || dashes);
    // Running is scaled by the frame time; the dash is one step of 1.2 times MoveSpeed, 2.4 units
    // at the default of 2.
    float way = (runs ? MoveSpeed * Clock::FrameTime() : 0) + (dashes ? MoveSpeed * 1.2f : 0);
    Play->SetWorldPosition(Play->WorldPosition() + Play->Forward() * way);
}

void Play_Ver1::Strike() {
    if (AtkMode()) AtkTime += Clock::FrameTime();
    if (AtkTime >= AtkTimeSet) AtkTime = 0;
    if (AtkMode() || !UIPointer::Pressed(PointerButton::Right)) return;
    // AtkTime above 0 means that a blow is under way, so it must start above 0 even when a frame
    // took no time.
    AtkTime = std::max(Clock::FrameTime(), 0.001f);
    animator->SetTrigger("Atk_1");
}

void Play_Ver1::Cast(const char* key, const char* clip, size_t effect) {
    if (!UIPointer::KeyPressed(key)) return;
    animator->SetTrigger(clip);
    if (effect >= SkillVfx.size()) return;
    SkillVfx[effect]->SetActive(false);
    SkillVfx[effect]->SetActive(true);
}

// ---------------------------------------------------------------- Enemy_Ver1

void Enemy_Ver1::OnUpdate() {
    for (size_t i = 0; i < std::min(Enemy.size(), Enemy_Target.size()); ++i)
        if (Enemy_Target[i]) Enemy[i]->LookAt(Enemy_Target[i]->WorldPosition());
    std::string key = Format("{0}-{1}_Monster_Prefab", text1, text2);
    if (key == _wanted) return;
    _wanted = key;
    Start([this, self = Ref(this), key]() -> Task<> {
        auto loaded = co_await ZVAddressable::LoadAssetAsync<ObjectTemplate>(key);
        if (self && loaded) data = loaded;
    });
}

// ---------------------------------------------------------------- CameraTest

void CameraTest::OnStart() {
    Super::OnStart();
    CameraAnimator = Holder().Get<Animator>();
    Begin();
}

void CameraTest::Begin() {
    CameraAnimator->SetTrigger("Back");
    for (const char* state : {"Play", "Emeny", "VS"}) CameraAnimator->SetBool(state, false);
    // Forward counts from 1: the first click sets Play, the second Emeny. Backward counts from -1,
    // and the first click sets VS.
    Valut = Method ? 1 : -1;
}

void CameraTest::OnUpdate() {
    if (std::exchange(back, false)) Begin();
    if (UIPointer::Pressed()) Valut += Method ? 1 : -1;
    CameraAnimator->SetBool("Method", Method);
    if (Valut == 2) CameraAnimator->SetBool("Play", true);
    if (Valut == 3) CameraAnimator->SetBool("Emeny", true);
    if (Valut == -2) CameraAnimator->SetBool("VS", true);
}

// ---------------------------------------------------------------- RoleScript

bool RoleScript::Pressed() const {
    return Keystates == JoyCode::Keyboard ? KeyPressed(SetKeyCode) : UIPointer::Pressed(Mousestates);
}

void RoleScript::OnUpdate() {
    if (!Reset) {
        if (!Pressed()) return;
        Reset = true;
        if (Role) Role->Get<Animator>()->SetTrigger(AnimatorText);
        return;
    }
    ResetTimeValue += Clock::FrameTime();
    // Events come before the reset, so one due exactly at ResetTime still happens in the last
    // frame.
    for (EventCount& event : _events) {
        if (!event.EventBool || event.done || ResetTimeValue < event.RoleAnimatorTime) continue;
        event.done = true;
        Happen(event);
    }
    if (ResetTimeValue > ResetTime) ResetRole();
}

void RoleScript::Happen(const EventCount& event) {
    if (event.states == Eventlist::PlayEffect) {
        // The copies are remembered, because ResetRole has to remove them.
        for (const auto& effect : event.VFX)
            _copies.push_back(&SceneObject::Clone(effect->Object(), Holder()));
        return;
    }
    if (Role) Role->SetActive(false);
    // A Morph without MorphRole ends here and so acts like Hide.
    if (event.states != Eventlist::Morph || !MorphRole) return;
    MorphRole->SetActive(true);
    MorphRole->Get<Animator>()->SetTrigger(MorphRoleAnimatorText);
}

// Also run from OnStart, so that the first press finds the same state as later ones.
void RoleScript::ResetRole() {
    for (auto& copy : std::exchange(_copies, {}))
        if (copy) Destroy(*copy);
    for (EventCount& event : _events) event.done = false;
    Reset = false;
    ResetTimeValue = 0;
    if (Role) Role->SetActive(true);
    if (MorphRole) MorphRole->SetActive(false);
}

// ---------------------------------------------------------------- SwitchObjectScript

void SwitchObjectScript::OnUpdate() {
    if (AutoCalculate) SwitchObject = Holder().Children();
    if (SwitchObject.empty()) return;
    if (KeyPressed(SetKeyCode)) ++ObjectValue;
    // After the last of three, 3 % 3 leads back to 0; this also brings a too large index back when
    // children have gone. An empty list has to be ruled out before.
    ObjectValue %= int(SwitchObject.size());
    for (int i = 0; i < int(SwitchObject.size()); ++i) SwitchObject[size_t(i)]->SetActive(i == ObjectValue);
}

COMPONENTS(Play_Ver1, Enemy_Ver1, CameraTest, RoleScript, Demo_Shake_Ver3_1, SwitchObjectScript)
