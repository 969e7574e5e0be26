// The book of all monsters: a tab for each weapon class, in it a group for each rarity, in it the monsters.
// Rewards are shown from here and given by the server.
#pragma once

#include "data/tables/Questions.h"

// A tab does not list its groups; each group names its tab in IllustratedBookArmsId.
struct IllustratedBookArmsDataModel {
    TABLE(IllustratedBookArmsDataModel, "illustratedbookarms", key(Id), ints(Id, Arms), texts(TitleTextId))
};
inline auto SelectIllustratedBookArms(int32_t id) { return SelectRow<IllustratedBookArmsDataModel>({id}); }
inline auto SelectAllIllustratedBookArms() { return SelectRows<IllustratedBookArmsDataModel>(); }
// The tab in which a rarity's group is.
RowsOf<IllustratedBookArmsDataModel> SelectIllustratedBookArmsByBookId(int32_t illustratedBookRarityId);

struct IllustratedBookRarityDataModel {
    TABLE(IllustratedBookRarityDataModel, "illustratedbookrarity", key(Id),
          ints(Id, RarityId, RewardItemId1, RewardQuantity1, RewardItemId2, RewardQuantity2, RewardItemId3,
               RewardQuantity3, RewardItemId4, RewardQuantity4, RewardItemId5, RewardQuantity5,
               IllustratedBookArmsId))
};
inline auto SelectIllustratedBookRarity(int32_t id) {
    return SelectRow<IllustratedBookRarityDataModel>({id});
}
// Goes down from a tab to its groups. The id is a tab's, whereas
// SelectIllustratedBookArmsByBookId, despite the like name, takes a group's id and goes up.
inline auto SelectIllustratedBookRarityByBookId(int32_t illustratedBookArmsId) {
    return SelectRows<IllustratedBookRarityDataModel>({"IllustratedBookArmsId"}, {illustratedBookArmsId});
}

// One monster's page in a group. The key is the monster with its rarity and occupation;
// IllustratedBookRarityId only links the page to its group and is no part of the key.
struct IllustratedBookOccupationDataModel {
    TABLE(IllustratedBookOccupationDataModel, "illustratedbookoccupation",
          key(MonsterId, RarityId, OccupationId),
          ints(MonsterId, RarityId, OccupationId, OrderId, RewardItemId1, RewardQuantity1, RewardItemId2,
               RewardQuantity2, RewardItemId3, RewardQuantity3, RewardItemId4, RewardQuantity4, RewardItemId5,
               RewardQuantity5),
          texts(MonsterHeadImageId, MonsterImageId), ints(IllustratedBookRarityId))
};
// The parameters stand in another order than the key: occupation comes before rarity here, and the
// call below puts them back. So (7, 3, 2) asks for monster 7 with occupation 3 and rarity 2. All
// are int32_t, so the compiler won't notice a swap.
inline auto SelectIllustratedBookOccupation(int32_t monsterId, int32_t occupationId, int32_t rarityId) {
    return SelectRow<IllustratedBookOccupationDataModel>({monsterId, rarityId, occupationId});
}
inline auto SelectIllustratedBookOccupationByBookId(int32_t illustratedBookRarityId) {
    return SelectRows<IllustratedBookOccupationDataModel>({"IllustratedBookRarityId"},
                                                          {illustratedBookRarityId});
}

// Read by its own id or as a whole; the lookups between tabs, groups and monsters don't pass
// through it.
struct IllustratedBookDataModel {
    TABLE(IllustratedBookDataModel, "illustratedbook", key(Id), ints(Id),
          texts(IconId, MonsterHeadImageId, MonsterImageId), ints(IllustratedBookType))
};
inline auto SelectIllustratedBook(int32_t id) { return SelectRow<IllustratedBookDataModel>({id}); }
inline auto SelectAllIllustratedBook() { return SelectRows<IllustratedBookDataModel>(); }
