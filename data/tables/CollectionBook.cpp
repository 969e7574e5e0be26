/*
 * Builds the row queries for the four tables of the book and adds the one lookup that goes through
 * a subquery.
 */
#include "data/tables/CollectionBook.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(IllustratedBookArmsDataModel, IllustratedBookRarityDataModel, IllustratedBookOccupationDataModel,
       IllustratedBookDataModel)

RowsOf<IllustratedBookArmsDataModel> SelectIllustratedBookArmsByBookId(int32_t illustratedBookRarityId) {
    // Id is the key of both tables, so this gives one tab or none.
    return QueryRows<IllustratedBookArmsDataModel>(
        Sql(),
        "SELECT * FROM illustratedbookarms "
        "WHERE Id IN (SELECT IllustratedBookArmsId FROM illustratedbookrarity WHERE Id = ?)",
        {illustratedBookRarityId});
}
