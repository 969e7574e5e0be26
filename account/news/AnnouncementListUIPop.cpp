/*
 * Fetches the news, fills a fixed number of slots with it and remembers which announcements were
 * opened. The list owns both the announcements and the set of read ids, while the slots hold plain
 * pointers to them, so _announcementDatas must not change once Show() has run. Opening a slot adds
 * its id to the set; the mark for new ones goes when the focus returns to the list, and
 * OnDestroy() writes the set back to the settings.
 */
#include "account/news/AnnouncementListUIPop.h"

#include "account/settings/WebPages.h"
#include "data/KivoGameDataController.h"
#include "engine/core/DateTime.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Device.h"
#include "engine/platform/StoredSettings.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "framework/web/ZVWebRequest.h"
#include "shell/Pictures.h"
#include "shell/Strings.h"

static constexpr const char *kReadIds = "Announcement.Guids", *kHiddenDay = "Announcement.NoDisplay";
static constexpr int kFetchMilliseconds = 5000, kPublished = 967;

// By the device's own clock: for its player the game's day may end in the afternoon.
static std::string Today() { return DateTime::Now().Local().ToString("yyyy/MM/dd"); }

// Pictures that the game's content doesn't have are left out.
static void ShowOrHide(Ref<UIImage> image, const std::string& key) {
    bool known = !key.empty() && !Content::Locate(key, typeid(Sprite)).empty();
    image->SetActive(known);
    if (known) ShowPicture(image, key);
}

// ---------------------------------------------------------------- the list

bool AnnouncementListUIPop::HiddenToday() { return StoredSettings::GetString(kHiddenDay) == Today(); }

void AnnouncementListUIPop::ReceiveMessage(const ValueList& parameters) {
    // OnQuit() tests whether this group is active, so with the group hidden the toggle can't store
    // anything.
    if (parameters.at(0).As<std::string>() == "HideToggleNoDisplay") _groupNoDisplay->SetActive(false);
}

void AnnouncementListUIPop::OnStart() {
    ShowPicture(_imageFanPageIcon, WebPages::FanPageIcon());
    FetchAnnouncements();
}

Task<> AnnouncementListUIPop::FetchAnnouncements() {
    std::string url =
        KivoGameDataController::ContentAddress + "Announcemen/" + kProgramVersion + "/announcemen.json";
    try {
        std::string document =
            co_await Net::ZVWebRequest::LoadWebDataAsync<std::string>(url, kFetchMilliseconds).Task();
        // The list may have been closed during the download, and then its members must not be
        // touched.
        if (!Alive()) co_return;
        _announcementDatas = AnnouncementDataModel::ParseDocument(document);
    } catch (const Exception& e) {
        // A failed download and a malformed document both end here. _initialized stays false, so
        // OnDestroy() won't overwrite the stored ids with an empty set.
        LogError("No announcements: " + e.Message());
        if (Alive()) _textNothing->SetActive(true);
        co_return;
    }
    for (const auto& guid : Split(StoredSettings::GetString(kReadIds), "|")) _guids.insert(guid);
    // Ten slots and twelve announcements show the first ten; with ten slots and three
    // announcements, the other seven slots are left as they are.
    size_t shown = std::min(_announcementDatas.size(), _slotAnnouncements.size());
    for (size_t i = 0; i < shown; ++i) _slotAnnouncements[i]->Show(_announcementDatas[i], _guids);
    _textNothing->SetActive(shown == 0);
    _initialized = true;
}

void AnnouncementListUIPop::OnUIFocus(bool isFocus) {
    if (!isFocus || !_initialized) return;
    // Slots past the last announcement have none to show, and RefreshNew() passes over them.
    for (auto& slot : _slotAnnouncements) slot->RefreshNew();
}

void AnnouncementListUIPop::OpenFanPage() { WebPages::OpenFanPage(); }

void AnnouncementListUIPop::Close() {
    // Stores the toggle's choice, which has to be read before the pop goes.
    OnQuit();
    CloseThen({});
}

// With the window the list closes, too.
bool AnnouncementListUIPop::OnQuit() {
    // Saves the date and not a flag, so the choice lapses by itself: a stored "2021/03/05" no
    // longer equals Today() on the sixth.
    if (_toggleNoDisplay->IsOn() && _groupNoDisplay->IsActive()) StoredSettings::Set(kHiddenDay, Today());
    return true;
}

void AnnouncementListUIPop::OnDestroy() {
    if (_initialized) StoredSettings::Set(kReadIds, Join("|", _guids));
    MessagePopBase::OnDestroy();
}

// ---------------------------------------------------------------- an announcement in the list

void Slot_Announcement::Show(const AnnouncementDataModel& announcement, ReadAnnouncements& read) {
    _assetsAnnouncement = &announcement;
    _guids = &read;
    SetActive(true);
    ShowOrHide(_imageContentId, announcement.TitleContentImageId());
    ShowOrHide(_imageTypeIcon, announcement.TypeIcon());
    _textTitle->SetText(announcement.Title());
    _textType->SetText(announcement.TypeName());
    _textDate->SetText(announcement.Date());
    RefreshNew();
}

void Slot_Announcement::RefreshNew() {
    if (_assetsAnnouncement) _imageNew->SetActive(!_guids->contains(_assetsAnnouncement->Guid()));
}

void Slot_Announcement::Open() {
    _guids->insert(_assetsAnnouncement->Guid());
    // The pop gets a copy, since it opens later and may outlive the list that owns the original.
    UIManager::Instance()->OpenPopAsync<AnnouncementContentPop>(
        [announcement = *_assetsAnnouncement](AnnouncementContentPop& pop) {
            pop.ReceiveMessage({"SetAssetsAnnouncement", announcement});
        });
}

// ---------------------------------------------------------------- an announcement in full

void AnnouncementContentPop::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() != "SetAssetsAnnouncement") return;
    const auto& announcement = parameters.at(1).As<AnnouncementDataModel>();
    _textTitle->SetText(announcement.TypeName());
    _textAnnouncementTitle->SetText(announcement.Title());
    _textContent->SetText(announcement.Content());
    _textDateTime->SetText(Format(Text(kPublished), announcement.Date()));
    ShowOrHide(_imageContentId, announcement.ContentImageId());
}

COMPONENTS(Slot_Announcement, AnnouncementListUIPop, AnnouncementContentPop)
