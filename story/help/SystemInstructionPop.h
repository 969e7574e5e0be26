// A short instruction: the title and the first block of a help page. Players see it over a panel that they
// open for the first time; the panel's screen file names the page: SysInstruction=Help_Profile
#pragma once

#include "shell/MessagePops.h"
#include "story/help/HelperAsset.h"

class SystemInstructionPop : public MessagePopBase, public UIMessage {
    PANEL(SystemInstructionPop, MessagePopBase, field(_titleText), field(_contentText), field(_image),
          action(Close))

public:
    using Asset = std::shared_ptr<HelperAsset>;
    // ["HelperAsset", the page, what runs after closing (an Action0)]
    void ReceiveMessage(const ValueList& parameters) override;

    // Once for each player and page. While another instruction is open nothing happens: its turn comes later.
    // Whoever comes there during a lesson has been told, and never sees it.
    static void ShowOnce(const std::string& page) { ShowBefore(page, {}); }
    // Then goes on; at once for a player who has seen it.
    static void ShowBefore(const std::string& page, Action0 read);

protected:
    void Close() override { CloseThen(_callback); }

private:
    Ref<UIText> _titleText, _contentText;
    Ref<UIImage> _image;
    Action0 _callback;
};
