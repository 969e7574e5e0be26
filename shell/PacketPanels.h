// What players see of a slow or lost connection: the overlay while an answer is awaited, and the popup that
// offers to try again when none came.
#pragma once

#include "net/packets/CommonClientPacket.h"
#include "shell/MessagePops.h"

// The message is ["SetPacketData", PacketDataEventArgs]. Requests whose answers stay away together share the
// popup: one try sees to them all, one after the other.
class PacketErrorUIPop : public MessagePopBase {
    PANEL(PacketErrorUIPop, MessagePopBase, field(_titleText), field(_contentText), field(_restartText),
          field(_retryText), field(_retryButton), field(_objectPop), action(Restart), action(Retry))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void OnStart() override;
    void Close() override { CloseThen({}); }

private:
    void Restart();
    // Asks whether the server has handled the request; if so its stored answer ends it, otherwise it is sent
    // again.
    void Retry();
    void SendAgain();
    void OnChecked(int errorCode, const std::shared_ptr<ZVRR_ClientCheckTransaction>& answer);
    void RetryFailed();
    // Ends the first request with its answer.
    void Finish(int errorCode, const WireObject& body);

    Ref<UIText> _titleText, _contentText, _restartText, _retryText;
    Ref<UIButton> _retryButton;
    Ref<SceneObject> _objectPop;  // the visible part, hidden while a retry is under way
    CommonClientPacket _commonClientPacket;
    std::deque<PacketDataEventArgs> _requests;  // the first is the one that is tried
    int _retryNumber = 0;
};

// Blocks taps at once and becomes visible only after half a second.
class PacketWaitUIPage : public Component {
    PANEL(PacketWaitUIPage, Component, field(m_Graphic), field(m_Head), field(m_AlphaSpeed))

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine Appear();
    Ref<UIGraphic> m_Graphic;  // the dimming layer
    Ref<SceneObject> m_Head;
    float m_AlphaSpeed = 0.3f;  // seconds
};
