// The base of the feature services: one for each part of the game, all hosted by the application object.
//
//     class TowerSystem : public FeatureSystem {
//     public:
//         Task<bool> SendTowerGetTeamAsync(Done callback, bool isLoading);
//
// A service belongs to one player: with each login all of them are made anew, so none has to forget anything.
// What it must know before the home page opens it names in LoginLoads.
//
// User() and Tables() (Services.h) are the player's state, which the service's answers change, and the game's
// tables.
#pragma once

#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "shell/Services.h"

// One of the requests that bring what a player has, one after the other, between the login and the home page.
struct LoginLoad {
    int place;       // in that row
    float progress;  // of the loading bar once it has ended, from 0 to 1
    std::function<Task<bool>()> send;
    // The game doesn't begin without it: saving a team that never came, for one, would empty the stored one.
    bool needed = false;
};

class FeatureSystem : public SystemBase {
public:
    BROADCAST(FeatureSystem, LoginLoads)
    virtual std::vector<LoginLoad> LoginLoads() { return {}; }
    // Told when an answer has been applied; the code is 0 when it went well.
    using Done = std::function<void(int errorCode)>;

protected:
    void Initialize() override {}

    // What becomes of an answer: a good one is applied, of a failed one developers get a note, in which {0}
    // is the error code. Then the caller is told; a callback may take the answer too.
    //
    // `apply` may return whether it could follow. When the tables here lack what the answer speaks of, the
    // server's state and this one differ, so the home scene loads everything anew.
    template <class TAnswer, class Apply, class Callback = Done>
    PacketCallback<TAnswer> Receive(Apply apply, Callback callback, std::string note = {}) {
        return [self = Ref<FeatureSystem>(this), apply = std::move(apply), callback = std::move(callback),
                note = std::move(note)](int errorCode, const std::shared_ptr<TAnswer>& answer) mutable {
            if (!self) return;
            if (errorCode == 0)
                errorCode = Follow(apply, *answer);
            else if (!note.empty())
                ZVDebugMsg::CustomLogWarn(Format(note, errorCode));
            if (!callback) return;
            if constexpr (std::invocable<Callback, int>)
                callback(errorCode);
            else
                callback(errorCode, answer);
        };
    }
    // The usual note.
    template <class Purpose>
    static std::string PacketError(Purpose purpose) {
        return ZVEnvironment::GetResourceString("PacketError", {int(purpose), "{0}"});
    }

private:
    template <class Apply, class TAnswer>
    static int Follow(Apply& apply, const TAnswer& answer) {
        if constexpr (std::is_void_v<decltype(apply(answer))>) {
            apply(answer);
        } else if (!apply(answer)) {
            int errorCode = UselessAnswer();
            GameApplication::Instance()->LoadingScene("002_Main", true, true);
            return errorCode;
        }
        return 0;
    }
    static int UselessAnswer() {
        GameApplication::Instance()->ShowPacketError(kUselessAnswerCode);
        return kUselessAnswerCode;
    }
};
