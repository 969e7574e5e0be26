// The first screen: who plays on which server, and the button that begins the game. It logs in with the
// account that this device knows, or makes one.
#pragma once

#include "account/AccountSystem.h"
#include "engine/ui/UISelectable.h"
#include "framework/ui/UIBase.h"
#include "shell/AutoSwitchTextService.h"

class StartMainPage : public UIPageBase {
    PANEL(StartMainPage, UIPageBase, field(_astsUserId), field(_astsVersion), field(_astsServerName),
          field(_buttonStart), field(_buttonDataInherit), field(_buttonServerSelete))

public:
    static Task<> Open();
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void AskForPolicies();
    Task<> BeginCheckAnnouncement();
    void BeginOpenAccountUIPop();
    void BeginOpenServerSelectUIPop();

    void OnBeginGameStart();
    void Begin(int serverId);
    void AskToBeginAnew(int serverId);
    void Login(int64_t userId, std::string password, int serverId);
    Task<> Enter(int serverId);
    // The server that a new player starts on; none when the game has no servers.
    std::optional<int> InitializeServerId();
    void SetTextServerId(int serverId);
    void SetTextUserId(int serverId);
    Task<> ShowTouch(Vec2 screen);

    Ref<AutoSwitchTextService> _astsUserId, _astsVersion, _astsServerName;
    Ref<UIButton> _buttonStart, _buttonDataInherit, _buttonServerSelete;
    Ref<AccountSystem> _accountSystem;
    bool _logining = false;  // from a press of Start until that try has failed
};
