// Lines of the chat: a cell for the chat's list, and a strip that shows the last few on other pages.
#pragma once

#include "framework/Names.h"
#include "framework/ui/ScrollCellBase.h"
#include "social/chat/ChatSystem.h"

// The player's own stand at the right, events of the guild in the middle.
class ScrollCell_Chat : public ScrollCellBase {
    PANEL(ScrollCell_Chat, ScrollCellBase, field(SelfMessage), field(selfText), field(selfTime),
          field(PlayerMessage), field(iconImage), field(nameText), field(serverText), field(stageText),
          field(guildRoleText), field(contentText), field(sendTimeText), field(SystemMessage),
          field(systemText), field(systemTime))

public:
    void SetScrollCell(const ChatDataModel& chatData, bool inGuild);

private:
    void ShowPlayer(const ChatDataModel& chatData, bool inGuild);

    Ref<SceneObject> SelfMessage, PlayerMessage, SystemMessage;
    Ref<UIText> selfText, selfTime, systemText, systemTime;
    Ref<UIImage> iconImage;
    Ref<UIText> nameText, serverText, stageText, guildRoleText, contentText, sendTimeText;
};

// As many of the newest lines as it has rows.
class Slot_ChatHistory : public Component {
    PANEL(Slot_ChatHistory, Component, field(contentText), field(generalMessageColor),
          field(systemMessageColor))

public:
    void SetSlot(const ChatHistory& chatHistory);

private:
    std::vector<Ref<UIText>> contentText;
    Color generalMessageColor, systemMessageColor;
};
