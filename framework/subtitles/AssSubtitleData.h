// What a subtitle script says: its header, its styles and its lines, in the order of the file.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/scene/Fields.h"

namespace Quarn::Subtitles {

enum class CollisionType { Normal, Reverse };
enum class WrapStyleType { SmartWrapping, EndOfLine, NoWordWrapping, InverseSmartWrapping };
enum class BorderStyleType { OutlineAndDropShadow = 1, OpaqueBox = 3 };
// As on the keypad: 1 is the lower left corner, 9 the upper right one.
enum class AlignmentType {
    LowerLeft = 1,
    LowerCenter,
    LowerRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    UpperLeft,
    UpperCenter,
    UpperRight
};
enum class EncodingType { ANSI = 0, Default = 1, ShiftJIS = 128, GB2312 = 134, Big5 = 136 };
enum class EventType { Dialogue, Comment, Picture, Sound, Movie, Command };

struct ScriptInfoData {
    std::string Title, OriginalScript, OriginalTranslation, OriginalEditing, OriginalTiming;
    int SynchPoint = 0;
    std::string ScriptUpdatedBy, UpdateDetails, ScriptType = "v4.00+";
    CollisionType Collisions = CollisionType::Normal;
    float PlayResY = 0, PlayResX = 0, PlayDepth = 0, Timer = 100;
    WrapStyleType WrapStyle = WrapStyleType::SmartWrapping;
    bool ScaledBorderAndShadow = true;
};

struct StyleData {
    std::string Name, Fontname = "Arial";
    int Fontsize = 0;
    Color PrimaryColour{0, 0, 0, 0}, SecondaryColour{0, 0, 0, 0}, OutlineColor{0, 0, 0, 0},
        BackColour{0, 0, 0, 0};
    bool Bold = false, Italic = false, Underline = false, Strikeout = false;
    float ScaleX = 100, ScaleY = 100;  // percent
    float Spacing = 0, Angle = 0;
    BorderStyleType BorderStyle = BorderStyleType::OutlineAndDropShadow;
    float Outline = 0, Shadow = 0;
    AlignmentType Alignment = AlignmentType(0);  // none
    float MarginL = 0, MarginR = 0, MarginV = 0;
    EncodingType Encoding = EncodingType::Default;  // the text itself arrives decoded
};

struct EventData {
    EventType Type = EventType::Dialogue;
    int Marked = 0, Layer = 0;
    TimeSpan Start, End;
    std::string Style, Name;
    float MarginL = 0, MarginR = 0, MarginV = 0;
    std::string Effect, Text;
};

// A section that the script doesn't have, or that can't be read, is absent.
struct AssSubtitleData {
    std::optional<ScriptInfoData> ScriptInfo;
    std::optional<std::vector<StyleData>> Styles;
    std::optional<std::vector<EventData>> Events;
};

}  // namespace Quarn::Subtitles

ENUM_NAMES(Quarn::Subtitles::CollisionType, Normal, Reverse);
ENUM_NAMES(Quarn::Subtitles::WrapStyleType, SmartWrapping, EndOfLine, NoWordWrapping, InverseSmartWrapping);
ENUM_NAMES(Quarn::Subtitles::BorderStyleType, OutlineAndDropShadow, OpaqueBox);
ENUM_NAMES(Quarn::Subtitles::AlignmentType, LowerLeft, LowerCenter, LowerRight, MiddleLeft, MiddleCenter,
           MiddleRight, UpperLeft, UpperCenter, UpperRight);
ENUM_NAMES(Quarn::Subtitles::EncodingType, ANSI, Default, ShiftJIS, GB2312, Big5);
