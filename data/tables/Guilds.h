// Guilds: their levels, donations and emblems, and the bosses that they fight.
#pragma once

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"

struct GuildUpgradeDataModel {
    int32_t Level = 0;
    int32_t UpgradeExp = 0;   // from this level to the next
    int32_t MemberCount = 0;  // at most
    // The key and the first name in column() are the table's; the second is the field here.
    // Renaming a field therefore changes column() but not the key.
    TABLE(GuildUpgradeDataModel, "guildupgrade", key(GuildLevel), column(GuildLevel, Level),
          column(GuildUpgradeExp, UpgradeExp), column(GuildMembers, MemberCount))
};
// Comes back empty for a level that has no row, such as one past the highest, so test it before
// use.
inline auto SelectGuildUpgrade(int32_t level) { return SelectRow<GuildUpgradeDataModel>({level}); }
inline auto SelectAllGuildUpgrade() { return SelectRows<GuildUpgradeDataModel>(); }

// What members can donate on a day of the week, 0 being Sunday.
struct GuildDailyExpItemDataModel {
    // One row holds the whole day: the four donations lie side by side, and columns with the same
    // final digit belong together.
    TABLE(GuildDailyExpItemDataModel, "guilddailyexpitem", key(Weekly),
          ints(Weekly, GuildDonateItem1, GuildDonateQuantity1, GetActiveValue1, GuildGetExp1,
               GuildDonateItem2, GuildDonateQuantity2, GetActiveValue2, GuildGetExp2, GuildDonateItem3,
               GuildDonateQuantity3, GetActiveValue3, GuildGetExp3, GuildDonateItem4, GuildDonateQuantity4,
               GetActiveValue4, GuildGetExp4))

    struct DonateItemSet {
        int32_t itemId, quantity;
        int32_t activeValue;  // for the member
        int32_t exp;          // for the guild
    };
    // Gives four sets whatever the row holds, so a slot that the data leaves at 0 is still among
    // them.
    std::array<DonateItemSet, 4> GetDonateItemSets() const;
    // This list and the three below are drawn from the same sets, so one index means one donation
    // in all of them: index 2 is GuildDonateItem3 with its quantity, active value and experience.
    std::vector<int32_t> GetDonateItemIds() const { return Donations(&DonateItemSet::itemId); }
    std::vector<int32_t> GetDonateQuantities() const { return Donations(&DonateItemSet::quantity); }
    std::vector<int32_t> GetActiveValues() const { return Donations(&DonateItemSet::activeValue); }
    std::vector<int32_t> GetDonateExps() const { return Donations(&DonateItemSet::exp); }

private:
    // The member pointer chooses which number is collected from the sets.
    std::vector<int32_t> Donations(int32_t DonateItemSet::*number) const {
        return ColumnOf(GetDonateItemSets(), number);
    }
};
// Takes 0 to 6 from Sunday. The daily challenge counts 1 to 7 from Monday, so the same day number
// can't serve both.
inline auto SelectGuildDailyExpItem(int32_t weekly) {
    return SelectRow<GuildDailyExpItemDataModel>({weekly});
}

// GuildHeadName is the picture's key.
struct GuildHeadDataModel {
    TABLE(GuildHeadDataModel, "guildhead", key(GuildHeadId), ints(GuildHeadId), texts(GuildHeadName))
};
inline auto SelectAllGuildHead() { return SelectRows<GuildHeadDataModel>(); }

// A boss and the battle against it. StageId is the guild stage's.
struct GuildStageDataModel : EquippedEnemy, IStageData {
    // The key is the stage alone, without SetPoint, so a guild stage has a single enemy. Names
    // under inherited() are fields of the two bases; SkillId and ActiveValue belong to this type.
    TABLE(GuildStageDataModel, "guildstage", key(GuildStageId), column(GuildStageId, StageId),
          inherited(SetPoint, MonsterId, RarityId, OccupationId, Level, Star, SizeScale, Strength,
                    StrengthCount),
          ints(SkillId),
          inherited(EquipId1, EquipIdFluxing1, EquipId2, EquipIdFluxing2, EquipId3, EquipIdFluxing3, EquipId4,
                    EquipIdFluxing4, EquipId5, EquipIdFluxing5, EquipId6, EquipIdFluxing6, StageObjectId,
                    TimeLimit, BattleMusic, AmbientMusic),
          ints(ActiveValue),  // for a member who fights it
          inherited(Life))
};
inline auto SelectGuildStage(int32_t stageId) { return SelectRow<GuildStageDataModel>({stageId}); }
inline auto SelectAllGuildStage() { return SelectRows<GuildStageDataModel>(); }

// Ties a period to a set of rewards: RewardId is what the reward queries below ask for.
struct GuildScheduleDataModel {
    TABLE(GuildScheduleDataModel, "guildschedule", key(GuildBattleId), ints(GuildBattleId, RewardId),
          times(StartTime, EndTime))
};
// The argument's type picks the overload: a time gives the list of battles running then, a number
// the one battle with that id.
RowsOf<GuildScheduleDataModel> SelectGuildSchedule(DateTime time);
inline auto SelectGuildSchedule(int32_t battleId) { return SelectRow<GuildScheduleDataModel>({battleId}); }

// The values count on from 1, so WeekRanking is 3. That number is compared with the SendType
// column, so a new entry in the middle would shift the later ones away from the data.
enum class GuildSendType { StageClear = 1, WeekCleared, WeekRanking, WeekActive };

// For the ranks from StartListId to EndListId.
struct GuildRewardDataModel {
    TABLE(GuildRewardDataModel, "guildsendreward", key(RewardId, SendType, SendOption, StartListId),
          ints(RewardId, SendType, SendOption, StartListId, EndListId, RewardItemId1, RewardItemId2,
               RewardItemId3, RewardItemId4, RewardItemId5, RewardQuantity1, RewardQuantity2, RewardQuantity3,
               RewardQuantity4, RewardQuantity5))
    RewardItems GetRewardItemSets() const { return REWARDS_5(RewardItemId, RewardQuantity); }
    // Built from the same sets as the quantities below, so both lists run in parallel.
    std::vector<int32_t> GetRewardItemIds() const {
        return ColumnOf(GetRewardItemSets(), &RewardItem::ItemId);
    }
    std::vector<int32_t> GetRewardQuantities() const {
        return ColumnOf(GetRewardItemSets(), &RewardItem::ItemQuantity);
    }
};
RowsOf<GuildRewardDataModel> SelectGuildSendRewardWeekly(int32_t rewardId, int32_t ranking);
// Brings the rows of every send type and band for that set; the caller picks by SendType and
// place.
inline auto SelectGuildSendReward(int32_t rewardId) {
    return SelectRows<GuildRewardDataModel>({"RewardId"}, {rewardId});
}
