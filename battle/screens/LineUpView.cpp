/*
 * Switches the formation page between the models on the field and icons that show each monster's
 * class or power. ShoworHide does the switching and stores which view the next press brings. The
 * icons are built when first needed and reused until Reset destroys them, so a changed line-up
 * needs a Reset to show.
 */
#include "battle/screens/LineUpView.h"

#include "data/MonsterKeys.h"
#include "framework/ui/ZVRectTransformUtility.h"
#include "shell/Pictures.h"

static constexpr int kWithoutClass = 6;

// ---------------------------------------------------------------- an icon

static std::string Short(int64_t power) {
    // Rounds to the nearest thousand from 10,000 on: 12,499 becomes 12K and 12,500 becomes 13K.
    return power < 10'000 ? std::to_string(power) : std::to_string((power + 500) / 1000) + "K";
}

void Slot_LineUpIcon::Set(const BattleManager::Placed& monster, bool isEnemy) {
    ShowPicture(mark, ClassIconKey(monster.Data->Arms()));
    powerText->SetText(Short(monster.FullAP));
    // Icons of the player's side keep the colour of the template.
    if (isEnemy) power->SetColor(_enemyColor);
}

void Slot_LineUpIcon::Show(bool asPower) {
    SetActive(true);
    mark->SetActive(!asPower);
    power->SetActive(asPower);
}

// ---------------------------------------------------------------- the views

void LineUpView::Reset() {
    ShoworHide(Normal);
    // The exchange empties the list, which makes ShoworHide build new icons for the next view that
    // needs them.
    for (auto& icon : std::exchange(_imageIcons, {})) Destroy(icon->Holder());
}

void LineUpView::ShoworHide(View view) {
    // Indexed by the view being shown, so the rows must keep the order of the View values.
    static constexpr struct {
        const char* button;  // shows what the next press does
        View next;
    } kViews[] = {
        {"Btn_EmeryPower", Power}, {"Btn_EmeryLineUp_Close", Normal}, {"Btn_EmeryLineUp_Up", Marks}};
    auto battle = BattleManager::Instance();
    bool normal = view == Normal;
    battle->PlayerPoint->SetActive(normal);
    for (const auto* side : {&battle->Players(), &battle->Enemys()})
        for (const auto& [point, placed] : *side)
            if (placed.Object) placed.Object->SetActive(normal);
    _OccCounter->SetActive(!normal);
    if (!normal && _imageIcons.empty()) PlayerAnimPointLock();
    for (auto& icon : _imageIcons) normal ? icon->SetActive(false) : icon->Show(view == Power);
    ShowStones(normal);
    _lineupType = kViews[view].next;
    ShowPicture(_lineUp->Holder().Get<UIImage>(), kViews[view].button);
}

void LineUpView::PlayerAnimPointLock() {
    auto battle = BattleManager::Instance();
    AddIcons(battle->Enemys(), battle->EnemyPoint, true);
    AddIcons(battle->Players(), battle->PlayerPoint, false);
}

void LineUpView::AddIcons(const BattleManager::Side& side, const Ref<SceneObject>& points, bool isEnemy) {
    constexpr Vec3 kAbovePlace{0, 0.3f, 0};
    const Camera& camera = *BattleManager::Instance()->SceneMainCamera();
    for (const auto& [point, placed] : side) {
        // Monsters of this class get no icon, so there may be fewer icons than monsters.
        if (placed.Data->Arms() == kWithoutClass) continue;
        auto& icon = SceneObject::Clone(_GroupIcon, &_groupIcons->Holder());
        icon.Set(placed, isEnemy);
        _imageIcons.emplace_back(&icon);
        // Points count from 1, children from 0. If no position comes back, the icon stays where it
        // was cloned.
        auto place = ZVRectTransformUtility::WorldPointToLocalPoint(points->Child(point - 1), camera,
                                                                    *_groupIcons, kAbovePlace);
        if (place) icon.Holder().Get<UIRect>()->SetAnchoredPosition(*place);
    }
}

// ---------------------------------------------------------------- soul stones

Task<> LineUpView::SetDataSoulStoneLevel() {
    auto battle = BattleManager::Instance();
    co_await battle->GetDataSoulStoneLevelAsync();
    // The page or the battle may be gone after the wait. _lineupType is the view that the next
    // press brings, not the one on screen.
    if (Alive() && battle) ShowStones(_lineupType == Marks);
}

void LineUpView::ShowStones(bool shown) {
    auto battle = BattleManager::Instance();
    for (auto [slots, levels] : {std::pair(&_MySoulStone, &battle->PlayersStoneLv),
                                 std::pair(&_EnemySoulStone, &battle->EnemysStoneLv)})
        for (size_t i = 0; i < slots->size(); ++i) {
            // Levels are read just when stones are shown, and then each slot needs one, as at()
            // throws past the end. A level below 1 hides the slot.
            int level = shown ? levels->at(i) : 0;
            (*slots)[i]->SetActive(level >= 1);
            if (level >= 1) (*slots)[i]->SetData_SoulStone(1, float(level), Slot_SoulStone_S::Level);
        }
}

COMPONENTS(Slot_LineUpIcon, LineUpView)
