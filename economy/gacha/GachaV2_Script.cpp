/*
 * Runs a draw from the hold to the final light. SetRanks gives the ranks, and the best of them
 * picks the sky, circle, explosion, light and timings. While Charging, OnUpdate hands over to
 * Charge, which fills PressTime and enters Flashover; after that the stage lengths move the scene,
 * unless SkipGacha jumps to Light. Enter does what each stage needs at its start. OnStart must
 * store _chainPlaces before ShowCharge or BreakChains moves the chains, since both reckon from
 * those places.
 */
#include "economy/gacha/GachaV2_Script.h"

#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Tween.h"
#include "engine/ui/UIPointer.h"
#include "shell/GameApplication.h"

namespace {

constexpr int kRanks = 3;
// How long the last stages take, in seconds, and how large the explosion becomes and how fast.
struct Show {
    float circle, shot, explosion, light, size, growth;
};
constexpr Show kShows[kRanks] = {
    {1, 1, 1.5f, 0.53f, 0.8f, 3}, {1, 1, 1.7f, 0.53f, 1, 5.38f}, {1, 1.25f, 2, 0.53f, 0.3f, 5.38f}};
const Color kColors[kRanks] = {Color::Hex(0xE8A878FF), Color::Hex(0x7FD8FFFF), Color::Hex(0xFFE98AFF)};

constexpr Vec2 kMiddle{0, 60};
constexpr float kCircle = 340, kBelow = -1200;  // canvas units

void Burst(const char* effect, const Ref<UIImage>& at) {
    constexpr int kMilliseconds = 1500;
    // Without a GameApplication the effect is left out and the scene goes on.
    if (auto* game = GameApplication::Instance().Get()) game->VFXset(effect, at->Rectangle(), kMilliseconds);
}

}  // namespace

void GachaV2_Script::SetRanks(std::vector<int> ranks) {
    // The clamp makes each rank a valid index into kShows and kColors.
    for (int& rank : ranks) rank = std::clamp(rank, 0, kRanks - 1);
    RankValue = std::move(ranks);
}

int GachaV2_Script::Rare() const {
    return RankValue.empty() ? 0 : *std::max_element(RankValue.begin(), RankValue.end());
}

void GachaV2_Script::OnCreate() {
    Super::OnCreate();
    if (OfficialGGame) TestDraw = RareSetbool = SetTime = false;
}

void GachaV2_Script::OnStart() {
    Super::OnStart();
    if (TestDraw) {
        int best = RareSetbool ? RareSet : Random::Shared().Range(0, kRanks);
        std::vector<int> ranks(size_t(DrawValue), best);
        for (size_t i = 1; i < ranks.size(); ++i) ranks[i] = Random::Shared().Range(0, best + 1);
        SetRanks(std::move(ranks));
    }
    for (auto& chain : ChainArray) _chainPlaces.push_back(chain->Rectangle().AnchoredPosition());
    for (const Images* images : {&RankArray, &S3_Array, &S5_Array, &S6_Array})
        for (auto& image : *images) image->SetActive(false);
    Explain->SetActive(!OfficialGGame);
    ShowCharge();
}

void GachaV2_Script::OnDestroy() {
    // Develop changes the time scale of the shared clock, which would otherwise outlast this
    // scene.
    if (!OfficialGGame) Clock::SetTimeScale(1);
    Super::OnDestroy();
}

void GachaV2_Script::Develop() {
    if (UIPointer::KeyPressed("r")) LoadScene("Gacha");
    if (UIPointer::KeyPressed("space")) PauseGacha();
    if (UIPointer::KeyPressed("tab")) TapGacha();
    Clock::SetTimeScale(TimeSpeedValue * float(PauseValue));
}

void GachaV2_Script::OnUpdate() {
    if (!OfficialGGame) Develop();
    const Show& show = kShows[Rare()];
    // Unless SetTime is on, the best rank's row overwrites these fields in every frame, so values
    // given in the scene have no effect.
    if (!SetTime) {
        S3TimeSet = show.circle, S4TimeSet = show.shot, S5TimeSet = show.explosion, S6TimeSet = show.light;
        NbombScaleSet = show.size, NbobZoomValue = show.growth;
    }
    ShowOnly(SkyArray, true);
    _stageTime += Clock::FrameTime();
    if (_stage == Charging) return Charge();
    TurnLights();
    constexpr float kBurst = 2.5f;
    if (_stage == Flashover && _stageTime >= kBurst && !std::exchange(_burst, true))
        Burst("Fx_Confetti", whistle);
    if (_stage == Explosion) {
        NbombScale = std::min(NbombScale + NbobZoomValue * Clock::FrameTime(), NbombScaleSet);
        S5_Array.at(size_t(Rare()))->Holder().scale = Vec3{1, 1, 1} * NbombScale;
    }
    // The excess carries over, so slow frames don't lengthen the scene: with a Backdraft of 0.8
    // seconds, a time of 0.85 makes MagicCircle begin at 0.05. It is worked out before Enter
    // zeroes _stageTime, and one long frame can pass several stages. The test for End comes first
    // because Length has no entry for it.
    while (_stage < End && _stageTime >= Length(_stage)) {
        float over = _stageTime - Length(_stage);
        Enter(_stage + 1);
        _stageTime = over;
    }
}

float GachaV2_Script::Length(int stage) const {
    const float lengths[] = {INFINITY, S1TimeSet, S2TimeSet, S3TimeSet, S4TimeSet, S5TimeSet, S6TimeSet};
    return lengths[stage];
}

// ---------------------------------------------------------------- charging

void GachaV2_Script::Charge() {
    constexpr float kSettles = 0.35f, kCoolDown = 0.25f, kDecay = 5;
    float frame = Clock::FrameTime();
    ContinuousClickTime -= frame;
    // _stageTime runs from the scene's start here, so the settling time applies once, while the
    // cooldown follows each break in a hold. A pointer pressed again within those 0.25 seconds
    // begins to count when they are over.
    bool holds = UIPointer::Held() && _stageTime >= kSettles && ContinuousClickTime <= 0;
    if (_pressed && !holds) ContinuousClickTime = kCoolDown;
    _pressed = holds;
    if (_pressed) {
        PressTime += frame;
        SteleFlameScale = std::min(SteleFlameScale + frame * SteleFlameScaleMultiple, SteleFlameScaleSet);
        PressUIText->CrossFadeAlpha(0, 0.1f, false);
        PressUIImage->CrossFadeAlpha(0, 0.1f, false);
    } else {
        PressTime = std::max(PressTime - frame, 0.0f);
        // Press time drains as fast as it filled, but the flame shrinks at a fifth of its growth:
        // what one second added takes five to go.
        SteleFlameScale = std::max(SteleFlameScale - frame * SteleFlameScaleMultiple / kDecay, 0.0f);
        Blink();
    }
    ShowCharge();
    if (PressTime > PressTimeSet) Enter(Flashover);
}

void GachaV2_Script::Blink() {
    FlashingTime += Clock::FrameTime();
    if (FlashingTime >= FlashingTimeSet) Flashing();
}

void GachaV2_Script::Flashing() {
    FlashingTime = 0;
    // Pressing fades the prompt but leaves _blinkOn as it was, so after a release the next flip
    // may be to off, and the prompt returns one flip later.
    _blinkOn = !_blinkOn;
    PressUIText->CrossFadeAlpha(_blinkOn ? 1 : 0, FlashingTimeAlphaSet, false);
    PressUIImage->CrossFadeAlpha(_blinkOn ? 1 : 0, FlashingTimeAlphaSet, false);
}

// The flames grow, and the chains tremble in ever new pulls.
void GachaV2_Script::ShowCharge() {
    constexpr float kPull = 0.15f, kUnits = 200;
    // A required time of 0 counts as full strength, which avoids a division by zero.
    float share = PressTimeSet > 0 ? Clamp01(PressTime / PressTimeSet) : 1;
    HolyGrailFlame->SetAlpha(0.25f + 0.75f * share);
    HolyGrailFlame->Holder().scale = Vec3{1, 1, 1} * (0.6f + SteleFlameScale);
    for (auto& flame : SteleFlame) {
        flame->SetAlpha(share);
        flame->Holder().scale = Vec3{1, 1, 1} * SteleFlameScale;
    }
    // The pull climbs to nearly 30 units in 0.15 seconds, drops back and starts again, weighted by
    // share. At PressTime 1.6 of 3 it is 0.1 * 200 * 0.53, about 10.7; neighbouring chains move in
    // opposite directions.
    float pull = _pressed ? std::fmod(PressTime, kPull) * kUnits * share : 0;
    for (size_t i = 0; i < _chainPlaces.size(); ++i)
        ChainArray[i]->Rectangle().SetAnchoredPosition(_chainPlaces[i] + Vec2{0, i % 2 ? pull : -pull});
    whistle->Holder().rotation = Quat::Euler({0, 0, _pressed ? std::sin(PressTime * 40) * 6 * share : 0});
}

// ---------------------------------------------------------------- what follows

void GachaV2_Script::Enter(int stage) {
    _stage = stage;
    _stageTime = 0;
    PressUI->SetActive(false);
    switch (stage) {
        case Flashover:
            // Charge no longer runs to clear this, and PressGacha would go on reporting a press.
            _pressed = false;
            BreakChains();
            GatherLights();
            break;
        case Backdraft:
            Burst("Fx_Smoke", whistle);
            whistle->SetActive(false);
            break;
        case MagicCircle:
            ShowOnly(S3_Array, true);
            Tween::TurnBy(S3_Array.at(size_t(Rare()))->Holder(), {0, 0, 180}, 1);
            break;
        case Shot:
            ShowOnly(S3_Array, false);
            Burst("Fx_Summon", whistle);
            break;
        case Explosion:
            // Set before the image is shown, so that it doesn't flash up at its old size.
            S5_Array.at(size_t(Rare()))->Holder().scale = {0.01f, 0.01f, 1};
            ShowOnly(S5_Array, true);
            break;
        case Light: {
            ShowOnly(S6_Array, true);
            auto& light = S6_Array.at(size_t(Rare()));
            Tween::Value(light->Holder(), 0, 1, Length(Light),
                         [light](float alpha) { light->SetAlpha(alpha); });
            break;
        }
    }
}

void GachaV2_Script::SkipGacha() {
    if (_stage >= Light) return;
    for (auto& light : RankArray) light->SetActive(false);
    ShowOnly(S3_Array, false);
    ShowOnly(S5_Array, true);
    // Set by hand, because the stage that makes the explosion grow is passed over.
    S5_Array.at(size_t(Rare()))->Holder().scale = Vec3{1, 1, 1} * NbombScaleSet;
    Enter(Light);
}

void GachaV2_Script::BreakChains() {
    constexpr float kFall = 3000, kSeconds = 0.8f;  // they reach beyond every window
    Burst("Fx_Fire", HolyGrailFlame);
    for (auto& flame : SteleFlame) Burst("Fx_Hit", flame);
    for (auto& flame : SteleFlame) flame->CrossFadeAlpha(0, kSeconds, false);
    // By the end an even chain has moved by -1000 and -3000 units, an odd one by 1000 and 3000.
    // The callback keeps copies because it runs on after this method returns.
    for (size_t i = 0; i < ChainArray.size(); ++i)
        Tween::Value(ChainArray[i]->Holder(), 0, 1, kSeconds,
                     [chain = ChainArray[i], from = _chainPlaces[i], way = i % 2 ? kFall : -kFall](float t) {
                         chain->Rectangle().SetAnchoredPosition(from + Vec2{way / 3, way} * t);
                     },
                     {.ease = Ease::InQuad});
}

// One for each monster, in its colour; a single one is larger.
void GachaV2_Script::GatherLights() {
    for (size_t i = 0; i < RankArray.size(); ++i) {
        RankArray[i]->SetActive(i < RankValue.size());
        if (i < RankValue.size()) RankArray[i]->SetColor(kColors[RankValue[i]]);
        RankArray[i]->Holder().scale = Vec3{1, 1, 1} * (RankValue.size() == 1 ? 1.8f : 1);
    }
    // Enter has already set the stage and zeroed its time, so this puts the lights at kBelow,
    // where their rise begins.
    TurnLights();
}

void GachaV2_Script::TurnLights() {
    constexpr float kArrive = 1.2f, kTurns = 0.15f;  // seconds; turns a second
    if (_stage >= Explosion) return;
    float way = _stage == Flashover ? Clamp01(_stageTime / kArrive) : 1;
    // Slows the rise towards its end: at 0.6 of 1.2 seconds way goes from 0.5 to 0.75, and a
    // single light bound for y 60 is at -255.
    way = 1 - (1 - way) * (1 - way);
    float circle = RankValue.size() == 1 ? 0 : kCircle;
    for (size_t i = 0; i < std::min(RankArray.size(), RankValue.size()); ++i) {
        // Clock::Time runs on across stages, so the circle doesn't jump when _stageTime restarts.
        float angle = 2 * kPi * (float(i) / float(RankValue.size()) + kTurns * float(Clock::Time()));
        Vec2 place = kMiddle + Vec2{std::sin(angle), std::cos(angle)} * circle;
        RankArray[i]->Rectangle().SetAnchoredPosition({place.x, Lerp(kBelow, place.y, way)});
    }
}

void GachaV2_Script::ShowOnly(const Images& images, bool shown) const {
    for (int rank = 0; rank < int(images.size()); ++rank)
        images[size_t(rank)]->SetActive(shown && rank == Rare());
}

COMPONENTS(GachaV2_Script)
