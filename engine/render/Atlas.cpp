#include "engine/render/Atlas.h"

#include <GLES3/gl3.h>

#include "engine/render/Device.h"

// A page takes 8 MB, without a graphics card of the program's own memory. One holds what most screens show on
// a phone.
static constexpr int kPageWidth = 2048, kPageHeight = 1024, kLargest = 1000;
static uint64_t g_frame = 1, g_renewed = 0;
static bool g_expectsLess = false;

AtlasPage::AtlasPage(int width, int height, bool repeat) : width(width), height(height) {
    UseDevice();
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

AtlasPage::~AtlasPage() { glDeleteTextures(1, &texture); }

static void Upload(const AtlasPage& page, int x, int y, const Bitmap& bitmap) {
    glBindTexture(GL_TEXTURE_2D, page.texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, bitmap.width, bitmap.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    bitmap.rgba.data());
}

// Its edge pixels once more around it, so that neighbours on the page never shine in.
static Bitmap WithRim(const Bitmap& from) {
    Bitmap to(from.width + 2, from.height + 2);
    for (int y = 0; y < to.height; ++y) {
        const uint8_t* source = &from.rgba[size_t(std::clamp(y - 1, 0, from.height - 1)) * from.width * 4];
        uint8_t* target = &to.rgba[size_t(y) * to.width * 4];
        std::memcpy(target, source, 4);
        std::memcpy(target + 4, source, size_t(from.width) * 4);
        std::memcpy(target + size_t(to.width - 1) * 4, source + size_t(from.width - 1) * 4, 4);
    }
    return to;
}

// Rows of pictures of about the same height; where there is no room for another row, any that is high enough.
static bool Place(AtlasPage& page, int width, int height, bool anyRow, int& x, int& y) {
    int top = 0;
    for (auto& shelf : page.shelves) {
        top = shelf.y + shelf.height;
        if (height > shelf.height || shelf.end + width > page.width) continue;
        if (height < shelf.height * 3 / 4 && !anyRow) continue;
        x = shelf.end;
        y = shelf.y;
        shelf.end += width;
        return true;
    }
    int rounded = (height + 7) / 8 * 8;
    if (top + rounded > page.height) return false;
    page.shelves.push_back({top, rounded, width});
    x = 0;
    y = top;
    return true;
}

static std::vector<std::shared_ptr<AtlasPage>>& Pages() {
    static auto& pages = *new std::vector<std::shared_ptr<AtlasPage>>;  // outlives the last static texture
    return pages;
}

static void Empty(AtlasPage& page) {
    ++page.emptied;
    page.shelves.clear();
}

static std::shared_ptr<AtlasPage> EmptyPage() {
    auto& pages = Pages();
    if (!pages.empty()) {
        auto& oldest =
            *std::min_element(pages.begin(), pages.end(), [](auto& a, auto& b) { return a->used < b->used; });
        if (oldest->used + 1 < g_frame) return Empty(*oldest), oldest;  // not even the last frame showed it
    }
    return pages.emplace_back(std::make_shared<AtlasPage>(kPageWidth, kPageHeight, false));
}

static std::shared_ptr<AtlasPage> FindRoom(int width, int height, int& x, int& y) {
    for (bool anyRow : {false, true})
        for (auto& page : Pages())
            if (Place(*page, width, height, anyRow, x, y)) return page;
    std::shared_ptr<AtlasPage> page = EmptyPage();
    Place(*page, width, height, false, x, y);
    return page;
}

// Pages with a single picture.
static std::vector<std::weak_ptr<AtlasPage>>& LonePages() {
    static auto& pages = *new std::vector<std::weak_ptr<AtlasPage>>;
    return pages;
}

static Slot AddAlone(const Bitmap& bitmap, bool repeat) {
    auto page = std::make_shared<AtlasPage>(bitmap.width, bitmap.height, repeat);
    Atlas::Touch(*page);
    LonePages().push_back(page);
    Upload(*page, 0, 0, bitmap);
    return {page, 0, 0, 0, bitmap.width, bitmap.height};
}

Slot Atlas::AddRepeating(const Bitmap& bitmap) { return AddAlone(bitmap, true); }

Slot Atlas::Add(const Bitmap& bitmap) {
    if (bitmap.width > kLargest || bitmap.height > kLargest) return AddAlone(bitmap, false);
    UseDevice();
    Bitmap rimmed = WithRim(bitmap);
    int x = 0, y = 0;
    std::shared_ptr<AtlasPage> page = FindRoom(rimmed.width, rimmed.height, x, y);
    Touch(*page);
    Upload(*page, x, y, rimmed);
    return {page, page->emptied, x + 1, y + 1, bitmap.width, bitmap.height};
}

void Atlas::Touch(AtlasPage& page) { page.used = g_frame; }
bool Atlas::Idle(const std::shared_ptr<AtlasPage>& page) {
    return page.use_count() == 1 && page->used < g_frame;
}

static constexpr uint64_t kPatience = 600;  // frames

// Gives a page's memory back; whoever still holds a place in it adds the picture again.
static void Discard(AtlasPage& page) {
    Empty(page);
    glDeleteTextures(1, &page.texture);
    page.texture = 0;
}

static bool DiscardUnseen(AtlasPage& page) {
    if (page.used + kPatience > g_frame) return false;
    Discard(page);
    return true;
}

void Atlas::NextFrame() {
    constexpr uint64_t kNowAndThen = 60;
    ++g_frame;
    // Each page has something that is shown, among much that no longer is: the more there are, the sooner.
    size_t more = Pages().size() - std::min(size_t(1), Pages().size());
    if (g_expectsLess && more && g_renewed + kPatience / more < g_frame) Renew();
    if (g_frame % kNowAndThen) return;
    std::erase_if(Pages(), [](auto& page) { return DiscardUnseen(*page); });
    std::erase_if(LonePages(), [](auto& held) {
        auto page = held.lock();
        return !page || DiscardUnseen(*page);
    });
}

uint64_t Atlas::Frame() { return g_frame; }

void Atlas::Renew() {
    for (auto& page : Pages()) Discard(*page);
    Pages().clear();
    g_renewed = g_frame;
    g_expectsLess = false;
}

void Atlas::ExpectLess() { g_expectsLess = true; }
