// The player's isle behind the home page, in the light of the hour, with the current team on its lawn. The
// scenery is painted once for a size of the screen; each frame then only draws what moves.
#pragma once

#include "engine/core/Task.h"
#include "engine/world/Camera.h"
#include "home/MainSceneBattle.h"

class HomeIsle : public Component {
    COMPONENT(HomeIsle, Component, field(_camera), field(_vfxCamera))

public:
    // The player's data is there: the team comes home.
    void Open() { _open = true; }
    // For players who want to see effects: one that plays once, and one that flies.
    static Task<> ShowEffect(std::string key, Vec3 at);
    static Task<> ShowShot(std::string key, Vec3 from, Vec3 to, float seconds);

protected:
    void OnStart() override;

private:
    struct Daylight;
    static const Daylight kDay[];
    struct Resident {
        int sequenceId = 0;
        std::string modelKey;
        Ref<MainSceneBattle> monster;
        bool operator==(const Resident& o) const {
            return sequenceId == o.sequenceId && modelKey == o.modelKey;
        }
    };

    static const Daylight& DaylightNow();
    // Paints the scenery for this hour and this size of the screen.
    Task<> Arrange();
    void PlaceCameras();
    void Paint(const Texture& sky);
    static std::vector<Resident> Team();
    // Monsters that have left the team go, and new ones come.
    Task<> UpdateTeam();
    // Brings the scene in line with the hour, the window and the team, which may change while it is shown.
    void Follow();
    Task<> CatchUp();

    Ref<Camera> _camera, _vfxCamera;
    Ref<SceneObject> _air;
    std::vector<Resident> _team;
    const Daylight* _daylight = nullptr;
    Vec2 _paintedSize;
    bool _open = false;
    Task<> _catchingUp;
};
