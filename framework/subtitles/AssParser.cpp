/*
 * Cuts a script into its sections and fills records from their lines. Parse finds the sections,
 * KeyValues splits a body into keys and values, and ReadTable matches the values of a line with
 * the names in the Format line. Tables of names lead to the reader for each field, and the type of
 * the field chooses the Read overload. A value that can't be read leaves the default of its field,
 * while an unknown column or a missing value raises an exception. The header should come before
 * the styles, because its script type decides whether they are read.
 */
#include "framework/subtitles/AssParser.h"

#include "engine/core/Number.h"
#include "engine/core/Regex.h"
#include "engine/core/Text.h"
#include "framework/ZVDebugMsg.h"

namespace Quarn::Subtitles {

namespace {

// ---------------------------------------------------------------- values: what doesn't read changes nothing

void Read(const std::string& text, std::string& to) { to = text; }
// A failed parse gives back the old value, so the defaults in the structs hold for bad input.
void Read(const std::string& text, int& to) { to = TryParse<int32_t>(text).value_or(to); }
void Read(const std::string& text, float& to) { to = TryParse<float>(text).value_or(to); }
// Every number but 0 means true, so -1 and 1 both switch a style on.
void Read(const std::string& text, bool& to) {
    if (auto number = TryParse<int32_t>(text)) to = *number != 0;
}

// The assignment follows a successful parse, so a bad text leaves the field alone. Exceptions of
// other kinds pass through.
template <class T>
void ReadField(const std::string& text, T& to) {
    try {
        to = FieldText<T>::Parse(text);
    } catch (const FormatException&) {
    }
}
// Only the prefix differs from a web colour: &H00FF0080 is parsed as #00FF0080.
void Read(const std::string& text, Color& to) { ReadField(Replace(text, "&H", "#"), to); }

// By name or by number, also one without a name.
template <class Enum>
requires std::is_enum_v<Enum>
void Read(const std::string& text, Enum& to) {
    // The number isn't checked against the enumeration: an alignment of 12 is stored as it is, and
    // Subtitle::Place has to cope with it.
    if (auto number = TryParse<int32_t>(text)) return void(to = Enum(*number));
    ReadField(text, to);
}

// 0:01:02.5
void Read(const std::string& text, TimeSpan& to) {
    // 0:01:02.5 gives 0 * 3600 + 1 * 60 + 2.5 = 62.5 seconds. If one of the three parts doesn't
    // read, the old time stays.
    auto parts = Split(text, ":");
    if (parts.size() != 3) return;
    auto hours = TryParse<int32_t>(parts[0]), minutes = TryParse<int32_t>(parts[1]);
    auto seconds = TryParse<double>(parts[2]);
    if (hours && minutes && seconds) to = TimeSpan::FromSeconds(*hours * 3600.0 + *minutes * 60.0 + *seconds);
}

// ---------------------------------------------------------------- columns and keys

template <class Record>
using Columns = std::unordered_map<std::string, std::function<void(const std::string&, Record&)>>;

// Makes the reader of one member. Read is chosen by the member's type, so a field of a new type
// that is no enumeration needs its own overload above.
template <class Record, class Value>
std::function<void(const std::string&, Record&)> Into(Value Record::*member) {
    return [member](const std::string& text, Record& record) { Read(text, record.*member); };
}

// These values are words, which the reader for bool, made for numbers, would pass over.
void ReadYesOrTrue(const std::string& text, ScriptInfoData& info) {
    if (text == "yes" || EqualsIgnoringCase(text, "true")) info.ScaledBorderAndShadow = true;
    if (EqualsIgnoringCase(text, "false")) info.ScaledBorderAndShadow = false;
}
// The value repeats the name of its column: Marked=1 gives 1, and a bare number changes nothing.
void ReadMarked(const std::string& text, EventData& event) {
    static const Regex eventMarkedPattern("Marked=(?<value>.*)");
    for (auto& match : eventMarkedPattern.Matches(text)) Read(match["value"], event.Marked);
}

// Built at the first call and shared from then on. Keys must match exactly, and a key that isn't
// listed is passed over.
const Columns<ScriptInfoData>& InfoKeys() {
    using S = ScriptInfoData;
    static const Columns<S> keys = {
        {"Title", Into(&S::Title)},
        {"Original Script", Into(&S::OriginalScript)},
        {"Original Translation", Into(&S::OriginalTranslation)},
        {"Original Editing", Into(&S::OriginalEditing)},
        {"Original Timing", Into(&S::OriginalTiming)},
        {"Synch Point", Into(&S::SynchPoint)},
        {"Script Updated By", Into(&S::ScriptUpdatedBy)},
        {"Update Details", Into(&S::UpdateDetails)},
        {"Script Type", Into(&S::ScriptType)},
        {"Collisions", Into(&S::Collisions)},
        {"PlayResY", Into(&S::PlayResY)},
        {"PlayResX", Into(&S::PlayResX)},
        {"PlayDepth", Into(&S::PlayDepth)},
        {"Timer", Into(&S::Timer)},
        {"WrapStyle", Into(&S::WrapStyle)},
        {"ScaledBorderAndShadow", &ReadYesOrTrue},
    };
    return keys;
}

// Each name leads to the member that takes its value; columns may stand in any order in the
// script, as ReadTable goes by the Format line.
const Columns<StyleData>& StyleColumns() {
    using S = StyleData;
    static const Columns<S> columns = {
        {"Name", Into(&S::Name)},
        {"Fontname", Into(&S::Fontname)},
        {"Fontsize", Into(&S::Fontsize)},
        {"PrimaryColour", Into(&S::PrimaryColour)},
        {"SecondaryColour", Into(&S::SecondaryColour)},
        {"OutlineColor", Into(&S::OutlineColor)},
        {"BackColour", Into(&S::BackColour)},
        {"Bold", Into(&S::Bold)},
        {"Italic", Into(&S::Italic)},
        {"Underline", Into(&S::Underline)},
        {"Strikeout", Into(&S::Strikeout)},
        {"ScaleX", Into(&S::ScaleX)},
        {"ScaleY", Into(&S::ScaleY)},
        {"Spacing", Into(&S::Spacing)},
        {"Angle", Into(&S::Angle)},
        {"WrapStyle", Into(&S::BorderStyle)},
        {"Outline", Into(&S::Outline)},
        {"Shadow", Into(&S::Shadow)},
        {"Alignment", Into(&S::Alignment)},
        {"MarginL", Into(&S::MarginL)},
        {"MarginR", Into(&S::MarginR)},
        {"MarginV", Into(&S::MarginV)},
        {"Encoding", Into(&S::Encoding)},
    };
    return columns;
}

// The type of an event has no column here: ReadTable is asked for Dialogue lines alone, which is
// the default of that field.
const Columns<EventData>& EventColumns() {
    using E = EventData;
    static const Columns<E> columns = {
        {"Layer", Into(&E::Layer)},
        {"Marked", &ReadMarked},
        {"Start", Into(&E::Start)},
        {"End", Into(&E::End)},
        {"Style", Into(&E::Style)},
        {"Name", Into(&E::Name)},
        {"MarginL", Into(&E::MarginL)},
        {"MarginR", Into(&E::MarginR)},
        {"MarginV", Into(&E::MarginV)},
        {"Effect", Into(&E::Effect)},
        {"Text", [](const std::string& text, E& event) { event.Text = Replace(text, "\\n", "\n"); }},
    };
    return columns;
}

// ---------------------------------------------------------------- lines

struct KeyValue {
    std::string key, value;
};
// The key ends at the first colon, so "Dialogue: 0,0:00:01.00" gives the key Dialogue and the
// value "0,0:00:01.00" with its colons. Lines that begin with a semicolon or an exclamation mark
// are comments and don't match.
std::vector<KeyValue> KeyValues(std::string_view body) {
    static const Regex keyValuePattern(R"(^(?<key>[^\s;!:][^;!:\r\n]*):[ \t]*(?<value>.*)$)",
                                       Regex::EachLine);
    std::vector<KeyValue> lines;
    for (auto& match : keyValuePattern.Matches(body)) lines.push_back({match["key"], match["value"]});
    return lines;
}
// Blanks around a comma go with it: "Name , Fontname" gives Name and Fontname, which the tables
// can find.
std::vector<std::string> SplitValues(const std::string& line) {
    static const Regex splitPattern(R"(\s*,\s*)");
    return splitPattern.Split(line);
}

// One record for each line of that key, read by the names in the Format line before them. `rest`, the last
// column of the events, takes all values that are left.
template <class Record>
std::optional<std::vector<Record>> ReadTable(std::string_view body, std::string_view key,
                                             const Columns<Record>& columns, std::string_view rest,
                                             std::string_view problem) {
    // The first line that has a key must be the Format line, since the values mean nothing without
    // its names.
    auto lines = KeyValues(body);
    if (lines.empty() || lines[0].key != "Format") {
        Zavel::ZVDebugMsg::CustomLogError(problem, "red");
        return {};
    }
    const auto names = SplitValues(lines[0].value);
    std::vector<Record> records;
    for (size_t i = 1; i < lines.size(); ++i) {
        // Lines with other keys, such as Comment among the events, are left out.
        if (lines[i].key != key) continue;
        auto values = SplitValues(lines[i].value);
        // The record starts with its defaults, which stay for columns that the Format line doesn't
        // name. The reference holds because the vector doesn't grow until the next line.
        Record& record = records.emplace_back();
        for (size_t column = 0; column < names.size(); ++column) {
            auto read = columns.find(names[column]);
            // Column names are checked while a record is read, so a table without records raises
            // nothing. The exception drops the records read so far.
            if (read == columns.end())
                throw InvalidCastException("subtitles have no column \"" + names[column] + "\"");
            if (names[column] == rest) {
                // With ten columns and Text the last, a line of eleven values has its values 9 and
                // 10, counted from 0, joined again by a comma. With fewer values than columns the
                // minimum keeps subspan within range, and the text is empty.
                size_t from = std::min(column, values.size());
                read->second(Join(",", std::span(values).subspan(from)), record);
            } else if (column < values.size()) {
                read->second(values[column], record);
            } else {
                throw ArgumentOutOfRangeException(names[column]);
            }
        }
    }
    return records;
}

}  // namespace

// Of a key that occurs twice, the later value that can be read wins.
ScriptInfoData AssParser::ParseScriptInfo(std::string_view body) {
    ScriptInfoData info;
    for (auto& [key, value] : KeyValues(body))
        if (auto read = InfoKeys().find(key); read != InfoKeys().end()) read->second(value, info);
    return info;
}

std::optional<std::vector<StyleData>> AssParser::ParseStyles(std::string_view body,
                                                             std::string_view styleType) {
    if (styleType == "v4.00+")
        return ReadTable(body, "Style", StyleColumns(), "", "Parse styles failed: Invalid format.");
    Zavel::ZVDebugMsg::CustomLogError("Parse styles failed: Invalid style type.", "red");
    return {};
}

std::optional<std::vector<EventData>> AssParser::ParseEvents(std::string_view body) {
    return ReadTable(body, "Dialogue", EventColumns(), "Text", "Load events failed: Invalid format.");
}

AssSubtitleData AssParser::Parse(std::string_view input) {
    // A section is its bracketed name and the lines right after it; a blank line or a line
    // beginning with a bracket ends it.
    static const Regex sectionPattern(R"(^\[(?<section>[^\]\r\n]+)](?<value>(?:\r?\n(?:[^[\r\n].*))*))",
                                      Regex::EachLine);
    // Left in place, the mark would stand before the first bracket, and the pattern wouldn't find
    // that section at the start of its line.
    if (input.starts_with("\xEF\xBB\xBF"))
        input.remove_prefix(3);  // many editors begin such files with a mark
    AssSubtitleData data;
    for (auto& match : sectionPattern.Matches(input)) {
        // Without the carriage returns, the readers get the same lines from files of either line
        // ending.
        const std::string section = match["section"], body = Replace(match["value"], "\r", "");
        if (section == "Script Info") data.ScriptInfo = ParseScriptInfo(body);
        // Without a header read before, the default type v4.00+ applies. The temporary header
        // lives until the call returns, so the view of its type stays valid.
        if (section == "V4+ Styles")
            data.Styles = ParseStyles(body, data.ScriptInfo.value_or(ScriptInfoData()).ScriptType);
        if (section == "Events") data.Events = ParseEvents(body);
    }
    return data;
}

}  // namespace Quarn::Subtitles
