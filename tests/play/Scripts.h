// What players do again and again, for scripts that drive the whole client.
#pragma once

#include <string>

inline const std::string kFirstLaunch = R"(
    wait _buttonStartGame
    tap _toggleGameService
    tap _togglePrivacyPolicy
    tap _buttonStartGame
    wait Pop_AnnouncementList
    tap Pop_AnnouncementList/frame/close
    wait gone Pop_AnnouncementList
)";
inline const std::string kLaunch =
    "wait _buttonStart\n tap Pop_AnnouncementList/frame/close\n wait gone Pop_AnnouncementList\n";
inline const std::string kLogIn = "tap _buttonStart\n";
inline const std::string kChooseName = R"(
    wait Pop_InputUserName
    tap _inputFieldEditText
    key end
    key backspace
    key backspace
    key backspace
    key backspace
    key backspace
    type "Hazel"
    tap Pop_InputUserName/"確定"
    wait gone Pop_InputUserName
    wait skipButton
    drag skipButton 0,0 2
    wait gone skipButton
)";
inline const std::string kSkipLessons =
    "tap _skipButton\n tap Pop_MessageText/確定\n wait gone _skipButton\n";
inline const std::string kBegin = kChooseName + kSkipLessons;

// The buttons of the home page, and its menu.
inline constexpr const char* kWays[] = {"buttonTask",       "buttonMail",         "buttonLoginReward",
                                        "moonCardButton",   "buttonAnnouncement", "buttonRoulette",
                                        "buttonFriend",     "buttonChat",         "buttonRankBoard",
                                        "buttonStore",      "buttonGuild",        "buttonRedDiamondStore",
                                        "buttonArena",      "buttonAltar",        "buttonBattle",
                                        "buttonMainLine",   "buttonSetting",      "buttonPersonalProfile",
                                        "ZVToggle_Monster", "ZVToggle_Recruit",   "ZVToggle_Backpack",
                                        "ZVToggle_Evolve",  "buttonOffineProfit", "buttonLimitedTimeAction"};
