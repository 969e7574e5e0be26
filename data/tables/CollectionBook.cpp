#include "data/tables/CollectionBook.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

RowOf<IllustratedBookArmsDataModel> GameTables::SelectIllustratedBookArms(int32_t id) {
    return SelectRow<IllustratedBookArmsDataModel>(Sql(), {id});
}
RowsOf<IllustratedBookArmsDataModel> GameTables::SelectAllIllustratedBookArms() {
    return SelectRows<IllustratedBookArmsDataModel>(Sql());
}
RowsOf<IllustratedBookArmsDataModel> GameTables::SelectIllustratedBookArmsByBookId(
    int32_t illustratedBookRarityId) {
    return QueryRows<IllustratedBookArmsDataModel>(
        Sql(),
        "SELECT * FROM illustratedbookarms "
        "WHERE Id IN (SELECT IllustratedBookArmsId FROM illustratedbookrarity WHERE Id = ?)",
        {illustratedBookRarityId});
}
RowOf<IllustratedBookRarityDataModel> GameTables::SelectIllustratedBookRarity(int32_t id) {
    return SelectRow<IllustratedBookRarityDataModel>(Sql(), {id});
}
RowsOf<IllustratedBookRarityDataModel> GameTables::SelectIllustratedBookRarityByBookId(
    int32_t illustratedBookArmsId) {
    return SelectRows<IllustratedBookRarityDataModel>(Sql(), {"IllustratedBookArmsId"},
                                                      {illustratedBookArmsId});
}
RowOf<IllustratedBookOccupationDataModel> GameTables::SelectIllustratedBookOccupation(int32_t monsterId,
                                                                                      int32_t occupationId,
                                                                                      int32_t rarityId) {
    return SelectRow<IllustratedBookOccupationDataModel>(Sql(), {monsterId, rarityId, occupationId});
}
RowsOf<IllustratedBookOccupationDataModel> GameTables::SelectIllustratedBookOccupationByBookId(
    int32_t illustratedBookRarityId) {
    return SelectRows<IllustratedBookOccupationDataModel>(Sql(), {"IllustratedBookRarityId"},
                                                          {illustratedBookRarityId});
}
RowOf<IllustratedBookDataModel> GameTables::SelectIllustratedBook(int32_t id) {
    return SelectRow<IllustratedBookDataModel>(Sql(), {id});
}
RowsOf<IllustratedBookDataModel> GameTables::SelectAllIllustratedBook() {
    return SelectRows<IllustratedBookDataModel>(Sql());
}
