/*
 * Lets one input pop either rename the player or redeem a reward code. ReceiveMessage() sets
 * _editType, and the title, hint, length limit and the action of Confirm() all follow from it;
 * until a known message has come, Confirm() does nothing. A rename is handed to RenamePlayer(),
 * while codes are checked and sent here, with rewardError counting the failures.
 */
#include "account/profile/InputTextUIPop.h"

#include "account/NameLetters.h"
#include "account/profile/InputUserNameUIPop.h"
#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/core/Regex.h"
#include "engine/core/Text.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "shell/Services.h"

static constexpr int kCodeTitle = 1057, kConfirm = 9903, kCodeHint = 50106;
static constexpr int kNameTitle = 1060, kRename = 9925, kNameHint = 50107;
static constexpr int kRedeemed = 1058_text, kReceived = 10018, kNotRedeemed = 1059, kNoCode = 10013,
                     kTooManyErrors = 10017;
static constexpr int kMostErrors = 5;

void InputTextUIPop::Initialize() {
    // Both lambdas look at _editType when they are called, not now, so one filter serves whichever
    // purpose the message sets later.
    auto limit = [this] {
        return _editType == EditType::NumberGet ? TextLimitLengthGetUumber
                                                : InputUserNameUIPop::TextLimitLengthUserName;
    };
    // Codes are copied with the spaces between their groups, which nobody misses.
    auto refused = [this] { _refusedText->SetActive(_editType == EditType::UserNameEdit); };
    _inputFieldEditText->filters.push_back(NameLetters(limit, refused));
}

void InputTextUIPop::ReceiveMessage(const ValueList& parameters) {
    const std::string* purpose = parameters.at(0).Try<std::string>();
    if (!purpose) return;
    if (*purpose == "EditUserName") {
        _editType = EditType::UserNameEdit;
        _receiveMessage = parameters.at(1).As<MessageReceiver>();
    } else if (*purpose == "NumberGet") {
        _editType = EditType::NumberGet;
    }
    SetData_Text();
}

void InputTextUIPop::SetData_Text() {
    if (_editType == EditType::None) return;
    bool code = _editType == EditType::NumberGet;
    _textTitle->SetText(Text(code ? kCodeTitle : kNameTitle));
    _textConfirm->SetText(Text(code ? kConfirm : kRename));
    _inputFieldEditText->placeholder.As<UIText>()->SetText(Text(code ? kCodeHint : kNameHint));
    if (!code) _inputFieldEditText->SetText(User().UserName);
    // Called by hand so that the button is right before the first keystroke: an empty code field
    // can't be confirmed.
    OnEdit();
}

// Without a name the player hears that there is none.
void InputTextUIPop::OnEdit() {
    bool code = _editType == EditType::NumberGet;
    _buttonConfirm->SetInteractable(!code || !_inputFieldEditText->Text().empty());
}

void InputTextUIPop::Confirm() {
    if (_editType == EditType::UserNameEdit) OnEditUserName();
    if (_editType == EditType::NumberGet) OnNumberGet();
}

void InputTextUIPop::OnEditUserName() {
    RenamePlayer(_inputFieldEditText->Text(), [self = Ref<InputTextUIPop>(this)] {
        if (!self) return;
        self->_receiveMessage({"UpdateUserName"});
        self->Close();
    });
}

// ---------------------------------------------------------------- reward codes

bool InputTextUIPop::CountError() {
    // Errors one to four return false, and the caller may give its own notice; the fifth sets the
    // lock, shows a notice that closes the pop, and returns true so that no second notice follows.
    if (++rewardError < kMostErrors) return false;
    GameSetting::SetLockNumberGet(true);
    ShowNotice(kNotRedeemed, kTooManyErrors, [self = Ref<InputTextUIPop>(this)] {
        if (self) self->Close();
    });
    return true;
}

void InputTextUIPop::OnNumberGet() {
    // Letters that look like digits are in no code.
    static const Regex pattern("^[a-hj-np-zA-HJ-NP-Z0-9]{16}$");
    const std::string& code = _inputFieldEditText->Text();
    if (Utf16Length(code) == TextLimitLengthGetUumber && !pattern.IsMatch(code)) {
        if (!CountError()) ShowNotice(kNotRedeemed, kNoCode);
        return;
    }
    System<ItemSystem>()->SendSerialRewardPacket(
        ToUpper(code),
        [self = Ref<InputTextUIPop>(this)](int errorCode, const std::shared_ptr<ZVRR_MSerialReward>& answer) {
            if (errorCode != 0) {
                // The result can be ignored, as this callback has no notice of its own to hold
                // back.
                if (self) self->CountError();
                return;
            }
            // The reward is shown even if the pop has gone, for the server has already granted it.
            if (self) self->Close();
            ShowReceived(answer->_DataList, Text(kReceived), kRedeemed);
        });
}

COMPONENTS(InputTextUIPop)
