// A picture in memory: what files decode to and what is read back from the screen.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Maths.h"

struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;  // top row first, not premultiplied

    Image() = default;
    Image(int width, int height) : width(width), height(height), rgba(size_t(width) * height * 4) {}
    // From the top left corner.
    Color At(int x, int y) const;
    // Both raise IOException when the file can't be written or the bytes are no picture.
    void SavePng(const std::string& path) const;
    static Image Decode(std::string_view bytes);  // PNG, JPEG
};
