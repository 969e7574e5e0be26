/*
 * Lists the opponent's monsters before an arena battle, with counts by class against the limits of
 * the opponent's tier. The data comes from BattleManager, which must already hold the enemies when
 * the page starts. The scroll list asks FillCell for each cell by its index in _enemyMonsters, so
 * that list is sorted and complete before the cells are refilled.
 */
#include "modes/arena/EnemyInfoPage.h"

#include "battle/BattleSetting.h"
#include "battle/flow/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/ui/UILayout.h"
#include "engine/world/Animator.h"
#include "framework/ui/UIManager.h"
#include "modes/arena/ArenaData.h"
#include "monsters/MonsterCells.h"

void EnemyInfoPage::Initialize() {
    // Has to be connected before OnStart refills the list, or the first cells would stay empty.
    _RecycleScrollMonster->DataSetEvent.Add(this, &EnemyInfoPage::FillCell);
    ToggleGroupAddListener(_toggles, [this](ZVToggle&) { SetRecycleScrollEnemy(); });
}

void EnemyInfoPage::OnStart() {
    Super::OnStart();
    UILayout::ForceRebuild(Holder());  // the list fills what it sees of itself
    SetRecycleScrollEnemy();
    SetTextMonsterQuantity();
    auto classes = BattleManager::GetDataOccupationCount(BattleManager::Instance()->Enemys());
    _slotEnemyCountInfo->SetCount(classes.count);
}

void EnemyInfoPage::SetRecycleScrollEnemy() {
    // Built anew each time, so that changing the toggle doesn't double the entries.
    _enemyMonsters.clear();
    for (const auto& [point, enemy] : BattleManager::Instance()->Enemys())
        _enemyMonsters.push_back(enemy.Data);
    SortMonster(_enemyMonsters, GameSetting::Sort::RarityId, GameSetting::SortType::Decline,
                GameSetting::PriorityInBattleSort::Yes);
    // Must match the list's size before the refill, as FillCell looks up every index with at().
    _RecycleScrollMonster->totalCount = int(_enemyMonsters.size());
    _RecycleScrollMonster->RefillCells();
}

void EnemyInfoPage::SetTextMonsterQuantity() {
    auto battle = BattleManager::Instance();
    const auto& opponent = BattleSetting::EnemyArenaRank;
    // Without a known opponent the limits of tier 1 apply.
    const auto& limits = battle->ArenaCheckpoint(opponent ? int(opponent->m_Rank) : 1);
    auto show = [](UIText& text, int count, int limit) { text.SetText(Format("{0}/{1}", count, limit)); };
    show(*_textSelectedMonsterQuantity, battle->EnemyGeneralOccupationQuantity(), limits.GeneralQuantity);
    show(*_textSelectedSpecialOccupationQuantity, battle->EnemySpecialOccupationQuantity(),
         limits.SpecialQuantity);
    show(*_textSelectedMainBattleQuantity, battle->EnemyMainBatleOccupationQuantity(),
         limits.MainBattleQuantity);
}

void EnemyInfoPage::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const auto& monster = _enemyMonsters.at(size_t(e.index));
    // The sorted list keeps only the monsters' data, so the enemy it belongs to is searched for
    // again to get its equipment.
    for (const auto& [point, enemy] : BattleManager::Instance()->Enemys())
        if (enemy.Data == monster)
            dynamic_cast<ScrollCell_Monster&>(cell).SetScrollCell_EnemyInfo(*monster, enemy.Equipment.pieces);
}

void EnemyInfoPage::OnClose() {
    // The camera's animator outlives the page, so its flag is reset here.
    Camera::Main()->Holder().Get<Animator>()->SetBool("IsEnemyNear", false);
    UIManager::Instance()->CloseUI(*this, true);
}

COMPONENTS(EnemyInfoPage)
