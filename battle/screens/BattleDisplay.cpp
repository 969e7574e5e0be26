/*
 * Runs the display of a battle, from the fighters' arrival to the pause menu. Begin sets the
 * toggles, ties skill buttons and the boss bar to their fighters and hands the camera its clear
 * area. From then on OnUpdate refreshes the numbers and OnLateUpdate the bars over the heads, both
 * reading the state in KivoCommon and standing still while its pause flag is set. The toggle and
 * pause handlers write back to that state, to BattleSetting and to the clock.
 */
#include "battle/screens/BattleDisplay.h"

#include "battle/BattleSetting.h"
#include "battle/screens/FightCamera.h"
#include "battle/screens/PauseUIPop.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "framework/ui/ZVRectTransformUtility.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

static constexpr float kElite = 1.5f, kBoss = 2.5f;  // times the usual size

// ---------------------------------------------------------------- the beginning

void BattleDisplay::OnEnable() {
    Component::OnEnable();
    GameSetting::VFXSwitch.Changed.Add(this, &BattleDisplay::GameSetting_VFXSwitchChange);
    GameSetting::HPSwitch.Changed.Add(this, &BattleDisplay::GameSetting_HPSwitchChange);
}

void BattleDisplay::OnDisable() {
    // Mirrors OnEnable, so that a page that is switched off no longer hears of changed settings.
    GameSetting::VFXSwitch.Changed.Remove(this, &BattleDisplay::GameSetting_VFXSwitchChange);
    GameSetting::HPSwitch.Changed.Remove(this, &BattleDisplay::GameSetting_HPSwitchChange);
    Component::OnDisable();
}

void BattleDisplay::Begin() {
    constexpr int kFirstBall = 72001;
    // Set without notifying, since the handlers would store the same setting again and act as if
    // the player had pressed.
    _toggleAuto->SetIsOnWithoutNotify(BattleSetting::StageAuto());
    _toggleSpeed2->SetIsOnWithoutNotify(BattleSetting::DoubleSpeed());
    // The slots get the numbers 72001, 72002 and so on by position. SetDataSoulBoll fills them in
    // the same order, so the two must stay in step.
    for (size_t i = 0; i < _slotSoulBoll.size(); ++i)
        _slotSoulBoll[i]->BeginSetData_BuffIcon(kFirstBall + int(i));
    for (auto& help : _groupFriend) help->Begin();
    // The setting may have been changed before this page was listening, so it is applied once by
    // hand.
    GameSetting_HPSwitchChange();
    FollowFighters();
    BattleManager::Instance()->SceneMainCamera()->Holder().GetInParents<FightCamera>()->Follow(*_clear);
}

// Who stands as that model.
static KivoRoleObject* FighterOf(const BattleManager::Placed& placed, int teamType) {
    // The test for a model keeps an entry without one from matching a fighter that has none
    // either.
    for (const auto& [key, fighter] : KivoCommon::SideOf(teamType))
        if (placed.Object && fighter->_ThisObject == placed.Object) return fighter.get();
    return nullptr;
}

void BattleDisplay::FollowFighters() {
    auto battle = BattleManager::Instance();
    size_t buttons = 0;
    for (const auto& [point, placed] : battle->Players()) {
        KivoRoleObject* fighter = FighterOf(placed, 0);
        // Monsters without a chosen skill, or without a fighter, take up no button, so the buttons
        // in use stay next to each other. With five buttons and three such fighters, buttons 0 to
        // 2 follow them and 3 and 4 are hidden.
        if (!placed.Data->SkillSelect() || !fighter) continue;
        if (buttons == _groupMonsterSkills.size()) break;
        _groupMonsterSkills[buttons]->SetActive(true);
        _groupMonsterSkills[buttons++]->Follow(*fighter, *placed.Data);
    }
    while (buttons < _groupMonsterSkills.size()) _groupMonsterSkills[buttons++]->SetActive(false);

    _groupBoss->SetActive(false);
    for (const auto& [point, placed] : battle->Enemys()) {
        KivoRoleObject* fighter = FighterOf(placed, 1);
        // The first enemy of at least 2.5 times the usual size gets the bar. The return ends the
        // search there, so a second one would have none.
        if (placed.Data->SizeScale() < kBoss || !fighter) continue;
        _groupBoss->SetActive(true);
        return _groupBoss->Follow(*fighter, *placed.Data);
    }
}

// ---------------------------------------------------------------- every frame

void BattleDisplay::OnUpdate() {
    if (KivoCommon::_Pause) return;
    SetDataSoulBoll();
    SetDataSoulStone();
    SetDataGameTime(KivoCommon::GameTimeTicks());
    _textPlayerQuantity->SetText(std::to_string(KivoCommon::PalyerQuantity()));
    _textEnemyQuantity->SetText(std::to_string(KivoCommon::EnemyQuantity()));
}

void BattleDisplay::OnLateUpdate() {
    // The page outlives its scene for a moment.
    if (KivoCommon::_Pause || !BattleManager::Instance() || !_rectTransformGroupHpBar->IsActive()) return;
    SetDataHpBar(0);
    SetDataHpBar(1);
}

void BattleDisplay::SetDataGameTime(int64_t ticks) {
    // Minutes wrap at the hour: 3725 seconds are shown as 02:05.
    int64_t seconds = ticks / TimeSpan::kSecond;
    _textTime->SetText(Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60));
}

void BattleDisplay::SetDataSoulBoll() {
    SoulBollStatus now = KivoCommon::GetBollStatus();
    const std::pair<int, int> balls[] = {{now._72001Quantity, now._72001LeftSec},
                                         {now._72002Quantity, now._72002LeftSec},
                                         {now._72003Quantity, now._72003LeftSec}};
    // The slots are reached by at, so a page set up with fewer slots than there are kinds throws
    // instead of reading past the end.
    for (size_t i = 0; i < std::size(balls); ++i) {
        auto [quantity, seconds] = balls[i];
        _slotSoulBoll.at(i)->SetActive(quantity >= 1);
        if (quantity >= 1) _slotSoulBoll[i]->SetData_SoulBoll(quantity, float(seconds));
    }
}

static void ShowStones(const std::vector<Ref<Slot_SoulStone_S>>& slots, const SoulStoneStatus& now) {
    // The order here decides which slot shows which stone, for both sides alike.
    const std::pair<int, int> stones[] = {{now._SunstoneQuantity, now._SunstoneSec},
                                          {now._CloudstoneQuantity, now._CloudstoneSec},
                                          {now._WindstoneQuantity, now._WindstoneSec},
                                          {now._ThunderstoneQuantity, now._ThunderstoneSec},
                                          {now._RainstoneQuantity, now._RainstoneSec}};
    for (size_t i = 0; i < std::size(stones); ++i) {
        auto [quantity, seconds] = stones[i];
        slots.at(i)->SetActive(quantity >= 1);
        if (quantity >= 1) slots[i]->SetData_SoulStone(quantity, float(seconds), Slot_SoulStone_S::Seconds);
    }
}

void BattleDisplay::SetDataSoulStone() {
    ShowStones(_MySlotSoulStone, KivoCommon::GetMyStoneStatus());
    ShowStones(_EnemySlotSoulStone, KivoCommon::GetEnemyStoneStatus());
}

// Makes a fighter's bar when it is first asked for and keeps it under the fighter's address.
// Players get the elite template at rarity 3. Enemies go by size: below 1.5 the plain one, from
// 1.5 the elite one, from 2.5 the boss one.
HpBar& BattleDisplay::BarOf(const KivoRoleObject& fighter) {
    constexpr int kUR = 3;
    // A new entry starts out empty, and the reference lets the clone be stored in it without a
    // second search.
    auto& bar = _bars[&fighter];
    if (bar) return *bar;
    const auto& original = fighter._TeamType == 0
                               ? (fighter._RarityId == kUR ? _templatePlayerEliteHp : _templatePlayerHp)
                           : fighter._SizeScale < kElite ? _templateEnemyHp
                           : fighter._SizeScale < kBoss  ? _templateEnemyEliteHp
                                                         : _templateEnemyBossHp;
    bar = &SceneObject::Clone(original, &_rectTransformGroupHpBar->Holder());
    return *bar;
}

void BattleDisplay::SetDataHpBar(int teamType) {
    const Camera& camera = *BattleManager::Instance()->SceneMainCamera();
    for (const auto& [key, fighter] : KivoCommon::SideOf(teamType)) {
        HpBar& bar = BarOf(*fighter);
        // Has to come before the test below, because Show itself switches the bar off at 0 hit
        // points and on again above that. A hidden bar then isn't placed.
        bar.Show(*fighter);
        if (!bar.IsActive() || !fighter->_Dummy_Head) continue;
        auto place = ZVRectTransformUtility::WorldPointToLocalPoint(*fighter->_Dummy_Head, camera,
                                                                    *_rectTransformGroupHpBar);
        // Without a result from the conversion the bar stays where it was.
        if (place) bar.Holder().Get<UIRect>()->SetAnchoredPosition(*place);
    }
}

// ---------------------------------------------------------------- what the player changes

// Once the battle has been decided everything goes its usual way.
static void SetTimeScale() {
    Clock::SetTimeScale(BattleSetting::DoubleSpeed() && !KivoCommon::BattleEnd ? 2 : 1);
}

void BattleDisplay::OnSpeedValueChanged(bool isOn) {
    BattleSetting::SetDoubleSpeed(isOn);
    // The tempo follows the toggle even after the battle is decided; only the clock then stays at
    // 1.
    KivoCommon::_Tempo = isOn ? 2 : 1;
    SetTimeScale();
}

void BattleDisplay::OnAutoValueChanged(bool isOn) {
    BattleSetting::SetStageAuto(isOn);
    KivoCommon::_SkillAuto = isOn;
    if (isOn)
        for (auto& skill : _groupMonsterSkills) skill->HideReady();
}

void BattleDisplay::OnBeginPause() {
    if (KivoCommon::BattleEnd) return;  // the result is on its way
    // The flag stops this page's own updates, and the time scale of 0 halts what runs by the
    // clock.
    KivoCommon::_Pause = true;
    Clock::SetTimeScale(0);
    Action0 leave = [] {
        GameApplication::Instance()->LoadingScene("002_Main", true, false);
        // The time scale belongs to the whole game, so without this the next scene would start
        // frozen.
        Clock::SetTimeScale(1);
    };
    Action0 resume = [] {
        KivoCommon::_Pause = false;
        // Works the pace out again instead of setting 1, so that double speed survives a pause.
        SetTimeScale();
    };
    // The page opens later, when this method may have returned, so both actions are captured by
    // value.
    UIManager::Instance()->OpenPopAsync<PauseUIPop>([=](PauseUIPop& pop) {
        pop.ReceiveMessage({"CloseAction", leave, resume});
    });
}

void BattleDisplay::GameSetting_VFXSwitchChange() { BattleManager::Instance()->SetDataCameraMask(); }
void BattleDisplay::GameSetting_HPSwitchChange() {
    // The bars are children of this group, so they vanish with it, and OnLateUpdate then spares
    // itself the work of placing them.
    _rectTransformGroupHpBar->SetActive(GameSetting::HPSwitch == GameSetting::SwitchSetting::Open);
}

COMPONENTS(BattleDisplay)
