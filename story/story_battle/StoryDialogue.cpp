/*
 * Shows the conversation from a table that says for each line who speaks, who is seen and which
 * mark appears. Talk turns the widgets on or off for the current line, then has ShowPortraits
 * place and colour the speakers and TypeLine spell out the text. They share Word_Status_Ram, the
 * number of the line, which NextLine moves on while it sets the line's clocks back to 0. Talk has
 * to come first, since it checks that number against the table for the other two.
 */
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/ui/TypedLine.h"
#include "story/story_battle/StoryScript.h"

namespace {

// The numbers are also bit positions in shown and indices into DialogBox_Role and Speaker_Name, so
// portraits and name texts have to keep this order.
enum Speaker { Hero, King, Lantern };  // the hero stands on the left
enum Mark { NoMark = -1, KingAngry, KingCries, HeroStartled, HeroCries, HeroAsks, HeroSweats, HeroAngry };

struct Spoken {
    Speaker speaker;
    int shown;             // who is to be seen, a bit for each speaker
    Mark mark = NoMark;    // over a head
    bool atOnce = true;    // otherwise the speaker fades and slides in
    bool unknown = false;  // has not said a name yet
};
constexpr int kHero = 1 << Hero, kKing = 1 << King, kLantern = 1 << Lantern;
// A row goes with the text of the same index in Word. The speaker may be missing from shown: in
// the first row the king is heard but not seen.
constexpr Spoken kLines[] = {
    {King, 0},
    {King, kKing, KingCries, false},
    {King, kKing, KingAngry},
    {Hero, kHero | kKing, NoMark, false},
    {King, kHero | kKing, NoMark, false},
    {Hero, kHero | kKing, HeroAngry, false},
    {King, kHero | kKing, NoMark, false},
    {King, kHero | kKing, NoMark, false},
    {King, kHero | kKing, NoMark, false},
    {King, kHero | kKing, NoMark, false},
    {Hero, kHero | kKing},
    {Hero, kHero, NoMark, false},
    {Hero, kHero},
    {Lantern, kHero, NoMark, true, true},
    {Hero, kHero, HeroAsks},
    {Lantern, kHero, NoMark, true, true},
    {Lantern, kHero | kLantern, NoMark, false, true},
    {Hero, kHero | kLantern, HeroCries},
    {Lantern, kHero | kLantern},
    {Lantern, kHero | kLantern},
    {Hero, kHero | kLantern},
    {Hero, kHero | kLantern},
    {Hero, kHero | kLantern, HeroAngry},
    {Hero, kHero | kLantern, HeroSweats},
    {Lantern, kHero | kLantern},
    {Hero, kHero | kLantern},
    {Hero, kHero | kLantern},
    {Lantern, kHero | kLantern},
    {Hero, kHero | kLantern},
    {Lantern, kHero | kLantern},
};
// Row numbers in kLines, counted from 0; a row added or removed before them shifts both.
constexpr int kFallsAsleep = 10, kWakesUp = 11;
constexpr int kOverThePicture = -1;  // order of the canvas, still below the panels

}  // namespace

void StoryScript::NextLine() {
    ++Word_Status_Ram;
    _lineTime = _typed = 0;
    EndVFX->SetActive(Word_Status_Ram == kFallsAsleep);
    if (Word_Status_Ram != kWakesUp) return;
    mainCanvas->SetOrder(kOverThePicture);
    GameSpeedButton->SetActive(false);  // the picture covers it
}

void StoryScript::Talk() {
    // After the last line the number equals the size of the table; that counts as closed, so no
    // row past the end is read.
    bool open = !DialogBox_Close && Word_Status_Ram < int(std::size(kLines));
    Speaker speaker = open ? kLines[Word_Status_Ram].speaker : Hero;
    for (int box = 0; box < int(DialogBox.size()); ++box)
        DialogBox[size_t(box)]->SetActive(open && box == (speaker == Hero ? 0 : 1));
    for (int mark = 0; mark < int(DialogBox_Expression.size()); ++mark)
        DialogBox_Expression[size_t(mark)]->SetActive(open && kLines[Word_Status_Ram].mark == mark);
    if (open) {
        ShowPortraits();
        return TypeLine();
    }
    for (auto& portrait : DialogBox_Role) portrait->SetEnabled(false);
    _slide = 0;
}

// The speaker stands in front, the others in the shade.
void StoryScript::ShowPortraits() {
    constexpr float kFadeIn = 255 / 180.0f, kSlideIn = 1, kFadeOut = 0.7f;  // seconds
    constexpr float kWay = 100, kLanternAside = 75;                         // canvas units
    const Color kShade = Color::Hex(0x505050FF);
    const Spoken& line = kLines[Word_Status_Ram];
    if (line.atOnce) {
        _portraitAlpha = _slide = 0;
    } else {
        // NextLine leaves both values alone: after a line shown at once they start from 0, and
        // over several sliding lines in a row they run on.
        _portraitAlpha = Clamp01(_portraitAlpha + Clock::FrameTime() / kFadeIn);
        _slide = Clamp01(_slide + Clock::FrameTime() / kSlideIn);
    }
    for (int who = 0; who < int(DialogBox_Role.size()); ++who) {
        UIImage& portrait = *DialogBox_Role[size_t(who)];
        portrait.SetEnabled(line.shown >> who & 1);
        if (Word_Status_Ram == kFallsAsleep) {
            portrait.SetColor(Color{}.WithAlpha(1 - Clamp01(_lineTime / kFadeOut)));
            continue;
        }
        portrait.SetColor(who != line.speaker ? kShade : Color{}.WithAlpha(line.atOnce ? 1 : _portraitAlpha));
        bool left = who == Hero;
        float aside = who == Lantern ? kLanternAside : 0;
        if (who == line.speaker) {
            portrait.Holder().SetSiblingIndex(int(DialogBox_Role.size()) - 1);
            // With _slide at 0.25 the hero is 75 units left of his place, the king 75 to the
            // right, and the lantern 150, its own 75 included.
            if (!line.atOnce) aside += (left ? -kWay : kWay) * (1 - _slide);
        }
        // Going back to the place first keeps aside from adding up frame after frame.
        portrait.Holder().SetWorldPosition(DialogBox_RolePos.at(left ? 0 : 1)->WorldPosition());
        portrait.Rectangle().SetAnchoredPosition(portrait.Rectangle().AnchoredPosition() + Vec2{aside, 0});
    }
}

void StoryScript::TypeLine() {
    const Spoken& line = kLines[Word_Status_Ram];
    const std::string& words = Word.at(size_t(Word_Status_Ram));
    // Fractions add up between frames: at 60 frames a second and 0.03 seconds a letter, each frame
    // brings about 0.56 of a letter.
    _typed += Clock::FrameTime() / letterPause;
    size_t box = line.speaker == Hero ? 0 : 1, letters = Utf16Length(words);
    Speaker_Font.at(box)->SetText(line.unknown ? "???" : Speaker_Name.at(size_t(line.speaker)));
    WordFont.at(box)->SetText(TypedLine(words, size_t(_typed)));
    Next_text_ui.at(box)->SetActive(_typed >= float(letters) && TapCounts());
}
