// The chat: a tab for each channel, its lines with the newest below, and a field to write in. Home opens it
// on the channel of the player's language.
//
//     ChatPop::Open(ChatSystem::ChannelType::Guild);        // this one alone
#pragma once

#include "engine/ui/UIInput.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "framework/ui/UIManager.h"
#include "shell/MessagePops.h"
#include "social/chat/ChatSystem.h"

class ChatPop : public MessagePopBase {
    PANEL(ChatPop, MessagePopBase, field(toggles), field(chatHistoryScrollRect), field(nothingText),
          field(inputField), field(sendButton), action(OpenBlockList), action(SetInputField), action(Send),
          action(Close))

public:
    using ChannelType = ChatSystem::ChannelType;
    static Task<Ref<ChatPop>> Open(ChannelType only) { return OpenWith<ChatPop>({only}); }
    void ReceiveMessage(const ValueList& parameters) override;
    // Popups above this one change who is listened to.
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    static constexpr double kUpdateInterval = 5, kLongestInterval = 60;  // seconds

    void ShowTabs(const std::vector<ChannelType>& channels, ChannelType first);
    void ToggleChannel(ChannelType channel);
    Task<> UpdateChatHistory();
    void ShowHistory(bool fromNewest = false);
    bool AtNewest() const;
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void RefreshLines() { chatHistoryScrollRect->RefreshCells(); }
    void OpenPlayer(ScrollCellBase& cell, MyButtonEventArgs e);
    void OpenBlockList();
    void SetInputField();
    void Send() { SendText(inputField->Text()); }
    Task<> SendText(std::string text);

    std::vector<Ref<ZVAudioToggle>> toggles;  // of the channels in their order
    Ref<RecycleVerticalScrollRect> chatHistoryScrollRect;
    Ref<SceneObject> nothingText;
    Ref<UIInput> inputField;
    Ref<UIButton> sendButton;

    ChannelType currentChannel = ChannelType::Intl;
    ChatHistory chatHistory;                    // what is shown
    std::map<ChannelType, double> _nextUpdate;  // when each is fetched again, on Clock::RealTime
    std::set<ChannelType> _asked;               // before that nobody knows whether a channel is quiet
    double _updateInterval = kUpdateInterval;
    bool _sending = false;
};
