// The home page over the player's isle: who plays, what they own, and the ways to every part of the game.
//
// Its menu and the bar with currencies lie on canvases of their own, in front of the pages that are opened
// from here. Where each way leads stands in one table (MainMainPage.cpp).
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "economy/items/ItemWidgets.h"
#include "economy/rewards/OfflineProfitPopCoordinator.h"
#include "engine/core/Cancellation.h"
#include "engine/core/OrderedMap.h"
#include "engine/ui/UICanvas.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/UIBase.h"
#include "home/HomeEntry.h"
#include "shell/AutoSwitchTextService.h"

class MainMainPage : public UIPageBase {
    PANEL(MainMainPage, UIPageBase, field(_canvasTop), field(_canvasMiddle), field(_canvasBottom),
          field(_canvasMask), field(PlayerName), field(_stageText), field(_powerText), field(headIconSlot),
          field(MainSlot), field(_textGrailQuantity), field(Page_Top), field(PageSlot), field(_toggleMenu),
          field(_settingVFX), field(_astsLimitedTimeAction), field(_moonCardExpireDateRoot),
          field(_moonCardExpireDateText), field(_moonCardVfx), field(_moonCardBuyTip), field(_moonCardImage),
          field(_moonCardActivedSprite), field(_moonCardNotActivedSprite), field(_offlineProfit),
          action(Enter), action(CrossDayUpdate), action(CheckUserEditName),
          action(CheckBeginnerTrainCompleted), action(OnClickCard_Week))

public:
    // Whether what opens behind that stage is open (data/UnLockLv.h); if not, the player is told which stage
    // to win.
    static bool CheckUnLock(int unLockStage);
    // The buttons and toggles that lead somewhere, by name.
    static std::vector<std::string> Entries();

    // Loads what a battle has left to open here, such as "OpenArenaPage", and opens it.
    static Task<> Prepare(std::string command);
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

    // Nothing can be tapped below it; for animations that lead somewhere.
    void SetCanvasMaskActive(bool active) { _canvasMask->SetActive(active); }
    // Whoever gets the focus over this page says what it counts: item ids, and whether there is a way to
    // more of them. At most five.
    void SetPageTopContent(const OrderedMap<int, bool>& items);
    // The place where the player is; on a page that the menu doesn't lead to, none.
    void MarkMenu();
    void SetRecruitRedPoint() { ShowRedDots(); }
    // -1: the hub chooses the event.
    Task<> OpenLimitedTimeEventPage(int activityTypeId, bool withOpenActivityPage);

protected:
    void Initialize() override;
    void OnEnable() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    struct Way;
    struct Step;
    static const std::map<std::string, Way>& Ways();
    static std::vector<Step> StepsOf(const std::string& command);

    // ---- ways
    void Enter(std::string entry);
    void OnToggleSwitch(ZVToggle& toggle);
    Task<> OpenMenuPage(std::string entry);
    Task<> Follow(std::string command);
    Task<> EnterTask();

    // ---- locks
    void SetLockStatus();
    Routine CheckShowCase();

    // ---- what the page shows
    Task<> FetchMails(bool insists = false);
    void ShowPlayer();
    void CheckRedDotStatus();
    void ShowRedDots();
    void ShowFreeDraws();
    void CrossDayUpdate() { ShowRedDots(), CheckLimitedTimeActionComponents(), FetchMails(true); }
    void CheckLimitedTimeActionComponents();
    void CheckPremiumAccountComponents();
    // For controls and clips of the page: ask for a name while there is none, tell that the first lesson is
    // over, and show the weekly pass with its end.
    void CheckUserEditName();
    Task<> CheckBeginnerTrainCompleted();
    void OnClickCard_Week();

    // ---- what awaits the player here
    Task<> InitializeMainPage();
    Task<> ChooseName();
    Task<> ShowIntro();
    Task<> ShowPresent();
    bool HasGuidebookNeedRead();
    void CheckAppInReview();
    void CheckDailyGiftPop();

    Ref<UICanvas> _canvasTop, _canvasMiddle, _canvasBottom, _canvasMask;
    Ref<UIText> PlayerName, _stageText, _powerText, _textGrailQuantity;
    Ref<Slot_HeadIcon> headIconSlot;
    std::vector<Ref<Slot_Currency>> MainSlot, PageSlot;
    Ref<SceneObject> Page_Top, _settingVFX;
    std::vector<Ref<ZVToggle>> _toggleMenu;
    Ref<AutoSwitchTextService> _astsLimitedTimeAction;
    Ref<SceneObject> _moonCardExpireDateRoot, _moonCardVfx, _moonCardBuyTip;
    Ref<UIText> _moonCardExpireDateText;
    Ref<UIImage> _moonCardImage;
    std::shared_ptr<Sprite> _moonCardActivedSprite, _moonCardNotActivedSprite;
    Ref<OfflineProfitPopCoordinator> _offlineProfit;

    std::map<std::string, Ref<HomeEntry>> _entries;  // by name
    bool _mailsRefused = false;  // reading why gives the focus back, which must not ask again at once
    CancellationSource _left;    // the page is gone
};
