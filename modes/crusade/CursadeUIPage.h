// The crusade: the giants that the player can fight alone, and those that take friends.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "framework/ui/AudioControls.h"
#include "modes/crusade/CursadeSystem.h"
#include "story/help/HelperAsset.h"

// One of the giants.
class ScrollCell_Cursade : public ScrollCellBase {
    PANEL(ScrollCell_Cursade, ScrollCellBase, field(_Head_Frame_Img), field(_Cursade_Over_Stamp_Img),
          field(StartBtn), field(wholeSizeMaskObject), field(RewardGroup), field(DoubleIcon),
          field(FriendCost), action(StartCursade), action(ShowReward))

public:
    // bNoCanUse closes the stage for reasons of the page, no uses left or stale lists; a cleared
    // stage is closed whatever it says.
    void SetContent(const CursadeMenuDeta& stage, bool bNoCanUse);

private:
    void StartCursade();
    void ShowReward();

    Ref<UIImage> _Head_Frame_Img;
    Ref<UIButton> StartBtn;
    std::vector<Ref<Slot_Item>> RewardGroup;
    Ref<SceneObject> _Cursade_Over_Stamp_Img, wholeSizeMaskObject, DoubleIcon, FriendCost;
    // What the two actions work on; the default until SetContent has run.
    CursadeMenuDeta CursadeDeta;
};

// Keeps no stages of its own: they stay in CursadeSystem, the counters in User(), and the page
// holds only the chosen tab.
class CursadeUIPage : public UIPageBase {
    PANEL(CursadeUIPage, UIPageBase, field(ThisHelperPage), field(_toggle_Single), field(_toggle_Friend),
          field(Cursade_Time_Text), field(Refresh_Button), field(Refresh_Text), field(Refresh_Button_IMG),
          field(Cell), action(RefreshCursade), action(OpenCursadeDoubleTimePage), action(LinkHelper),
          action(DailyReset), action(ClosePage))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnEnable() override;

private:
    struct Uses {
        int used, most, refreshes;  // this half-day
        // Never negative: 4 used of 3 gives 0, which the page compares with directly.
        int Left() const { return std::max(0, most - used); }
    };
    Uses UsesNow() const;
    Task<> Load();
    void UpdatePage();
    // Runs without end, started by each OnEnable.
    Routine WatchDoubleTime();
    void RefreshCursade();
    Task<> Refresh();
    void OpenCursadeDoubleTimePage();
    void LinkHelper();
    void DailyReset();
    void ClosePage();

    std::shared_ptr<HelperAsset> ThisHelperPage;
    Ref<ZVToggle> _toggle_Single, _toggle_Friend;
    Ref<UIText> Cursade_Time_Text, Refresh_Text;
    Ref<UIButton> Refresh_Button;
    Ref<UIImage> Refresh_Button_IMG;
    // A fixed set of cells: the spare ones are hidden, and stages beyond them aren't shown.
    std::vector<Ref<ScrollCell_Cursade>> Cell;
    // Only a starting value; OnEnable replaces it with the type last fought or refreshed.
    Enum_CursadeType PageStatus = Enum_CursadeType::Friend;
};
