// Fills a record (RECORD, Fields.h) from the settings of an outline's item. Values of a list are separated by
// semicolons. Raises FormatException with the file and the line.
#pragma once

#include "engine/content/Outline.h"
#include "engine/scene/Fields.h"

void ReadSettings(void* record, std::span<const Field> fields, const Outline& item, const std::string& file);
template <FieldRecord T>
T ReadSettings(const Outline& item, const std::string& file) {
    T record;
    ReadSettings(&record, T::RecordFields(), item, file);
    return record;
}
