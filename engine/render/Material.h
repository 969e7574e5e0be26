// Named parameters that change how a picture or a model is shaded. Whoever draws with a material shares it;
// copy it to change one renderer alone. These names have an effect, others are only kept:
//     _Dissovle_Value              0 whole … 1 burnt away, while _Dissolve is 1
//     _Stone                       0 alive … 1 grey stone
//     _Opaqce                      opacity, 1 unless set
//     _Gray                        0 coloured … 1 without colour (a disabled picture)
//     _MaskValue                   0 shown … 1 wiped away from the left
//     _Inverse                     1: shows, in one colour, where the picture is clear
//     _Main_Color                  multiplies the colour
//     _Rim_Color                   light around a model's outline; none unless set
//     _MainTex                     x, y: moves the texture, in its widths and heights
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Maths.h"

enum class Blend : uint8_t { Alpha, Additive };

class Material {
public:
    Blend blend = Blend::Alpha;

    void Set(std::string_view name, float value) { Set(name, Color{value, value, value, value}); }
    void Set(std::string_view name, const Color& value);
    float Float(std::string_view name, float otherwise = 0) const;
    Color Value(std::string_view name, const Color& otherwise = {}) const;

private:
    std::vector<std::pair<std::string, Color>> _values;
};
