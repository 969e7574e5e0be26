/*
 * Fills the fields of a record from an item's settings. ReadSettings finds the field of each
 * setting by name, and ReadValue hands the text to the parser of the field's type or, for a list,
 * to that of its elements.
 */
#include "engine/content/Settings.h"

static void ReadValue(void* place, const FieldType& type, std::string_view value) {
    if (type.parse) return type.parse(place, value);
    if (!type.element || !type.element->parse)
        throw FormatException("no " + type.name() + " can be written in a text");
    // "1;2" and "1;2;" both give two elements, "1;;2" gives three with an empty text in the
    // middle, and an empty value parses none.
    for (size_t index = 0; !value.empty(); ++index) {
        size_t end = std::min(value.find(';'), value.size());
        type.element->parse(type.item(place, index), value.substr(0, end));
        value.remove_prefix(std::min(end + 1, value.size()));
    }
}

void ReadSettings(void* record, std::span<const Field> fields, const Outline& item, const std::string& file) {
    for (const Outline::Setting& setting : item.settings) {
        try {
            auto field =
                std::find_if(fields.begin(), fields.end(), [&](auto& f) { return setting.name == f.name; });
            if (field == fields.end()) throw FormatException("there is no setting \"" + setting.name + "\"");
            ReadValue(field->at(record), *field->type, setting.value);
        } catch (const Exception& e) {
            // The line is the setting's own, since an item's settings may stand on several lines.
            throw FormatException(file + ":" + std::to_string(setting.line) + ": " + e.Message());
        }
    }
}
