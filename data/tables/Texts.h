// The game's words in its three languages, what players may call themselves and look like, and the servers.
#pragma once

#include "framework/data/Table.h"

// Texts of screens, by number.
struct InterfaceLanguageDataModel {
    TABLE(InterfaceLanguageDataModel, "lnterfacelanguage", key(Id), ints(Id), texts(ZHTW, EN, JP))
};

// Names and other texts of the game's things: "MONSTER_NAME_11101".
struct DataLanguageDataModel {
    TABLE(DataLanguageDataModel, "datalanguage", key(Id), texts(Id, ZHTW, EN, JP))
};

// Suggestions for players who can't think of a name.
struct DefaultNameDataModel {
    TABLE(DefaultNameDataModel, "defaultname", key(Id), texts(Id, ZHTW, EN, JP))
};

// Avatars and their frames are items: players use those that they own. IconId is the picture's key.
struct PlayerHeadDataModel {
    TABLE(PlayerHeadDataModel, "playerhead", key(ItemId), ints(ItemId, GetType), texts(IconId),
          ints(MonsterId, OccupationId, RarityId))  // the monster that brings the avatar
};
struct PlayerHeadFrameDataModel {
    TABLE(PlayerHeadFrameDataModel, "playerheadframe", key(ItemId), ints(ItemId, GetType), texts(IconId),
          ints(RankRange))
};

struct KivoServerDataModel {
    TABLE(KivoServerDataModel, "kivoserver", key(Id), ints(Id, IsNew, Groupid))
};
struct ServerGroupDataModel {
    TABLE(ServerGroupDataModel, "servergroup", key(Id), ints(Id, CountryId))  // by ISO 3166: 158, 392, 840
};
