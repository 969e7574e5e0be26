// One announcement of the game's makers, as the web server publishes it: news, maintenance or an event.
#pragma once

#include <set>
#include <string>
#include <vector>

enum class AnnouncementType { System = 1, Maintenance = 2, Activity = 11 };

class AnnouncementDataModel {
public:
    // The document's announcements in its order. One that can't be read is logged and left out; a text that
    // is no such document raises FormatException.
    static std::vector<AnnouncementDataModel> ParseDocument(const std::string& json);
    explicit AnnouncementDataModel(const std::string& json);

    const std::string& Guid() const { return m_Guid; }
    // In the chosen language.
    std::string Title() const { return m_Title.Chosen(); }
    std::string Content() const { return m_Content.Chosen(); }
    // Content keys of pictures; empty where the announcement has none.
    std::string TitleContentImageId() const {
        return m_IsTitleContentImage ? m_TitleContentImageId.Chosen() : "";
    }
    std::string ContentImageId() const { return m_IsContentImage ? m_ContentImageId.Chosen() : ""; }
    std::string Date() const;  // "2021/03/05"
    // The type's name in the chosen language and its icon's key; both are empty for a type that isn't known.
    std::string TypeName() const;
    std::string TypeIcon() const;

private:
    struct PerLanguage {
        std::string tc, en, jp;
        std::string Chosen() const;
    };
    template <class Json>
    static PerLanguage Read(const Json& texts);

    std::string m_Guid;
    PerLanguage m_Title, m_TitleContentImageId, m_Content, m_ContentImageId;
    bool m_IsTitleContentImage = false, m_IsContentImage = false;
    int m_DateYear = 0, m_DateMonth = 0, m_DateDay = 0;
    AnnouncementType m_Type = AnnouncementType::System;
};
