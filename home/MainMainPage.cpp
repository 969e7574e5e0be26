/*
 * Runs the home page: it turns buttons, menu toggles and commands into opened pages, and shows the
 * player's locks, dots, events and passes. Ways() is the central table, in which taps, locks and
 * dots look up an entry by name; Initialize must have filled _entries before locks and dots are
 * set. OnStart leads through what awaits the player, from the name and the intro to lessons,
 * presents and offers, while OnUIFocus refreshes what may have changed under another page. After a
 * wait, code that still needs the page asks Alive() first.
 */
#include "home/MainMainPage.h"

#include "account/profile/InputUserNameUIPop.h"
#include "data/UnLockLv.h"
#include "data/tables/Shop.h"
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponSystem.h"
#include "economy/items/ItemConfirmPop.h"
#include "economy/items/ItemPops.h"
#include "economy/rewards/LoginRewardsUIPop.h"
#include "economy/shop/ShopSystem.h"
#include "economy/shop/ShopUIPage.h"
#include "engine/core/Format.h"
#include "engine/ui/UIPointer.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ZVAddressable.h"
#include "framework/platform/PlatformBridges.h"
#include "framework/ui/UIManager.h"
#include "home/BeginnerTrain.h"
#include "home/IntroVideo.h"
#include "home/MainSceneManager.h"
#include "home/TaskSystem.h"
#include "home/TaskUIPop.h"
#include "home/map/MapUIPage.h"
#include "modes/events/NewActivitySystem.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "shell/RedDotSystem.h"
#include "shell/Services.h"
#include "shell/StageOf.h"
#include "social/friends/SocialSystem.h"
#include "social/mail/MailSystem.h"
#include "social/ranking/GrailSystem.h"
#include "story/guide/GuideSystem.h"
#include "story/pages/ProloguePage.h"

static constexpr int kPass = 9001;  // an item

// ---------------------------------------------------------------- ways

struct MainMainPage::Step {
    std::string page;  // its content key
    ValueList message = {};
};
// In the table below the inner braces fill the Step, and stage and dot follow: Page_Dispatch opens
// with DispatchUnLockLv and shows Dispatch_Main. A way without a dot of its own may still get one
// in ShowRedDots.
struct MainMainPage::Way : Step {
    int unLockStage = 0;  // 0: open from the start
    std::optional<Enum_RedDotType> dot = {};
};

// By the name of the button, or of the toggle of the menu.
const std::map<std::string, MainMainPage::Way>& MainMainPage::Ways() {
    using enum Enum_RedDotType;
    // A row with a dot or a stage needs a HomeEntry of the same name on the page, because
    // ShowRedDots and CheckShowCase fetch it with at() and don't test for its absence.
    static const std::map<std::string, Way> ways = {
        {"ZVToggle_Monster", {{"Page_Monster"}}},
        {"ZVToggle_Recruit", {{"Page_Cachapon"}}},
        {"ZVToggle_Backpack", {{"Page_Backpack"}}},
        {"ZVToggle_DiamondStore", {{"Page_Shop", {EnumStoreType::CashShop}}}},
        {"ZVToggle_Evolve", {{"Page_Evolve"}}},
        {"ZVToggle_Helper", {{"Page_HelperList"}}},
        {"buttonPersonalProfile", {{"Pop_PersonalProfile"}}},
        {"buttonSetting", {{"Pop_SettingAndroid"}}},
        {"buttonTask", {{"Pop_Task"}, 0, Task_Main}},
        {"buttonMail", {{"Pop_Mail"}, 0, Mail_Main}},
        {"buttonLoginReward", {{"Pop_LoginRewards"}}},
        {"buttonOffineProfit", {{"Pop_OfflineProfit"}, 0, OfflineProfit_Main}},
        {"buttonAnnouncement", {{"Pop_AnnouncementList", {"HideToggleNoDisplay"}}}},
        {"moonCardButton", {{"Pop_PremiumAccountInfo"}}},
        {"buttonLimitedTimeAction", {{"Page_LimitedTimeAction"}}},
        {"buttonRoulette", {{"Pop_Roulette"}}},
        {"buttonSpecShop", {{"Pop_SpecShop"}}},
        {"buttonRedDiamondStore", {{"Pop_Shop", {EnumStoreType::CashShop}}}},
        {"buttonStore", {{"Page_Shop", {EnumStoreType::GameShop}}}},
        {"buttonFriend", {{"Pop_Social"}, 0, Social_Main}},
        {"buttonChat", {{"Pop_Chat"}}},
        {"buttonRankBoard", {{"Pop_RankBoard"}, 0, RankBoard_Main}},
        {"buttonGuild", {{"Page_GuildList"}, GuildUnLockLv}},
        {"buttonDispatch", {{"Page_Dispatch"}, DispatchUnLockLv, Dispatch_Main}},
        {"buttonArena", {{"Page_Arena", {"General"}}, arenaUnLockLv}},
        {"buttonAltar", {{"Page_Altar", {"StoneUpgrade"}}, AltarUnLockLv}},
        {"buttonBattle", {{"Page_BattleList"}, activityUnLockLv}},
        {"buttonMainLine", {{"Page_Map", {"General"}}}},
    };
    return ways;
}

std::vector<std::string> MainMainPage::Entries() {
    std::vector<std::string> names;
    for (const auto& [name, way] : Ways()) names.push_back(name);
    return names;
}

// The pages that a command opens, one over the other.
std::vector<MainMainPage::Step> MainMainPage::StepsOf(const std::string& command) {
    // Built anew at each call, unlike Ways(), because the arena row takes in two ranks from
    // GameSetting; a static table would keep those of the first call.
    const std::map<std::string, std::vector<Step>> steps = {
        {"OpenMapPage", {{"Page_Map", {"General"}}}},
        {"MoveToNextSmallIsland", {{"Page_Map", {"MoveToNextSmallIsland"}}}},
        {"OpenBattleListPage", {{"Page_BattleList"}}},
        {"OpenActionPage", {{"Page_BattleList"}, {"Page_ActionMenu"}}},
        {"OpenCursadePage", {{"Page_BattleList"}, {"Page_Cursade"}}},
        {"OpenTowerPage", {{"Page_BattleList"}, {"Page_Tower", {"General"}}}},
        {"OpenAltarPage", {{"Page_BattleList"}, {"Page_Altar", {"Caves"}}}},
        {"OpenArenaPage", {{"Page_Arena", {"General"}}}},
        {"OpenArenaPageAnim",
         {{"Page_Arena", {"PlayAnimRank", GameSetting::ArenaRankkOld, GameSetting::ArenaRankNew}}}},
        {"OpenGuildPage", {{"Page_Guild"}}},
        {"OpenStorePop", {{"Pop_Shop", {EnumStoreType::CashShop}}}},
        {"OpenMonsterFilesPop", {{"Pop_MonsterFiles"}}},
    };
    auto found = steps.find(command);
    // An unknown command has no steps, so Prepare and Follow then do nothing.
    return found == steps.end() ? std::vector<Step>() : found->second;
}

// Whoever comes back from a fight would see home flash up before the page that lies over it.
Task<> MainMainPage::Prepare(std::string command) {
    // This only loads the templates; Follow opens the pages later, from the same steps.
    for (const Step& step : StepsOf(command))
        co_await ZVAddressable::LoadAssetAsync<ObjectTemplate>(step.page);
}

static Task<Ref<UIBase>> Open(std::string page, ValueList message) {
    return UIManager::Instance()->OpenPanelAsync(page, [message](UIBase& panel) {
        // An empty message isn't passed on, since a receiver may read its first value unasked, as
        // this page does with at(0).
        if (!message.empty()) panel.ReceiveMessage(message);
    });
}

bool MainMainPage::CheckUnLock(int unLockStage) {
    constexpr int kLockedText = 21012, kNote = 21515;
    // Strictly greater: what stage 10 opens is still shut at GameStage 10 and open from 11 on.
    // SetLockStatus draws the same border, so the two must be changed together.
    if (User().GameStage() > unLockStage) return true;
    ShowNotice(kNote, Format(Text(kLockedText), unLockStage));
    return false;
}

void MainMainPage::Enter(std::string entry) {
    const Way& way = Ways().at(entry);
    // Members go to their own guild, all others to the list of guilds. The lock is checked in both
    // cases.
    bool guild = entry == "buttonGuild" && User().GuildSequenceId != 0;
    std::string page = guild ? "Page_Guild" : way.page;
    if (!CheckUnLock(way.unLockStage)) return;
    // The ways that need more than a page come after the check of the lock, so they are locked
    // like the rest. void() drops the task: Enter doesn't wait for it.
    if (entry == "buttonTask") return void(EnterTask());
    if (entry == "buttonLimitedTimeAction") return void(OpenLimitedTimeEventPage(-1, false));
    if (entry == "buttonOffineProfit") return _offlineProfit->Open();
    Open(page, way.message);
}

// Opens once the states of all tasks are there.
Task<> MainMainPage::EnterTask() {
    // Added before the request goes out, so that an answer finds it in place however soon it
    // comes.
    System<TaskSystem>()->OnGetAllTasksUpdateReturn.Add(
        [] { UIManager::Instance()->OpenPopAsync<TaskUIPop>(); });
    co_await System<TaskSystem>()->UpdateAllTaskInfo(true);
}

void MainMainPage::OnToggleSwitch(ZVToggle& toggle) {
    auto& manager = *UIManager::Instance();
    if (auto smithy = manager.GetSceneUI("Page_Smithy")) manager.CloseUI(*smithy, true);
    // The toggle for home has no row in Ways(), where OpenMenuPage would look it up with at() and
    // throw.
    if (toggle.Name() == "ZVToggle_MainPage")
        manager.OpenMainPageAsync<MainMainPage>();
    else
        OpenMenuPage(toggle.Name());
}

// Covered by such a page, the isle needs no drawing.
Task<> MainMainPage::OpenMenuPage(std::string entry) {
    const Way& way = Ways().at(entry);
    co_await Open(way.page, way.message);
    // Only after the page has been opened, so the isle stays visible while it loads. OnUIFocus
    // switches the camera on again.
    if (auto scene = MainSceneManager::Instance()) scene->SceneMainCamera()->SetEnabled(false);
}

void MainMainPage::MarkMenu() {
    auto& manager = *UIManager::Instance();
    // With nothing on the stack it is home that is shown.
    Ref<UIBase> home = this, shown = manager.Stack().empty() ? home : manager.Stack().back();
    auto shop = shown->Holder().Get<ShopUIPage>();
    // The same page serves several stores, but only the cash shop has a place in the menu. For the
    // others `shown` becomes null, no toggle matches and all stay off.
    if (shop && shop->Store() != EnumStoreType::CashShop) shown = nullptr;
    auto menu = _toggleMenu.front()->Group();
    menu->SetAllTogglesOff(false);
    menu->allowSwitchOff = true;  // or it would choose a place by itself, and lead there
    for (auto& toggle : _toggleMenu) {
        auto way = Ways().find(toggle->Name());
        // A toggle without a row stands for home. For the others this is their page if it is open,
        // and null if it isn't.
        Ref<UIBase> its = way == Ways().end() ? home : manager.GetSceneUI(way->second.page);
        if (!its || its != shown) continue;
        // With a notification OnToggleSwitch would run and open the page a second time.
        toggle->SetIsOnWithoutNotify(true);
        // One toggle is on again, so from here on a tap can't leave the menu without a choice.
        menu->allowSwitchOff = false;
    }
}

// Once it is there it has the whole screen.
Task<> MainMainPage::OpenLimitedTimeEventPage(int activityTypeId, bool withOpenActivityPage) {
    ValueList message = {"SelectDefaultActivitySlot"};
    // Without a valid type the page is asked for its default slot; otherwise for the slot of that
    // type, and whether to open the activity itself at once.
    if (activityTypeId != NewActivitySystem::InValidActivityTypeId)
        message = {"SelectActivityTypeSlot", activityTypeId, withOpenActivityPage};
    Ref<UIBase> page = co_await Open("Page_LimitedTimeAction", message);
    // OnUIFocus brings the lower part back when home is in front again.
    if (page && Alive()) _canvasBottom->SetActive(false);
}

// ---------------------------------------------------------------- messages

void MainMainPage::ReceiveMessage(const ValueList& parameters) {
    // The list must not be empty. A first value that isn't a string is no command and is ignored.
    if (auto* command = parameters.at(0).Try<std::string>()) Follow(*command);
}

Task<> MainMainPage::Follow(std::string command) {
    // Pages of the menu go the menu's way, which also switches the isle's camera off.
    if (command == "OpenMonsterPage") co_return co_await OpenMenuPage("ZVToggle_Monster");
    if (command == "OpenRecruitPage") co_return co_await OpenMenuPage("ZVToggle_Recruit");
    if (command == "OpenActivityRichMan") co_return co_await OpenLimitedTimeEventPage(kDiceBoardEvent, true);
    for (const Step& step : StepsOf(command)) {
        // The map takes the mask away when its animation has ended.
        if (command == "MoveToNextSmallIsland") SetCanvasMaskActive(true);
        // Each page is awaited before the next, which keeps their order: for OpenTowerPage,
        // Page_BattleList comes first and Page_Tower lies over it.
        co_await Open(step.page, step.message);
    }
}

// ---------------------------------------------------------------- life

void MainMainPage::Initialize() {
    // Taps are bound here only for entries with a UIButton; the toggles of the menu are heard
    // through their group in OnEnable.
    for (auto& entry : Holder().GetAll<HomeEntry>()) {
        _entries[entry->Name()] = entry;
        if (auto button = entry->Holder().Get<UIButton>())
            button->onClick.Add([this, name = entry->Name()] { Enter(name); });
    }
    // When the intro is due, ShowIntro starts this music after the video.
    if (!IsIntroDue()) GameApplication::Instance()->SwitchMainMusic("10002_Home", true);
    System<GuideSystem>()->OnMainPageUnlockAnimationsStarted();  // so that lessons wait from the first moment
    Repeat(this, &MainMainPage::ShowFreeDraws, 1, 1);
    // A pass can run out while the page stays open, with no focus to refresh it.
    Repeat(this, &MainMainPage::CheckPremiumAccountComponents, 60, 60);
}

void MainMainPage::OnEnable() {
    UIPageBase::OnEnable();
    // OnDisable takes off each listener added here. Keep the two in step, or a page enabled twice
    // would answer twice.
    ToggleGroupAddListener(_toggleMenu, [this](ZVToggle& toggle) { OnToggleSwitch(toggle); });
    System<RedDotSystem>()->OnRedPoint.Add(this, &MainMainPage::ShowRedDots);
    GameSetting::ChangeLanguaged().Add(this, &MainMainPage::ShowPlayer);
}

void MainMainPage::OnDisable() {
    ToggleGroupRemoveAllListener(_toggleMenu);
    System<RedDotSystem>()->OnRedPoint.Remove(this, &MainMainPage::ShowRedDots);
    GameSetting::ChangeLanguaged().Remove(this, &MainMainPage::ShowPlayer);
    UIPageBase::OnDisable();
}

void MainMainPage::OnDestroy() {
    // The intro's video holds this source, so it ends with the page instead of playing on.
    _left.Cancel();
    UIPageBase::OnDestroy();
}

void MainMainPage::OnStart() {
    UIPageBase::OnStart();
    InitializeMainPage();
}

void MainMainPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    if (auto scene = MainSceneManager::Instance()) scene->SceneMainCamera()->SetEnabled(true);
    MarkMenu();
    // The bar at the top is for other pages, which bring it back through SetPageTopContent.
    Page_Top->SetActive(false);
    _canvasBottom->SetActive(true);
    ShowPlayer();
    _entries.at("buttonSpecShop")->SetActive(System<ShopSystem>()->HasSepcCommodity());
    // After a refusal one focus passes without a request, and the flag is cleared, so the focus
    // after that asks again.
    if (!std::exchange(_mailsRefused, false)) FetchMails();
    CheckPremiumAccountComponents();
    CheckLimitedTimeActionComponents();
    // At the first stage only InitializeMainPage asks, after name and intro, so that no lesson
    // opens on top of them.
    if (User().GameStage() > 1) HasGuidebookNeedRead();
}

Task<> MainMainPage::FetchMails(bool insists) {
    bool came = co_await System<MailSystem>()->SendMailGetListPacket({}, insists);
    if (!Alive()) co_return;
    _mailsRefused = !came;
    if (came) CheckRedDotStatus();
}

// Wherever the player taps, something sparkles.
void MainMainPage::OnUpdate() {
    if (!UIPointer::Pressed()) return;
    Vec3 point = UIManager::Instance()->ScreenPointToWorldPoint(UIPointer::Position());
    MonoObjectPool::GetAddressableParticleAuto("100002", point, 1500);
}

// ---------------------------------------------------------------- locks

void MainMainPage::SetLockStatus() {
    const auto& waiting = User().ShowCases;
    for (const auto& [name, entry] : _entries) {
        auto way = Ways().find(name);
        if (way == Ways().end()) continue;
        int stage = way->second.unLockStage;
        // ShowCases holds stages whose opening hasn't been shown yet. Their entries stay locked
        // although the player may enter: at GameStage 11 an entry of stage 10 still shows its lock
        // if 10 is waiting, and CheckShowCase then opens it.
        bool celebrated = std::find(waiting.begin(), waiting.end(), stage) == waiting.end();
        bool locked = stage > 0 && (stage >= User().GameStage() || !celebrated);
        entry->SetLock(locked, locked ? stage : 0);
    }
    // After the loop, since the routine empties the list that the loop reads.
    StartRoutine(CheckShowCase());
}

// One feature after the other that the player has opened since they were last here.
Routine MainMainPage::CheckShowCase() {
    auto& waiting = User().ShowCases;
    SetCanvasMaskActive(true);
    while (!waiting.empty()) {
        int stage = waiting.front();
        // Taken off before the animation, so if that is broken off, the next SetLockStatus shows
        // the entry simply open.
        waiting.pop_front();
        // Several entries may share a stage; they open one after the other.
        for (const auto& [name, way] : Ways())
            if (way.unLockStage == stage) co_await _entries.at(name)->Unlock();
    }
    SetCanvasMaskActive(false);
    co_await WaitSeconds(0.2f);
    // Also reached when nothing was waiting. It is the counterpart to the call in Initialize,
    // without which lessons would go on waiting.
    System<GuideSystem>()->OnMainPageUnlockAnimationsFinished();
}

// ---------------------------------------------------------------- what the page shows

void MainMainPage::ShowPlayer() {
    constexpr int kStage = 50122, kPower = 50123;
    UserDataModel& user = User();
    PlayerName->SetText(PlainText(user.UserName));
    _stageText->SetText(Format(Text(kStage), StageOf(user.GameStage() - 1)));
    _powerText->SetText(Format(Text(kPower), Format("{0:#,##0}", user.GetBattlePower(user.NowTeamId))));
    _textGrailQuantity->SetText(std::to_string(System<GrailSystem>()->PersonalCount()));
    headIconSlot->SetSlotAsync(user);
}

// The bar belongs to the home page, so others reach it through the application. Without a home
// page the call is only logged.
void GameApplication::SetPageTopBar(const OrderedMap<int, bool>& items) {
    auto home = UIManager::Instance()->GetSceneUI<MainMainPage>();
    if (!home) return ZVDebugMsg::CustomDebugLog("找不到MainPage");
    home->SetPageTopContent(items);
}

void MainMainPage::SetPageTopContent(const OrderedMap<int, bool>& items) {
    MarkMenu();
    Page_Top->SetActive(true);
    // All go first, so that a page with fewer items than the one before leaves no old slot behind.
    for (auto& slot : PageSlot) slot->SetActive(false);
    size_t position = 0;
    for (const auto& [item, hasLink] : items) {
        // There must be a slot for each item: at() doesn't make new ones.
        Slot_Currency& slot = *PageSlot.at(position++);
        slot.SetActive(true);
        slot.SetCurrencySlot(item, hasLink);
    }
}

// The systems are checked first, because ShowRedDots only reads their dots and would otherwise
// show the old ones.
void MainMainPage::CheckRedDotStatus() {
    System<MailSystem>()->CheckMailRedDot();
    System<SocialSystem>()->HasOffLine();
    System<SocialSystem>()->CheckGetGiftStatus();
    System<SocialSystem>()->CheckWaitList();
    ShowRedDots();
}

void MainMainPage::ShowRedDots() {
    auto dots = System<RedDotSystem>();
    for (const auto& [name, way] : Ways())
        if (way.dot) _entries.at(name)->SetTip(dots->GetRedDot(*way.dot));
    ShowFreeDraws();
    _entries.at("buttonRoulette")->SetTip(System<ItemSystem>()->GetOwnItemCount(kRouletteTicket) > 0);
    _entries.at("buttonLoginReward")->SetTip(LoginRewardsUIPop::IsDue());
    // After the loop, which sets the same button by Social_Main. This line only ever adds the dot,
    // so either reason is enough to show it.
    if (dots->GetRedDot(Enum_RedDotType::StageReward)) _entries.at("buttonFriend")->SetTip(true);
    _settingVFX->SetActive(dots->GetRedDot(Enum_RedDotType::Set_MonsterFiles));
}

// They come back three times a day.
void MainMainPage::ShowFreeDraws() {
    _entries.at("ZVToggle_Recruit")->SetTip(System<CachaponSystem>()->HasFreeDraw());
}

void MainMainPage::CheckLimitedTimeActionComponents() {
    constexpr int kRunning = 40002_text, kComingSoon = 40013_text, kPrizes = 40003_text;
    auto events = System<NewActivitySystem>();
    // Has to come before `any`, which goes through the activities as they are then.
    events->UpdateActivityData();
    // Which of an event's periods is meant is given by two pointers to members, so one test serves
    // all three; a single event within it is enough.
    auto any = [&](DateTime MainActivityDataModel::*start, DateTime MainActivityDataModel::*end) {
        return std::any_of(events->activities.begin(), events->activities.end(), [&](const auto& event) {
            return NewActivitySystem::IsOpen(event.*start, event.*end);
        });
    };
    using Event = MainActivityDataModel;
    // The first match wins: with one event running and another announced the label is kRunning. 0
    // means that there is nothing to show, and hides the button below.
    int label = any(&Event::MainStartDay, &Event::MainEndDay)               ? kRunning
                : any(&Event::BeforehandStartDay, &Event::BeforehandEndDay) ? kComingSoon
                : any(&Event::ReceiveStartDay, &Event::ReceiveEndDay)       ? kPrizes
                                                                            : 0;
    // The label is captured by value, for the function is called after this method has returned.
    _astsLimitedTimeAction->StartAutoUpdate([label] { return label ? Text(label) : ""; });
    _entries.at("buttonLimitedTimeAction")->SetActive(label != 0);
}

void MainMainPage::CheckPremiumAccountComponents() {
    // No end means that no pass is running, and every part below follows from that.
    auto end = System<ItemSystem>()->RemoveTime({kPass}, GameSetting::CurrentTime());
    bool active = end.has_value();
    _moonCardVfx->SetActive(active);
    _moonCardExpireDateRoot->SetActive(active);
    _moonCardExpireDateText->SetText(active ? end->Local().ToString("MM/dd HH:mm") : "");
    _moonCardBuyTip->SetActive(!active);
    _moonCardImage->SetSprite(active ? _moonCardActivedSprite : _moonCardNotActivedSprite);
}

// ---------------------------------------------------------------- what awaits the player here

Task<> MainMainPage::InitializeMainPage() {
    SetLockStatus();
    MainSlot.at(0)->SetCurrencySlot(kSoulGold, false);
    MainSlot.at(1)->SetCurrencySlot(kDiamondBalls, true);
    CheckRedDotStatus();
    if (User().UserNameEdit == 0) co_await ChooseName();
    // Asked only after the name, because ChooseName deletes the mark of the intro and can so make
    // it due.
    if (Alive() && IsIntroDue()) co_await ShowIntro();
    if (!Alive()) co_return;
    // Whoever is past the last stage but hasn't walked to the end on the map is led there, and
    // lessons, presents and offers are left for another visit.
    bool missedTheEnd = User().GameStage() > Tables().MainLineMaxStage() && MapUIPage::HasToWalkOn();
    if (missedTheEnd) co_return co_await Follow("OpenMapPage");
    // One of three: a lesson, with the present put off until it has been read; else the present;
    // else the request for a rating and the offer of the day.
    if (HasGuidebookNeedRead()) {
        System<GuideSystem>()->AfterGuidebook.Add(this, &MainMainPage::ShowPresent);
    } else if (GameSetting::BattleResultRecord) {
        co_await ShowPresent();
    } else {
        CheckAppInReview();
        CheckDailyGiftPop();
    }
}

// For having come far, when a battle has left one to be brought here.
Task<> MainMainPage::ShowPresent() {
    // The record is emptied before the pop-up opens, so the present is shown once, even if this is
    // called both directly and after a guidebook.
    if (auto present = std::exchange(GameSetting::BattleResultRecord, nullptr))
        co_await Open("Pop_BurstReward", {present});
}

Task<> MainMainPage::ChooseName() {
    ForgetIntro();
    // Nothing is awaited from the pop-up itself; the loop below watches UserNameEdit until it is
    // no longer 0 or the page is gone.
    UIManager::Instance()->OpenPopAsync<InputUserNameUIPop>();
    while (User().UserNameEdit == 0 && Alive()) co_await NextFrameTask();
    if (Alive()) ShowPlayer();
}

// It ends in a battle, from which players come back to this page's successor.
Task<> MainMainPage::ShowIntro() {
    bool wantsToKnow = co_await PlayIntroVideoAsync(_left);
    if (!Alive()) co_return;
    GameApplication::Instance()->SwitchMainMusic("10002_Home", true);
    // False means skipped, which leads straight to EndIntro.
    if (wantsToKnow) {
        co_await ProloguePage::Read("Prologue");
        // From here the loop holds on until the page is gone, so EndIntro isn't reached on this
        // way and the intro stays due; here only skipping ends it.
        if (Alive()) GameApplication::Instance()->LoadingScene("006_Story", true, false);
        while (Alive()) co_await NextFrameTask();
    }
    if (Alive()) EndIntro();
}

// More than a question: it opens the guidebook that is due, or clears IsBeginnerTrain when there
// is none. If the guide has one already, it answers true and changes nothing.
bool MainMainPage::HasGuidebookNeedRead() {
    auto guide = System<GuideSystem>();
    if (guide->HasGuidebook()) return true;
    std::string key = DueGuidebook();
    if (key.empty())
        guide->IsBeginnerTrain = false;  // nothing follows, so nothing stays locked for it
    else
        guide->OpenGuidebook(key);
    return !key.empty();
}

void MainMainPage::CheckUserEditName() {
    if (User().UserNameEdit == 0) UIManager::Instance()->OpenPopAsync<InputUserNameUIPop>();
}

Task<> MainMainPage::CheckBeginnerTrainCompleted() {
    constexpr int kFirstLesson = 9501, kOver = 9502;
    if (System<GuideSystem>()->BeginnerTrainCompleted) co_await ShowNotice(kFirstLesson, kOver);
}

// Who has none sees what it would be.
void MainMainPage::OnClickCard_Week() {
    constexpr int kWeeklyPass = 9002;
    auto pass = System<ItemSystem>()->GetItemData(kWeeklyPass);
    // A pass that is listed with a quantity of 0 counts as none.
    if (!pass || pass->Quantity < 1) return ItemBackpackUIPop::Open({kWeeklyPass}, {1});
    UIManager::Instance()->OpenPopAsync<ItemConfirmPop>([pass](ItemConfirmPop& pop) {
        pop.ReceiveMessage({pass, ItemConfirmType::Itemcycle, Action0()});
    });
}

// Once on a device, those who like the game enough to have come far.
void MainMainPage::CheckAppInReview() {
    constexpr const char* kAsked = "InAppReview";
    // Stage 61 is the first at which it asks.
    if (StoredSettings::Has(kAsked) || User().GameStage() <= 60) return;
    // Marked before the request, so it isn't repeated whatever comes of it.
    StoredSettings::Set(kAsked, 1);
    System<ZVGooglePlay>()->InAppReview();
}

void MainMainPage::CheckDailyGiftPop() {
    // The number is set back to 0 as it is read, so an offer opens once; 0 means that none is
    // waiting.
    if (int good = std::exchange(User().ShowGiftPack, 0); good > 0)
        System<ShopSystem>()->OpenBigGiftPop(good);
}

COMPONENTS(MainMainPage)
