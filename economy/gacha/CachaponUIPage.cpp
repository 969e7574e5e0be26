/*
 * Shows the offered pools as a strip of banners, the best monsters of the selected pool and the
 * price of a draw, and starts the draws. The index of the scroll leads: UpdateCachaponPage sets
 * it, SwitchDot marks banners and arrows by it, SwitchPoolEvent takes curPool from it, and
 * SetCachaponButton then fits the buttons to that pool. cardPools, BannerList and DotList share
 * their indices, though the last two may be longer. A draw passes CanDraw, then a question where
 * one is due, then Draw, which opens the play page or, after an error, refreshes this one.
 */
#include "economy/gacha/CachaponUIPage.h"

#include "data/MonsterKeys.h"
#include "data/tables/Recruitment.h"
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponPlayUIPage.h"
#include "economy/items/ItemWidgets.h"
#include "economy/shop/ShopUIPage.h"
#include "engine/ui/Texts.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"

static constexpr int kTen = 10;
static constexpr const char* kDetails = "Pop_MonsterInfo";

// The tables keep these ids as strings, in which both "" and "0" stand for none.
static bool IsSet(const std::string& id) { return !id.empty() && id != "0"; }
// std::stoi throws on an empty string, so IsSet has to come first.
static std::string InterfaceText(const std::string& id) { return IsSet(id) ? Text(std::stoi(id)) : ""; }
static Ref<ItemSystem> Items() { return System<ItemSystem>(); }

// ---------------------------------------------------------------- a banner

void Slot_Banner::SetBanner(const CachaponDataModel& pool,
                            const std::optional<cachaponMonsterData>& featured) {
    // A picture is asked for only if the image ended up active, so an unset key hides the image
    // and never gets as far as ShowPicture.
    auto show = [](Ref<UIImage> image, const std::string& key, bool shown) {
        image->SetActive(shown && IsSet(key));
        if (image->IsActive()) ShowPicture(image, key);
    };
    // The pool's own picture goes before the icon of the featured monster; with neither, the key
    // is empty and the image is hidden.
    std::string monster = IsSet(pool.MonsterImageId) ? pool.MonsterImageId
                          : featured                 ? featured->IconKey()
                                                     : "";
    // A dated pool shows its monster with the currency beside it. In the others the currency
    // picture takes the place of the monster, and CoinImage is hidden.
    bool dated = CachaponSystem::IsDated(pool.CachaponId);
    show(BannerBG, pool.SlotBGImageId, true);
    show(RoleImage, dated ? monster : pool.MonsterCurrencyImageId, true);
    show(CoinImage, pool.MonsterCurrencyImageId, dated);
    BannerText->SetText(InterfaceText(pool.MainTitleTextId));
    BannerSubText->SetText(Format(InterfaceText(pool.MinorTitleTextId),
                                  featured ? DataText("MONSTER_NAME_", featured->MonsterID) : ""));
}

// ---------------------------------------------------------------- pools

void CachaponUIPage::Initialize() {
    _cachapon = System<CachaponSystem>();
    m_lvScroll->ScrollEvent.Add(this, &CachaponUIPage::SwitchDot);
    Texts::LanguageChanged().Add(this, &CachaponUIPage::Translate);
    // The prefabs themselves serve as the first banner and dot; ShowBanners appends clones of
    // them.
    BannerList = {BannerPrefab};
    DotList = {DotPrefab};
    // Checks once a second whether the free draws have changed.
    Repeat(this, &CachaponUIPage::FollowFreeDraws, 1, 1);
}

void CachaponUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar(
        {{303, false}, {302, false}, {301, false}, {306, false}, {kDiamondBalls, true}});
    Items()->bAddCachaponPacket = false;
    // The page is built from the rates at hand first, so there is something to see while
    // RenewRates, which isn't awaited, may still be asking.
    UpdateCachaponPage();
    RenewRates();
}

Task<> CachaponUIPage::RenewRates() {
    // Once a request has failed, later calls end here, those from CrossDayUpdate included.
    if (_ratesRefused || !_cachapon->RatesAreOld()) co_return;
    bool came = co_await _cachapon->GetAllPoolRateList(true);
    // The page may have been closed during the request, so this has to come before anything of it
    // is written.
    if (!Alive()) co_return;
    _ratesRefused = !came;
    if (!came) co_return;
    // Emptied so that SwitchPoolEvent doesn't take the pool for already shown: the new rates may
    // bring other monsters, and the first is put on stage again.
    MainMonsters.clear();
    UpdateCachaponPage();
}

// The player stays with a pool as long as it is offered, then beside it: the first ones cost diamonds.
void CachaponUIPage::UpdateCachaponPage() {
    cardPools = _cachapon->GetCurPools();
    ShowBanners();
    // curPool still names the pool from before the refresh; it changes only at the end, by way of
    // SwitchDot.
    auto kept = std::ranges::find(cardPools, curPool);
    // Used when that pool is gone. With the index at 2 and two pools left it gives 1; with none
    // left it gives 0, as the inner max keeps the upper bound from falling below the lower.
    int beside = std::clamp(m_lvScroll->index, 0, std::max(int(cardPools.size()) - 1, 0));
    m_lvScroll->GeneratePageArray(int(cardPools.size()));
    UILayout::ForceRebuild(m_lvScroll->Holder());
    m_lvScroll->ForwardSelectIndex(kept == cardPools.end() ? beside : int(kept - cardPools.begin()));
    SwitchDot();
}

void CachaponUIPage::Translate() {
    // SwitchPoolEvent doesn't redraw the monster of an unchanged pool, so its texts are renewed
    // here, with the selection kept. The list mustn't be empty, since SwitchMonsterShow divides by
    // its size.
    if (!MainMonsters.empty()) SwitchMonsterShow(MonsterSelectIndex);
    UpdateCachaponPage();
}

void CachaponUIPage::ShowBanners() {
    // Both lists only grow, always together. Banners that aren't needed are hidden below and used
    // again later.
    while (BannerList.size() < cardPools.size()) {
        BannerList.emplace_back(&SceneObject::Clone(BannerPrefab, BannerPrefab->Holder().Parent()));
        DotList.emplace_back(&SceneObject::Clone(DotPrefab, DotPrefab->Holder().Parent()));
    }
    for (size_t i = 0; i < BannerList.size(); ++i) {
        bool shown = i < cardPools.size();
        BannerList[i]->SetActive(shown);
        // A single pool needs no dot.
        DotList[i]->SetActive(shown && cardPools.size() > 1);
        if (shown) BannerList[i]->SetBanner(_cachapon->Pool(cardPools[i]), _cachapon->Featured(cardPools[i]));
    }
    // Clones may have been put behind the blank, so it is moved to the end again.
    BannerLastBlank->SetSiblingIndex(BannerLastBlank->Parent()->ChildCount() - 1);
}

void CachaponUIPage::SwitchDot() {
    int selected = m_lvScroll->index;
    for (int i = 0; i < int(cardPools.size()); ++i) {
        DotList[size_t(i)]->CrossFadeAlpha(i == selected ? 1 : 0.35f, 0, true);
        BannerList[size_t(i)]->SetAlpha(i == selected);
    }
    btnBannerLeft->SetActive(selected > 0);
    btnBannerRight->SetActive(selected + 1 < int(cardPools.size()));
    // With no free draw left, draw equals selected and neither arrow gets its mark. With the free
    // pool at 0 and the third banner selected, 0 < 2 marks the left one.
    auto free = std::ranges::find(cardPools, 0, [this](int pool) { return _cachapon->Pool(pool).ItemId; });
    int draw = _cachapon->HasFreeDraw() ? int(free - cardPools.begin()) : selected;
    freeLeft->SetActive(draw < selected);
    freeRight->SetActive(draw > selected);
    SwitchPoolEvent();
}

void CachaponUIPage::RightSwitchPool() {
    m_lvScroll->RightMoveEvent();
    SwitchDot();
}
void CachaponUIPage::LeftSwitchPool() {
    m_lvScroll->LeftMoveEvent();
    SwitchDot();
}

void CachaponUIPage::SwitchPoolEvent() {
    // The exchange hands back the pool shown until now. Both it and the old MainMonsters are
    // needed for isShown, so that must be settled before the list is replaced. A mere refresh then
    // leaves the player at the monster being looked at.
    int before = std::exchange(curPool, cardPools.empty() ? 0 : cardPools.at(size_t(m_lvScroll->index)));
    bool isShown = curPool == before && !MainMonsters.empty();
    MainMonsters = _cachapon->GetMainMonsterList(curPool);
    showcase->SetActive(!MainMonsters.empty());
    NoPools->SetActive(cardPools.empty());
    if (MainMonsters.empty() && curPool)
        ZVDebugMsg::CustomLogError(Format("{0} 此卡池無UR角 請確認資料", curPool));
    else if (!isShown && !MainMonsters.empty())
        SwitchMonsterShow(0);
    SetCachaponButton();
}

void CachaponUIPage::OpenCachaponInfoPop() {
    // Without rates the window would have nothing to list, so it isn't opened.
    if (_cachapon->GetCachaponRateList(curPool).empty())
        return ZVDebugMsg::CustomDebugLog("未成功同步卡池招募機率表", "red");
    // The number is copied, as another pool may be selected by the time the window has opened.
    UIManager::Instance()->OpenPanelAsync("Pop_CachaponInfo", [pool = curPool](UIBase& pop) {
        pop.ReceiveMessage({"poolID", pool});
    });
}

void CachaponUIPage::CloseCachaponPageUI() { UIManager::Instance()->CloseUI(*this, true); }

// ---------------------------------------------------------------- who is to be had

void CachaponUIPage::SwitchMonsterShow(int index) {
    int count = int(MainMonsters.size());
    // Goes round at both ends: of 5 monsters, index -1 gives 4 and index 5 gives 0. One step
    // beyond either end is what the arrows ask for; an empty list would divide by zero.
    MonsterSelectIndex = (index + count) % count;
    const cachaponMonsterData& monster = MainMonsters[size_t(MonsterSelectIndex)];
    monsterStage->Show(monster.ModelKey());
    ShowPicture(Image_career, OccupationIconKey(monster.ProfessionID));
    ShowPicture(Image_rank, RarityIconKey(int(monster.rarityType)));
    RewardName->SetText(Format("{0}·{1}", DataText("OCCUPATION_NAME_", monster.ProfessionID),
                               DataText("MONSTER_NAME_", monster.MonsterID)));
    bool featured = monster.ThisWeekChanceBouns == 1;
    // A CloseTime of 0, which means not limited, lies in the past as a date, so no countdown
    // appears.
    bool ends = featured && DateTime(monster.CloseTime) > GameSetting::CurrentTime();
    Crown->SetActive(featured);
    PickUpGroup->SetActive(featured);
    PickUpTime->SetActive(ends);
    // Stops the countdown of the monster shown before; otherwise each switch would add another, or
    // one would go on for somebody without an end.
    CancelRepeat(&CachaponUIPage::UpdatePickUpCountDown);
    constexpr float kMinute = 60;
    if (ends) Repeat(this, &CachaponUIPage::UpdatePickUpCountDown, 0, kMinute);
}

void CachaponUIPage::UpdatePickUpCountDown() {
    constexpr int kLeft = 870;
    DateTime end(MainMonsters[size_t(MonsterSelectIndex)].CloseTime);
    // Held at zero, so that an end that passes while the page is open doesn't show negative times.
    TimeSpan left = std::max(end - GameSetting::CurrentTime(), TimeSpan());
    PickUpTime->SetText(Format(Text(kLeft), left.Days(), left.Hours(), left.Minutes()));
}

void CachaponUIPage::ShowCurMonsterInfo() {
    const cachaponMonsterData& monster = MainMonsters.at(size_t(MonsterSelectIndex));
    // The lambda takes a copy: the window opens later, and MainMonsters may have been replaced by
    // then.
    UIManager::Instance()->OpenPanelAsync(kDetails, [monster](UIBase& pop) {
        pop.ReceiveMessage(
            {"MonsterDataByCachapon", monster.MonsterID, monster.ProfessionID, int(monster.rarityType)});
    });
}

// ---------------------------------------------------------------- what a draw costs

void CachaponUIPage::SetCachaponButton() {
    // Null when there is no pool; both groups of buttons are hidden then. curPool is 0 in that
    // case and so not dated, which keeps SetFeatured from being called without a pool.
    const CachaponDataModel* pool = _cachapon->CachaponDataList.Find(curPool);
    bool isFree = pool && pool->ItemId == 0;
    GroupBtns->SetActive(pool && !isFree);
    btnSingle->SetActive(isFree);
    bool dated = CachaponSystem::IsDated(curPool);
    NextGroup->SetActive(dated);
    // Hidden first for every pool; SetFeatured shows it again where somebody follows.
    NextWeekUR->SetActive(false);
    multiRemainTime->SetActive(dated);
    btnMultiStr->SetText(Text(CachaponSystem::TenDrawsText(curPool)));
    if (isFree) SetFreeButton();
    if (pool && !isFree) SetCosts(*pool);
    if (dated) SetFeatured(*pool);
}

void CachaponUIPage::SetFreeButton() {
    constexpr int kFree = 804, kLeft = 807, kComeBack[] = {866_text, 805_text, 865_text};
    int left = kFreeDraws - CachaponSystem::FreeDrawsUsed();
    btnSingle->SetInteractable(left > 0);
    remainTime->SetActive(left > 0);
    remainTime->SetText(Format(Text(kLeft), left));
    // With none left, the button names the local time at which the next free draws come. The parts
    // of the day count from 1, the texts from 0.
    Text_Free->SetText(left > 0
                           ? Text(kFree)
                           : Format(Text(kComeBack[CachaponSystem::GetFreeTimeZone() - 1]),
                                    NextFreeDraws(GameSetting::CurrentTime()).Local().ToString("HH:mm")));
    // The mark on the home page hangs on the same counter, so it is renewed along with the button,
    // if that page is there.
    if (auto home = UIManager::Instance()->GetSceneUI<MainMainPage>()) home->SetRecruitRedPoint();
}

void CachaponUIPage::FollowFreeDraws() {
    std::pair now(NextFreeDraws(GameSetting::CurrentTime()), CachaponSystem::FreeDrawsUsed());
    // Stores the new state and compares it with the old in one step. Either a new time or another
    // count leads to SwitchDot, which renews arrows and button alike.
    if (std::exchange(_freeDraws, now) != now) SwitchDot();
}

void CachaponUIPage::SetCosts(const CachaponDataModel& pool) {
    int owned = Items()->GetOwnItemCount(pool.ItemId);
    auto show = [&](UIText& text, const Ref<UIImage>& icon, int quantity) {
        // Tickets show the price beside what is owned, such as "10 / 3" for ten draws at one
        // ticket each; other pools show the price alone. The colour tells in both cases whether it
        // is enough.
        static const Color kShort = Color::Hex(0xFF8C78FF), kEnough;
        text.SetText(PoolTakesTickets(pool) ? Format("{0} / {1}", Cost(quantity), owned)
                                            : std::to_string(Cost(quantity)));
        text.SetColor(owned < Cost(quantity) ? kShort : kEnough);
        ShowItemIcon(icon, pool.ItemId);
    };
    show(*oneCostvalue, Image_oneCost, 1);
    show(*multiCostvalue, Image_multiCost, kTen);
}

void CachaponUIPage::SetFeatured(const CachaponDataModel& pool) {
    constexpr int kTenDraws = 806;
    multiRemainTime->SetText(Text(kTenDraws) + std::to_string(CachaponSystem::TenDraws(curPool)));
    auto featured = _cachapon->Featured(curPool);
    // Needs a text to put the name in, somebody featured now, and a successor.
    bool followed = IsSet(pool.ExtraTitleTextId) && featured && featured->NextWeekID;
    NextWeekUR->SetActive(followed);
    if (followed)
        NextWeekUR->SetText(
            Format(InterfaceText(pool.ExtraTitleTextId), DataText("MONSTER_NAME_", featured->NextWeekID)));
    // The page has a fixed set of icons: those left over are hidden, and monsters beyond them get
    // none.
    for (size_t i = 0; i < EthnicityIconList.size(); ++i) {
        EthnicityIconList[i]->SetActive(i < MainMonsters.size());
        if (i < MainMonsters.size())
            ShowPicture(EthnicityIconList[i], Format("{0}_EthnicityIcon", MainMonsters[i].MonsterID));
    }
}

// ---------------------------------------------------------------- drawing

void CachaponUIPage::OneTimeCachapon() {
    constexpr int kForDiamonds = 864_text;
    if (!CanDraw(1)) return;
    // A single draw asks only where it costs diamonds; free draws and other items go ahead at
    // once. Ten always ask.
    if (_cachapon->Pool(curPool).ItemId == kDiamondBalls)
        Ask(kForDiamonds, 1);
    else
        Draw(1);
}

void CachaponUIPage::MultiCachapon() {
    constexpr int kForGold = 857_text, kForDiamonds = 856_text, kForTickets = 860_text;
    if (!CanDraw(kTen)) return;
    int item = _cachapon->Pool(curPool).ItemId;
    Ask(item == kSoulGold ? kForGold : item == kDiamondBalls ? kForDiamonds : kForTickets, kTen);
}

void CachaponUIPage::Ask(int question, int quantity) {
    constexpr int kTitle = 855, kNote = 862, kConfirm = 9903;
    // The answer may come after the page has closed, so the lambda tests its Ref before drawing.
    GameApplication::Instance()->OpenOKCancelPop(Format(Text(question), Cost(quantity)),
                                                 Text(quantity == 1 ? kTitle : kNote), Text(kConfirm),
                                                 [self = Ref<CachaponUIPage>(this), quantity] {
                                                     if (self) self->Draw(quantity);
                                                 });
}

// If not, the player is told why.
bool CachaponUIPage::CanDraw(int quantity) {
    auto leave = [self = Ref<CachaponUIPage>(this)] {
        if (self) self->CloseCachaponPageUI();
    };
    if (!_cachapon->MayDraw(curPool, quantity, leave)) return false;
    int item = _cachapon->Pool(curPool).ItemId;
    // The free pool has no price to compare. Elsewhere ten draws at an ItemQuantity of 30 need 300
    // owned; exactly that many will do.
    if (item == 0 || Items()->GetOwnItemCount(item) >= Cost(quantity)) return true;
    ShowShort(item);
    return false;
}

void CachaponUIPage::ShowShort(int itemId) {
    // Lacking diamonds leads to the store instead of a notice.
    if (itemId == kDiamondBalls) return void(UIManager::Instance()->OpenPanelAsync("Pop_TradeStore"));
    static const std::map<int, std::pair<int, int>> kNotices = {{kSoulGold, {851_text, 852_text}},
                                                                {301, {862_text, 858_text}},
                                                                {302, {862_text, 861_text}},
                                                                {303, {862_text, 859_text}}};
    constexpr std::pair kOthers{862_text, 1357_text};
    auto notice = kNotices.find(itemId);
    // Items without a notice of their own get the general one.
    auto [title, content] = notice == kNotices.end() ? kOthers : notice->second;
    ShowNotice(title, content);
}

// Whistles are sold there, too.
void CachaponUIPage::ForwardStore() {
    UIManager::Instance()->OpenPopAsync<ShopUIPop>(
        [](ShopUIPop& shop) { shop.ReceiveMessage({EnumStoreType::CashShop}); });
}

void CachaponUIPage::Draw(int quantity) {
    // The pool is noted with the request, since another may be selected before the answer comes.
    // The play page opens even if this one has closed; only the refresh needs it alive. That
    // refresh also shows a free counter that the system has just corrected.
    _cachapon->Draw(
        curPool, quantity, Cost(quantity),
        [self = Ref<CachaponUIPage>(this), pool = curPool](int errorCode, const DrawnMonsters& monsters) {
            if (errorCode == 0) CachaponPlayUIPage::Open(monsters, pool);
            if (errorCode != 0 && self) self->UpdateCachaponPage();
        });
}

COMPONENTS(CachaponUIPage)
