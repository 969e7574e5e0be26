// The game's words in its three languages, what players may call themselves and look like, and the servers.
#pragma once

#include "data/tables/Questions.h"

// Texts of screens, by number.
struct InterfaceLanguageDataModel {
    TABLE(InterfaceLanguageDataModel, "lnterfacelanguage", key(Id), ints(Id), texts(ZHTW, EN, JP))
};
inline auto SelectInterfaceLanguage(int32_t id) { return SelectRow<InterfaceLanguageDataModel>({id}); }

// Names and other texts of the game's things: "MONSTER_NAME_11101".
struct DataLanguageDataModel {
    TABLE(DataLanguageDataModel, "datalanguage", key(Id), texts(Id, ZHTW, EN, JP))
};
inline auto SelectDataLanguage(std::string_view id) { return SelectRow<DataLanguageDataModel>({id}); }

// Suggestions for players who can't think of a name.
struct DefaultNameDataModel {
    TABLE(DefaultNameDataModel, "defaultname", key(Id), texts(Id, ZHTW, EN, JP))
};
inline auto SelectDefaultNameAll() { return SelectRows<DefaultNameDataModel>(); }

// Avatars and their frames are items: players use those that they own. IconId is the picture's key.
struct PlayerHeadDataModel {
    TABLE(PlayerHeadDataModel, "playerhead", key(ItemId), ints(ItemId, GetType), texts(IconId),
          ints(MonsterId, OccupationId, RarityId))  // the monster that brings the avatar
};
inline auto SelectPlayerHeadByMonster(int32_t monsterId, int32_t occupationId, int32_t rarityId) {
    return SelectRow<PlayerHeadDataModel>({"MonsterId", "OccupationId", "RarityId"},
                                          {monsterId, occupationId, rarityId});
}
// The same, or that of its kind where its class and rarity have none of their own.
RowOf<PlayerHeadDataModel> SelectPlayerHeadOf(int32_t monsterId, int32_t occupationId, int32_t rarityId);
MapOf<int32_t, PlayerHeadDataModel> SelectPlayerHeadAll();

struct PlayerHeadFrameDataModel {
    TABLE(PlayerHeadFrameDataModel, "playerheadframe", key(ItemId), ints(ItemId, GetType), texts(IconId),
          ints(RankRange))
};
MapOf<int32_t, PlayerHeadFrameDataModel> SelectPlayerHeadFrameAll();

struct KivoServerDataModel {
    TABLE(KivoServerDataModel, "kivoserver", key(Id), ints(Id, IsNew, Groupid))
};
inline auto SelectKivoServerByGroupid(int32_t groupid) {
    return SelectRows<KivoServerDataModel>({"Groupid"}, {groupid});
}

struct ServerGroupDataModel {
    TABLE(ServerGroupDataModel, "servergroup", key(Id), ints(Id, CountryId))  // by ISO 3166: 158, 392, 840
};
inline auto SelectServerGroup() { return SelectRows<ServerGroupDataModel>(); }

// Whether players may write it: no part of it is a forbidden word.
bool SelectDisableText(std::string_view text);
// Whether somebody may be called so: there is also something to see, and nothing that changes how texts
// beside it are shown.
bool IsProperName(std::string_view name);
