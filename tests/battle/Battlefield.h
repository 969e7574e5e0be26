// A field of battle without the pages around it, for tests and measurements: the game's own tables and
// content, fighters that join where they are told to, and steps by hand.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <thread>

#include "battle/fighters/KivoCommon.h"
#include "data/tables/GameTables.h"
#include "data/tables/Monsters.h"
#include "engine/content/FolderCatalog.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "engine/world/Animator.h"
#include "framework/data/ZVSqlite.h"

class Battlefield : public GameTables {
public:
    Battlefield() {
        namespace fs = std::filesystem;
        fs::copy_file(fs::canonical("/proc/self/exe").parent_path() / "data.db", database,
                      fs::copy_options::overwrite_existing);
        sql.Open();
        Clock::TakeOver(0);
        SetErrorSink([this](const std::string& message) { log += message + "\n"; });
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        Random::Shared().Seed(1);  // the same luck each time
        KivoCommon::StartSet();
        KivoCommon::_Tempo = 1;
        KivoCommon::_SkillAuto = false;
    }
    ~Battlefield() override {
        KivoCommon::StartSet();
        Content::Clear();
        Loop::Clear();
        SetErrorSink({});
        Clock::GiveBack();
        std::filesystem::remove(database);
    }
    Zavel::Data::ZVSqlite& Sql() override { return sql; }

    // The stats of one of the game's monsters.
    OccupationQualityDataModel Monster(int monsterId, int occupationId, int level = 10, int rarity = 1) {
        return *SelectMonster(monsterId, rarity, occupationId, level, 0, 1, 1);
    }
    // 1000 hit points, attack and defence 100, no skills.
    static OccupationQualityDataModel Plain() {
        OccupationQualityDataModel stats;
        stats.RoleHP = 1000;
        stats.RoleATK = stats.RoleDEF = 100;
        stats.RoleAS = stats.SizeScale = 1;
        stats.RoleMS = 0.05f;
        stats.RoleCD = 1.5f;
        stats.Arms = 1;
        return stats;
    }
    // A model of which only the points for effects are there.
    static SceneObject& BareModel(Vec3 position) {
        SceneObject& model = SceneObject::Create("bare");
        model.Add<Animator>();
        model.SetWorldPosition(position);
        const std::pair<const char*, Vec3> anchors[] = {{"Dummy_Root", {0, 0, 0}},
                                                        {"Dummy_Pelvis", {0, 0.3f, 0}},
                                                        {"Dummy_Head", {0, 0.6f, 0}},
                                                        {"Dummy_Back", {0, 0.3f, -0.3f}},
                                                        {"Dummy_Emission", {0, 0.3f, 0.3f}}};
        for (const auto& [name, at] : anchors) SceneObject::Create(name, model).position = at;
        return model;
    }
    static KivoRoleObject& Join(int teamType, Vec3 position,
                                const OccupationQualityDataModel& stats = Plain(),
                                Ref<SceneObject> model = {}) {
        NewFighter fighter =
            teamType == 0 ? KivoCommon::CreateRoleObject(stats) : KivoCommon::CreateEmenyObject(stats);
        FighterEntry entry;
        entry.model = model ? model : Ref<SceneObject>(BareModel(position));
        entry.model->SetWorldPosition(position);
        int place = int(KivoCommon::SideOf(teamType).size());
        return KivoCommon::Register(std::move(fighter), entry, teamType == 0 ? "Role" : "Emeny", place, 1);
    }
    // One of the game's monsters on its own model.
    KivoRoleObject& JoinReal(int teamType, Vec3 position, int monsterId, int occupationId, int level = 10) {
        std::string key = std::to_string(monsterId) + "-" + std::to_string(occupationId) + "_Monster_Prefab";
        return Join(teamType, position, Monster(monsterId, occupationId, level), Model(key));
    }
    // The model of a content key, such as "12001-121201_Monster_Prefab" or "10100_Floor_Prefab". Fighters
    // walk only where there is a floor.
    static SceneObject& Model(const std::string& key) {
        return SceneObject::Clone(Content::Get<ObjectTemplate>(key)->Object());
    }

    // Steps of the battle, each a frame long.
    static void Steps(int count) {
        while (count-- > 0) {
            Loop::Step(KivoCommon::_MillisCount / 1000.0);
            KivoCommon::Step();
        }
    }
    // Frames in which the battle stands still, until something that loads is there.
    template <class Condition>
    static bool WaitFor(Condition condition) {
        for (int frame = 0; frame < 2000 && !condition(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Loop::Step(0.001);
        }
        return condition();
    }

    const std::string database =
        std::filesystem::temp_directory_path() / ("battle" + std::to_string(getpid()) + ".db");
    Zavel::Data::ZVSqlite sql{database};
    std::string log;  // what went wrong
};
