/*
 * Shows the latest attacks on the player, one per slot, after fetching them from ArenaSystem.
 * Slots start hidden and are filled only when the answer has come.
 */
#include "modes/arena/FightHistoryUIPop.h"

#include "engine/core/Format.h"
#include "modes/arena/ArenaSystem.h"

void Slot_FIghtHistory::InitializeSlot(const ArenaHistoryDataModel& data) {
    constexpr int kPoints = 621;
    using enum ArenaHistoryDataModel::BattleResultStatus;
    _userAvatarSlot->SetSlotAsync(User());
    _enemyAvatarSlot->SetSlotAsync(data);
    _textEnemyName->SetText(data.Name());
    // Results are seen from the player's side: lost means the attacker won.
    bool lost = data.ResultStatus() == Failed;
    // A plus is added unless the player lost, so 12 points read "+12", and a draw gets one too.
    // After a loss the number appears just as it was sent.
    _textArenaPoint->SetText(Format(lost ? "{0}{1}" : "{0}+{1}", Text(kPoints), data.m_Score));
    _textArenaPoint->SetColor(lost ? _colorPointLess : _colorPointAdd);
    bool draw = data.ResultStatus() == Tie;
    _imagePlayerResult->SetSprite(draw ? _spriteDraw : lost ? _spriteLose : _spriteWin);
    _imageEnemyResult->SetSprite(draw ? _spriteDraw : lost ? _spriteWin : _spriteLose);
}

void FightHistoryUIPop::OnStart() {
    MessagePopBase::OnStart();
    // Hidden before the request, so no slot shows placeholder content while waiting or after a
    // failure.
    for (auto& slot : _slotFIghtHistory) slot->SetActive(false);
    SetSlotFIghtHistory();
}

Task<> FightHistoryUIPop::SetSlotFIghtHistory() {
    auto arena = System<ArenaSystem>();
    bool came = false;
    co_await arena->SendArenaGetHistoryAsync([&came](int errorCode) { came = errorCode == 0; });
    if (!came || !Alive()) co_return;
    const auto& attacks = arena->ArenaHistorys;
    _quiet->SetActive(attacks.empty());
    // Bounded by both sizes: with fewer attacks the other slots stay hidden, and with more the
    // rest is left out.
    for (size_t i = 0; i < std::min(_slotFIghtHistory.size(), attacks.size()); ++i) {
        _slotFIghtHistory[i]->SetActive(true);
        _slotFIghtHistory[i]->InitializeSlot(attacks[i]);
    }
}

COMPONENTS(Slot_FIghtHistory, FightHistoryUIPop)
