// The one long-lived object of the client. It boots the game, hosts every controller and feature service,
// changes scenes and shows the common popups.
//
//     auto monsters = System<MonsterSystem>();
//     GameApplication::Instance()->LoadingScene("002_Main", true, false);
#pragma once

#include "data/state/UserData.h"
#include "engine/core/Clock.h"
#include "engine/core/Gate.h"
#include "engine/core/OrderedMap.h"
#include "engine/ui/UICanvas.h"
#include "net/KivoClientSocketController.h"
#include "shell/LoadingUIPage.h"
#include "shell/MessagePops.h"
#include "shell/Strings.h"
#include "shell/TaskClear.h"

enum class EnumTaskStatus;
enum class StageDramaTriggerType;
struct ArenaBattleEnemyDataModel;
struct ArenaUserDataModel;
struct SimpleMonsterData;
struct StageDialogueDataModel;
struct ZVArenaEnemyMonsterTeamList;
struct ZVSoulStoneList;
class AssetsBundleSystem;
class AudioSource;
class GameApplication;
class KivoGameDataController;
class VideoController;
namespace Zavel::UI {
class UIManager;
}

// What the shell leaves to the program that it carries, which names it before the first scene loads.
struct GameParts {
    void (*registerPages)(Zavel::UI::UIManager&);
    void (*addServices)(GameApplication&);  // those that aren't there
    Task<> (*openStartPage)();
};

class GameApplication : public ZVSingleBehaviour<GameApplication>, public IConnectionShell {
    PANEL(GameApplication, ZVSingleBehaviour, field(isOfflineMode), field(errorSprite), field(m_TaskClear),
          field(_loadingUIPage), field(_messageTextUIPop), field(_packetErrorPop), field(_pageInitial),
          field(_pagePacketWait), field(_pageIAPWait), field(_resourceWait), field(_canvasGuide),
          field(_loadSafeMaskCanvas), field(_loadSafeMaskWaitTime))

public:
    enum class TimeUpdateType { Hour_12, Hour_24 };

    static inline GameParts Parts;
    // In place of the port that the tables name; 0: theirs. Set it before the game starts.
    static inline int ServerPort = 0;
    // Where the program's own server keeps its players; none when it is somebody else's.
    static inline std::string ServerFolder;

    // ---- scenes
    // Through the loading scene when `isAsync`; ignored while another change is under way. From here on the
    // page takes no more taps.
    virtual void LoadingScene(const std::string& sceneName, bool isAsync, bool isLoadUserData);
    // At any moment: whatever is under way is given up.
    void ReturnToStartPage();
    const std::string& NextSceneName() const { return _nextSceneName; }
    bool SceneLoading() const { return _isLoad; }
    void SceneReady() { _isLoad = false; }  // the new scene's launcher is done
    // Empties the pools and unloads what nobody uses any more. For the loading page: until it has taken its
    // place, the page before is still drawn with what the pools hold.
    void ForgetScene();
    bool IsGetData() const { return _isGetData; }
    // Counts the returns to the start page; a load that began under another number is void.
    int Session() const { return _session; }

    // For a player who has just logged in: fresh feature services.
    void BeginSession();

    // ---- battles: each hands over what its kind of battle needs and changes to the battle. Defined in
    // battle/BattleStarts.cpp; kinds are those of battle/BattleSetting.h.
    using Monsters = std::vector<SimpleMonsterData>;
    void StartBattle(int32_t stageId, int stageType, int32_t actionId = 0);
    void StartBattle(int32_t stageId, int stageType, int64_t userId1, int64_t userId2, std::string userName1,
                     std::string userName2, Monsters supportMonster1, Monsters supportMonster2);
    void StartBattle(int32_t stageId, int stageType, int32_t actionId, int64_t userId1, int64_t userId2,
                     std::string userName1, std::string userName2, Monsters supportMonster1,
                     Monsters supportMonster2);
    // Practice
    void StartArenaBattle(int32_t stageId, std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                          std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank);
    void StartArenaBattle(std::vector<ZVArenaEnemyMonsterTeamList> arenaMonsters,
                          std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                          std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank,
                          std::vector<ZVSoulStoneList> arenaEnemystone);
    void StartArenaBattleLayout(std::shared_ptr<ArenaUserDataModel> uesrArenaRank);
    void StartMagicTowerBattle(int32_t layerId, int32_t towerId, int32_t rewardId);
    void StartAltarBattle(int32_t altarId, int32_t stageOrder, int altarType);
    void StartDailyChallengeBattle(int32_t stageId, DateTime lastDateTime);
    void StartGuildBattle(std::vector<int32_t> stageIds, int32_t index, int64_t remainHp);
    void StartRichManBattle(int32_t stageId, int32_t nodeId);

    // Game time stands still, and goes on at its usual speed.
    void Pause() { Clock::SetTimeScale(0); }
    void ReStart() { Clock::SetTimeScale(1); }
    bool IsPause() const { return Clock::TimeScale() == 0; }

    // ---- masks
    void SetLoading(bool loading) override;
    void SetResourceLoading(bool loading);
    void SetLoadSafeMask(bool shown);
    void TriggerLoadSafeMask();

    // ---- popups
    Task<> OpenMessageText1Pop(std::string content, std::string title, std::string buttonText1,
                               bool isCloseShow = false, Action0 callback = {}, Action0 closeCallback = {},
                               bool isButton1Interactable = true, bool isButton2Interactable = true);
    Task<> OpenMessageText2Pop(std::string content, std::string title, std::string buttonText1,
                               std::string buttonText2, bool isCloseShow, Action0 callback1,
                               Action0 callback2, Action0 closeCallback = {},
                               bool isButton1Interactable = true, bool isButton2Interactable = true);
    Task<> OpenMessageTextPop(MessageTextPop::Message message);
    Task<> OpenOKCancelPop(std::string content, std::string title, std::string okText, Action0 callback);
    Task<> OpenMessageStrengthenPop(std::string content, std::shared_ptr<Sprite> sprite, std::string title,
                                    Action0 callback);
    // Before the UI manager is there.
    void OpenLocalMessage(MessageTextPop::Message message);
    // From one page to the next errors are kept, and told when that is there.
    void ShowPacketError(int errorCode) override;
    void TellKeptErrors();
    // Tells them as the reason why the game can't go on. Done when the player wants to try again; he may also
    // return to the start page.
    Task<> AskToTryAgain();
    // Sees one of the steps through that lead from one page to the next. When it fails there is no way on:
    // the log keeps the failure, and the player may begin again or close the game.
    Task<> SeeThrough(Task<> step);

    // ---- popups of features, each defined beside its popup
    Task<> OpenMonstersPop(std::string content, std::string title, Monsters datalist, int type);
    // Type 0: what missions have brought. Otherwise a question: whether to pay `all` of the `cost` that the
    // player owns.
    Task<> DispatchRewardPop(std::string title, std::string content, std::vector<int> itemIds,
                             std::vector<int> quantitys, int type, int all, int cost, Action0 callback);
    // What was received. With a present its items come out of it: see MessageGetItemPop.h.
    Task<> OpenMessageGetItemScrollUIPop(std::vector<int> itemIds, std::vector<int> quantitys,
                                         std::string content, std::string title, std::string buttonText,
                                         bool itemGetAnim = false, Action0 callback = {}, int present = 0,
                                         int showType = 0);
    // Whether the player pays that price.
    Task<> OpenitemComsumeUIPop(std::string content, std::string title, std::string cost, std::string owned,
                                Action0 callback);

    // A page over the home page says which of the player's items the bar at the top counts, and which of them
    // can be got there: {{kDiamondBalls, true}}. At most five (home/MainMainPage.cpp).
    void SetPageTopBar(const OrderedMap<int, bool>& items);

    // ---- music, effects, content
    void SwitchMainMusic(std::string id, bool isMoment);
    Task<> FadeOutMainMusic();
    Ref<AudioSource> MainMusic();
    Task<> VFXset(std::string vfxKey, Ref<UIRect> place, int delayMilliseconds);
    // The one player of videos, shown; its user hides it again. None when the content has none.
    Task<Ref<VideoController>> OpenVideoController();
    Ref<UICanvas> GuideCanvas() const { return _canvasGuide; }  // above all others
    const std::shared_ptr<Sprite>& ErrorSprite() const { return errorSprite; }

    // ---- texts
    static std::string StageNumToIslandName(int stage);
    static std::string DateTimeToOnlineTime(DateTime time);
    static std::string TicksToOnlineTime(int64_t ticks) { return DateTimeToOnlineTime(DateTime(ticks)); }
    // Dotted numbers; a missing part counts as 0, and one that is no number makes the client too old.
    static bool CheckVersion(const std::string& version, const std::string& minVersion);
    std::string VersionNumber() const { return _dataVersion; }
    // How many answers have come in the most usual time, and the place of that time among the nine that are
    // counted; of two alike the slower one.
    std::pair<int, int> ReceiveTimeDelayRange() const;

    // What is said at the stage that the player has just won; nothing after a hard one
    // (home/map/MapMoves.cpp).
    std::vector<StageDialogueDataModel> StageDialogues(StageDramaTriggerType triggerType) const;
    void UpdateTask(int taskId, int updateProgress, EnumTaskStatus taskStatus);  // home/TaskSystem.cpp
    void TriggerNote(EnumNoteType type, int value);

    // Told when the game's day, or half day, turns.
    Event<TimeUpdateType> OnTimeUpdate;
    // Told when the server has counted something for the player's tasks.
    Event<> OnTasksChanged;
    // Told when the player returns to the start page.
    Event<> OnSessionEnd;

    // ---- what the server connection asks
    bool IsOfflineMode() const override { return isOfflineMode; }
    ConnectionIdentity Identity() const override;
    void SetRewardRedDots(bool missionReward, bool bookReward) override;
    void SendTasksUpdateRequest() override { OnTasksChanged(); }

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void CrossDayTimer();

private:
    Task<> StartUp();
    Task<> PrepareData();
    Task<bool> IsCurrentVersion();
    void AskForDownload(int64_t size);
    Task<> Continue();
    void ConnectToServer();
    void OnPacketTimeOut(RequestInfo request);
    void OnNetworkError(RequestInfo request);
    void OnServerFailure(ReturnData answer);
    void OnWebPageFailed(std::string url);
    Task<> ChangeScene(std::string scene);
    void ShowFailure(std::exception_ptr failure);
    std::string TakeKeptErrors();
    bool ShowsLoadingPage() const;

    Task<> FadeMusic();

    bool isOfflineMode = false;  // no request is sent, all end with an error at once
    std::shared_ptr<Sprite> errorSprite;
    Ref<TaskClear> m_TaskClear;
    Ref<LoadingUIPage> _loadingUIPage;
    Ref<MessageTextPop> _messageTextUIPop;
    Ref<SceneObject> _packetErrorPop, _pageInitial, _pagePacketWait, _pageIAPWait, _resourceWait,
        _loadSafeMaskCanvas;
    Ref<UICanvas> _canvasGuide;
    float _loadSafeMaskWaitTime = 0.2f;

    std::string _nextSceneName, _dataVersion;
    bool _isLoad = false, _isGetData = false;
    bool _started = false;  // the start page has been there, and can be returned to
    int _session = 0;
    std::set<int> _keptErrors, _openErrors;
    Gate _smmSemaphore;
    Ref<AudioSource> _mainMusic;
    Ref<VideoController> _videoController;
    Ref<KivoGameDataController> _gameDataController;
    Ref<AssetsBundleSystem> _assetsBundleSystem;
    Ref<UserDataController> _userDataController;
    Ref<KivoClientSocketController> _clientSocketController;
};

// A feature's service, or none when it isn't hosted.
template <class T>
Ref<T> System() {
    return GameApplication::Instance()->GetSystem<T>();
}
