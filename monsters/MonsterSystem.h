// The player's monsters: loads them, takes in new ones and answers questions about them. Nobody else changes
// the roster.
//
//     if (!monsters->CheckMonsterBagEnough(10)) return ShowBagFull();
#pragma once

#include "data/tables/Growth.h"
#include "net/packets/IllustratedBookPacket.h"
#include "net/packets/MonsterPacket.h"
#include "net/records/Shop.h"
#include "shell/FeatureSystem.h"

enum class Enum_RedDotType;
struct SimpleMonsterData;

class MonsterSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    static constexpr int MaxMonsterStar = 5;

    // ---- loading. The roster comes first: teams, steps and worn equipment belong to the monsters that it
    // makes.
    Task<bool> SendGetMonsterListPacket(Done callback, bool isLoading);
    Task<bool> SendGetStrengthenList(Done callback, bool isLoading);

    // ---- new monsters; one with a number that is taken replaces the other, with all it had
    void ReplaceMonsters(const std::vector<ZVSequenceList>& monsters);
    void AddMonsterInPacket(const ZVCachaponRewardList& drawn);

    // ---- growth. Callbacks get the monster as it is now, or none; the events follow when all went well.
    using Monster = std::shared_ptr<UserMonsterDataModel>;
    using MonsterDone = std::function<void(int errorCode, const Monster& monster)>;
    // The amounts of soul gold and monster experience that are left when the levels are paid.
    Task<bool> SendMonsterLevelUpPacket(int sequenceId, int targetLevel, int soulGold, int experience,
                                        MonsterDone callback);
    Task<bool> SendMonsterStrengthenPacket(int sequenceId, int strengthenId, int lessItemId, int lessQuantity,
                                           MonsterDone callback);
    // Uses up the monsters of both lists.
    Task<bool> SendMonsterUpStar(int sequenceId, std::vector<int> idsA, std::vector<int> idsB,
                                 PacketCallback<ZVRR_MonsterStarUpgrade> callback);
    // Without an occupation the server chooses one.
    Task<bool> SendMonsterTransferPacket(int sequenceId, int occupationId,
                                         PacketCallback<ZVRR_MonsterTransfer> callback);
    Task<bool> SendMonsterActiveSkillSetPacket(int sequenceId, int vocationSkillId, Done callback);
    // 1 locks the monster, 0 unlocks it; its record is the caller's to change.
    Task<bool> SendMonsterMyFavouritePacket(int sequenceId, int favouriteType, Done callback);
    // A monster that begins anew counts as levelled up too.
    Event<Monster> MonsterLeveledUp, MonsterStrengthened, MonsterEvolved, AfterSkillChangeResult;

    // ---- care. What is paid and what comes back is the player's when the callback runs, except for treats,
    // which the screen takes away.
    enum Enum_ConvertPayType { Free = 0, DiamondBall = 2, Restitute = 3 };
    // They leave for good, with what their farewell says.
    Task<bool> SendMonsterSalePacket(std::vector<int> sequenceIds, const Farewell& farewell,
                                     Enum_ConvertPayType saleType,
                                     PacketCallback<ZVRR_MonsterSaleReward> callback);
    // Back to level 1 without steps. It costs what the row says, once the player has come far enough.
    static constexpr int kRestitutionCosts = 151;  // from that stage on
    Task<bool> SendMonsterRestitutePacket(std::vector<int> sequenceIds,
                                          const MonsterDecomposeLDataModel& price,
                                          PacketCallback<ZVRR_MonsterSaleReward> callback);
    static constexpr int kRoomStep = 5;
    Task<bool> SendMonsterBagAdd(int itemType, Done callback);  // 1: for gold, 2: for diamonds
    // In every mode, whatever the server knows of it.
    static void LeaveTeams(UserMonsterDataModel& monster);
    Task<bool> SendMonsterFavorUp(int sequenceId, int useItemId, int useCount,
                                  PacketCallback<ZVRR_FavorabilityEvlove> callback);
    // For servers that keep what a treat has earned until it is asked for; ours sends it by mail.
    Task<bool> GetFavorReward(int sequenceId, Done callback);
    // Tells the player of items that are in the bag by now, each with its count.
    static void PopRewardGet(const std::vector<int>& itemIDs, const std::vector<int>& Counts);

    // ---- questions
    std::vector<Monster> GetUserMonsters() const;
    Monster GetMonsterBySequenceId(int sequenceId) const;   // or none
    std::vector<Monster> GetMonster(int sequenceID) const;  // one or none, for what takes lists
    int UserMonsterCount() const { return int(User().UserMonsters.Count()); }
    int UserArenaDefMonsterTeamCount() const { return int(User().UserArenaDefMonsterTeam.Count()); }
    // Whether so many more fit in.
    bool CheckMonsterBagEnough(int count) const {
        return User().MonsterBagSize >= UserMonsterCount() + count;
    }
    // Every skill that the monster has at some star, with the first such star; a skill that it has already
    // has its level. Kept with the monster.
    const std::vector<std::pair<MonsterSkill, int>>& GetSkillsByStar(UserMonsterDataModel& monster) const;
    static std::string GetArmsNameByArmsId(int armsId);
    // What an occupation is at a rarity, star and size, from all that there are; none before the roster has
    // come.
    const OccupationBaseDataModel* GetMonsterByOccupation(int occupationId, int rarityId, int star,
                                                          float sizeScale) const {
        return occupationBaseDatas.Find({occupationId, rarityId, star, sizeScale});
    }
    void GetOccupationBaseData() { occupationBaseDatas = SelectOccupationBaseAll(); }
    std::optional<int> GetOccupationArms(int occupationId, int rarityId, int star, float scaleSize) const;
    std::optional<int> GetOccupationArms(const SimpleMonsterData& data) const;
    // A stage's largest enemy: its rarity, monster and occupation; none for an unknown stage.
    static std::optional<std::array<int, 3>> GetStageBoss(int stageId);
    // A copy of the monster as it will be with its next level, or star; none when there is no such.
    static Monster WithNextLevel(const UserMonsterDataModel& monster);
    static Monster WithNextStar(const UserMonsterDataModel& monster);
    // The battle power that its next step of that kind would add; 0 without one.
    enum Enum_MonsterAPPreviewType { Evolve = 1, Strengthen, LevelUp };
    static int64_t GetMonsterIncreaseAP(const UserMonsterDataModel& monster, Enum_MonsterAPPreviewType type);
    // Whether there are two or more of that form.
    bool CheckSameOccupationMonster(int monsterId, int occupationId, int rarityId) const;

    // ---- every form ever owned; each is an icon that the player may use
    void AddMonsterHistory(int monsterId, int occupationId, int rarityId);
    std::vector<std::string> MonsterHistorys() const;
    // Adds those that the server knows of.
    Task<bool> SendGetUesrMonsterHistoryPacket(Done callback, bool isLoading);

    // ---- the collection book. Claimed rewards are the player's when the callback runs.
    enum BookStatus { NoReward, NotCollected, RewardWaits, RewardClaimed };
    std::vector<ZVIllustratedRarityBookList> BookGroupRewards;           // of a rarity in a class
    std::vector<ZVIllustratedBookArmsList> BookArmsRewards;              // of a class; filled by claims alone
    std::vector<ZVIllustratedBookOccupationList> BookOccupationRewards;  // of an entry
    // By class: whether a reward waits.
    std::map<int, bool> ArmRedDots{{2, false}, {3, false}, {4, false}, {5, false}, {7, false}};
    Task<bool> SendGetBookRewardList(Done callback, bool isLoading);
    void UpdateArmRedDotState();
    int GetBookStatus(int MonsterID, int OccupationID, int RarityID) const;
    int GetBookGroupStatus(int BookRID) const;
    static Enum_RedDotType GetMapEnumbyID(int ArmsID, int RairtyID);
    Task<bool> GetRarityBookReward(int BookRID, PacketCallback<ZVRR_IllustratedBookRarityGetReward> callback);
    Task<bool> GetArmsBookReward(int BookAID, PacketCallback<ZVRR_IllustratedBookArmsGetReward> callback);
    Task<bool> GetOccupationBookReward(int MonsterID, int OccupationID, int RarityID,
                                       PacketCallback<ZVRR_IllustratedBookOccupationGetReward> callback);

private:
    using Purpose = MonsterPacket::NetSysEvt;
    void TakeRoster(const ZVRR_MonsterList& answer);
    bool TakeStar(const ZVRR_MonsterStarUpgrade& answer);
    bool TakeOccupation(const ZVRR_MonsterTransfer& answer);
    void RemoveMonster(int sequenceId);
    static void LeaveAltars(UserMonsterDataModel& monster);  // whose doors don't admit its class
    static RowOf<OccupationQualityDataModel> StatsOf(const UserMonsterDataModel& monster, int level,
                                                     int star);
    static void TeamsChanged(const UserMonsterDataModel& monster);
    Done Tell(int sequenceId, MonsterDone callback, Event<Monster>& event);
    void ReplaceMonster(const ZVSequenceList& monster, bool cachapon);

    MapOf<std::tuple<int32_t, int32_t, int32_t, float>, OccupationBaseDataModel> occupationBaseDatas;
    MonsterPacket m_MonsterPacket;
    IllustratedBookPacket m_illustratedBookPacket;
};
