/*
 * Offers a list of icon keys and makes the chosen one the player's avatar. Initialize builds the
 * list and starts with the current avatar as the choice; a tap only moves the choice within this
 * pop. OnDetermine sends it off, and the player's own data changes only when the answer comes back
 * without an error.
 */
#include "account/profile/SwitchUserIconUIPop.h"

#include "account/AccountSystem.h"
#include "account/profile/PersonalProfilePop.h"
#include "shell/GameApplication.h"
#include "shell/Services.h"

void SwitchUserIconUIPop::Initialize() {
    _historysIds = {"11101-111101_MonsterIcon", "11102-111102_MonsterIcon",
                    "11103-111103_MonsterIcon"};  // the starters
    for (const auto& [form, icon] : User().UserMonsterHistory) _historysIds.push_back(icon);
    _userHistorysId = User().HeadMarkId;
    _loopScrollRectUserIcon->DataSetEvent.Add(this, &SwitchUserIconUIPop::FillCell);
    _loopScrollRectUserIcon->Clicked.Add(this, &SwitchUserIconUIPop::Choose);
}

void SwitchUserIconUIPop::OnStart() {
    _loopScrollRectUserIcon->totalCount = int(_historysIds.size());
    _loopScrollRectUserIcon->RefillCells();
}

void SwitchUserIconUIPop::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() == "EditUserIcon")
        _receiveMessage = parameters.at(1).As<MessageReceiver>();
}

void SwitchUserIconUIPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const std::string& key = _historysIds.at(size_t(e.index));
    // Compared by key, not by place, so the highlight follows _userHistorysId wherever the list is
    // scrolled.
    dynamic_cast<ScrollCell_UserAvatar&>(cell).SetScrollCell(key, key == _userHistorysId, true);
}

void SwitchUserIconUIPop::Choose(ScrollCellBase&, MyButtonEventArgs e) {
    _userHistorysId = _historysIds.at(size_t(e.index));
    // Draws the cells again so that the highlight leaves the old choice and appears on the new
    // one.
    _loopScrollRectUserIcon->RefreshCells();
}

void SwitchUserIconUIPop::OnDetermine() {
    // The receiver comes from ReceiveMessage; without one nothing is sent and the pop stays open.
    if (!_receiveMessage) return;
    const UserDataModel& user = User();
    // The packet carries the whole profile, so name, frame and introduction go along with their
    // present values.
    System<AccountSystem>()->SendAccountModifyPacket(
        user.UserName, _userHistorysId, user.HeadFrameId, user.UserIntroduction,
        [self = Ref<SwitchUserIconUIPop>(this), key = _userHistorysId](int errorCode) {
            // Comes before the check of self because the change holds even if the pop has gone
            // meanwhile, and before the receiver is told so that it can already read the new key.
            if (errorCode == 0) User().HeadMarkId = key;
            if (!self) return;
            if (errorCode == 0) self->_receiveMessage({"UpdateUserIcon"});
            self->Close();
        });
}

COMPONENTS(SwitchUserIconUIPop)
