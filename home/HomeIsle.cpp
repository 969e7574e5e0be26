/*
 * Keeps a painted backdrop, an effect in the air and the team's monsters up to date behind the
 * home page. Follow runs on a timer and whenever the screen changes, and starts CatchUp unless one
 * is still under way. CatchUp repaints through Arrange when the size or the daylight has changed,
 * then lets UpdateTeam exchange monsters once Open has been called. The object may be gone after a
 * wait, so its coroutines ask Alive() before they go on.
 */
#include "home/HomeIsle.h"

#include "data/MonsterKeys.h"
#include "engine/render/Painter.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/ParticleEffect.h"
#include "framework/content/ZVAddressable.h"
#include "home/MainSceneManager.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

using Zavel::ZVAddressable;

// The main camera's mask (1 << 11) - 1 covers layers 0 to 10, the second camera's covers 11 alone,
// and 12 is seen by neither except while Paint is at work.
static constexpr int kEffects = 11, kScenery = 12;  // layers; the main camera sees those below
static constexpr Vec3 kEye{0, 4.6f, -12.4f};
static constexpr float kLooksDown = 18.5f, kFieldOfView = 42;  // degrees
static constexpr float kNarrowest = 9.0f / 16;  // screens slimmer than this see more above and below

struct HomeIsle::Daylight {
    int from;  // hour by the player's own clock
    const char *sky, *effect;
    Lighting light;
};

// The first hours of a day belong to its last entry.
const HomeIsle::Daylight HomeIsle::kDay[] = {
    {5,
     "Sky_8E9FE0-FFD3B8-FFEBD0-FFF3CC-FFF0EA-0.2_Home",
     "Home_Petals",
     {{0.7f, -0.7f, 0.5f}, Color::Hex(0xFFDDB8FF), Color::Hex(0xC4C0DCFF), Color::Hex(0xB49A98FF), 0.45f}},
    {8, "Sky_58B4EA-C4EDF4-FFF3DA-FFF8D8-FFFFFF-0_Home", "Home_Petals", {}},
    {17,
     "Sky_6B5BA8-FFB184-FFD9B0-FFE7B0-FFD8CC-0.35_Home",
     "Home_Fireflies",
     {{-0.7f, -0.6f, 0.5f}, Color::Hex(0xFFC48AFF), Color::Hex(0xC9A8D0FF), Color::Hex(0xB07A80FF), 0.5f}},
    {20,
     "Sky_141C4A-34508C-5E7FB8-FFF9E0-8FA6DC-0.9_Home",
     "Home_Fireflies",
     {{0.5f, -1, 0.5f}, Color::Hex(0x8FA8E8FF), Color::Hex(0x7F90CCFF), Color::Hex(0x4C5488FF), 0.6f}},
};

// The entries must stand in ascending order of `from`, for the last match wins: at 18 o'clock
// those of 5, 8 and 17 match, and 17 is kept. The result points into kDay itself, so CatchUp can
// compare addresses.
const HomeIsle::Daylight& HomeIsle::DaylightNow() {
    int hour = GameSetting::CurrentTime().Local().Hour();
    const Daylight* now = std::end(kDay) - 1;
    for (const Daylight& daylight : kDay)
        if (daylight.from <= hour) now = &daylight;
    return *now;
}

// The current team; who has none yet sees the first monsters of the bag.
std::vector<HomeIsle::Resident> HomeIsle::Team() {
    const UserDataModel& user = User();
    std::vector<Resident> team;
    auto add = [&](const UserMonsterDataModel& monster) {
        if (int(team.size()) < MainSceneManager::kLawn)
            team.push_back({monster.SequenceId, ModelKey(monster)});
    };
    if (user.NowTeamId > 0)
        for (const auto& [place, sequenceId] : user.UserMosterTeams.at(size_t(user.NowTeamId - 1)))
            if (auto* monster = user.UserMonsters.Find(sequenceId)) add(**monster);
    // Also the way out when none of the chosen team's members is found.
    if (team.empty())
        for (const auto& [sequenceId, monster] : user.UserMonsters) add(*monster);
    return team;
}

void HomeIsle::OnStart() {
    Component::OnStart();
    Repeat(this, &HomeIsle::Follow, 0, 0.25f);
    UIScreen::Changed().Add(this, &HomeIsle::Follow);
}

Task<> HomeIsle::Arrange() {
    // Both are noted before the first wait, so a change during the loading is noticed afterwards
    // and leads to another round.
    _daylight = &DaylightNow();
    _paintedSize = UIScreen::Size();
    PlaceCameras();
    auto sky = co_await ZVAddressable::LoadAssetAsync<Sprite>(_daylight->sky);
    if (!Alive()) co_return;
    if (sky && !_camera->backdrop) _camera->backdrop = sky->texture;  // until the isle has been painted
    Ref<SceneObject> here = &Holder();
    auto scenery = co_await ZVAddressable::InstantiateAsync("Home_Island", {}, here);
    if (!Alive()) co_return;
    if (sky && scenery) {
        scenery->Visit([](SceneObject& part) { part.layer = kScenery; });
        Paint(sky->texture);
    }
    if (scenery) Destroy(*scenery);
    if (_air) Destroy(*_air);
    auto air = co_await ZVAddressable::InstantiateAsync(_daylight->effect, {}, here);
    if (!Alive() || !air) co_return;
    air->layer = kEffects;
    _air = air;
}

void HomeIsle::PlaceCameras() {
    Vec2 screen = UIScreen::Size();
    // The tangent of half the vertical angle, widened on slim screens so that the width seen stays
    // that of 9:16. At 1080 x 2160 the factor is 0.5625 * 2 = 1.125, and 42 degrees become about
    // 46.7.
    float half = std::tan(kFieldOfView / 2 / kDegrees) * std::max(1.0f, kNarrowest * screen.y / screen.x);
    for (auto& camera : {_camera, _vfxCamera}) {
        camera->Holder().SetWorldPosition(kEye);
        camera->Holder().SetWorldRotation(Quat::Euler({kLooksDown, 0, 0}));
        camera->fieldOfView = std::atan(half) * 2 * kDegrees;
        camera->light = _daylight->light;
        camera->farPlane = UICanvas::kWorldDepth;  // behind it lie the effects of the screens
    }
    _camera->cullingMask = (1 << kEffects) - 1;
    _vfxCamera->cullingMask = 1 << kEffects;
}

// Several looks, each a part of a pixel beside the others, give smooth edges on every device.
void HomeIsle::Paint(const Texture& sky) {
    int width = int(_paintedSize.x), height = int(_paintedSize.y);
    Rect all{0, 0, _paintedSize.x, _paintedSize.y};
    RenderTexture look(width, height), picture(width, height);
    // The larger ratio makes the sky cover the whole screen, cut evenly on both sides: 1000 x 1000
    // on 1080 x 2160 is scaled by 2.16 and starts at x = -540.
    float fill = std::max(all.width / sky.Size().x, all.height / sky.Size().y);
    Vec2 skySize = sky.Size() * fill;
    Rect skyArea{(all.width - skySize.x) / 2, (all.height - skySize.y) / 2, skySize.x, skySize.y};

    SceneObject& eye = _camera->Holder();
    Quat ahead = eye.rotation;
    // Only the scenery may get into the picture; monsters in it would stay there when they move.
    // The mask is put back below.
    int sees = std::exchange(_camera->cullingMask, 1 << kScenery);
    _camera->backdrop = {};
    float pixel = _camera->fieldOfView / float(height), count = 0;
    for (Vec2 off : {Vec2{-0.125f, -0.375f}, {0.375f, -0.125f}, {0.125f, 0.375f}, {-0.375f, 0.125f}}) {
        eye.rotation = ahead * Quat::Euler({off.y * pixel, off.x * pixel, 0});
        Painter(look, all).Draw(skyArea, Picture{.texture = sky});
        _camera->Draw(look);
        // Opacities of 1, 1/2, 1/3 and 1/4 give the four looks equal weight: the first keeps 1/2 *
        // 2/3 * 3/4 = 1/4 of itself.
        Painter(picture, all).Draw(all, Picture{.texture = look.Picture(), .color = {1, 1, 1, 1 / ++count}});
    }
    eye.rotation = ahead;
    _camera->cullingMask = sees;
    _camera->backdrop = picture.Picture();
}

Task<> HomeIsle::UpdateTeam() {
    auto team = Team();
    // Filled up with empty residents, so that a place the team no longer takes differs from what
    // stood there and its monster goes.
    team.resize(MainSceneManager::kLawn);
    _team.resize(MainSceneManager::kLawn);
    for (size_t i = 0; i < team.size(); ++i) {
        // Compares number and model only, so a monster that failed to load isn't tried again at
        // every tick.
        if (_team[i] == team[i]) continue;
        if (_team[i].monster) Destroy(_team[i].monster->Holder());
        _team[i] = team[i];
        auto monster = co_await MainSceneManager::Instance()->CreateMonsterObject(team[i].sequenceId, int(i));
        if (!Alive()) co_return;
        _team[i].monster = monster;
    }
}

// What couldn't be loaded stays away until something changes again; all else goes on.
void HomeIsle::Follow() {
    // Ticks during a slow load are dropped; two runs at once would both change _team.
    if (!_catchingUp || _catchingUp.Completed()) _catchingUp = CatchUp();
}

Task<> HomeIsle::CatchUp() {
    if (_paintedSize != UIScreen::Size() || _daylight != &DaylightNow()) co_await Arrange();
    if (Alive() && _open) co_await UpdateTeam();
}

Task<> HomeIsle::ShowEffect(std::string key, Vec3 at) {
    auto effect = co_await ZVAddressable::InstantiateAsync(key, {}, at, Quat());
    if (!effect) co_return;
    effect->layer = kEffects;
    effect->Get<ParticleEffect>()->finished.Add([effect] { Destroy(*effect); });
}

Task<> HomeIsle::ShowShot(std::string key, Vec3 from, Vec3 to, float seconds) {
    auto shot = co_await ZVAddressable::InstantiateAsync(key, {}, from, Quat());
    if (!shot) co_return;
    shot->layer = kEffects;
    Tween::Move(*shot, to, seconds, {.done = [shot] { Destroy(*shot); }});
}

COMPONENTS(HomeIsle)
