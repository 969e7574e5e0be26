/*
 * Shows one chat channel at a time and polls it while the popup runs. OnUpdate starts a fetch once
 * the open channel is due; ChatSystem merges the answer into its own lines, and ShowHistory copies
 * these into chatHistory, from which cells are filled and clicks resolved. Choosing a tab,
 * regaining focus and sending a line end in ShowHistory too, so the choice between refilling the
 * list and leaving it in place is made there. Code after a wait checks Alive first, since the
 * popup may have closed.
 */
#include "social/chat/ChatPop.h"

#include "data/UnLockLv.h"
#include "engine/core/Clock.h"
#include "shell/InLanguage.h"
#include "shell/KivoExtension.h"
#include "shell/Notice.h"
#include "shell/Services.h"
#include "social/chat/BlockListPop.h"
#include "social/chat/ChatCells.h"
#include "social/chat/PlayerInfoPop.h"
#include "social/guild/GuildSystem.h"

using enum ChatSystem::ChannelType;

static ChatSystem& Chat() { return *System<ChatSystem>(); }
static bool MayWrite() { return User().GameStage() > ChatUnLockLv; }

void ChatPop::Initialize() {
    constexpr int kLocked = 2458;
    chatHistoryScrollRect->DataSetEvent.Add(this, &ChatPop::FillCell);
    chatHistoryScrollRect->Clicked.Add(this, &ChatPop::OpenPlayer);
    System<GuildSystem>()->MemberListChanged.Add(this, &ChatPop::RefreshLines);
    // Tabs are bound by place: channel numbers start at 1, so toggles[0] is TW and toggles[3] is
    // Guild.
    for (size_t i = 0; i < toggles.size(); ++i)
        ToggleGroupAddListener(std::vector{toggles[i]},
                               [this, i](ZVToggle&) { ToggleChannel(ChannelType(i + 1)); });
    inputField->readOnly = !MayWrite();
    if (!MayWrite()) inputField->placeholder.As<UIText>()->SetText(Format(Text(kLocked), ChatUnLockLv));
    SetInputField();

    std::vector<ChannelType> channels = {TW, JP, Intl};
    if (User().GuildSequenceId > 0) channels.push_back(Guild);
    ShowTabs(channels, InLanguage(TW, Intl, JP));
}

void ChatPop::ReceiveMessage(const ValueList& parameters) {
    auto only = parameters.at(0).As<ChannelType>();
    ShowTabs({only}, only);
}

void ChatPop::ShowTabs(const std::vector<ChannelType>& channels, ChannelType first) {
    for (size_t i = 0; i < toggles.size(); ++i) {
        auto channel = ChannelType(i + 1);
        toggles[i]->SetActive(std::ranges::count(channels, channel) > 0);
        toggles[i]->SetIsOnWithoutNotify(channel == first);
    }
    ToggleChannel(first);
}

// What is held shows at once. Lines of the guild's leaders say so, once its members are known.
void ChatPop::ToggleChannel(ChannelType channel) {
    auto guilds = System<GuildSystem>();
    // Isn't waited for: the lines show at once, and MemberListChanged has them redrawn through
    // RefreshLines when the members arrive.
    if (channel == Guild && !guilds->TryGetSelfGuildMemberData(User().Id)) guilds->GetGuildDetailAsync();
    currentChannel = channel;
    // With an empty copy and no cells AtNewest is true, so ShowHistory fills in the new channel's
    // lines instead of taking them for lines that came while somebody was reading.
    chatHistory.clear();
    chatHistoryScrollRect->ClearCells();
    ShowHistory();
}

// ---------------------------------------------------------------- lines

void ChatPop::OnStart() {
    MessagePopBase::OnStart();
    Chat().UpdateBlacklistAsync();
}

void ChatPop::OnUpdate() {
    if (Clock::RealTime() >= _nextUpdate[currentChannel]) UpdateChatHistory();
}

void ChatPop::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    // Makes the open channel due at the next update. A popup above may have blocked or unblocked
    // somebody, so the lines are also compared now.
    _nextUpdate.clear();
    ShowHistory();
}

// One at a time, and ever less often while the server doesn't answer.
Task<> ChatPop::UpdateChatHistory() {
    ChannelType channel = currentChannel;
    double asked = Clock::RealTime();
    // Infinity holds OnUpdate back until the answer sets a time; a missing entry reads as 0 and is
    // due at once.
    _nextUpdate[channel] = std::numeric_limits<double>::infinity();
    bool fetched = co_await Chat().UpdateChatHistoryAsync(channel);
    if (!Alive()) co_return;
    _asked.insert(channel);
    // Failures in a row give 10, 20, 40 and then 60 seconds; one success brings back 5. The
    // channels share this interval.
    _updateInterval = fetched ? kUpdateInterval : std::min(2 * _updateInterval, kLongestInterval);
    _nextUpdate[channel] = asked + _updateInterval;
    ShowHistory();
}

// Whoever reads further up stays there while new lines come.
void ChatPop::ShowHistory(bool fromNewest) {
    const ChatHistory& lines = Chat().GetChatHistory(currentChannel);
    nothingText->SetActive(lines.empty() && _asked.contains(currentChannel));
    if (lines == chatHistory && !fromNewest) return;
    // Pointers are compared here. From A, B to A, B, C is growth; A, C after a block isn't, and
    // the list is refilled.
    bool grown = chatHistory.size() < lines.size() &&
                 std::equal(chatHistory.begin(), chatHistory.end(), lines.begin());
    // AtNewest has to run before totalCount changes. With 30 lines the last cell has index 29, and
    // 29 + 1 is 30; against a new count of 32 a player at the bottom would seem to be reading
    // further up.
    bool reading = grown && !fromNewest && !AtNewest();
    chatHistory = lines;
    chatHistoryScrollRect->totalCount = int(lines.size());
    if (!reading) chatHistoryScrollRect->RefillCells();
}

bool ChatPop::AtNewest() const {
    constexpr float kNear = 100;  // canvas units
    const UIRect& content = *chatHistoryScrollRect->content;
    int held = content.Holder().ChildCount();
    if (held == 0) return true;
    int last = content.Holder().Child(held - 1).Get<ScrollCellBase>()->Index();
    return last + 1 == chatHistoryScrollRect->totalCount && content.AnchoredPosition().y > -kNear;
}

void ChatPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_Chat&>(cell).SetScrollCell(*chatHistory.at(size_t(e.index)),
                                                       currentChannel == Guild);
}

void ChatPop::OpenPlayer(ScrollCellBase&, MyButtonEventArgs e) {
    const ChatDataModel& line = *chatHistory.at(size_t(e.index));
    if (line.MessageType == ChatMessageType::General) PlayerInfoPop::Open(line);
}

void ChatPop::OpenBlockList() { UIManager::Instance()->OpenPopAsync<BlockListPop>(); }

// ---------------------------------------------------------------- writing

void ChatPop::SetInputField() {
    sendButton->SetInteractable(MayWrite() && !_sending && !inputField->Text().empty());
}

// What is typed while the line is on its way stays.
Task<> ChatPop::SendText(std::string text) {
    constexpr int kNote = 286, kNotAllowed = 2706;
    if (!sendButton->Interactable()) co_return;
    if (!KivoExtension::IsAvailableString(text, KivoExtension::AvailableStringPattern::Content)) {
        ShowNotice(kNote, kNotAllowed);
        co_return;
    }
    _sending = true;
    SetInputField();
    bool sent = co_await Chat().SendMessageAsync(currentChannel, text);
    if (!Alive()) co_return;
    _sending = false;
    // With "hi" sent and "hi all" in the field, " all" stays. After a failure the text is left
    // whole, to be sent again.
    if (sent && inputField->Text().starts_with(text))
        inputField->SetText(inputField->Text().substr(text.size()));
    SetInputField();
    inputField->ActivateInputField();
    ShowHistory(sent);
}

COMPONENTS(ChatPop)
