/*
 * Checks names against patterns and the table of forbidden words, and finds avatars and frames by
 * item or by monster.
 */
#include "data/tables/Texts.h"

#include "data/tables/Answers.h"
#include "engine/core/Regex.h"

using namespace Zavel::Data;

TABLES(InterfaceLanguageDataModel, DataLanguageDataModel, DefaultNameDataModel, PlayerHeadDataModel,
       PlayerHeadFrameDataModel, KivoServerDataModel, ServerGroupDataModel)

// Words that nobody may write.
struct DisableTextDataModel {
    TABLE(DisableTextDataModel, "disabletext", key(Text), ints(Id), texts(Text))
};

bool SelectDisableText(std::string_view text) {
    // True means that no forbidden word was found. Blank entries are skipped because instr finds
    // an empty text in everything, which would forbid every name.
    return QueryRows<DisableTextDataModel>(
               Sql(), "SELECT * FROM disabletext WHERE Text <> '' AND instr(?, Text) > 0 LIMIT 1", {text})
        .empty();
}

bool IsProperName(std::string_view name) {
    // Plain spaces are allowed beside something visible: "A B" passes, three spaces alone don't.
    // The database is asked last, only for names that pass both patterns.
    static const Regex visible("[^\\p{Z}\\p{C}]"), controlling("[\\p{Cc}\\p{Cf}\\p{Zl}\\p{Zp}]");
    return visible.IsMatch(name) && !controlling.IsMatch(name) && SelectDisableText(name);
}

RowOf<PlayerHeadDataModel> SelectPlayerHeadOf(int32_t monsterId, int32_t occupationId, int32_t rarityId) {
    auto own = SelectPlayerHeadByMonster(monsterId, occupationId, rarityId);
    // The fallback ignores class and rarity, and is null if the monster has no avatar at all.
    return own ? own : SelectRow<PlayerHeadDataModel>({"MonsterId"}, {monsterId});
}
MapOf<int32_t, PlayerHeadDataModel> SelectPlayerHeadAll() {
    return SelectMap(Sql(), &PlayerHeadDataModel::ItemId);
}
MapOf<int32_t, PlayerHeadFrameDataModel> SelectPlayerHeadFrameAll() {
    return SelectMap(Sql(), &PlayerHeadFrameDataModel::ItemId);
}
