/*
 * Shows the arena opponents the service last delivered, keeps their buttons in step with the
 * chances left today, and starts the fight the player picks. The popup draws the known list at
 * once and then asks the server again; the answer leads back to Show, which fills the slots and
 * ends in ShowWhatIsLeft. A routine repeats that last step every second from the counters in
 * ArenaSystem, without a request.
 */
#include "modes/arena/FindOpponentUIPop.h"

#include "data/tables/Modes.h"
#include "economy/ItemSystem.h"
#include "economy/shop/ShopUIPage.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "modes/arena/ArenaSystem.h"
#include "shell/Notice.h"

static Ref<ArenaSystem> Arena() { return System<ArenaSystem>(); }

// ---------------------------------------------------------------- one

void Slot_FindOpponent::InitializeSlot(const ArenaBattleEnemyDataModel& opponent) {
    // A new object each time, not an overwrite: a fight already being requested keeps its own
    // opponent when the slot is refilled.
    _enemyArenaRank = std::make_shared<ArenaBattleEnemyDataModel>(opponent);
    InitializeScrollCell(opponent);
}

void Slot_FindOpponent::OnBeginStartDare() {
    constexpr int kNobodyThere = 60650, kNotReady = 632;
    if (!_enemyArenaRank || !Arena()->UserArenaRankData || Arena()->TodayBattle.value_or(0) <= 0) return;
    if (_enemyArenaRank->m_DefBattlePower < 1) return void(ShowNotice(kNobodyThere, kNotReady));
    if (!_enemyArenaRank->m_IsVirtual) return void(FightPlayer());
    // Virtual opponents have no team to ask the server for; the stage comes from the table row for
    // their id and rank.
    auto row = SelectArenaEnemy(int32_t(_enemyArenaRank->m_UserId), int32_t(_enemyArenaRank->m_Rank));
    if (!row) return void(ShowNotice(kNobodyThere, kNotReady));
    GameApplication::Instance()->StartArenaBattle(row->StageId, Arena()->UserArenaRankData, _enemyArenaRank);
}

Task<> Slot_FindOpponent::FightPlayer() {
    // Held by the coroutine and the callback, which touch nothing of the slot, so the slot may be
    // refilled or closed before the answer comes.
    auto enemy = _enemyArenaRank;
    co_await Arena()->SendArenaGetEnemyTeamAsync(*enemy, [enemy](int errorCode, const auto& answer) {
        if (errorCode == 0)
            GameApplication::Instance()->StartArenaBattle(answer->_DataList, Arena()->UserArenaRankData,
                                                          enemy, answer->_StoneList);
    });
}

// ---------------------------------------------------------------- all

void ArenaOpponents::Show() {
    const auto& opponents = Arena()->ArenaEnemys;
    for (size_t i = 0; i < _slotFindOpponents.size(); ++i) {
        // With three slots and two opponents the third is hidden and its old content left alone.
        _slotFindOpponents[i]->SetActive(i < opponents.size());
        if (i < opponents.size()) _slotFindOpponents[i]->InitializeSlot(opponents[i]);
    }
    ShowWhatIsLeft();
}

Task<> ArenaOpponents::GetOpponentList(int refrishType) {
    co_await Arena()->SendArenaGetEnemyAsync(refrishType);
    if (Alive()) Show();
}

// On Mondays the arena opens while the player looks at it.
Routine ArenaOpponents::FollowTime() {
    while (true) {
        ShowWhatIsLeft();
        co_await WaitSeconds(1);
    }
}

void ArenaOpponents::ShowWhatIsLeft() {
    constexpr int kOthers = 614;
    int free = std::max(ArenaSystem::MaxRefreshChances - Arena()->TodayRefresh, 0);
    bool anyLeft = Arena()->TodayBattle.value_or(0) > 0;
    for (auto& slot : _slotFindOpponents)
        slot->ButtonDare()->SetInteractable(anyLeft && !ArenaSystem::IsClosed());
    // TodayBattle is optional: while it is unknown this comparison is false and the mask stays
    // off, although the buttons above are already disabled.
    _opponentsListMaskImage->SetActive(Arena()->TodayBattle == 0);
    _refreshListButton->SetInteractable(anyLeft);
    std::string count = Format("{0}/{1}", free, ArenaSystem::MaxRefreshChances);
    if (free == 0) count = Format("<color=#EB476F>{0}</color>", count);
    _refreshListButtonText->SetText(Text(kOthers) + (anyLeft ? " " + count : ""));
}

// The first ones of a day are free, each further one takes an item.
void ArenaOpponents::OnBeginRefresh() {
    constexpr int kOthers = 614, kUseItem = 617, kCancel = 9904, kConfirm = 9903;
    if (Arena()->TodayRefresh < ArenaSystem::MaxRefreshChances)
        return void(GetOpponentList(ArenaSystem::OtherOpponents));
    // Without the item the shop opens in place of the question, and the player has to press
    // refresh again afterwards.
    if (System<ItemSystem>()->GetOwnItemCount(ArenaSystem::RefreshListItemId) < 1)
        return void(UIManager::Instance()->OpenPopAsync<ShopUIPop>(
            [](ShopUIPop& shop) { shop.ReceiveMessage({EnumStoreType::GameShop}); }));
    GameApplication::Instance()->OpenMessageText2Pop(
        Text(kUseItem), Text(kOthers), Text(kCancel), Text(kConfirm), false, {},
        [self = Ref<ArenaOpponents>(this)] {
            // The answer may come after the component is gone, hence the Ref and its check.
            if (self) self->GetOpponentList(ArenaSystem::OtherOpponents);
        });
}

void FindOpponentUIPop::OnStart() {
    MessagePopBase::OnStart();
    _opponents->Show();
    _opponents->GetOpponentList(ArenaSystem::SameOpponents);
}

COMPONENTS(Slot_FindOpponent, ArenaOpponents, FindOpponentUIPop)
