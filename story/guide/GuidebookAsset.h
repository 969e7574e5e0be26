// A lesson: pages that lie over the living screens, one after the other. The files lie in content/guides, and
// a lesson's key is its file's name.
//
//     guidebook IsBeginnerTrain=true NextGuidebook=Guidebook_equip
//         page
//             part TC=... EN="Your friends want to grow." JP=...
//         point ZVToggle_Monster TargetUI=MainPage_Main WaitUILoad=true
//             part TC=... EN="Have a look at them." JP=...
//
// A "page" is read and turned; a "point" is a page that goes on once the player has tapped the widget at that
// path, of the screen with that key. A point whose tap would open the screen of the next one is left out
// while that screen is open: so a lesson goes on where the one before it has ended, and can also begin at
// home.
#pragma once

#include "engine/content/Content.h"
#include "engine/ui/Sprite.h"

struct GuidePageAsset {
    enum class UnlockPage { MainPage_Main, Page_BattleList };
    enum class NextButton { None, Next, Close };  // none: it can't be seen, but the whole page turns
    struct PartModel {
        std::string TC, EN, JP;
        std::shared_ptr<Sprite> Image;                      // in place of the text, in all languages
        std::shared_ptr<Sprite> ImageTC, ImageEN, ImageJP;  // in place of that one
        RECORD(PartModel, field(TC), field(EN), field(JP), field(Image), field(ImageTC), field(ImageEN),
               field(ImageJP))
        std::string Text() const;
        std::shared_ptr<Sprite> Picture() const;
    };

    // ---- what the page waits for, hidden
    bool WaitUnlockAnimations = false;  // until a screen has celebrated what is new
    UnlockPage WaitUnlockPage = UnlockPage::MainPage_Main;
    bool WaitMonsterTransferAnimations = false;
    bool WaitCachaponAnimations = false;  // the player can tap everything meanwhile
    bool WaitEquipUpgradeAnimations = false;
    // Shown, it lets nobody go on before a monster has grown as far as the player can pay, or to level 3.
    bool WaitMonsterLevelUp = false;

    // ---- what it shows
    bool ShowBackground = true;  // all else is darkened; not where the words speak of it
    // Canvas units; 0: in the middle, unless that would hide what it talks about.
    float FromTop = 0;
    bool ShowTumbnail = false;
    bool CanSkip = true;
    NextButton NextButtonAudioClipType = NextButton::Next;
    std::vector<PartModel> Part;

    // ---- what it points to
    bool WaitTargetOnClick = false;
    std::string TargetUI;  // a screen's key
    // Names or tags of objects, each somewhere below the one before: _levelUp/_button. Of a|b the first
    // shown.
    std::string TargetPath;
    bool WaitUILoad = false;  // the next page comes when the tap has opened a screen

    RECORD(GuidePageAsset, field(WaitUnlockAnimations), field(WaitUnlockPage),
           field(WaitMonsterTransferAnimations), field(WaitCachaponAnimations),
           field(WaitEquipUpgradeAnimations), field(WaitMonsterLevelUp), field(ShowBackground),
           field(FromTop), field(ShowTumbnail), field(CanSkip), field(NextButtonAudioClipType),
           field(TargetUI), field(WaitUILoad))
};
ENUM_NAMES(GuidePageAsset::UnlockPage, MainPage_Main, Page_BattleList);
ENUM_NAMES(GuidePageAsset::NextButton, None, Next, Close);

struct GuidebookAsset {
    std::string Name;              // its key
    bool IsBeginnerTrain = false;  // one of the first lessons, which can be skipped all at once
    bool EndBeginnerTrain = false;
    std::string NextGuidebook;  // opens when this one has been read
    // With which lesson to go on when the player leaves the game during this one; none: the home page
    // chooses.
    std::string SaveKey;
    std::vector<GuidePageAsset> GuidePages;
    RECORD(GuidebookAsset, field(IsBeginnerTrain), field(EndBeginnerTrain), field(NextGuidebook),
           field(SaveKey))

    // For authors who try it out: now, whatever is open, was read or was skipped.
    void OpenGuidebook() const;
};
