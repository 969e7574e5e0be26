// Texture memory. Small pictures, letters and shape corners share pages, so that a whole screen is drawn with
// a few texture changes. When the pages are full, the one that was not used for longest is emptied: whoever
// holds a slot asks Alive() before each use, and adds its picture again when it is gone.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Maths.h"

// Premultiplied, top row first.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
    Bitmap() = default;
    Bitmap(int width, int height) : width(width), height(height), rgba(size_t(width) * height * 4) {}
};

struct AtlasPage {
    AtlasPage(int width, int height, bool repeat);
    ~AtlasPage();
    AtlasPage(const AtlasPage&) = delete;

    uint32_t texture = 0;
    int width, height;
    uint32_t emptied = 0;  // how often
    uint64_t used = 0;     // frame
    struct Shelf {
        int y, height, end;
    };
    std::vector<Shelf> shelves;
};

struct Slot {
    std::shared_ptr<AtlasPage> page;
    uint32_t emptied = 0;
    int x = 0, y = 0, width = 0, height = 0;  // a negative height: the bottom row comes first

    bool Alive() const { return page && page->emptied == emptied; }
    // From 0…1 of the picture, y up, to 0…1 of the page.
    Vec2 Map(Vec2 uv) const {
        return {(x + uv.x * width) / page->width, (y + (1 - uv.y) * height) / page->height};
    }
};

namespace Atlas {
// Into a shared page, or a page of its own when it is large.
Slot Add(const Bitmap& bitmap);
// Into a page of its own, where it repeats beyond its edges.
Slot AddRepeating(const Bitmap& bitmap);
// Keeps pages that this frame draws from being emptied during it.
void Touch(AtlasPage& page);
// Nothing else holds the page, and this frame hasn't drawn from it.
bool Idle(const std::shared_ptr<AtlasPage>& page);
void NextFrame();
uint64_t Frame();  // counts on from 1
// Empties the shared pages, between two frames: what was only shown before would fill page after page. The
// rest comes back when it is drawn.
void Renew();
// After something large has closed: does so soon if the rest may do with fewer pages.
void ExpectLess();
}  // namespace Atlas
