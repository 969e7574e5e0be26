#include "economy/gacha/CachaponPlayUIPage.h"

#include "data/tables/Recruitment.h"
#include "economy/gacha/CachaponResultUIPage.h"
#include "economy/items/ItemWidgets.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"

using Rarity = Enum_MonsterRarityType;

// Where the lights gather, and where they come from, in canvas units.
static constexpr Vec2 kMiddle{0, 60};
static constexpr float kCircle = 340, kBelow = -1200;

static Vec3 LightSize(bool large) { return large ? Vec3{1.8f, 1.8f, 1} : Vec3{1, 1, 1}; }

static Color ColorOf(Rarity rarity) {
    switch (rarity) {
        case Rarity::UR:
        case Rarity::LimitUR:
            return Color::Hex(0xFFE98AFF);
        case Rarity::R:
            return Color::Hex(0x7FD8FFFF);
        default:
            return Color::Hex(0xE8A878FF);
    }
}

Task<> CachaponPlayUIPage::Open(DrawnMonsters monsters, int pool) {
    co_await UIManager::Instance()->OpenPageAsync<CachaponPlayUIPage>(
        [monsters, pool](CachaponPlayUIPage& page) {
            page.ReceiveMessage({"datalist", monsters, "CachaponPoolID", pool});
        });
}

void CachaponPlayUIPage::ReceiveMessage(const ValueList& parameters) {
    RewardList = parameters.at(1).As<DrawnMonsters>();
    SelectPool = parameters.at(3).As<int>();
    isPlay = true;
    StartRoutine(Play());
}

Routine CachaponPlayUIPage::Play() {
    GameApplication::Instance()->SwitchMainMusic("10005_GashyaAnime", true);
    Tween::TurnBy(rays->Holder(), {0, 0, -360}, 30);
    co_await Whistle();
    co_await Gather();
    co_await Reveal();
    ExitPlay();
}

// Three calls into the night.
Routine CachaponPlayUIPage::Whistle() {
    constexpr int kWooden = 301, kMilliseconds = 1500;
    const CachaponDataModel& pool =
        GameApplication::Instance()->GetSystem<CachaponSystem>()->Pool(SelectPool);
    ShowItemIcon(whistle, PoolTakesTickets(pool) ? pool.ItemId : kWooden);
    SceneObject& body = whistle->Holder();
    body.scale = {0.01f, 0.01f, 1};
    Tween::Scale(body, {1, 1, 1}, 0.35f, {.ease = Ease::OutBack});
    co_await WaitSeconds(0.4f);
    GameApplication::Instance()->VFXset("Fx_Song", whistle->Rectangle(), kMilliseconds);
    for (float tilt : {18.0f, -18.0f, 0.0f}) {
        AudioManager::PlaySoundEffect("Bell_SkillSE");
        Tween::Turn(body, Quat::Euler({0, 0, tilt}), 0.22f, {.ease = Ease::OutBack});
        co_await WaitSeconds(0.25f);
    }
    Tween::Scale(body, {0.01f, 0.01f, 1}, 0.2f, {.ease = Ease::InBack});
    question->CrossFadeAlpha(0, 0.3f, false);
    co_await WaitSeconds(0.2f);
    whistle->SetActive(false);
}

static TweenHandle Glide(const Ref<UIImage>& light, Vec2 to, float seconds, Ease ease) {
    Vec2 from = light->Rectangle().AnchoredPosition();
    return Tween::Value(
        light->Holder(), 0, 1, seconds,
        [light, from, to](float t) { light->Rectangle().SetAnchoredPosition(Lerp(from, to, t)); },
        {.ease = ease});
}

// One light for each monster, in a circle; a single one is larger and stays in the middle.
Routine CachaponPlayUIPage::Gather() {
    for (size_t i = lights.size(); i-- > RewardList.size();) {
        Destroy(lights[i]->Holder());
        lights.pop_back();
    }
    bool alone = lights.size() == 1;
    for (size_t i = 0; i < lights.size(); ++i) {
        float angle = 2 * kPi * float(i) / float(lights.size());
        Vec2 place = alone ? kMiddle : kMiddle + Vec2{std::sin(angle), std::cos(angle)} * kCircle;
        lights[i]->Rectangle().SetAnchoredPosition({place.x * 0.3f, kBelow});
        lights[i]->Holder().scale = LightSize(alone);
        lights[i]->SetActive(true);
        Glide(lights[i], place, 0.6f, Ease::OutCubic);
        AudioManager::PlaySoundEffect("Pop_SkillSE");
        co_await WaitSeconds(0.07f);
    }
    co_await WaitSeconds(0.65f);
}

// Each shows its colour; before the first golden one the night holds its breath.
Routine CachaponPlayUIPage::Reveal() {
    bool golden = false, alone = lights.size() == 1;
    for (size_t i = 0; i < lights.size(); ++i) {
        Rarity rarity = RewardList[i].rarityType;
        bool isUR = rarity >= Rarity::UR;
        if (isUR && !std::exchange(golden, true)) co_await HoldBreath();
        lights[i]->SetColor(ColorOf(rarity));
        SceneObject& light = lights[i]->Holder();
        light.scale = LightSize(alone) * 2;
        Tween::Scale(light, LightSize(alone || isUR), 0.4f, {.ease = Ease::OutBack});
        AudioManager::PlaySoundEffect(isUR ? "Sound_Reward" : "Sparkle_SkillSE");
        co_await WaitSeconds(isUR ? 0.5f : 0.12f);
    }
    co_await WaitSeconds(0.3f);
    for (auto& light : lights) Glide(light, kMiddle, 0.4f, Ease::InBack);
    co_await WaitSeconds(0.3f);
    flash->SetActive(true);
    Tween::Value(flash->Holder(), 0, 1, 0.3f, [image = flash](float alpha) { image->SetAlpha(alpha); });
    co_await WaitSeconds(0.35f);
}

Routine CachaponPlayUIPage::HoldBreath() {
    static const Color kGolden = Color::Hex(0xFFB62AA0);
    AudioManager::PlaySoundEffect("Thunder_SkillSE");
    Tween::Value(rays->Holder(), 0, 1, 0.6f, [image = rays, from = rays->GetColor()](float t) {
        image->SetColor(Lerp(from, kGolden, t));
    });
    Tween::Scale(rays->Holder(), {1.5f, 1.5f, 1}, 0.7f, {.ease = Ease::OutBack});
    co_await WaitSeconds(0.7f);
}

Task<> CachaponPlayUIPage::ExitPlay() {
    if (!std::exchange(isPlay, false)) co_return;
    co_await CachaponResultUIPage::Open(RewardList, SelectPool);
    if (Alive()) UIManager::Instance()->CloseUI(*this, true);
}

COMPONENTS(CachaponPlayUIPage)
