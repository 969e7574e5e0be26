// Reads subtitle scripts of the Advanced SubStation Alpha format, version 4.00+: the header, the styles and
// the dialogue. Override tags stay in the text as they are; only \n becomes a line break. Colours are those
// of web pages, in the order red, green, blue, alpha, with &H in place of the #: &HFF000080 is half-clear
// red.
#pragma once

#include "framework/subtitles/AssSubtitleData.h"

namespace Quarn::Subtitles {

class AssParser {
public:
    // Raises when the styles or the events have a column that is not known, or a line with too few values.
    static AssSubtitleData Parse(std::string_view input);

    static ScriptInfoData ParseScriptInfo(std::string_view body);
    // Both report what is wrong and give nothing when the section doesn't begin with its Format line.
    static std::optional<std::vector<StyleData>> ParseStyles(std::string_view body,
                                                             std::string_view styleType);
    static std::optional<std::vector<EventData>> ParseEvents(std::string_view body);
};

}  // namespace Quarn::Subtitles
