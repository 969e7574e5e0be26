/*
 * Counts down to a friend's help and then announces it. Begin looks up its friend through Friends
 * and hides the component if none comes. Otherwise OnUpdate shows the seconds while FriendMonster
 * waits them out, fades the call in and out, and asks the BattleManager for the monsters.
 */
#include "battle/screens/FriendSupport.h"

#include "battle/BattleSetting.h"
#include "battle/flow/BattleManager.h"
#include "data/tables/Modes.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

std::array<FriendSupport::Friend, 2> FriendSupport::Friends() {
    if (BattleSetting::StageType != BattleSetting::Cursade_Multi) return {};
    auto row = SelectDareReward(BattleSetting::StageId);
    if (!row) {
        ZVDebugMsg::CustomLogWarn(Format("(230)討伐榜獎勵表缺少 StageId:{0}", BattleSetting::StageId));
        return {};
    }
    std::array<Friend, 2> friends;
    friends[0] = {!BattleSetting::SupportMonster1.empty(), BattleSetting::FriendName1, row->FriendShow1};
    friends[1] = {!BattleSetting::SupportMonster2.empty(), BattleSetting::FriendName2, row->FriendShow2};
    return friends;
}

void FriendSupport::Begin() {
    const Friend help = Friends()[size_t(friendIndex - 1)];
    SetActive(help.comes);
    if (!help.comes) return;
    // Must be set before the routine starts, which reads it for its wait.
    _left = float(help.seconds);
    StartRoutine(FriendMonster());
}

void FriendSupport::OnUpdate() {
    _left -= Clock::FrameTime();
    // Hidden below 1, where the text would read 0.
    _imageFriendTime->SetActive(_left >= 1);
    _textFriendTime->SetText(std::to_string(int(_left)));
}

void FriendSupport::Fade(float alpha, float seconds) {
    _imageFriendSupport->CrossFadeAlpha(alpha, seconds, true);
    _textFriendSupport->CrossFadeAlpha(alpha, seconds, true);
}

Routine FriendSupport::FriendMonster() {
    constexpr float kFade = 1, kShown = 2;
    co_await WaitSeconds(_left);
    if (KivoCommon::BattleEnd) co_return;
    _imageFriendSupport->SetActive(true);
    // Makes the call invisible at once, so the next fade starts from nothing.
    Fade(0, 0);
    Fade(1, kFade);
    // Runs from the start of the fade: one second fading in, one in full view.
    co_await WaitSeconds(kShown);
    Fade(0, kFade);
    co_await WaitSeconds(kFade);
    auto battle = BattleManager::Instance();  // none once the player has left it
    if (battle && !KivoCommon::BattleEnd) battle->BeginCreateSupportMonster(friendIndex);
}

COMPONENTS(FriendSupport)
