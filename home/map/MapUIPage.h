// The map of the main line, one big island at a time: how far the player has come, and the way into the next
// battle. It has a twin by night, the hell main line. Opened over the home page or over a battle; the message
// says what to show (MapUIPage.cpp). After a victory the player's marker walks on (MapMoves.cpp).
#pragma once

#include "battle/BattleSetting.h"
#include "engine/core/Gate.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/UIBase.h"
#include "home/map/Slot_Islands.h"

struct IStageData;

class MapUIPage : public UIPageBase {
    PANEL(MapUIPage, UIPageBase, field(_offset), field(_rawImagePattern), field(_imageHead),
          field(_imageIslandsId), field(_imageMonsterIcon), field(_imageButtonMesk), field(_animatorBattle),
          field(_buttonLeft), field(_buttonRight), field(_buttonStartBattle), field(_buttonHellStartBattle),
          field(_buttonSend), field(_toggleHell), field(_textStartBattle), field(_textHellStartBattle),
          field(_textSend), field(_textHell), field(_rectTransformIslands), field(_imageSendLock),
          field(_textLock), action(OnClose), action(OnBeginLeft), action(OnBeginRight), action(OnStartBattle),
          action(OnHellStartBattle), action(OnHellValueChanged), action(OnBeginOpenWorldMap),
          action(OnBeginOpenFriends), action(OnBeginOpenSendPage))

public:
    enum class PageType { General, Hell };

    void ReceiveMessage(const ValueList& parameters) override;

    // The last victory led off the marker's ten stages, but the game was left before it walked on.
    static bool HasToWalkOn();
    // Starts a stage. If the map lies over a battle that is set up for that stage, this one goes on instead.
    static void GoToBattle(int stage, BattleSetting::BattleType type);

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    // ---- the mode, and how far the player is in it
    bool IsHell() const { return _pageType == PageType::Hell; }
    int GetDataUsreStage() const;
    int GetDataMaxStage() const;
    std::shared_ptr<IStageData> GetTableStageData(int stage) const;
    // Ten stages go together, and are named by their last one.
    static int ConvertStageId(int stage) { return (stage + 9) / 10 * 10; }
    void SwitchToHell();

    // ---- the island that is shown; 0: the player's
    Task<> BeginInItDataGeneral(int islandsId = 0);
    Task<Ref<Slot_Islands>> InItDataSlotIslandsAsync(int islandsId, int stage, bool isMaxStage,
                                                     int excludeHardStageId = 0);
    Task<Ref<Slot_Islands>> CreateSlotIslandsAsync(const IslandProgress& progress, int excludeHardStageId);
    Task<> ShowBackground(int islandsId);
    IslandProgress Progress(int userIslandsId, int nowIslandsId, int stage) const;
    void SetDataLeftRightButton(int userIslandsId, int nowIslandsId);
    void PlaceMarker(Ref<UIRect> point);
    void SetDataMonsterIcon(int stage);
    static void PlayIslandsMusic(int islandsId);

    // ---- texts and controls
    void SetTextStart();
    void SetButtonStartState();
    void SetTextHell();
    void InItButtonSend();
    void CheckStageForGuide();

    // ---- buttons; each waits until what runs has ended, and does nothing while the marker walks
    Task<> Press(std::function<Task<>()> step);
    void OnClose();
    void OnBeginLeft();
    void OnBeginRight();
    void OnStartBattle();
    void OnHellStartBattle();
    void OnHellValueChanged(bool isOn);
    void OnBeginOpenWorldMap();
    void OnBeginOpenFriends();
    void OnBeginOpenSendPage();

    // ---- the marker's ways
    Task<> BeginInItDataMoveToNextSmallIsland();
    Task<> BeginInItMainLineHardVicotory(int stageId);
    Routine PlayAnimNodeId(Ref<Slot_Islands> widget, std::shared_ptr<IStageData> low);
    Routine PlayAnimIslands(Ref<Slot_Islands> widget, std::shared_ptr<IStageData> low);
    Routine PlayAnimMaxStage(Ref<Slot_Islands> widget);
    Routine PlayAnimMainLineHardVictory(Ref<Animator> flag);
    Routine Walk(Ref<UIRect> point, float seconds);
    Routine LeaveIsland(Ref<Slot_Islands> widget);
    Routine ArriveOnIsland();
    Routine RaiseFlag(Ref<Animator> flag);
    static Routine PlayDrama();
    void EndMove(bool checkGuide);
    void KeepPlace() const;
    void WarnOfMissingStage() const;

    Vec2 _offset;  // of the clouds, in each frame
    Ref<UIRawImage> _rawImagePattern;
    Ref<UIImage> _imageHead, _imageIslandsId, _imageMonsterIcon, _imageButtonMesk;
    Ref<Animator> _animatorBattle;  // the marker
    Ref<UIButton> _buttonLeft, _buttonRight, _buttonStartBattle, _buttonHellStartBattle, _buttonSend;
    Ref<ZVToggle> _toggleHell;
    Ref<UIText> _textStartBattle, _textHellStartBattle, _textSend, _textHell, _textLock;
    Ref<UIRect> _rectTransformIslands;
    Ref<SceneObject> _imageSendLock;

    Gate _semaphore;
    PageType _pageType = PageType::General;
    std::shared_ptr<IStageData> _stageInfo;  // the player's
    Ref<UIRect> _objIslands;
    int _nowIslandsId = 0;
    std::vector<int> _leftIslandsId, _rightIslandsId;
    bool _closesToHome = false;  // by loading its scene
    bool _animPlay = false;      // the marker walks
};
