// What players see of a slow or lost connection: the overlay while an answer is awaited, and the question
// whether to try again when none came.
#pragma once

#include "engine/ui/UIGraphic.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "net/packets/CommonClientPacket.h"

// The application's own popup, over every screen and the mask: no other message takes its place, and no new
// page takes it away with the requests that wait for the player. Requests whose answers stay away together
// share it: one try sees to them all, one after the other.
class PacketErrorUIPop : public Component {
    PANEL(PacketErrorUIPop, Component, field(_titleText), field(_contentText), field(_restartText),
          field(_retryText), field(_retryButton), action(Restart), action(Retry))

public:
    void Ask(const RequestInfo& request);

protected:
    void OnCreate() override;

private:
    void Restart();
    Task<> Retry();
    // Asks whether the server has handled the request; if so its stored answer ends it, otherwise it is sent
    // again. False when there is still no answer.
    Task<bool> Try(int64_t requestNumber);
    void ShowQuestion();
    void Forget();

    Ref<UIText> _titleText, _contentText, _restartText, _retryText;
    Ref<UIButton> _retryButton;
    CommonClientPacket _commonClientPacket;
    std::deque<RequestInfo> _requests;
    bool _tries = false;
    int _retryNumber = 0;  // tries that have failed
};

// Blocks taps at once and becomes visible only after half a second. A purchase may take minutes: after ten
// seconds without an answer the player reads what is going on, and can return to the start page.
class PacketWaitUIPage : public Component {
    PANEL(PacketWaitUIPage, Component, field(m_Graphic), field(m_Head), field(m_AlphaSpeed), field(_slowNote),
          optional(_question), action(Restart))

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine Appear();
    void Restart();
    Ref<UIGraphic> m_Graphic;  // the dimming layer
    Ref<SceneObject> m_Head, _slowNote;
    Ref<SceneObject> _question;  // the popup that comes when an answer's time is up; none: it has no time
    float m_AlphaSpeed = 0.3f;   // seconds
};
