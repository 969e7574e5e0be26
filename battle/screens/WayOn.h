// A way on from a battle's result: a button, and where it leads.
//
//     page.Add({WayOn::Home(), WayOn::Next([] { ... })});       // a BattleResultUIPage
#pragma once

#include <functional>
#include <string>

struct WayOn {
    // Away from here, on to the next battle, and to what makes a team stronger.
    enum Kind { Leave, GoOn, Shortcut };
    Kind kind;
    int text;
    std::string icon;
    std::function<void()> go;

    static WayOn Home();
    static WayOn Back();  // BattleKind::back
    static WayOn Next(std::function<void()> go);
    static WayOn Again(std::function<void()> go);
};

// The home page opens what the record names.
void GoHome(const std::string& record = {});
// For BattleKind::admit: what could be won here has changed while the player got ready. Tells so, and leads back.
Task<bool> TurnBack(int titleId, int contentId);
