// Asks a new player for a name, and proposes one. It closes once the server knows the name.
#pragma once

#include "engine/ui/UIInput.h"
#include "shell/MessagePops.h"

class InputUserNameUIPop : public MessagePopBase {
    PANEL(InputUserNameUIPop, MessagePopBase, field(_inputFieldEditText), field(_refusedText),
          action(BeginOnUserNameEdit))

public:
    static constexpr int TextLimitLengthUserName = 10;

protected:
    void Initialize() override;
    void OnStart() override { SetTextDefaultName(); }

private:
    void SetTextDefaultName();
    void BeginOnUserNameEdit();

    Ref<UIInput> _inputFieldEditText;
    Ref<SceneObject> _refusedText;  // which letters a name may have, once another was typed
};

// Names the player. Who writes nothing or a forbidden word is told so; `renamed` runs once the server has
// agreed.
void RenamePlayer(const std::string& name, Action0 renamed);
