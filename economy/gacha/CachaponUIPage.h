// The page where monsters are recruited: the pools in a strip, the best that the selected one has to offer,
// and what a draw costs.
#pragma once

#include "economy/gacha/CachaponSystem.h"
#include "economy/gacha/LevelScroll.h"
#include "economy/gacha/Slot_Banner.h"
#include "framework/ui/AudioControls.h"
#include "monsters/detail/MonsterStage.h"

class CachaponUIPage : public UIPageBase {
    PANEL(CachaponUIPage, UIPageBase, field(m_lvScroll), field(BannerPrefab), field(BannerLastBlank),
          field(DotPrefab), field(btnBannerLeft), field(btnBannerRight), field(freeLeft), field(freeRight),
          field(showcase), field(NoPools), field(monsterStage), field(Image_career), field(Image_rank),
          field(RewardName), field(Crown), field(PickUpGroup), field(PickUpTime), field(NextGroup),
          field(NextWeekUR), field(EthnicityIconList), field(GroupBtns), field(oneCostvalue),
          field(btnMultiStr), field(multiCostvalue), field(Image_oneCost), field(Image_multiCost),
          field(multiRemainTime), field(btnSingle), field(Text_Free), field(remainTime),
          action(OneTimeCachapon), action(MultiCachapon), action(RightSwitchMonster),
          action(LeftSwitchMonster), action(RightSwitchPool), action(LeftSwitchPool),
          action(ShowCurMonsterInfo), action(OpenCachaponInfoPop), action(ForwardStore),
          action(CloseCachaponPageUI), action(AfterAdsEvent), action(CrossDayUpdate))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;

private:
    // ---- pools
    void UpdateCachaponPage();
    Task<> RenewRates();
    void ShowBanners();
    void Translate();
    void SwitchDot();
    void SwitchPoolEvent();
    void RightSwitchPool();
    void LeftSwitchPool();
    void OpenCachaponInfoPop();

    // ---- who is to be had
    void SwitchMonsterShow(int index);
    void RightSwitchMonster() { SwitchMonsterShow(MonsterSelectIndex + 1); }
    void LeftSwitchMonster() { SwitchMonsterShow(MonsterSelectIndex - 1); }
    void ShowCurMonsterInfo();
    void UpdatePickUpCountDown();

    // ---- drawing
    void SetCachaponButton();
    void SetFreeButton();
    void FollowFreeDraws();  // they come back while the page is open
    void SetCosts(const CachaponDataModel& pool);
    void SetFeatured(const CachaponDataModel& pool);
    void OneTimeCachapon();
    void MultiCachapon();
    bool CanDraw(int quantity);
    void Ask(int question, int quantity);
    void Draw(int quantity);
    void ShowShort(int itemId);
    // Draws from the selected pool without asking; what it costs is taken all the same.
    void AfterAdsEvent() { Draw(1); }
    void ForwardStore();
    int Cost(int quantity) const { return quantity * _cachapon->Pool(curPool).ItemQuantity; }

    void CrossDayUpdate() {
        UpdateCachaponPage();
        RenewRates();
    }
    void CloseCachaponPageUI();

    Ref<CachaponSystem> _cachapon;
    std::vector<int> cardPools;           // in the order of the banners
    int curPool = 0;                      // one of them; 0: there is none
    bool _ratesRefused = false;           // reading why gives the focus back, which must not ask again
    std::pair<DateTime, int> _freeDraws;  // as they are shown: when the next come, and how many are used
    std::vector<cachaponMonsterData> MainMonsters;
    int MonsterSelectIndex = 0;

    Ref<LevelScroll> m_lvScroll;
    Ref<Slot_Banner> BannerPrefab;
    Ref<SceneObject> BannerLastBlank;  // lets the last banner stand in the middle
    Ref<UIImage> DotPrefab;
    std::vector<Ref<Slot_Banner>> BannerList;
    std::vector<Ref<UIImage>> DotList;
    Ref<SceneObject> btnBannerLeft, btnBannerRight;
    Ref<SceneObject> freeLeft, freeRight;  // on these, while a free draw waits that way

    Ref<SceneObject> showcase, NoPools, Crown, PickUpGroup, NextGroup;
    Ref<MonsterStage> monsterStage;
    Ref<UIImage> Image_career, Image_rank;
    Ref<UIText> RewardName, PickUpTime, NextWeekUR;
    std::vector<Ref<UIImage>> EthnicityIconList;

    Ref<SceneObject> GroupBtns;  // for one and for ten draws
    Ref<UIText> oneCostvalue, btnMultiStr, multiCostvalue, multiRemainTime;
    Ref<UIImage> Image_oneCost, Image_multiCost;
    Ref<UIButton> btnSingle;  // of the free pool
    Ref<UIText> Text_Free, remainTime;
};
