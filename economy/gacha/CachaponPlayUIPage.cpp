#include "economy/gacha/CachaponPlayUIPage.h"

#include "data/tables/Recruitment.h"
#include "economy/gacha/CachaponResultUIPage.h"
#include "economy/items/ItemWidgets.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"

using Rarity = Enum_MonsterRarityType;

static constexpr float kCircle = 330, kMiddle = 60;  // where the lights gather, in canvas units
static constexpr float kBelow = -1200;

static Color ColorOf(Rarity rarity) {
    switch (rarity) {
        case Rarity::UR:
        case Rarity::LimitUR:
            return Color::Hex(0xFFD24AFF);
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

// One light for each monster; a single one stays in the middle.
Routine CachaponPlayUIPage::Gather() {
    size_t count = std::min(RewardList.size(), lights.size());
    for (size_t i = 0; i < count; ++i) {
        SceneObject& light = lights[i]->Holder();
        float angle = 2 * kPi * float(i) / float(count), reach = count > 1 ? kCircle : 0;
        Vec2 place{std::sin(angle) * reach, std::cos(angle) * reach + kMiddle}, from{place.x * 0.3f, kBelow};
        auto rise = [image = lights[i], from, place](float t) {
            image->Rectangle().SetAnchoredPosition(Lerp(from, place, t));
        };
        rise(0);
        lights[i]->SetActive(true);
        Tween::Value(light, 0, 1, 0.6f, rise, {.ease = Ease::OutCubic});
        AudioManager::PlaySoundEffect("Pop_SkillSE");
        co_await WaitSeconds(0.07f);
    }
    co_await WaitSeconds(0.65f);
}

// Each shows its colour; before the first golden one the night holds its breath.
Routine CachaponPlayUIPage::Reveal() {
    bool golden = false;
    for (size_t i = 0; i < std::min(RewardList.size(), lights.size()); ++i) {
        bool isUR = RewardList[i].rarityType >= Rarity::UR;
        if (isUR && !std::exchange(golden, true)) {
            rays->CrossFadeColor(ColorOf(Rarity::UR), 0.5f, false);
            Tween::Scale(rays->Holder(), {1.6f, 1.6f, 1}, 0.6f, {.ease = Ease::OutBack});
            co_await WaitSeconds(0.6f);
        }
        lights[i]->SetColor(ColorOf(RewardList[i].rarityType));
        lights[i]->shadowColor = ColorOf(RewardList[i].rarityType);
        SceneObject& light = lights[i]->Holder();
        light.scale = isUR ? Vec3{2.4f, 2.4f, 1} : Vec3{1.5f, 1.5f, 1};
        Tween::Scale(light, isUR ? Vec3{1.4f, 1.4f, 1} : Vec3{1, 1, 1}, 0.4f, {.ease = Ease::OutBack});
        AudioManager::PlaySoundEffect(isUR ? "Sound_Reward" : "Sparkle_SkillSE");
        if (isUR) GameApplication::Instance()->VFXset("Fx_LevelUp", lights[i]->Rectangle(), 1500);
        co_await WaitSeconds(isUR ? 0.5f : 0.12f);
    }
    co_await WaitSeconds(0.35f);
    flash->SetActive(true);
    flash->SetAlpha(0);
    Tween::Value(flash->Holder(), 0, 1, 0.3f, [image = flash](float alpha) { image->SetAlpha(alpha); });
    co_await WaitSeconds(0.35f);
}

Task<> CachaponPlayUIPage::ExitPlay() {
    if (!std::exchange(isPlay, false)) co_return;
    co_await CachaponResultUIPage::Open(RewardList, SelectPool);
    if (Alive()) UIManager::Instance()->CloseUI(*this, true);
}
