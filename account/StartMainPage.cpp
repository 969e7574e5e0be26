/*
 * Leads the player from the policies to the scene change into the game. OnStart() passes through
 * the policies and the news before the three buttons are connected. A press of Start then goes
 * through Begin() and Login() to Enter(), with a detour to create an account where none is stored.
 * AccountSystem keeps the server, id and password between runs, and _logining bars a second press
 * while a try is running. Answers and pops come back later, so their callbacks hold a Ref to the
 * page and test it first.
 */
#include "account/StartMainPage.h"

#include "account/AccountUIPop.h"
#include "account/ServerSelectUIPop.h"
#include "account/news/AnnouncementListUIPop.h"
#include "account/settings/PrivacyPolicyUIPop.h"
#include "battle/flow/UntoldBattle.h"
#include "data/tables/Texts.h"
#include "engine/core/Log.h"
#include "engine/ui/UIPointer.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"
#include "shell/Notice.h"
#include "shell/Services.h"

static constexpr int kVersion = 118, kAccount = 1007, kError = 125, kConfirm = 9903,
                     kUnreadablePassword = 50101;
// The server's codes for an account that it doesn't know, or not by that password or on that server.
static constexpr int kRefusedAccount[] = {10001, 10002, 10003};
static constexpr int kHomeCountry = 158;  // ISO 3166: Taiwan
static constexpr const char* kTouchEffect = "100002";
static constexpr int kTouchMilliseconds = 1500;

Task<> StartMainPage::Open() { co_await UIManager::Instance()->CreateMainPageAsync<StartMainPage>(); }

void StartMainPage::Initialize() { GameApplication::Instance()->SwitchMainMusic("10001_Login", true); }

void StartMainPage::OnCreate() {
    UIPageBase::OnCreate();
    _accountSystem = System<AccountSystem>();
    AccountSystem::MoveLegacyAccount();
}

void StartMainPage::OnStart() {
    _astsVersion->StartAutoUpdate(
        [] { return Text(kVersion) + GameApplication::Instance()->VersionNumber(); });
    if (PrivacyPolicyUIPop::Accepted())
        BeginCheckAnnouncement();
    else
        AskForPolicies();
}

// Reads the stored settings afresh at each gain of focus, so a server or account stored while a
// pop lay on top shows on return. On a first start it stores a default server; without any server
// both texts stay untouched.
void StartMainPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    auto serverId = AccountSystem::TryGetPlayerPrefsServerId();
    if (!serverId) serverId = InitializeServerId();
    if (!serverId) return;
    SetTextServerId(*serverId);
    SetTextUserId(*serverId);
}

// ---------------------------------------------------------------- before the game can begin

void StartMainPage::AskForPolicies() {
    Action0 accepted = [self = Ref<StartMainPage>(this)] {
        if (self) self->BeginCheckAnnouncement();
    };
    UIManager::Instance()->OpenPopAsync<PrivacyPolicyUIPop>([accepted](PrivacyPolicyUIPop& pop) {
        pop.ReceiveMessage({"Callback", accepted});
    });
}

// The buttons work once the list is open, whatever becomes of its contents.
Task<> StartMainPage::BeginCheckAnnouncement() {
    if (!AnnouncementListUIPop::HiddenToday())
        co_await UIManager::Instance()->OpenPopAsync<AnnouncementListUIPop>();
    // The page may be gone by the time the list has opened. Each run adds the handlers again, so
    // this must run once per page; OnStart() takes just one of its two ways here.
    if (!Alive()) co_return;
    _buttonStart->onClick.Add(this, &StartMainPage::OnBeginGameStart);
    _buttonDataInherit->onClick.Add(this, &StartMainPage::BeginOpenAccountUIPop);
    _buttonServerSelete->onClick.Add(this, &StartMainPage::BeginOpenServerSelectUIPop);
}

void StartMainPage::BeginOpenAccountUIPop() { UIManager::Instance()->OpenPopAsync<AccountUIPop>(); }

void StartMainPage::BeginOpenServerSelectUIPop() {
    UIManager::Instance()->OpenPopAsync<ServerSelectUIPop>([](ServerSelectUIPop& pop) {
        pop.ReceiveMessage({"Initialize", true, ServerSelectUIPop::CloseAction()});
    });
}

std::optional<int> StartMainPage::InitializeServerId() {
    // Group 1 serves unless a row has the home country; of several such rows the last one wins.
    int group = 1;
    for (const auto& row : SelectServerGroup())
        if (row.CountryId == kHomeCountry) group = row.Id;
    auto servers = SelectKivoServerByGroupid(group);
    // New servers first.
    auto first = std::min_element(servers.begin(), servers.end(), [](const auto& a, const auto& b) {
        // The minus sign puts IsNew 1 before 0, and the lower Id breaks ties: servers 3 (old), 5
        // and 7 (both new) give (0, 3), (-1, 5) and (-1, 7), so 5 is chosen.
        return std::tuple(-a.IsNew, a.Id) < std::tuple(-b.IsNew, b.Id);
    });
    if (first == servers.end()) return {};
    AccountSystem::SetPlayerPrefsServerId(first->Id);
    return first->Id;
}

void StartMainPage::SetTextServerId(int serverId) {
    _astsServerName->StartAutoUpdate([serverId] { return DataText("SERVER_NAME_", serverId); });
}

void StartMainPage::SetTextUserId(int serverId) {
    auto userId = AccountSystem::TryGetPlayerPrefsUserId(serverId);
    // An id without a password can't log in, so it isn't shown.
    bool known = userId && AccountSystem::HasPassword(serverId);
    if (known) _astsUserId->StartAutoUpdate([userId] { return Text(kAccount) + std::to_string(*userId); });
    _astsUserId->SetActive(known);
}

// ---------------------------------------------------------------- Start

void StartMainPage::OnBeginGameStart() {
    if (std::exchange(_logining, true)) return;
    if (auto serverId = AccountSystem::TryGetPlayerPrefsServerId()) return Begin(*serverId);
    // Released before the pop opens, or Start would stay dead after the player has chosen a
    // server.
    _logining = false;
    BeginOpenServerSelectUIPop();
}

void StartMainPage::Begin(int serverId) {
    try {
        // Three outcomes: a stored account logs in, none leads to a new one below, and one that
        // can't be read throws and ends the try.
        if (auto account = AccountSystem::StoredAccount(serverId))
            return Login(account->UserId, account->Password, serverId);
    } catch (const Exception& e) {
        // It stays stored: a new account in its place would lose the player's game.
        _logining = false;
        LogError("The stored password of server " + std::to_string(serverId) + " can't be read");
        ShowNotice(kError, kUnreadablePassword);
        return;
    }
    AccountSystem::ClearStoredAccount(serverId);
    // The answer is read only at error code 0. Its id, password and server go straight into
    // Login(), so _logining stays set across both requests.
    _accountSystem->SendCreatePacket(
        serverId, [self = Ref<StartMainPage>(this)](int errorCode, const auto& answer) {
            if (!self) return;
            if (errorCode == 0) return self->Login(answer->_UserId, answer->_PW, answer->_ServerId);
            self->_logining = false;
        });
}

void StartMainPage::Login(int64_t userId, std::string password, int serverId) {
    _accountSystem->SendLoginPacket(userId, std::move(password), serverId,
                                    [self = Ref<StartMainPage>(this), serverId](int errorCode) {
                                        if (!self) return;
                                        // Success leaves _logining set, since the page is about to
                                        // be replaced or logs in a second time.
                                        if (errorCode == 0) return void(self->Enter(serverId));
                                        // Released before the question, because AskToBeginAnew()
                                        // goes back through OnBeginGameStart(), which returns at
                                        // once while the flag is set. Other errors leave the
                                        // stored account alone, and the player can press Start
                                        // again.
                                        self->_logining = false;
                                        if (std::ranges::count(kRefusedAccount, errorCode))
                                            self->AskToBeginAnew(serverId);
                                    });
}

// A battle that is only told now has changed what the server says of the player at a login.
Task<> StartMainPage::Enter(int serverId) {
    constexpr int kTaken = 61810, kNote = 862;
    Ref<StartMainPage> self(this);
    bool told = co_await UntoldBattle::Tell();
    if (!self) co_return;
    if (!told) co_return GameApplication::Instance()->LoadingScene("002_Main", true, true);
    GameApplication::Instance()->OpenLocalMessage(
        {.title = Text(kNote), .content = Text(kTaken), .button1 = Text(kConfirm)});
    // The answer may have led to questions about tasks, which the next session would refuse.
    do co_await NextFrameTask();
    while (!KivoClientSocketController::Current()->IsIdle());
    // A whole new login, which fetches the player's changed data. It comes through Enter() again
    // and loads the scene once Tell() has nothing left.
    if (self) self->Begin(serverId);
}

// Otherwise the account would stand in the way of another one on that server for good.
void StartMainPage::AskToBeginAnew(int serverId) {
    constexpr int kBeginAnew = 60000, kCancel = 9904;
    GameApplication::Instance()->OpenMessageText2Pop(Text(kBeginAnew), Text(kError), Text(kCancel),
                                                     Text(kConfirm), false, {},
                                                     [self = Ref<StartMainPage>(this), serverId] {
                                                         // Clearing needs no page, so it happens even if the
                                                         // page has gone; Begin() then finds nothing stored
                                                         // and creates an account.
                                                         AccountSystem::ClearStoredAccount(serverId);
                                                         if (self) self->OnBeginGameStart();
                                                     });
}

// ---------------------------------------------------------------- touches

void StartMainPage::OnUpdate() {
    if (UIPointer::Pressed()) ShowTouch(UIPointer::Position());
    if (UIPointer::Pressed(PointerButton::Right)) MonoObjectPool::ClearAddressableObject(kTouchEffect);
}

// Each touch sparkles.
Task<> StartMainPage::ShowTouch(Vec2 screen) {
    // Every touch has its own effect in its own coroutine, so quick touches overlap.
    Ref<SceneObject> effect = co_await MonoObjectPool::GetAddressableObjectAsync(kTouchEffect);
    if (!effect) co_return;
    // Placed before it is switched on, or a recycled effect would flash up where it last was.
    effect->SetWorldPosition(UIManager::Instance()->ScreenPointToWorldPoint(screen));
    effect->SetActive(true);
    co_await Delay(kTouchMilliseconds);
    if (effect) MonoObjectPool::RecycleAddressableObject(kTouchEffect, effect);
}

COMPONENTS(StartMainPage)
