/*
 * Reads the announcements from an outline text and returns them as one JSON document, completing
 * the text on the way. Each top item becomes an AnnouncementAsset, and the items under it give its
 * texts by language. A guid or date that is lacking is appended to the item's line in memory. The
 * file is replaced only after every item has been read, so an exception on the way leaves it as it
 * was.
 */
#include "server/Announcements.h"

#include <nlohmann/json.hpp>

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"
#include "engine/core/DateTime.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"

using nlohmann::ordered_json;

// What authors write in one language; pictures go by content key.
struct AnnouncementText {
    std::string title, content, banner, picture;
    RECORD(AnnouncementText, field(title), field(content), field(banner), field(picture))
};

struct AnnouncementAsset {
    std::string guid, date;
    int type = 11;  // 1 system, 2 maintenance, 11 event
    RECORD(AnnouncementAsset, field(guid), field(date), field(type))

    // Makes it news again.
    void UpdateGuid() { guid = Trim(ReadFile("/proc/sys/kernel/random/uuid")); }

    std::string DataJson(const AnnouncementText (&texts)[3]) const {
        auto each = [&](std::string AnnouncementText::*part) {
            return ordered_json{{"tc", texts[0].*part}, {"en", texts[1].*part}, {"jp", texts[2].*part}};
        };
        ordered_json json;
        json["guid"] = guid;
        json["title"] = each(&AnnouncementText::title);
        json["titleContentImageId"] = each(&AnnouncementText::banner);
        // The tc text alone decides for all three languages whether there is a picture.
        json["isTitleContentImage"] = !texts[0].banner.empty();
        json["content"] = each(&AnnouncementText::content);
        json["contentImageId"] = each(&AnnouncementText::picture);
        json["isContentImage"] = !texts[0].picture.empty();
        json["type"] = type;
        json["date"] = date;
        return json.dump();
    }
};

std::string AnnouncementDocument(const std::string& file) {
    ordered_json items = ordered_json::array();
    const std::string text = ReadFile(file);
    std::vector<std::string> lines = Split(text, "\n");
    for (const Outline& item : Outline::Parse(text, file).items) {
        auto asset = ReadSettings<AnnouncementAsset>(item, file);
        // Item lines count from 1, the vector from 0. The reference lets both additions below land
        // in lines, which is joined again at the end.
        std::string& line = lines.at(size_t(item.line - 1));
        if (asset.guid.empty()) asset.UpdateGuid(), line += " guid=" + asset.guid;
        if (asset.date.empty())
            asset.date = DateTime::Now().Local().ToString("yyyy/MM/dd"), line += " date=" + asset.date;
        AnnouncementText texts[3];
        for (const Outline& text : item.items) {
            static const std::string languages[] = {"tc", "en", "jp"};
            auto language = std::find(std::begin(languages), std::end(languages), text.Word(0));
            if (language == std::end(languages))
                throw FormatException(file + ":" + std::to_string(text.line) + ": " + text.Word(0) +
                                      " is none of tc, en and jp");
            // The place in languages is the index that DataJson reads: 0 tc, 1 en, 2 jp. A
            // language that is not given keeps empty texts.
            texts[language - languages] = ReadSettings<AnnouncementText>(text, file);
        }
        // DataJson returns text, so each item goes in as a JSON string, not as a nested object.
        items.push_back(asset.DataJson(texts));
    }
    if (std::string complete = Join("\n", lines); complete != text) ReplaceFile(file, complete);
    return ordered_json{{"item", items}}.dump(1);
}
