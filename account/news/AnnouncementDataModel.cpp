/*
 * Turns the web server's document into announcements ready to display. Each entry of its "item"
 * list is a string that itself holds JSON, so ParseDocument() parses the outer text and the
 * constructor parses each entry. All three languages are kept and the choice is made at each read,
 * so a change of language needs no new parse.
 */
#include "account/news/AnnouncementDataModel.h"

#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "shell/InLanguage.h"
#include "shell/Strings.h"

using nlohmann::json;

static constexpr struct {
    AnnouncementType type;
    int name;
    const char* icon;
} kTypes[] = {
    {AnnouncementType::System, 962_text, "Icon_News"},
    {AnnouncementType::Maintenance, 963_text, "Icon_Maintenance"},
    {AnnouncementType::Activity, 964_text, "Icon_Event"},
};

std::vector<AnnouncementDataModel> AnnouncementDataModel::ParseDocument(const std::string& text) {
    std::vector<AnnouncementDataModel> announcements;
    // With exceptions switched off, a text that isn't JSON becomes a discarded value, which is no
    // object and so fails the next test.
    json document = json::parse(text, nullptr, false);
    if (!document.is_object() || !document.contains("item") || !document["item"].is_array())
        throw FormatException("no list of announcements");
    for (const json& item : document["item"]) {
        try {
            // A constructor that throws leaves the vector as it was, so one bad entry costs only
            // itself.
            announcements.emplace_back(item.get<std::string>());
        } catch (const json::exception& e) {
            LogError(std::string("An announcement can't be read: ") + e.what());
        }
    }
    return announcements;
}

// A language that is missing or isn't a string throws, and ParseDocument() then drops the whole
// announcement.
template <class Json>
AnnouncementDataModel::PerLanguage AnnouncementDataModel::Read(const Json& texts) {
    return {texts.at("tc"), texts.at("en"), texts.at("jp")};
}

AnnouncementDataModel::AnnouncementDataModel(const std::string& text) {
    json data = json::parse(text);
    m_Guid = data.at("guid");
    m_Title = Read(data.at("title"));
    m_TitleContentImageId = Read(data.at("titleContentImageId"));
    m_IsTitleContentImage = data.at("isTitleContentImage");
    m_Content = Read(data.at("content"));
    m_ContentImageId = Read(data.at("contentImageId"));
    m_IsContentImage = data.at("isContentImage");
    m_Type = AnnouncementType(data.at("type").get<int>());
    auto date = Split(data.at("date").get<std::string>(), "/");
    // Guarantees three parts: "2021/3" gives 2021, 3 and an empty text, whose day becomes 0, so
    // Date() shows "2021/03/00".
    date.resize(3);
    m_DateYear = TryParse<int32_t>(date[0]).value_or(0);
    m_DateMonth = TryParse<int32_t>(date[1]).value_or(0);
    m_DateDay = TryParse<int32_t>(date[2]).value_or(0);
}

std::string AnnouncementDataModel::PerLanguage::Chosen() const { return InLanguage(tc, en, jp); }

std::string AnnouncementDataModel::Date() const {
    return Format("{0:0000}/{1:00}/{2:00}", m_DateYear, m_DateMonth, m_DateDay);
}

std::string AnnouncementDataModel::TypeName() const {
    for (const auto& type : kTypes)
        if (type.type == m_Type) return Text(type.name);
    return {};
}
std::string AnnouncementDataModel::TypeIcon() const {
    for (const auto& type : kTypes)
        if (type.type == m_Type) return type.icon;
    return {};
}
