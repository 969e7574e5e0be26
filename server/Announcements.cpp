#include "server/Announcements.h"

#include <nlohmann/json.hpp>

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"

using nlohmann::ordered_json;

// What authors write in one language; pictures go by content key.
struct AnnouncementText {
    std::string title, content, banner, picture;
    RECORD(AnnouncementText, field(title), field(content), field(banner), field(picture))
};

struct AnnouncementAsset {
    std::string guid, date;
    int type = 0;  // 1 system, 2 maintenance, 11 event
    RECORD(AnnouncementAsset, field(guid), field(date), field(type))

    std::string DataJson(const AnnouncementText (&texts)[3]) const {
        auto each = [&](std::string AnnouncementText::*part) {
            return ordered_json{{"tc", texts[0].*part}, {"en", texts[1].*part}, {"jp", texts[2].*part}};
        };
        ordered_json json;
        json["guid"] = guid;
        json["title"] = each(&AnnouncementText::title);
        json["titleContentImageId"] = each(&AnnouncementText::banner);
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
    for (const Outline& item : Outline::Parse(ReadFile(file), file).items) {
        auto asset = ReadSettings<AnnouncementAsset>(item, file);
        AnnouncementText texts[3];
        for (const Outline& text : item.items) {
            static const std::string languages[] = {"tc", "en", "jp"};
            auto language = std::find(std::begin(languages), std::end(languages), text.Word(0));
            if (language == std::end(languages))
                throw FormatException(file + ":" + std::to_string(text.line) + ": " + text.Word(0) +
                                      " is none of tc, en and jp");
            texts[language - languages] = ReadSettings<AnnouncementText>(text, file);
        }
        items.push_back(asset.DataJson(texts));
    }
    return ordered_json{{"item", items}}.dump(1);
}
