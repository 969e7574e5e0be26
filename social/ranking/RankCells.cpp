/*
 * Fills list rows from records handed in: a player's row, and a goal's row with two progress bars
 * and a preview of its reward. The goal's row keeps its task, so that a later tap claims what the
 * row showed last. Claiming runs as a coroutine with its own handle on the task, so the row may be
 * given another goal while the answer is still awaited.
 */
#include "social/ranking/RankCells.h"

#include "data/tables/Items.h"
#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "modes/arena/ArenaCells.h"
#include "shell/StageOf.h"

void ScrollCell_Rank::SetScrollCell(const ZVDailyStageList& data) {
    constexpr int kStage = 653, kLastNumber = 100;
    // The player's own row takes name and picture from the user data, so it is right even when the
    // list holds older ones.
    bool own = data._UserId == User().Id;
    ShowPicture(HeadIcon, own ? User().HeadMarkId : data._HeadMarkId);
    ShowMedal(RankFrame, data._ListId);
    // Place 100 still reads "100"; 101 and all beyond read "100+".
    RankNum->SetText(data._ListId > kLastNumber ? Format("{0}+", kLastNumber) : std::to_string(data._ListId));
    Name->SetText(PlainText(own ? User().UserName : data._UserName));
    GameStageNum->SetText(Format(Text(kStage), StageOf(data._GameStage)));
    OwnFrame->SetActive(own);
}

// ---------------------------------------------------------------- the tea cup

static void ShowBar(UIImage& bar, UIText& number, int value, int goal) {
    // A goal of 0 or less counts as reached. The bar stops at full but the number doesn't: 120 of
    // 100 fills it and reads "120/100".
    bar.SetFillAmount(Clamp01(goal > 0 ? float(value) / float(goal) : 1));
    number.SetText(Format("{0}/{1}", value, goal));
}

void Slot_GrailRewards::SetSlot(const RewardItem& reward, bool canReceiveReward) {
    enum { Consumables = 1, Currency, Monsters, Equipments = 6 };
    auto item = SelectItem(reward.ItemId);
    // An id without an item counts as a consumable, which also keeps the monster branch below from
    // reading a null item.
    int type = item ? item->ItemType : Consumables;
    auto piece = type == Equipments ? SelectEquipMent(reward.ItemId, 0) : nullptr;
    _monsterSlot->SetActive(type == Monsters);
    _monsterSlotMaskImage->SetActive(type == Monsters && !canReceiveReward);
    _equipmentSlot->SetActive(bool(piece));
    // Equipment for which no piece is found falls back to the plain item slot, so that one slot is
    // shown in any case.
    _itemSlot->SetActive(type != Monsters && !piece);
    if (piece) {
        constexpr bool kInSuit = false, kShowsLevel = false;
        _equipmentSlot->SetSimpleEqData(piece.get(), !canReceiveReward, kInSuit, kShowsLevel,
                                        canReceiveReward);
    } else if (type == Monsters) {
        constexpr int kNoSteps = 0, kNobodys = 0;
        _monsterSlot->SetMonsterData({item->MonsterId, item->OccupationId, item->RarityId, item->RoleLevel,
                                      item->Star, kNoSteps, kNobodys, item->SizeScale});
        _monsterSlot->SwtichHighlight(canReceiveReward);
    } else {
        _itemSlot->SetSlot(reward, canReceiveReward);
    }
}

void ScrollCell_GrailCollection::SetScrollCell(GrailSystem::GrailTask task) {
    auto grails = System<GrailSystem>();
    ShowBar(*allPlayerBar, *allPlayerNumber, grails->ServerCount(), task->Condition.serverGoal);
    ShowBar(*personalBar, *personalNumber, grails->PersonalCount(), task->Condition.personalGoal);
    auto rewards = task->Rewards();
    rewardItemSlot->SetActive(!rewards.empty() && !task->Rewarded);
    // The slot previews the first reward; Claim lists them all.
    if (!rewards.empty()) rewardItemSlot->SetSlot(rewards.front(), task->CanReward);
    rewardButton->SetActive(!task->Rewarded);
    rewardButton->SetInteractable(task->CanReward);
    finishedImage->SetActive(task->Rewarded);
    // Moved last, because every line above still reads the task.
    grailTask = std::move(task);
}

static Task<> Claim(GrailSystem::GrailTask task) {
    constexpr int kYouGot = 2609, kTitle = 10009_text;
    std::vector<ZVItemList> rewards;
    for (const auto& [id, quantity] : task->Rewards()) rewards.push_back({id, quantity});
    if (co_await System<GrailSystem>()->SendGetGrailRewardAsync(task->RewardId))
        ShowReceived(rewards, Text(kYouGot), kTitle);
}

void ScrollCell_GrailCollection::OnReward() { Claim(grailTask); }

COMPONENTS(ScrollCell_Rank, Slot_GrailRewards, ScrollCell_GrailCollection)
