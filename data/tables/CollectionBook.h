// The book of all monsters: a tab for each weapon class, in it a group for each rarity, in it the monsters.
// Rewards are shown from here and given by the server.
#pragma once

#include "framework/data/Table.h"

struct IllustratedBookArmsDataModel {
    TABLE(IllustratedBookArmsDataModel, "illustratedbookarms", key(Id), ints(Id, Arms), texts(TitleTextId))
};
struct IllustratedBookRarityDataModel {
    TABLE(IllustratedBookRarityDataModel, "illustratedbookrarity", key(Id),
          ints(Id, RarityId, RewardItemId1, RewardQuantity1, RewardItemId2, RewardQuantity2, RewardItemId3,
               RewardQuantity3, RewardItemId4, RewardQuantity4, RewardItemId5, RewardQuantity5,
               IllustratedBookArmsId))
};
struct IllustratedBookOccupationDataModel {
    TABLE(IllustratedBookOccupationDataModel, "illustratedbookoccupation",
          key(MonsterId, RarityId, OccupationId),
          ints(MonsterId, RarityId, OccupationId, OrderId, RewardItemId1, RewardQuantity1, RewardItemId2,
               RewardQuantity2, RewardItemId3, RewardQuantity3, RewardItemId4, RewardQuantity4, RewardItemId5,
               RewardQuantity5),
          texts(MonsterHeadImageId, MonsterImageId), ints(IllustratedBookRarityId))
};
struct IllustratedBookDataModel {
    TABLE(IllustratedBookDataModel, "illustratedbook", key(Id), ints(Id),
          texts(IconId, MonsterHeadImageId, MonsterImageId), ints(IllustratedBookType))
};
