/*
 * Keeps the parameters in a short list that is searched by name; Set replaces a known name's value
 * in place, so no name stands twice.
 */
#include "engine/render/Material.h"

void Material::Set(std::string_view name, const Color& value) {
    for (auto& [known, old] : _values)
        if (known == name) {
            old = value;
            return;
        }
    _values.emplace_back(name, value);
}

Color Material::Value(std::string_view name, const Color& otherwise) const {
    for (auto& [known, value] : _values)
        if (known == name) return value;
    return otherwise;
}

float Material::Float(std::string_view name, float otherwise) const {
    // A plain number was stored in all four channels, so the red one gives it back.
    return Value(name, {otherwise, 0, 0, 0}).r;
}
