// The news, fetched from the web server each time the list opens. The start page shows it unless the player
// has hidden it for the day; the home page opens it without that choice: ["HideToggleNoDisplay"].
#pragma once

#include "account/news/AnnouncementDataModel.h"
#include "shell/MessagePops.h"

// The ids of the announcements that the player has opened.
using ReadAnnouncements = std::set<std::string>;

class Slot_Announcement : public Component {
    PANEL(Slot_Announcement, Component, field(_imageContentId), field(_imageTypeIcon), field(_imageNew),
          field(_textTitle), field(_textDate), field(_textType), action(Open))

public:
    // The list keeps both.
    void Show(const AnnouncementDataModel& announcement, ReadAnnouncements& read);
    void RefreshNew();

private:
    void Open();

    Ref<UIImage> _imageContentId, _imageTypeIcon;
    Ref<SceneObject> _imageNew;
    Ref<UIText> _textTitle, _textDate, _textType;
    const AnnouncementDataModel* _assetsAnnouncement = nullptr;
    ReadAnnouncements* _guids = nullptr;
};

class AnnouncementListUIPop : public MessagePopBase {
    PANEL(AnnouncementListUIPop, MessagePopBase, field(_slotAnnouncements), field(_groupNoDisplay),
          field(_toggleNoDisplay), field(_textNothing), field(_imageFanPageIcon), action(OpenFanPage),
          action(Close))

public:
    static bool HiddenToday();
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void OnStart() override;
    void OnDestroy() override;
    void Close() override;
    bool OnQuit() override;

private:
    Task<> FetchAnnouncements();
    void OpenFanPage();

    std::vector<Ref<Slot_Announcement>> _slotAnnouncements;  // as many as are shown at most
    Ref<SceneObject> _groupNoDisplay, _textNothing;
    Ref<UIToggle> _toggleNoDisplay;
    Ref<UIImage> _imageFanPageIcon;
    std::vector<AnnouncementDataModel> _announcementDatas;
    ReadAnnouncements _guids;
    bool _initialized = false;
};

// An announcement in full: ["SetAssetsAnnouncement", AnnouncementDataModel].
class AnnouncementContentPop : public MessagePopBase {
    PANEL(AnnouncementContentPop, MessagePopBase, field(_textTitle), field(_textAnnouncementTitle),
          field(_textContent), field(_textDateTime), field(_imageContentId), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Ref<UIText> _textTitle, _textAnnouncementTitle, _textContent, _textDateTime;
    Ref<UIImage> _imageContentId;
};
