/*
 * Takes the game from its creation to the start page, then serves as the shared way to scenes,
 * server errors, popups, music and texts. Start-up goes through PrepareData, the version check,
 * the question about the download and Continue, in that order, as each needs what the one before
 * has set up. Steps that take time run in SeeThrough, which shows a failure only while _session is
 * the one they began in. _isLoad marks a change of scene: it holds off a second one and makes
 * packet errors wait until they can be shown.
 */
#include "shell/GameApplication.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "data/KivoGameDataController.h"
#include "data/tables/Texts.h"
#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "engine/core/Regex.h"
#include "engine/core/Text.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Memory.h"
#include "engine/ui/Texts.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/ParticleEffect.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ZVExtensions.h"
#include "framework/audio/AudioManager.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ResourceManager.h"
#include "framework/content/ZVAddressable.h"
#include "framework/platform/PlatformBridges.h"
#include "framework/store/DesktopStore.h"
#include "framework/store/ZVStoreController.h"
#include "framework/ui/UIManager.h"
#include "framework/web/ZVWebRequest.h"
#include "shell/AssetsBundleSystem.h"
#include "shell/FeatureSystem.h"
#include "shell/GameSetting.h"
#include "shell/InLanguage.h"
#include "shell/LoaingMainPage.h"
#include "shell/OwnTime.h"
#include "shell/PacketPanels.h"
#include "shell/RedDotSystem.h"
#include "shell/VideoController.h"

static constexpr int kWebTimeOut = 5000;  // milliseconds
static constexpr int kRestartText = 9953, kErrorTitle = 125;

// ---------------------------------------------------------------- start-up

void GameApplication::OnCreate() {
    ZVSingleBehaviour::OnCreate();
    // The object may not have outlived the base's hook, and then nothing below may start.
    if (!Alive()) return;
    GameSetting::UseItsCharacters();
    SetLoadSafeMask(false);
    WebPageFailed().Add(this, &GameApplication::OnWebPageFailed);
    if (Parts.registerPages) SeeThrough(StartUp());  // otherwise it is only looked at
}

// Up to its first wait this runs inside the creation hook.
Task<> GameApplication::StartUp() {
    co_await PrepareData();
    // Start-up ends here for an outdated program; the message that is open by now only offers to
    // close the game.
    if (!co_await IsCurrentVersion()) co_return;
    int64_t size = co_await _assetsBundleSystem->GetDownloadSizeAsyncAssetBundle();
    // With nothing to load the player isn't asked. Otherwise this task ends with the question, and
    // its second button leads on to Continue.
    size += co_await _assetsBundleSystem->GetDownloadSizeAsyncDatabase();
    if (size > 0)
        AskForDownload(size);
    else
        co_await Continue();
}

Task<> GameApplication::PrepareData() {
    // Started first and awaited further down, so the services are made while it is under way.
    Task<> content = Content::Initialize();
    KivoThreadService::Create("KivoThreadService");
    _gameDataController = AddController<KivoGameDataController>(Ref<ZVBehaviour>(this));
    _assetsBundleSystem = AddSystem<AssetsBundleSystem>(*_gameDataController, "DownloadDependencies");
    _userDataController = AddController<UserDataController>();
    AddSystem<ZVGooglePlay>(Ref<ZVBehaviour>(this));
    co_await content;
    co_await ZVAddressable::InstantiateAsync("UIManager");
    // Needs the UIManager that the line before has brought in.
    Parts.registerPages(*UIManager::Instance());
    co_await _gameDataController->InitializeAsync();
    co_await _gameDataController->InitializeLocalDatabaseAsync();
    // Text reads the tables, so this waits until the local database is open. Only then are texts
    // told to show themselves anew, or they would ask a source that can't answer.
    Texts::SetSource([](int id) { return Text(id); });
    Texts::TellLanguageChanged();
}

Task<bool> GameApplication::IsCurrentVersion() {
    std::string url = KivoGameDataController::ContentUrl("app.json");
    // An answer that can't be loaded or parsed throws, and so does a missing field; SeeThrough
    // then shows the failure, and start-up stops.
    auto info = nlohmann::json::parse(
        co_await Net::ZVWebRequest::LoadWebDataAsync<std::string>(url, kWebTimeOut).Task());
    if (CheckVersion(kProgramVersion, info.at("m_MinProgramVersionNumber").get<std::string>()))
        co_return true;
    // Before the texts of a newer database are there, these are fixed.
    OpenLocalMessage({.title = "版本更新",
                      .content = "新版本已上線，請至應用程式商店更新！",
                      .button1 = "更新遊戲",
                      .button1Callback = [] { UIScreen::RequestClose(); }});
    co_return false;
}

// Compares the parts as numbers from left to right, and the first difference decides: 1.10 is
// enough for 1.9, as 10 is more than 9. Equal versions are enough too.
bool GameApplication::CheckVersion(const std::string& version, const std::string& minVersion) {
    if (version.empty()) throw ArgumentException("version", "version");
    if (minVersion.empty()) throw ArgumentException("minVersion", "minVersion");
    auto ours = Split(version, "."), least = Split(minVersion, ".");
    auto part = [](const std::vector<std::string>& parts, size_t i) {
        // A part that isn't there counts as 0, so 1.2 equals 1.2.0. One that can't be read gives
        // no value, and the loop then answers false.
        return i < parts.size() ? TryParse<int32_t>(parts[i]) : std::optional<int32_t>(0);
    };
    for (size_t i = 0; i < std::max(ours.size(), least.size()); ++i) {
        auto a = part(ours, i), b = part(least, i);
        if (!a || !b) return false;
        if (*a != *b) return *a > *b;
    }
    return true;
}

void GameApplication::AskForDownload(int64_t size) {
    OpenLocalMessage({.title = Text(1051),
                      .content = Format(Text(1052), ZVExtensions::ToPrettySize(size, 2)),
                      .button1 = Text(1049),
                      .button2 = Text(1050),
                      .button1Callback = [] { UIScreen::RequestClose(); },
                      .button2Callback =
                          [this] {
                              // The loading page gets Continue as an action to run. It is wrapped
                              // in SeeThrough again because StartUp has ended by then, and its own
                              // wrapper would no longer catch a failure.
                              _loadingUIPage->ReceiveMessage(
                                  {"DownloadDependencies", Action0([this] { SeeThrough(Continue()); })});
                          }});
}

using PurchaseAnswer = std::function<void(Purchasing::DesktopStore::Outcome)>;

// What was paid for must arrive also when something comes between.
static void AskWhatGoesWrong(const PurchaseAnswer& answer) {
    using enum Purchasing::DesktopStore::Outcome;
    GameApplication::Instance()->OpenLocalMessage({.title = Text(50116),
                                                   .content = Text(60409),
                                                   .button1 = Text(60411),
                                                   .button2 = Text(60410),
                                                   .showClose = true,
                                                   .button1Callback =
                                                       [answer] {
                                                           // The answer has to come before the request to
                                                           // close, so that the store learns the outcome while
                                                           // the game still runs.
                                                           answer(DeliverLater);
                                                           UIScreen::RequestClose();
                                                       },
                                                   .button2Callback = [answer] { answer(DeliverLater); },
                                                   .closeCallback = [answer] { answer(Refuse); }});
}

// The store takes no money, so whoever plays says what becomes of it.
static void AskAboutPurchase(const Purchasing::Product& product, const PurchaseAnswer& answer) {
    using enum Purchasing::DesktopStore::Outcome;
    // Each way out leads to one answer: the second button succeeds, closing refuses, and the first
    // button leaves the answer to a second popup.
    GameApplication::Instance()->OpenLocalMessage(
        {.title = Text(50116),
         .content = Format(Text(50117), DataText("COMMODITY_NAME_" + product.definition.id)),
         .button1 = Text(60408),
         .button2 = Text(50118),
         .showClose = true,
         .button1Callback = [answer] { AskWhatGoesWrong(answer); },
         .button2Callback = [answer] { answer(Succeed); },
         .closeCallback = [answer] { answer(Refuse); }});
}

Task<> GameApplication::Continue() {
    // The local database that PrepareData opened is closed before the remote one takes its place.
    _gameDataController->Close();
    co_await _gameDataController->InitializeRemoteDatabaseAsync();
    auto appData = co_await ZVAddressable::LoadAssetAsync<TextAsset>("AppData");
    // The asset is checked before its text is read; without it the version would be unknown, so
    // start-up fails here.
    if (!appData) throw KeyNotFoundException("AppData");
    _dataVersion = nlohmann::json::parse(appData->text).at("m_VersionNumber").get<std::string>();
    ConnectToServer();
    AddController<Purchasing::ZVStoreController>(
        std::make_shared<Purchasing::DesktopStore>(AskAboutPurchase),
        Purchasing::ZVStoreController::MaskObject([this] { return _pageIAPWait; }), false);
    // Called again by BeginSession at every login, so what it adds must be fit to be made more
    // than once.
    Parts.addServices(*this);
    // Runs before anybody has logged in, which does no harm: the timer returns at once while
    // SessionKey is empty.
    Repeat(this, &GameApplication::CrossDayTimer, 0, 1);
    co_await Parts.openStartPage();
    _pageInitial->SetActive(false);
    // Set last, since ShowFailure offers the way back to the start page only when this is true.
    _started = true;
}

void GameApplication::ConnectToServer() {
    // A ServerPort other than 0 takes precedence over the port from the game data; the host comes
    // from there in either case.
    _clientSocketController = AddController<KivoClientSocketController>(
        Ref<ZVBehaviour>(this), static_cast<IConnectionShell&>(*this), _gameDataController->ServerHost(),
        ServerPort ? ServerPort : _gameDataController->ServerPort());
    _clientSocketController->SendPacketTimeOut.Add(this, &GameApplication::OnPacketTimeOut);
    _clientSocketController->NetworkError.Add(this, &GameApplication::OnNetworkError);
    _clientSocketController->ReceivePacketError.Add(this, &GameApplication::OnServerFailure);
}

Task<> GameApplication::SeeThrough(Task<> step) {
    // Remembered before the first wait. If a step begins in session 3 and ReturnToStartPage makes
    // it 4, its failure is dropped without a word.
    int session = _session;
    try {
        co_await step;
    } catch (...) {
        // What was given up on the way back to the start page has failed for nobody.
        if (session == _session) ShowFailure(std::current_exception());
    }
}

// Fixed, as the tables may be what there was no room for.
static std::string ClosedText(const std::string& place) {
    return Format(
        InLanguage("遊戲無法使用 {0}，所以不能存檔。請確認它屬於你，而且可以寫入，再重新開啟遊戲。",
                   "The game can't use {0}, so nothing can be saved. Make sure that it is yours and can be "
                   "written to, then start the game again.",
                   "{0} を使えないため、セーブできません。自分が所有者であることと、書き込めることを確かめてから、"
                   "ゲームを起動し直してください。"),
        place);
}
static std::string FullText(const std::string& place) {
    return Format(InLanguage("{0} 所在的磁碟已滿，無法存檔。請先清出一些空間，再試一次。",
                             "The disk with {0} is full, so nothing can be saved. Make some room on it, then "
                             "try again.",
                             "{0} のあるディスクがいっぱいで、セーブできません。空きを作ってから、"
                             "もう一度お試しください。"),
                  place);
}
std::string StorageText(const StorageException& failure) {
    return failure.IsFull ? FullText(failure.Place) : ClosedText(failure.Place);
}

void GameApplication::ShowFailure(std::exception_ptr failure) {
    // These stand when no case below fits, and need no tables, which may not be open yet.
    std::string title = "Error", close = "Close game", content = "Game initialization error";
    // Replaces all three texts at once, so a popup doesn't mix the fixed English with the chosen
    // language.
    auto tell = [&](std::string text) {
        title = InLanguage("無法繼續", "Sorry", "続けられません");
        close = InLanguage("關閉遊戲", "Close game", "ゲームを閉じる");
        content = std::move(text);
    };
    try {
        // Thrown again only to sort it by type; the handlers pick words and let nothing out.
        std::rethrow_exception(failure);
    } catch (const ZVWebRequestException&) {
        content = "The network environment is abnormal, please try later";
    } catch (const StorageException& e) {
        tell(StorageText(e));
    } catch (const std::filesystem::filesystem_error& e) {
        // Turned into a StorageException with the system's error code, so a full disk gets the
        // same text whichever way it was noticed.
        tell(StorageText(StorageException(e.what(), e.path1(), e.code().value())));
    } catch (const UnseenSaveException&) {
        tell(InLanguage("遊戲紀錄現在無法檢查，所以沒有開啟；紀錄原封不動。請再試一次，或安裝最新版本。",
                        "Your saved game can't be checked just now, so it was left as it is. Try again, or "
                        "install the latest version.",
                        "セーブデータを確認できないため、そのまま残してあります。もう一度試すか、"
                        "最新バージョンを入れてください。"));
    } catch (const InUseException&) {
        tell(
            InLanguage("遊戲已經開著了。請到那個視窗繼續玩，或先把它關掉。",
                       "The game is already open. Play on in its other window, or close that one first.",
                       "ゲームはすでに開いています。そのウィンドウで続けるか、先にそちらを閉じてください。"));
    } catch (...) {
    }
    LogError(MessageOf(failure));
    // A change of scene that failed may have left the mask up, and it would keep taps from the
    // popup.
    SetLoadSafeMask(false);
    MessageTextPop::Message message{
        .title = title, .content = content, .button1 = close, .button1Callback = [] {
            UIScreen::RequestClose();
        }};
    // Before start-up is complete there is no start page to go back to, so closing is the only
    // choice.
    if (_started) {
        message.button2 = Text(kRestartText);
        message.button2Callback = [this] { ReturnToStartPage(); };
    }
    OpenLocalMessage(std::move(message));
}

void GameApplication::OnWebPageFailed(std::string url) {
    constexpr int kNoBrowser = 60100, kConfirm = 9903;
    OpenMessageText1Pop(Format(Text(kNoBrowser), url), Text(kErrorTitle), Text(kConfirm));
}

void GameApplication::OnDestroy() {
    // The game can be closed in the middle of start-up, when one or both of these controllers
    // don't exist yet.
    if (_gameDataController) _gameDataController->Close();
    if (_clientSocketController)
        StoredSettings::Set("Time.ReceiveTime", _clientSocketController->ReceiveTime().dump());
    ZVSingleBehaviour::OnDestroy();
}

// ---------------------------------------------------------------- scenes

void GameApplication::LoadingScene(const std::string& sceneName, bool isAsync, bool isLoadUserData) {
    // A second request during a change is dropped, not queued; the first one's target stands.
    if (_isLoad) return;
    _isLoad = true;
    SetLoadSafeMask(true);  // the page before takes no more taps
    _openErrors.clear();    // they go with it
    if (isAsync) {
        // The real target is only noted here. The scene loaded first is 000_Loading, and the note
        // is for what follows it.
        _nextSceneName = sceneName;
        _isGetData = isLoadUserData;
    }
    SeeThrough(ChangeScene(isAsync ? "000_Loading" : sceneName));
}

Task<> GameApplication::ChangeScene(std::string scene) {
    // Loading may take longer than the session lasts, so the number is compared again afterwards.
    int session = _session;
    // Its page comes along with it: until then the one before would stand in front of nothing.
    if (scene == "000_Loading") co_await ZVAddressable::LoadAssetAsync<ObjectTemplate>("MainPage_Loaing");
    co_await LoadScene(scene);
    // After the loading scene the real one is still to come, so _isLoad and the mask stay set.
    // After a change of session they belong to the newer change, and clearing them here would let
    // taps through in the middle of it.
    if (scene == "000_Loading" || session != _session) co_return;
    _isLoad = false;
    SetLoadSafeMask(false);
}

void GameApplication::ForgetScene() {
    // Objects still out come back late and are dropped then.
    ResourceManager::Instance().Clear();
    MonoObjectPool::ClearAddressableParticleAll();
    MonoObjectPool::ClearAddressableObjectAll();
    MonoObjectPool::ClearAddressableUIObjectAll();
    // Follows the clearing of the manager and the pools, so that what only they held counts as
    // unused too.
    Content::UnloadUnused();
    GiveSmallPiecesBack();
}

void GameApplication::BeginSession() {
    // Picks by type, so other systems, such as the one for downloads, stay. A late answer for a
    // removed service finds its reference empty in FeatureSystem::Receive and is dropped.
    RemoveSystems([](const HostedService& service) { return dynamic_cast<const FeatureSystem*>(&service); });
    GameSetting::ForgetHandOver();
    Parts.addServices(*this);
}

void GameApplication::ReturnToStartPage() {
    // Raised before anything else: what the steps below break off then belongs to an old session,
    // and SeeThrough keeps quiet about it.
    ++_session;
    StoredSettings::Save();
    OnSessionEnd();
    // A failure can lead here only after start-up, but the check costs nothing where no connection
    // was made.
    if (_clientSocketController) _clientSocketController->ForgetRequests();
    _keptErrors.clear();
    SetLoadSafeMask(false);
    ReStart();
    User().SessionKey.clear();  // nobody is playing
    // LoadingScene returns at once while this is set, so a change still under way would keep the
    // player from the start page.
    _isLoad = false;
    LoadingScene("004_ReStart", true, false);
}

// ---------------------------------------------------------------- masks

void GameApplication::SetLoading(bool loading) { _pagePacketWait->SetActive(loading); }
void GameApplication::SetResourceLoading(bool loading) { _resourceWait->SetActive(loading); }
void GameApplication::SetLoadSafeMask(bool shown) {
    if (_loadSafeMaskCanvas) _loadSafeMaskCanvas->SetActive(shown);  // some run without their screens
}
void GameApplication::TriggerLoadSafeMask() {
    SetLoadSafeMask(true);
    auto end = [this] {
        // When the time is up the mask goes, unless a change of scene has begun meanwhile and
        // needs it. On the loading page it goes even then.
        if (!_isLoad || ShowsLoadingPage()) SetLoadSafeMask(false);
    };
    StartRoutine(ZVCoroutine::DelayAction(end, _loadSafeMaskWaitTime));
}
bool GameApplication::ShowsLoadingPage() const {
    return bool(UIManager::Instance()->MainPage().As<LoaingMainPage>());
}

// ---------------------------------------------------------------- the server connection

ConnectionIdentity GameApplication::Identity() const {
    const UserDataModel& user = _userDataController->UserData();
    return {user.Id, user.ServerNumber, user.SessionKey};
}

void GameApplication::SetRewardRedDots(bool missionReward, bool bookReward) {
    auto dots = GetSystem<RedDotSystem>();
    dots->SetRedDot(Enum_RedDotType::Dispatch_Main, missionReward);
    dots->SetRedDot(Enum_RedDotType::Set_MonsterFiles, bookReward);
}

std::pair<int, int> GameApplication::ReceiveTimeDelayRange() const {
    // Pairs compare by count first and then by place, so of equal counts the later one wins: 4, 9,
    // 9 gives a count of 9 at place 2. Without counts the result stays 0 and 0.
    std::pair fullest(0, 0);
    int place = 0;
    for (int count : KivoClientSocketController::Current()->ReceiveTimeCounts())
        fullest = std::max(fullest, {count, place++});
    return fullest;
}

static void WarnOf(std::string_view trouble, const RequestInfo& request) {
    ZVDebugMsg::CustomLogWarn(
        Format("{0}，RequestNumber : {1}，Type3:{2}", trouble, request._RequestNumber, request._Type3));
}

void GameApplication::OnPacketTimeOut(RequestInfo request) {
    WarnOf("Receive Packet TimeOut", request);
    // This kind of request ends with the time-out code and doesn't disturb the player; for the
    // others a popup asks what to do.
    if (request._Type3 == kTaskChanges)
        _clientSocketController->End(request._RequestNumber, kTimeOutCode);
    else
        _packetErrorPop->Get<PacketErrorUIPop>()->Ask(request);
}

// The player hears of it when the request's time is up.
void GameApplication::OnNetworkError(RequestInfo request) { WarnOf("NetworkError", request); }

static constexpr int kConfirmText = 9903;
static std::string ErrorText(int code) {
    constexpr int kServersDiskFull = 90004, kServerCannotWrite = 90005;
    // With a server folder set, the two storage errors name that folder, so the player knows where
    // to make room or gain access. Otherwise they come from the table like the rest.
    if (const std::string& own = GameApplication::ServerFolder; !own.empty()) {
        if (code == kServersDiskFull) return FullText(own);
        if (code == kServerCannotWrite) return ClosedText(own);
    }
    return DataText("PACKET_ERROR_", code);
}

// The server itself has failed, so the player hears of it also when the request was a quiet one.
void GameApplication::OnServerFailure(ReturnData answer) {
    constexpr int kSessionIsOver = 91006;
    if (answer._ErrorCode != kSessionIsOver) return ShowPacketError(answer._ErrorCode);
    // Nothing still waiting can succeed without a session, so it is forgotten before the popup
    // opens. Its action then leads to the start page.
    _clientSocketController->ForgetRequests();
    OpenWith<MessageErrorPop>({Text(kErrorTitle), ErrorText(kSessionIsOver), kSessionIsOver,
                               Action0([this] { ReturnToStartPage(); })});
}

void GameApplication::ShowPacketError(int code) {
    // A popup would be lost with the page, so the code is kept for TellKeptErrors or
    // AskToTryAgain. Being a set, it holds a repeated code once.
    if (_isLoad || ShowsLoadingPage()) return void(_keptErrors.insert(code));
    // Requests often fail together and for the same reason; once is enough.
    if (!_openErrors.insert(code).second) return;
    OpenWith<MessageErrorPop>(
        {Text(kErrorTitle), ErrorText(code), code, Action0([this, code] { _openErrors.erase(code); })});
}

std::string GameApplication::TakeKeptErrors() {
    std::string told;
    // The exchange empties the set before the texts are put together, so each kept error is told
    // once and a second call gives an empty text.
    for (int code : std::exchange(_keptErrors, {}))
        told += (told.empty() ? "" : "\n") + ErrorText(code) + Format("\nErrorCode:{0}", code);
    return told;
}

void GameApplication::TellKeptErrors() {
    if (_keptErrors.empty()) return;
    OpenLocalMessage(
        {.title = Text(kErrorTitle), .content = TakeKeptErrors(), .button1 = Text(kConfirmText)});
}

Task<> GameApplication::AskToTryAgain() {
    constexpr int kTryAgain = 9954;
    // Only the second button completes this. The first one goes to the start page and leaves the
    // task open, so code that awaits it doesn't try again in a session that is over.
    TaskCompletionSource<> again;
    OpenLocalMessage({.title = Text(kErrorTitle),
                      .content = TakeKeptErrors(),
                      .button1 = Text(kRestartText),
                      .button2 = Text(kTryAgain),
                      .button1Callback = [this] { ReturnToStartPage(); },
                      .button2Callback = [again] { again.SetResult(); }});
    return again.GetTask();
}

// ---------------------------------------------------------------- popups

void GameApplication::OpenLocalMessage(MessageTextPop::Message message) {
    message.local = true;
    // Shows the popup that this object already holds in place of opening one through OpenWith.
    // ShowFailure depends on that, as it may be needed before there is a UIManager.
    _messageTextUIPop->Show(message);
}

Task<> GameApplication::OpenMessageTextPop(MessageTextPop::Message message) {
    co_await OpenWith<MessageTextPop>({message});
}

Task<> GameApplication::OpenMessageText1Pop(std::string content, std::string title, std::string buttonText1,
                                            bool isCloseShow, Action0 callback, Action0 closeCallback,
                                            bool isButton1Interactable, bool isButton2Interactable) {
    return OpenMessageTextPop({.title = title,
                               .content = content,
                               .button1 = buttonText1,
                               .showClose = isCloseShow,
                               .button1Callback = callback,
                               .closeCallback = closeCallback,
                               .button1Interactable = isButton1Interactable,
                               .button2Interactable = isButton2Interactable});
}

Task<> GameApplication::OpenMessageText2Pop(std::string content, std::string title, std::string buttonText1,
                                            std::string buttonText2, bool isCloseShow, Action0 callback1,
                                            Action0 callback2, Action0 closeCallback,
                                            bool isButton1Interactable, bool isButton2Interactable) {
    return OpenMessageTextPop({.title = title,
                               .content = content,
                               .button1 = buttonText1,
                               .button2 = buttonText2,
                               .showClose = isCloseShow,
                               .button1Callback = callback1,
                               .button2Callback = callback2,
                               .closeCallback = closeCallback,
                               .button1Interactable = isButton1Interactable,
                               .button2Interactable = isButton2Interactable});
}

Task<> GameApplication::OpenOKCancelPop(std::string content, std::string title, std::string okText,
                                        Action0 callback) {
    co_await OpenWith<OKCancelMsgPop>({title, content, okText, callback});
}

Task<> GameApplication::OpenMessageStrengthenPop(std::string content, std::shared_ptr<Sprite> sprite,
                                                 std::string title, Action0 callback) {
    co_await OpenWith<MessageStrengthenPop>({title, content, sprite, callback});
}

// ---------------------------------------------------------------- music and effects

static constexpr int kFadeSteps = 100, kFadeStepMilliseconds = 20;

Task<> GameApplication::FadeMusic() {
    auto music = MainMusic();
    // Each step takes off 0.01 and waits 20 milliseconds, so full volume fades in about two
    // seconds and half volume in one. The source is checked in every round because it may
    // disappear during a wait.
    for (int step = kFadeSteps; step > 0 && music && music->Volume() > 0; --step) {
        music->SetVolume(std::max(0.0f, music->Volume() - 1.0f / kFadeSteps));
        co_await Delay(kFadeStepMilliseconds);
    }
}

// Whoever is on the next page before the last one's tune has begun never hears it.
static int g_musicChanges = 0;

void GameApplication::SwitchMainMusic(std::string id, bool isMoment) {
    // A coroutine that outlives this call. Everything is passed as a parameter, which its frame
    // keeps; captures would be lost with the lambda at the end of the statement.
    [](GameApplication& self, std::string id, bool isMoment, int change) -> Task<> {
        auto loading = AudioManager::GetAudioAsset(id);  // while the last one fades
        // Lets one change at a time touch the source, or two fades would pull at the same volume.
        // It is held until this coroutine ends.
        auto pass = co_await self._smmSemaphore.Enter();
        auto clip = co_await loading;
        auto music = self.MainMusic();
        if (!clip || !music) co_return;
        // The volume is part of the test: the same tune in the middle of fading out must be
        // started again.
        if (music->clip == clip && music->IsPlaying() && music->Volume() == 1) co_return;  // it goes on
        if (!isMoment) co_await self.FadeMusic();
        // Tested after the fade, since a newer call may have raised the number meanwhile. If
        // changes 4 and 5 come quickly, 4 fades the old tune and leaves, and 5 starts its own.
        if (!music || change != g_musicChanges) co_return;
        music->clip = clip;
        music->SetVolume(1);
        music->Play();
    }(*this, std::move(id), isMoment, ++g_musicChanges);
}

Task<> GameApplication::FadeOutMainMusic() {
    // Takes a number as well, so a switch still waiting for its clip or its fade finds itself
    // outdated and doesn't start a tune after the silence.
    ++g_musicChanges;
    auto pass = co_await _smmSemaphore.Enter();
    co_await FadeMusic();
}

Ref<AudioSource> GameApplication::MainMusic() {
    // Fetched at first use, and again if the source has been destroyed since.
    if (!_mainMusic) {
        _mainMusic = AudioManager::GetMusicSource();
        _mainMusic->SetActive(true);
    }
    return _mainMusic;
}

Task<> GameApplication::VFXset(std::string vfxKey, Ref<UIRect> place, int delayMilliseconds) {
    auto effect = co_await MonoObjectPool::GetAddressableParticleAsync(vfxKey);
    // Loading takes time, in which the page with the place may have gone.
    if (!effect || !place) co_return;
    effect->Holder().SetWorldPosition(
        UIManager::Instance()->ScreenPointToWorldPoint(place->LocalToScreen({})));
    effect->SetActive(true);
    effect->Play();
    co_await Delay(delayMilliseconds);
    // What is still in the air fades, in place of vanishing there.
    constexpr float kFade = 0.4f;  // seconds
    // Opacity follows the time left: with 0.2 of 0.4 seconds to go it is one half. The effect is
    // checked in each frame, as it may be destroyed on the way.
    for (float left = kFade; effect && left > 0; left -= Clock::RealFrameTime()) {
        effect->startColor.a = left / kFade;
        co_await NextFrameTask();
    }
    if (!effect) co_return;
    // The effect goes back to the pool for others, who would otherwise get it invisible.
    effect->startColor.a = 1;
    MonoObjectPool::RecycleAddressableParticle(effect->Name(), effect);
}

Task<Ref<VideoController>> GameApplication::OpenVideoController() {
    // One player serves all scenes: it is made at the first call, kept from then on and only shown
    // again later.
    if (_videoController) {
        _videoController->SetActive(true);
        co_return _videoController;
    }
    auto player = co_await ZVAddressable::InstantiateAsync("VideoController");
    if (!player) co_return {};
    player->KeepAcrossScenes();
    co_return _videoController = player->Get<VideoController>();
}

// ---------------------------------------------------------------- texts

template <class Row>
static std::string InLanguage(const std::shared_ptr<Row>& row, const std::string& id) {
    // A missing row and an empty text are treated alike: the id itself is logged and returned, so
    // Text(1051) would show 1051 and the gap can be seen on the screen.
    std::string text = row ? InLanguage(*row) : std::string();
    if (!text.empty()) return InOwnTime(std::move(text));
    ZVDebugMsg::CustomLogWarn(Format("No string {0} in DB", id));
    return id;
}

std::string Text(int id) { return InLanguage(SelectInterfaceLanguage(id), std::to_string(id)); }
std::string DataText(const std::string& id) { return InLanguage(SelectDataLanguage(id), id); }

std::string InOwnTime(std::string text) {
    constexpr int kOnSunday = 61661;  // and the days after it
    // Most of the work is spared here: a text without a full hour in brackets never reaches the
    // pattern.
    if (text.find(":00]") == text.npos) return text;
    static const Regex pattern(R"(\[(Mon )?(\d\d):00\])");
    // Hours in the texts are the server's. On a device that is one hour ahead of it, [05:00] turns
    // into 06:00, without the brackets.
    for (const auto& hour : pattern.Matches(text)) {
        DateTime day = GameSetting::CurrentTime().Date();
        bool weekly = !hour[1].empty();
        // Goes back to the Monday of this week, with Sunday as day 0: Wednesday is 3 and goes back
        // 2 days, Sunday goes back 6.
        if (weekly) day -= TimeSpan::FromDays((day.DayOfWeek() + 6) % 7);
        DateTime own = (day + TimeSpan::FromHours(std::stoi(hour[2]))).Local();
        std::string shown = own.ToString("HH:mm");
        // The weekday is taken after the conversion, because a Monday hour can fall on Sunday or
        // Tuesday here. Sunday is text 61661, Monday 61662.
        if (weekly) shown = Format(Text(kOnSunday + own.DayOfWeek()), shown);
        // The new text has no brackets, so when the same hour stands there twice, the search finds
        // the second one in the next round.
        text.replace(text.find(hour[0]), hour[0].size(), shown);
    }
    return text;
}

std::string GameApplication::StageNumToIslandName(int stage) {
    constexpr int kStages = 1000, kStagesOnAnIsland = 50, kFirstIsland = 101;
    // Taking off 1 keeps the last stage of an island on it: stages 1 to 50 give 101, 51 gives 102
    // and 1000 gives 120. Outside the range the name is empty.
    return stage >= 1 && stage <= kStages
               ? DataText("ISLANDS_NAME_", (stage - 1) / kStagesOnAnIsland + kFirstIsland)
               : "";
}

std::string GameApplication::DateTimeToOnlineTime(DateTime time) {
    // A time ahead of the game's clock counts as now, so no negative minutes are shown.
    TimeSpan since = std::max(GameSetting::CurrentTime() - time, TimeSpan());
    // The first limit that fits chooses the unit: 90 minutes show as 1 hour, and 30 hours as 1
    // day. From seven days on the text has no number.
    if (since < TimeSpan::FromHours(1)) return Format(Text(553), since.Minutes());
    if (since < TimeSpan::FromDays(1)) return Format(Text(554), since.Hours());
    if (since < TimeSpan::FromDays(7)) return Format(Text(555), since.Days());
    return Text(556);
}

void GameApplication::TriggerNote(EnumNoteType type, int value) { m_TaskClear->Queues(type, value); }

COMPONENTS(GameApplication)
