/*
 * Fills the two views of chat lines. ScrollCell_Chat switches on one of three layouts, for own
 * lines, other players' lines and guild events, and only other players' lines go on to ShowPlayer
 * for picture, name and standing. Slot_ChatHistory instead puts speaker and message into a single
 * text per row. Both take the message from GetFormattedMessage and the role label from GuildRole.
 */
#include "social/chat/ChatCells.h"

#include "engine/render/Text.h"
#include "shell/Pictures.h"
#include "shell/StageOf.h"
#include "social/guild/GuildMemberPops.h"

// Only leaders have a label.
static std::string GuildRole(int64_t userId) {
    // Somebody who isn't found among the guild's members gets an empty label, just like an
    // ordinary member.
    auto member = System<GuildSystem>()->TryGetSelfGuildMemberData(userId);
    return member && member->Leads() ? GetRoleTypeString(member->RoleType) : "";
}

void ScrollCell_Chat::SetScrollCell(const ChatDataModel& chatData, bool inGuild) {
    constexpr const char *kTime = "MM/dd\nHH:mm", *kTimeOfEvents = "MM/dd HH:mm";
    // An event is never own, even if it carries the reader's id, so exactly one of the three
    // layouts is active.
    bool system = chatData.MessageType == ChatMessageType::System, own = !system && chatData.IsSelf();
    SelfMessage->SetActive(own);
    PlayerMessage->SetActive(!own && !system);
    SystemMessage->SetActive(system);
    auto fill = [&](UIText& text, UIText& time, const char* format) {
        text.SetText(chatData.GetFormattedMessage());
        time.SetText(chatData.SendTime.Local().ToString(format));
    };
    if (own) return fill(*selfText, *selfTime, kTime);
    if (system) return fill(*systemText, *systemTime, kTimeOfEvents);
    fill(*contentText, *sendTimeText, kTime);
    ShowPlayer(chatData, inGuild);
}

// Among the guild everybody is on one server, and their roles count.
void ScrollCell_Chat::ShowPlayer(const ChatDataModel& chatData, bool inGuild) {
    constexpr int kStage = 1757;
    ShowPicture(iconImage, chatData.HeadMarkId);
    nameText->SetText(PlainText(chatData.UserName));
    serverText->SetText(DataText("SERVER_NAME_", chatData.ServerId));
    // GameStage is the last stage won: 4 shows as 5, but never beyond the last stage of the main
    // line.
    stageText->SetText(Format(Text(kStage), StageOf(chatData.GameStage)));
    std::string role = inGuild ? GuildRole(chatData.UserId) : "";
    guildRoleText->SetText(role);
    serverText->SetActive(!inGuild);
    stageText->SetActive(!inGuild);
    // An empty label is hidden, which also covers every line outside the guild chat.
    guildRoleText->SetActive(!role.empty());
}

void Slot_ChatHistory::SetSlot(const ChatHistory& chatHistory) {
    size_t shown = std::min(chatHistory.size(), contentText.size());
    for (size_t i = 0; i < contentText.size(); ++i) {
        contentText[i]->SetActive(i < shown);
        if (i >= shown) continue;
        const ChatDataModel& line = *chatHistory[chatHistory.size() - shown + i];
        bool system = line.MessageType == ChatMessageType::System;
        std::string speaker;
        // Events have no speaker, so their row starts with the message itself.
        if (!system) {
            std::string role = GuildRole(line.UserId);
            speaker = (role.empty() ? "" : role + " ") + "<color=#FFFAC2FF>" + PlainText(line.UserName) +
                      "</color>: ";
        }
        contentText[i]->SetText(speaker + line.GetFormattedMessage());
        contentText[i]->SetColor(system ? systemMessageColor : generalMessageColor);
    }
}

COMPONENTS(ScrollCell_Chat, Slot_ChatHistory)
