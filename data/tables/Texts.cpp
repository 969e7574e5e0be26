#include "data/tables/Texts.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

RowOf<InterfaceLanguageDataModel> GameTables::SelectInterfaceLanguage(int32_t id) {
    return SelectRow<InterfaceLanguageDataModel>(Sql(), {id});
}
RowOf<DataLanguageDataModel> GameTables::SelectDataLanguage(std::string_view id) {
    return SelectRow<DataLanguageDataModel>(Sql(), {id});
}
RowsOf<DefaultNameDataModel> GameTables::SelectDefaultNameAll() {
    return SelectRows<DefaultNameDataModel>(Sql());
}

// Words that nobody may write.
struct DisableTextDataModel {
    TABLE(DisableTextDataModel, "disabletext", key(Text), ints(Id), texts(Text))
};

bool GameTables::SelectDisableText(std::string_view text) {
    return QueryRows<DisableTextDataModel>(
               Sql(), "SELECT * FROM disabletext WHERE Text <> '' AND instr(?, Text) > 0 LIMIT 1", {text})
        .empty();
}

RowOf<PlayerHeadDataModel> GameTables::SelectPlayerHeadByMonster(int32_t monsterId, int32_t occupationId,
                                                                 int32_t rarityId) {
    return SelectRow<PlayerHeadDataModel>(Sql(), {"MonsterId", "OccupationId", "RarityId"},
                                          {monsterId, occupationId, rarityId});
}
MapOf<int32_t, PlayerHeadDataModel> GameTables::SelectPlayerHeadAll() {
    return SelectMap(Sql(), &PlayerHeadDataModel::ItemId);
}
MapOf<int32_t, PlayerHeadFrameDataModel> GameTables::SelectPlayerHeadFrameAll() {
    return SelectMap(Sql(), &PlayerHeadFrameDataModel::ItemId);
}

RowsOf<KivoServerDataModel> GameTables::SelectKivoServerByGroupid(int32_t groupid) {
    return SelectRows<KivoServerDataModel>(Sql(), {"Groupid"}, {groupid});
}
RowsOf<ServerGroupDataModel> GameTables::SelectServerGroup() {
    return SelectRows<ServerGroupDataModel>(Sql());
}
