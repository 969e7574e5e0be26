// A picture book. The files lie in content/books:
//
//     book
//         page background=1_StoryBG character=11101-111101_MonsterIcon position=0,80
//             traditionalChinese=... english="Once upon a time ..." japanese=...
#pragma once

#include "engine/content/Content.h"
#include "engine/core/Maths.h"
#include "engine/ui/Sprite.h"

struct StorybookPageSO {
    std::shared_ptr<Sprite> background;
    std::shared_ptr<Sprite> character;  // shown in its own size times the scale, or none
    Vec2 position;                      // of its middle, from the page's
    float scale = 1;
    std::string traditionalChinese, english, japanese;
    RECORD(StorybookPageSO, field(background), field(character), field(position), field(scale),
           field(traditionalChinese), field(english), field(japanese))
};

struct StorybookSO {
    std::vector<StorybookPageSO> pages;
};
