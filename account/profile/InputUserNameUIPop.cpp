/*
 * Checks and sends a player's name, for this pop and for others that call RenamePlayer(). The pop
 * opens with a random default name, which the player can change, and closes itself from the
 * callback that runs after the server's agreement.
 */
#include "account/profile/InputUserNameUIPop.h"

#include "account/AccountSystem.h"
#include "account/NameLetters.h"
#include "data/tables/Texts.h"
#include "engine/core/Random.h"
#include "shell/InLanguage.h"
#include "shell/Notice.h"
#include "shell/Services.h"

static constexpr int kUnusable = 589, kForbiddenWord = 1027, kNote = 21515, kNoName = 60121;

void RenamePlayer(const std::string& name, Action0 renamed) {
    if (name.empty()) {
        ShowNotice(kNote, kNoName);
        return;
    }
    if (!IsProperName(name)) {
        ShowNotice(kUnusable, kForbiddenWord);
        return;
    }
    UserDataModel& user = User();
    // The packet carries the avatar, frame and introduction too, so their present values go along
    // with the name.
    System<AccountSystem>()->SendAccountModifyPacket(name, user.HeadMarkId, user.HeadFrameId,
                                                     user.UserIntroduction,
                                                     [&user, name, renamed](int errorCode) {
                                                         if (errorCode != 0) return;
                                                         // The local model follows only on success and before
                                                         // `renamed`, whose receivers can then read the new
                                                         // name from User(). `renamed` isn't tested and so
                                                         // must not be empty.
                                                         user.UserName = name;
                                                         user.UserNameEdit = 1;
                                                         renamed();
                                                     });
}

void InputUserNameUIPop::Initialize() {
    _inputFieldEditText->filters.push_back(
        NameLetters([] { return TextLimitLengthUserName; }, [this] { _refusedText->SetActive(true); }));
}

void InputUserNameUIPop::SetTextDefaultName() {
    auto names = SelectDefaultNameAll();
    // Without default names the field stays as it is.
    if (names.empty()) return;
    const DefaultNameDataModel& name = names[size_t(Random::Shared().Range(0, int(names.size())))];
    _inputFieldEditText->SetText(InLanguage(name));
}

void InputUserNameUIPop::BeginOnUserNameEdit() {
    RenamePlayer(_inputFieldEditText->Text(), [self = Ref<InputUserNameUIPop>(this)] {
        if (self) self->Close();
    });
}

COMPONENTS(InputUserNameUIPop)
