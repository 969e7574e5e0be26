// The open tables of the game, and the client's parameters. What the game asks its tables stands beside their
// records, in the other headers here: Monsters.h, Skills.h, Modes.h ...
#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace Zavel::Data {
class ZVSqlite;
}

class GameTables {
public:
    GameTables() { _current = this; }
    virtual ~GameTables();
    // The tables of the running game; before there are any, asking raises NullReferenceException.
    static GameTables& Current();

    // While it lives, these tables are Current() on its thread: a server beside the client has its own.
    class InUse {
    public:
        explicit InUse(GameTables& tables);
        ~InUse();
        InUse(const InUse&) = delete;
    };

    // The open database; another one may take its place.
    virtual Zavel::Data::ZVSqlite& Sql() = 0;

    // ---- Parameters of the client. A missing one raises KeyNotFoundException, a bad number FormatException.
    int32_t MainSceneId() { return NumberParameter("MainSceneId"); }
    int32_t MainLineMaxStage() { return NumberParameter("MainLineMaxStage"); }
    int32_t HellMainLineMaxStage() { return NumberParameter("HellMainLineMaxStage"); }
    std::string GameServiceUrl() { return Parameter("GameServiceUrl"); }
    std::string PrivacyPolicyUrl() { return Parameter("PrivacyPolicyUrl"); }
    std::string ServerHost() { return Parameter("ReleasesHost"); }
    int32_t ServerPort() { return NumberParameter("ReleasesPort"); }
    float EnemyATK() { return RatioParameter("Monster.Defender.EnemyATK"); }
    float DEFOffset() { return RatioParameter("Monster.Defender.DEFOffset"); }

protected:
    // Tables that are Current() only while InUse.
    struct Aside {};
    explicit GameTables(Aside) {}

private:
    std::string Parameter(std::string_view key);
    int32_t NumberParameter(std::string_view key);
    float RatioParameter(std::string_view key);

    inline static GameTables* _current = nullptr;

    // What questions keep (Cache in Answers.h), each at its place. Reading some of it may ask for more.
    template <class Key, class Found>
    friend class Cache;
    inline static size_t s_caches = 0;
    std::recursive_mutex _keeping;
    std::vector<std::shared_ptr<void>> _kept;
};
