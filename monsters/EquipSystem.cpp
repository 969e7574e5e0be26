/*
 * Keeps the player's equipment in step with the server and turns it into lists and texts for the
 * pages. Requests go out through m_EquipmentPacket, and the record in User() is changed only in
 * the apply step of an answer. Who wears what is stored twice, in the piece's EquipMonsterSeqID
 * and in the monster's EquipItems; TakeOff and PutOn change both sides together. The lists are
 * gathered afresh from that record on each call, so sorting or filtering them leaves it as it was.
 * The bonus texts are built from triples of type, stat and value, where the type tells a share
 * from a plain amount.
 */
#include "monsters/EquipSystem.h"

#include "data/MonsterBattlePower.h"
#include "engine/core/Format.h"
#include "monsters/MonsterLists.h"
#include "shell/GameSetting.h"

// ---------------------------------------------------------------- loading

std::vector<LoginLoad> EquipSystem::LoginLoads() {
    return {{5, 0.2f, [this] { return SendAllGetMonsterEquipListPacket({}, false); }, true}};
}

Task<bool> EquipSystem::SendAllGetMonsterEquipListPacket(Done callback, bool isLoading) {
    auto apply = [](const ZVRR_GetEquipMentList& answer) {
        UserDataModel& user = User();
        // The answer is the whole list, so the old one is emptied first; otherwise pieces that no
        // longer exist would stay.
        user.UserMonsterEquips.Clear();
        for (const ZVEquipList& piece : answer._DataList)
            user.ReplaceMonsterEquip(piece._EquipSequenceId, piece._EquipId, piece._MonsterSequenceId,
                                     piece._Fluxing);
    };
    return m_EquipmentPacket.GetAllEquipmentList(Receive<ZVRR_GetEquipMentList>(apply, std::move(callback)),
                                                 isLoading);
}

// ---------------------------------------------------------------- changes

// Back into the bag, whoever wears it.
static void TakeOff(int equipSeqID) {
    auto* piece = User().UserMonsterEquips.Find(equipSeqID);
    if (!piece) return;
    // The wearer is found through the piece, so the monster's place must be cleared before the
    // piece forgets its wearer. An id without a piece, or a piece without a wearer, is no error.
    if (auto* wearer = User().UserMonsters.Find((*piece)->EquipMonsterSeqID))
        (*wearer)->EquipItems[(*piece)->EquipPlace()] = 0;
    (*piece)->EquipMonsterSeqID = 0;
}

static void PutOn(UserMonsterDataModel& monster, int equipSeqID) {
    auto* piece = User().UserMonsterEquips.Find(equipSeqID);
    if (!piece) return;
    // First the place is freed, then the piece is taken from its former wearer, and only then are
    // the two joined. If monster 7 wears piece 31 and is given piece 40 from monster 9, then 31
    // goes to the bag, 9 is left with an empty place, and 40 and 7 point to each other. Without
    // the second step, 9 would still list 40.
    TakeOff(monster.EquipItems[(*piece)->EquipPlace()]);
    TakeOff(equipSeqID);
    monster.EquipItems[(*piece)->EquipPlace()] = equipSeqID;
    (*piece)->EquipMonsterSeqID = monster.SequenceId;
}

static EquipSystem::Done OnlyIfAgreed(EquipSystem::Done callback) {
    // With an error the caller's callback isn't run at all, so it may take success for granted. An
    // empty callback is allowed.
    return [callback = std::move(callback)](int errorCode) {
        if (errorCode == 0 && callback) callback(0);
    };
}

Task<bool> EquipSystem::SetMonsterEquipPacket(const Piece& piece, int monsterSeqID, Enum_SetEquipType type,
                                              Done callback) {
    // Only ids are kept, and monster and piece are looked up when the answer arrives, as either
    // may be gone by then. Taking off ignores the monster's id and frees the piece from whoever
    // wears it.
    auto apply = [equipSeqID = piece->SequenceID, monsterSeqID, type](const ZVRR_SetMonsterEquipMent&) {
        auto* monster = User().UserMonsters.Find(monsterSeqID);
        if (type == Enum_SetEquipType::TAKE_OFF)
            TakeOff(equipSeqID);
        else if (monster)
            PutOn(**monster, equipSeqID);
    };
    return m_EquipmentPacket.SetMonsterEquipment(
        piece->SequenceID, piece->EquipID(), monsterSeqID, int(type), piece->Level,
        Receive<ZVRR_SetMonsterEquipMent>(apply, OnlyIfAgreed(std::move(callback))));
}

Task<bool> EquipSystem::SetMonsterAllEquipPacket(int monsterSeqID, Enum_SetEquipType type, Done callback) {
    auto apply = [monsterSeqID, type](const ZVRR_SetMonsterAllEquipMent& answer) {
        auto* monster = User().UserMonsters.Find(monsterSeqID);
        if (!monster) return;
        // TakeOff writes 0 into the very places walked here. That is no trouble as long as each
        // piece lies under its own place, as PutOn leaves it: a value changes, but no entry is
        // added.
        for (const auto& [place, equipSeqID] : (*monster)->EquipItems) TakeOff(equipSeqID);
        // The server chooses the pieces, and they are put on only after everything old is off.
        // With any other type the monster is left with nothing on.
        if (type == Enum_SetEquipType::PUT_ON)
            for (int equipSeqID : answer._EquipList) PutOn(**monster, equipSeqID);
    };
    return m_EquipmentPacket.SetMonsterAllEquipment(
        monsterSeqID, int(type),
        Receive<ZVRR_SetMonsterAllEquipMent>(apply, OnlyIfAgreed(std::move(callback))));
}

Task<bool> EquipSystem::UpgradeEquipPacket(int equipSeqID, int equipID, int level,
                                           PacketCallback<ZVRR_UpgareEquipMent> callback) {
    auto apply = [equipSeqID, level, callback = std::move(callback)](const ZVRR_UpgareEquipMent& answer) {
        constexpr int kWorked = 1;
        auto* piece = User().UserMonsterEquips.Find(equipSeqID);
        // An answer can arrive without the upgrade having worked. Then the level stays, yet the
        // callback still gets 0, so the caller must look at _Ans in the answer to know.
        if (answer._Ans == kWorked && piece) User().UpgradeEquipLevel(**piece, level + 1);
        if (callback) callback(0, std::make_shared<ZVRR_UpgareEquipMent>(answer));
    };
    // The callback runs inside apply, after the level has changed, so Receive is given an empty
    // one; otherwise it would be called twice.
    return m_EquipmentPacket.UpgradeMonsterEquipment(equipSeqID, equipID, level,
                                                     Receive<ZVRR_UpgareEquipMent>(apply, {}));
}

// ---------------------------------------------------------------- lists

static std::vector<EquipSystem::Piece> AllPieces() {
    std::vector<EquipSystem::Piece> pieces;
    for (const auto& [id, piece] : User().UserMonsterEquips) pieces.push_back(piece);
    return pieces;
}

std::vector<EquipSystem::Piece> EquipSystem::GetSortDatas() const {
    auto pieces = AllPieces();
    auto key = [](const Piece& p) {
        // Smaller keys come first: false sorts before true, so worn pieces lead, then comes the
        // class, then the higher rank because of the minus sign, then the place. A worn piece of
        // rank 1 thus stands before one of rank 5 in the bag.
        return std::tuple(p->EquipMonsterSeqID < 1, p->Arms(), -p->EquipRank(), p->EquipPlace());
    };
    std::stable_sort(pieces.begin(), pieces.end(),
                     [&](const Piece& a, const Piece& b) { return key(a) < key(b); });
    return pieces;
}

bool EquipSystem::Filter::Admits(const UserMonsterEquipDataModel& piece) const {
    // Max for the place and -1 for rank or class mean that any will do; the three conditions must
    // hold together.
    return (place == Enum_EquipPlace::Max || piece.EquipPlace() == place) &&
           (rank == -1 || piece.EquipRank() == rank) && (arms == -1 || piece.Arms() == arms);
}

std::vector<EquipSystem::Piece> EquipSystem::GetSpecPlaceEquipList(Enum_EquipPlace place, int rank,
                                                                   int arms) const {
    // Uses a filter of its own, so the one stored by SetFilterCondition is neither read nor
    // changed.
    auto pieces = AllPieces();
    std::erase_if(pieces,
                  [wanted = Filter{place, rank, arms}](const Piece& p) { return !wanted.Admits(*p); });
    return pieces;
}

int EquipSystem::NothingToWear(int arms) {
    constexpr int kNothingYet = 2512, kOnceItHasAClass = 62060;
    // Asks the table of all equipment, not the player's bag: the answer tells whether a class has
    // equipment at all, or the player just owns none.
    bool wearsAny =
        std::ranges::any_of(SelectEquipMent(), [=](const auto& piece) { return piece.Arms == arms; });
    return wearsAny ? kNothingYet : kOnceItHasAClass;
}

void EquipSystem::SetFilterCondition(Enum_EquipPlace place, int rank, int arms) {
    _filter = {place, rank, arms};
}

std::vector<EquipSystem::Piece> EquipSystem::GetMonsterEquips(const UserMonsterDataModel& monster) const {
    std::vector<int> worn;
    for (const auto& [place, sequenceId] : monster.EquipItems) worn.push_back(sequenceId);
    // Places without a piece drop out in PiecesOf, so the list can be shorter than the number of
    // places.
    return PiecesOf(worn);
}

std::vector<MonsterEquipDataModel> EquipSystem::GetAllSepcPlaceList(Enum_EquipPlace place) {
    auto kinds = SelectEquipMent();
    std::erase_if(kinds, [=](const auto& row) { return row.Fluxing > 0 || row.EquipPlace != int(place); });
    return kinds;
}

// Narrows the given list in place, one criterion after the other, so a piece must pass all three.
// A rank of 2 moves the first flag by 8 bits.
void EquipSystem::FilterEquipmentList(std::vector<Piece>& pieces, int ranks, int classes, int parts) {
    // The flags are one hexadecimal digit apart, in the order of the ranks and places.
    FilterByFlags<Piece>(pieces, ranks, GameSetting::AllRanks,
                         [](const Piece& p) { return GameSetting::Common << 4 * p->EquipRank(); });
    FilterByFlags<Piece>(pieces, classes, GameSetting::AllClasses,
                         [](const Piece& p) { return ClassFlag(p->Arms()); });
    FilterByFlags<Piece>(pieces, parts, GameSetting::AllParts, [](const Piece& p) {
        // Places count from 1 and ranks from 0, hence the minus one: place 3 moves the flag by 8
        // bits. A piece without base data gets 0, which has no bit in common with any flag.
        return p->EquipBaseData ? GameSetting::Weapon << 4 * (int(p->EquipPlace()) - 1) : 0;
    });
}

std::vector<EquipSystem::Piece> EquipSystem::GetFilterEquipmentList(int ranks, int classes, int parts) {
    auto pieces = AllPieces();
    FilterEquipmentList(pieces, ranks, classes, parts);
    return pieces;
}

// ---------------------------------------------------------------- suits

std::vector<EquipSystem::Piece> EquipSystem::PiecesOf(const std::vector<int>& eqSeqIDs) const {
    // Keeps the order of the ids, and skips those without a piece in the bag.
    std::vector<Piece> pieces;
    for (int id : eqSeqIDs)
        if (auto* piece = User().UserMonsterEquips.Find(id)) pieces.push_back(*piece);
    return pieces;
}

std::shared_ptr<MonsterEquipSuitDataModel> EquipSystem::CheckSuitActiveState(
    const std::vector<int>& eqSeqIDs) const {
    std::vector<int32_t> equipIds;
    // The ids coming in stand for single pieces, but a suit is made of kinds, so they are
    // exchanged for EquipID first.
    for (const Piece& piece : PiecesOf(eqSeqIDs)) equipIds.push_back(piece->EquipID());
    return MonsterEquipment::CheckSuitActiveStateEquip(equipIds);
}

int EquipSystem::GetSuitLevel(const std::vector<int>& eqSeqIDs) const {
    auto pieces = PiecesOf(eqSeqIDs);
    // The weakest piece sets the level: 5, 3 and 4 give 3. With no piece found the result is -1,
    // which keeps it apart from a real level 0.
    auto lowest = std::min_element(pieces.begin(), pieces.end(),
                                   [](const Piece& a, const Piece& b) { return a->Level < b->Level; });
    return lowest == pieces.end() ? -1 : (*lowest)->Level;
}

// ---------------------------------------------------------------- bonuses

// The order is that of Enum_BuffAddType.
std::string EquipSystem::GetBuffNameID(int stat) {
    // The stat is the index: 2 gives "3031". Gaps such as 16, and numbers outside the table, give
    // "0". A new stat has to be added at its own position, or the names after it shift.
    static constexpr int kNames[] = {0,    3001, 3031, 3003, 3032, 3004, 3033, 3005, 3007, 3008, 3006, 3009,
                                     3010, 3012, 3013, 3014, 0,    3016, 3017, 3018, 3019, 3020, 3021, 3022,
                                     3023, 3011, 3028, 3026, 3027, 3029, 3025, 3002, 3030, 3024};
    return std::to_string(stat > 0 && stat < int(std::size(kNames)) ? kNames[stat] : 0);
}

std::string EquipSystem::GetArmsNameKey(int armsID) {
    constexpr int kSword = 2885, kArcher = 2886, kMage = 2887, kRogue = 2888, kSpear = 2889;
    // Indexed by class: 3 gives the archer's text and 7 the spear's. Several classes share the
    // sword's, which also stands in for numbers outside the table.
    static constexpr int kNames[] = {kSword, kSword, kSword, kArcher, kMage, kRogue, kSword, kSpear};
    return std::to_string(armsID > 0 && armsID < int(std::size(kNames)) ? kNames[armsID] : kSword);
}

static std::string Signed(float value, const std::string& number) {
    // Only the plus is added, since a negative number brings its own minus; zero stays without a
    // sign.
    return value > 0 ? "+" + number : number;
}

bool EquipSystem::isInteger(float share) {
    float percent = share * 100;
    // Decides whether a decimal is shown: 0.5 becomes 50 and is whole, 0.125 becomes 12.5 and is
    // not.
    return percent == std::floor(percent);
}

// A share is a percentage: 5, 4.6.
static std::string Shown(float value, bool isShare) {
    if (!isShare) return ToText(value);
    return Format(EquipSystem::isInteger(value) ? "{0:0}" : "{0:0.0}", value * 100);
}

static constexpr int kShare = 1;

// Of these a share is one of what the wearer has or does (FighterBonus); of all others it is added as it is.
static bool GrowsByShares(int stat) {
    using enum Enum_BuffAddType;
    return stat == int(Blood) || stat == int(ATK) || stat == int(DEF) || stat == int(PD_Rate);
}

std::vector<EquipSystem::Line> EquipSystem::GetEquipBuffNumbers(const MonsterEquipDataModel& row) {
    std::vector<Line> lines;
    for (const auto& [type, stat, value] : row.GetMonsterEquipNumbers()) {
        // Stat 0 marks an unused column of the row.
        if (stat == 0) continue;
        std::string number = Signed(value, Shown(value, type == kShare));
        // Only the stats that grow by shares get the percent sign: a share of 0.25 reads "+25%"
        // for ATK, but "+25" for Shield.
        if (type == kShare && GrowsByShares(stat)) number += "%";
        lines.push_back({GetBuffNameID(stat), number});
    }
    return lines;
}

std::vector<EquipSystem::Line> EquipSystem::GetEachOwnEquipBuffs(const UserMonsterEquipDataModel& piece) {
    std::vector<Line> lines;
    // Unlike the lines of the table row above, a share here has one decimal and the percent sign
    // whatever the stat, and no plus: 0.25 reads "25.0%".
    for (const auto& [type, stat, value] : piece.EquipBuffAttributes())
        lines.push_back(
            {GetBuffNameID(stat), type == kShare ? Format("{0:0.0}%", value * 100) : ToText(value)});
    return lines;
}

int64_t EquipSystem::GetAllPowerInMonster(const UserMonsterDataModel& monster) const {
    int64_t power = 0;
    // Each piece's power is made a whole number before it is added, so the sum agrees with the
    // whole figures of the single pieces.
    for (const Piece& piece : GetMonsterEquips(monster)) power += int64_t(piece->Power());
    return power;
}

std::vector<EquipSystem::Line> EquipSystem::GetEquipNumbers(const UserMonsterDataModel& monster) const {
    using enum Enum_BuffAddType;
    // This is the order of the lines shown, which differs from that of the enum; a stat missing
    // here is summed below but never displayed.
    static constexpr Enum_BuffAddType kListed[] = {
        Blood,        Shield,     Shield_Rate, ATK,       DEF,           RD_Rate,     PD_Rate,      ATK_Speed,
        Move_Speed,   Dodge_Rate, SB_Rate,     SBL_Rate,  CH_Rate,       CriticalHit, ATK_Distance, SuckHP,
        Fixed_SuckHP, SH_Rate,    SHR_Rate,    PH_Rate,   PHR_Rate,      LH_Rate,     LHR_Rate,     BH_Rate,
        BHR_Rate,     GH_Rate,    GHR_Rate,    Cure_Rate, NonDEF_Damage, Blood_Max,   ATK_Rate,     DEF_Rate};
    std::map<int, std::pair<float, float>> sums;  // by stat: amounts, shares
    // Amounts and shares of a stat are summed apart, because 120 and 0.05 can't be added to one
    // meaningful number.
    for (const Piece& piece : GetMonsterEquips(monster))
        for (const auto& [type, stat, value] : piece->EquipBuffAttributes())
            (type == kShare ? sums[stat].second : sums[stat].first) += value;
    std::vector<Line> lines;
    for (Enum_BuffAddType stat : kListed) {
        // A stat that no piece gives is created here as a pair of zeros, so it needs no check of
        // its own.
        auto [amount, share] = sums[int(stat)];
        std::string number = amount != 0 ? Signed(amount, Shown(amount, false)) : "";
        // An amount of 120 with a share of 0.05 reads "+120  +5%", and the share alone "+5", or
        // "+5%" for a stat that grows by shares. The sum of shares is rounded to whole percent.
        if (share != 0) number += (amount != 0 ? "  " : "") + Signed(share, Format("{0:0}", share * 100));
        // Beside an amount it must say what it is, too.
        if (share != 0 && (amount != 0 || GrowsByShares(int(stat)))) number += "%";
        // A stat without bonus still gets its line with "+0", so the list has the same length and
        // order for every monster.
        lines.push_back({GetBuffNameID(int(stat)), number.empty() ? "+0" : number});
    }
    return lines;
}
