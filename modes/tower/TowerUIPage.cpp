/*
 * Fills the tower page and answers its buttons. The "General" message loads the season's floors
 * and then the scroll list, whose cells take their floor by index from _towerReward and its
 * monsters from TowerSystem. Gaining the focus checks the passes and asks the server about the
 * rewards for reaching a floor, until it has once refused. ShowTowerReach draws those boxes from
 * what TowerSystem holds; it has to run again after a claim or a purchase, because the click
 * handlers keep the state they were drawn with.
 */
#include "modes/tower/TowerUIPage.h"

#include "economy/ItemSystem.h"
#include "economy/items/ItemPops.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/shop/CommodityDetailPop.h"
#include "economy/shop/PremiumAccountInfoPop.h"
#include "framework/ui/UIManager.h"
#include "modes/tower/TowerSystem.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "story/help/HelperPops.h"

static Ref<ItemSystem> Items() { return System<ItemSystem>(); }
static Ref<TowerSystem> Tower() { return System<TowerSystem>(); }

// ---------------------------------------------------------------- a floor

void ScrollCell_Tower::SetScrollCell(const TowerRewardDataModel& towerReward,
                                     const std::vector<SimpleMonsterData>& towerMonster) {
    constexpr int kFloor = 420;
    // The player's own floor gets neither sign: with LayerId 12, floor 11 is stamped, 12 is plain
    // and 13 is locked.
    _groupLock->SetActive(User().LayerId < towerReward.LayerId);
    _stemp->SetActive(towerReward.LayerId < User().LayerId);
    _textIndex->SetText(Format(Text(kFloor), towerReward.LayerId));
    _rewards = towerReward.GetItemDataEnumerable();
    // Empty reward columns go first, so the slots fill without gaps and ShowReward later lists the
    // same items.
    std::erase_if(_rewards, [](const RewardItem& item) { return item.ItemId <= 0; });
    // Slots are switched off as well as on, because a cell can be set again for a floor with fewer
    // rewards.
    for (size_t i = 0; i < _slotItem.size(); ++i) {
        _slotItem[i]->SetActive(i < _rewards.size());
        if (i < _rewards.size()) _slotItem[i]->SetItem(_rewards[i].ItemId, _rewards[i].ItemQuantity);
    }
    for (size_t i = 0; i < _scrollcellSimpleMonster.size(); ++i) {
        _scrollcellSimpleMonster[i]->SetActive(i < towerMonster.size());
        if (i < towerMonster.size()) _scrollcellSimpleMonster[i]->SetMonsterData(towerMonster[i]);
    }
}

void ScrollCell_Tower::ShowReward() {
    ItemBackpackUIPop::Open(ColumnOf(_rewards, &RewardItem::ItemId),
                            ColumnOf(_rewards, &RewardItem::ItemQuantity));
}

// ---------------------------------------------------------------- a box

void Slot_TowerProgressReward::SetSlot(bool openState, int winCount, int userLayer) {
    _image_Box->SetSprite(openState ? _image_Open : _image_Close);
    _text_ReachCount->SetText(std::to_string(winCount));
    // Reaching the floor exactly is enough: a box for 50 shines at 50, unless it has been opened.
    SetEffect(!openState && userLayer >= winCount);
}

void Slot_TowerProgressReward::SetReceiveButton(bool interactable, Action0 onClicked) {
    _button_GetReward->SetInteractable(interactable);
    onReceiveButtonClicked = std::move(onClicked);
}

// ---------------------------------------------------------------- the page

void TowerUIPage::Initialize() {
    _scrollcellTowerStage->DataSetEvent.Add([this](ScrollCellBase& cell, const DataSetEventArgs& e) {
        const TowerRewardDataModel& floor = _towerReward.at(size_t(e.index));
        // Both lookups throw on a miss. SetTowerData has already removed the floors without
        // monsters, so a floor from the list is found in TowerStages.
        dynamic_cast<ScrollCell_Tower&>(cell).SetScrollCell(floor, Tower()->TowerStages().at(floor.LayerId));
    });
}

void TowerUIPage::ReceiveMessage(const ValueList& parameters) {
    auto* command = parameters.at(0).Try<std::string>();
    if (!command || *command != "General") return;
    // The data must come first, as the scroll list takes its length from _towerReward.
    SetTowerData();
    InitializeRecycleScroll();
}

void TowerUIPage::OnUIFocus(bool isFocus) {
    constexpr int kFestivalTokens = 710;
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar({{kFestivalTokens, false}, {kDiamondBalls, true}});
    CheckTicket();
    if (!_refused) checkTowerReach();
}

// A floor that nobody guards, or that gives nothing, is not part of the tower.
void TowerUIPage::SetTowerData() {
    constexpr int kSeason = 422;
    auto seasons = SelectTowerSchedule(GameSetting::CurrentTime());
    // Of several seasons running at once the first row counts; with none, the floor list stays
    // empty and the start button off.
    _towerSchedule = seasons.empty() ? nullptr : std::make_shared<TowerScheduleDataModel>(seasons.front());
    _towerReward =
        _towerSchedule ? SelectTowerReward(_towerSchedule->RewardId) : RowsOf<TowerRewardDataModel>();
    std::erase_if(_towerReward,
                  [](const auto& floor) { return !Tower()->TowerStages().contains(floor.LayerId); });
    // Highest floor first, so front() below is the top of the tower. If that is 200, a player at
    // LayerId 201 has nothing left to start.
    std::sort(_towerReward.begin(), _towerReward.end(),
              [](const auto& a, const auto& b) { return a.LayerId > b.LayerId; });
    _buttonStartFight->SetInteractable(!_towerReward.empty() &&
                                       User().LayerId <= _towerReward.front().LayerId);
    // Of a season that lasts for years, days without a year would tell an end that isn't one.
    bool ends =
        _towerSchedule && _towerSchedule->EndTime - _towerSchedule->StartTime < TimeSpan::FromDays(366);
    // The function holds the season itself and not the page, so the text can be made again later
    // whatever the page has loaded since.
    _textTime->StartAutoUpdate([season = ends ? _towerSchedule : nullptr] {
        return season ? Format("{0}{1}~{2}", Text(kSeason), season->StartTime.ToString("MM/dd"),
                               season->EndTime.ToString("MM/dd"))
                      : std::string();
    });
}

// The player's floor is the lowest that is seen at first.
void TowerUIPage::InitializeRecycleScroll() {
    _scrollcellTowerStage->totalCount = int(_towerReward.size());
    // The list runs from the top floor down, so with floors numbered from 1 without gaps, floor 12
    // has 11 rows beneath it.
    _scrollcellTowerStage->RefillCells(User().LayerId - 1, true);
}

void TowerUIPage::CheckTicket() {
    constexpr int kAutomatic = 984, kBuy = 983;
    bool valid = PremiumAccountInfoPop::HasPremiumAccountAvailabled().has_value();
    _imageSkipTicket->SetActive(valid);
    _textAutoPass->SetText(valid ? Text(kAutomatic) : "");
    _buttonSkipTicket->SetActive(!valid);
    _textTicket->SetText(valid ? "" : Text(kBuy));
}

void TowerUIPage::OnStartBattle() {
    // _towerSchedule is null between seasons. The button is enabled only when there are floors,
    // and those are loaded only with a season.
    GameApplication::Instance()->StartMagicTowerBattle(User().LayerId, _towerSchedule->TowerId,
                                                       _towerSchedule->RewardId);
}

// ---------------------------------------------------------------- rewards for reaching a floor

// The pass for them, which lasts for a time.
static constexpr int kReachPass = 9003;
static bool HasReachPass() {
    return Items()->RemoveTime({kReachPass}, GameSetting::CurrentTime()).has_value();
}

Task<> TowerUIPage::checkTowerReach() {
    // Draws at once what is already known, and once more when the answers are in.
    ShowTowerReach();
    // The second request goes out only if the first succeeded, and a failure of either counts as
    // refused.
    _refused =
        !(co_await Tower()->GetTowerReachRewardHistoryAsync() && co_await Tower()->GetTowerMaxLayerAsync());
    if (Alive()) ShowTowerReach();
}

void TowerUIPage::ShowTowerReach() {
    constexpr int kHighest = 986;
    auto tower = Tower();
    bool pass = HasReachPass();
    int highest = tower->MaxLayer();
    auto rows = SelectTowerReachRewardAll();
    std::sort(rows.begin(), rows.end(), [](const auto& a, const auto& b) { return a.LayerId < b.LayerId; });
    // The fill is a share of the highest rewarded floor: 50 of 200 gives 0.25. Ascending order
    // puts that floor last, and the check for no rows keeps back() from being called on an empty
    // list.
    SetProgressBarImageFill(rows.empty() ? 0 : float(highest) / float(rows.back().LayerId));
    _buttonTowerReachBuy->SetActive(!pass);
    _lockImage->SetActive(!pass);
    _imageFrame->SetActive(pass);
    _textTowerMax->SetText(Text(kHighest));
    _textTowerMaxLayer->SetText(std::to_string(highest));
    for (size_t i = 0; i < _buttonTowerReach.size(); ++i) {
        Slot_TowerProgressReward& box = *_buttonTowerReach[i];
        // Boxes beyond the rows are hidden; rows beyond the boxes are not shown.
        box.SetActive(i < rows.size());
        if (i >= rows.size()) continue;
        const auto& row = rows[i];
        bool claimed = tower->AlreadyGetLayer().contains(row.LayerId), reached = highest >= row.LayerId;
        box.SetSlot(claimed, row.LayerId, highest);
        box.SetMask(!reached);
        // Has to follow SetSlot, which switches the shine by floor and claim alone and knows
        // nothing of the pass.
        if (!pass) box.SetEffect(false);
        // Copies the row, the pass and the reached state, since the click comes long after this
        // loop has ended. A claimed box can't be clicked; without the pass a click leads to the
        // purchase, and a floor not yet reached only shows its contents.
        box.SetReceiveButton(!claimed, [=, this] {
            if (!pass)
                OpenBuyTowerReachItem();
            else if (reached)
                OnReceiveButtonClicked(row);
            else
                OnCheckRewardButtonClicked(row);
        });
    }
}

static std::vector<ZVItemList> ItemsIn(const TowerReachRewardDataModel& row) {
    std::vector<ZVItemList> items;
    for (const auto& [id, quantity] : row.GetItemDataEnumerable())
        if (quantity > 0) items.push_back({id, quantity});
    return items;
}

void TowerUIPage::OnCheckRewardButtonClicked(const TowerReachRewardDataModel& row) {
    constexpr int kReward = 987, kFor = 988;
    auto items = ItemsIn(row);
    if (!items.empty()) ShowReceived(items, Format(Text(kFor), row.LayerId), kReward);
}

// The box holds what its row says, also monsters and equipment.
Task<> TowerUIPage::OnReceiveButtonClicked(TowerReachRewardDataModel row) {
    constexpr int kReward = 2608, kHere = 2609;
    auto items = ItemsIn(row);
    // Room is checked before the request, so nothing is claimed that the player has no place for.
    if (!Items()->HasRoomFor(items)) co_return;
    if (!co_await Tower()->TowerReachRewardPacket(row.LayerId, {})) co_return;
    // The page may have been closed during the wait. The claim has been noted in TowerSystem by
    // now, so this draws the box as opened.
    if (Alive()) ShowTowerReach();
    co_await ShowReceived(items, Text(kHere), kReward);
}

void TowerUIPage::OpenBuyTowerReachItem() {
    constexpr int kCommodityId = 15313;
    auto pass = System<ShopSystem>()->GetCommodity(EnumCurrencyType::TWD, kCommodityId);
    // The pop can outlast the page, so the reference is tested before the page is used.
    CommodityDetailPop::Open(pass, [self = Ref<TowerUIPage>(this)] {
        if (self) self->AfterPurchase();
    });
}

// The list of what runs out tells that the pass is there.
Task<> TowerUIPage::AfterPurchase() {
    // HasReachPass reads the local item list, so without loading it first the boxes would still be
    // drawn as locked after the purchase.
    co_await Items()->SendGetCycleItemListPacket({}, true);
    if (Alive()) ShowTowerReach();
}

// ---------------------------------------------------------------- ways

void TowerUIPage::OpenPremiumAccountInfo() { UIManager::Instance()->OpenPopAsync<PremiumAccountInfoPop>(); }
void TowerUIPage::LinkHelper() { HelperPop::Open(_helperAsset); }

void TowerUIPage::CloseTowerRelatedUI() {
    constexpr int kNewDay = 262, kNewDayText = 261;
    if (!IsActive()) return Close();  // left by the menu
    // The page stays until the player has answered the notice, and may be gone by then for another
    // reason.
    ShowNotice(kNewDay, kNewDayText, [self = Ref<TowerUIPage>(this)] {
        if (self) self->Close();
    });
}

void TowerUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(ScrollCell_Tower, Slot_TowerProgressReward, TowerUIPage)
