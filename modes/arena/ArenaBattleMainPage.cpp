/*
 * Decides which of two buttons the page shows: the one that pays for a look at the opponent, or
 * the one that opens the details. `_status` and the number of detect items settle this in
 * ShowStatus, which runs on focus and after a successful Detect.
 */
#include "modes/arena/ArenaBattleMainPage.h"

#include "battle/BattleSetting.h"
#include "economy/ItemSystem.h"
#include "modes/arena/ArenaSystem.h"

void ArenaBattleMainPage::OnUIFocus(bool isFocus) {
    BattleMainPageBase::OnUIFocus(isFocus);
    // The number of detect items may have changed while the page was out of focus.
    if (isFocus) ShowStatus();
}

// The opponent's is the one that the arena has told, whoever of the team can't fight.
void ArenaBattleMainPage::SetTextBattlePower(int64_t playerAP, int64_t enemyAP) {
    const auto& opponent = BattleSetting::EnemyArenaRank;
    // Falls back to the computed power when no opponent is set.
    BattleMainPageBase::SetTextBattlePower(playerAP, opponent ? opponent->m_DefBattlePower : enemyAP);
}

void ArenaBattleMainPage::ShowStatus() {
    bool owned = System<ItemSystem>()->GetOwnItemCount(ArenaSystem::DetectItemId) > 0;
    // The two buttons never show together. At the front without a detect item, neither does.
    _buttonDetect->SetActive(_status == PageStatus::DetectFront && owned);
    _buttonEnemyDetailed->SetActive(_status == PageStatus::DetectBack);
}

void ArenaBattleMainPage::OnBeginDetect() {
    constexpr int kScout = 622, kLook = 620, kCancel = 9904, kConfirm = 9903;
    // Nothing is sent until the callback runs. The page may be gone by then, so it is held by a
    // Ref and tested.
    GameApplication::Instance()->OpenMessageText2Pop(Text(kLook), Text(kScout), Text(kCancel), Text(kConfirm),
                                                     false, {}, [self = Ref<ArenaBattleMainPage>(this)] {
                                                         if (self) self->Detect();
                                                     });
}

Task<> ArenaBattleMainPage::Detect() {
    bool seen = false;
    co_await System<ArenaSystem>()->SendArenaDetectAsync([&seen](int errorCode) { seen = errorCode == 0; });
    // A failed request leaves the status as it was, so the player can try again.
    if (!Alive() || !seen) co_return;
    _status = PageStatus::DetectBack;
    ShowStatus();
}

COMPONENTS(ArenaBattleMainPage)
