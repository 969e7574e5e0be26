// Somebody who plays a little each day, without paying: looks in twice, takes what there is, lets the team
// grow with what it needs next, fights on until a battle is lost, and spends each currency on the best thing
// that it buys. Works with the client's own services.
//
//     SteadyPlayer player;
//     player.Visit();                  // after a login
//     player.Missing();                // what the team's next steps wait for
#pragma once

#include <map>

#include "engine/core/Task.h"
#include "monsters/MonsterSystem.h"
#include "tests/months/Fight.h"

// Frames pass until it is done.
void LetPass(const std::function<bool()>& done);
template <class T>
T Finish(const Task<T>& task) {
    LetPass([&] { return task.Completed(); });
    return task.Result();
}

class SteadyPlayer {
public:
    using Monster = MonsterSystem::Monster;

    void Visit();
    // Those who are worth growing: the best that the main line has places for, once they have grown.
    std::vector<Monster> Team() const;

    // How many of each item have come in and gone out since it was last asked.
    struct Flow {
        int64_t in = 0, out = 0;
    };
    std::map<int, Flow> TakeFlows() { return std::exchange(_flows, {}); }
    // By item, how many of the team's next steps of growth could be taken if there were more of it.
    std::map<int, int> Missing() const;

private:
    // What an answer has changed is noted after each.
    template <class T>
    T Do(const Task<T>& task) {
        if constexpr (std::is_void_v<T>) {
            Finish(task);
            Note();
        } else {
            T result = Finish(task);
            Note();
            return result;
        }
    }
    void Note();

    void TakePresents();
    void ClaimTasks();
    void Recruit();
    void OpenPacks();

    void Grow();
    void GiveStars();
    bool LevelUp();
    void Strengthen();
    void Dress();
    void Feed();
    void LeadOut();  // the team into the main line's
    void MakeRoom();

    bool Battle(int tries = 1);  // the one that was started; whether it was won
    void FightOn();
    void FightForMaterials();
    void Crusade();
    void Challenge();
    void Climb();
    void LightAltars();
    void Compete();
    void SendOut();
    void HelpGuild();
    void Celebrate();
    void Shop();

    FightMemory _memory;
    std::map<int, int> _known, _bought;
    std::map<int, Flow> _flows;
};
