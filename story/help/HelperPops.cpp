/*
 * Shows help pages and the list they are chosen from. Popup and full-screen page share their work:
 * ShowMessage unpacks the message and HelperView lays out the blocks, while HelperList raises
 * Chosen with the tapped page. The two list screens differ in what they add to that event, which
 * decides whether the page opens as a popup or over the whole screen.
 */
#include "story/help/HelperPops.h"

#include "engine/core/Format.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "shell/Services.h"

using Page = std::shared_ptr<HelperAsset>;

// ---------------------------------------------------------------- a page

void HelperView::Show(const HelperAsset& page) {
    // Goes over the screen's widgets, not the page's blocks: with three widgets and two blocks,
    // the third widget is hidden and skipped. Each widget that gets filled needs a text and an
    // image at the same index, or at() throws.
    for (size_t i = 0; i < _blocks.size(); ++i) {
        _blocks[i]->SetActive(i < page.Blocks.size());
        if (i >= page.Blocks.size()) continue;
        const HelperAsset::Block& block = page.Blocks[i];
        _contentTexts.at(i)->SetText(block.Text());
        _images.at(i)->SetActive(block.Picture() != nullptr);
        _images.at(i)->SetSprite(block.Picture());
    }
}

static void ShowMessage(const ValueList& parameters, UIText& title, HelperView& view) {
    // The first value names the kind of message, and other kinds are left alone. The second must
    // hold exactly the pointer type that Open puts in.
    if (parameters.at(0).As<std::string>() != "HelperAsset") return;
    auto page = parameters.at(1).As<Page>();
    title.SetText(page->Title());
    view.Show(*page);
}

void HelperPop::Open(Page page) { OpenWith<HelperPop>({"HelperAsset", page}); }
void HelperPop::ReceiveMessage(const ValueList& parameters) { ShowMessage(parameters, *_titleText, *_view); }

void HelperUIPage::Open(Page page) { OpenWith<HelperUIPage>({"HelperAsset", page}); }
void HelperUIPage::ReceiveMessage(const ValueList& parameters) {
    ShowMessage(parameters, *_titleText, *_view);
}

// ---------------------------------------------------------------- the list

void HelperList::OnStart() {
    Super::OnStart();
    _scrollRectHelper->DataSetEvent.Add(this, &HelperList::FillCell);
    _scrollRectHelper->Clicked.Add(this, &HelperList::Choose);
    // Handlers and count are set before RefillCells, so that the cells it fills can get their
    // pages.
    _scrollRectHelper->totalCount = int(m_HelperAssets.size());
    _scrollRectHelper->RefillCells();
}

void HelperList::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    // The list's cells must be ScrollCell_Helper, as a cast to a reference throws on any other
    // type.
    dynamic_cast<ScrollCell_Helper&>(cell).SetScrollCell(m_HelperAssets.at(size_t(e.index)));
}

void HelperList::Choose(ScrollCellBase&, MyButtonEventArgs e) {
    auto page = m_HelperAssets.at(size_t(e.index));
    TellFirstView(page->Id);
    Chosen(page);
}

void HelperList::TellFirstView(int id) {
    constexpr int kLittleHelper = 90544;
    // One key for each page and player: page 12 and player 7 give "12_Task_7".
    std::string key = Format("{0}_Task_{1}", id, User().Id);
    if (id == 0 || StoredSettings::Has(key)) return;
    // The callback holds its own copy of the key, since the answer may come after this method has
    // returned.
    _taskPacket.SendTaskResponse(kLittleHelper, id, 1, [key](int errorCode, const auto&) {
        if (errorCode != 0)
            return ZVDebugMsg::CustomLogWarn(Format("小幫手任務回覆錯誤 錯誤碼:{0}", errorCode));
        // Stored only after the server has accepted it, so a failed report is sent again when the
        // page is next chosen.
        StoredSettings::Set(key, 1);
        ZVDebugMsg::CustomDebugLog("已送給server小幫手任務回覆", "red");
    });
}

void HelperListUIPop::Initialize() { _list->Chosen.Add(&HelperPop::Open); }
// Home menus with a place for help mark it.
void HelperListUIPage::OnUIFocus(bool isFocus) {
    auto home = UIManager::Instance()->GetSceneUI<MainMainPage>();
    if (isFocus && home) home->MarkMenu();
}
void HelperListUIPage::Initialize() { _list->Chosen.Add(&HelperUIPage::Open); }

// ---------------------------------------------------------------- the pattern

void HelperPageBase::OnUpdate() {
    // Added once a frame: an x of 0.001 moves the pattern by its own width in 1000 frames.
    _rawImagePattern->window.x += _offset.x;
    _rawImagePattern->window.y += _offset.y;
}
void HelperPageBase::OnClose() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(HelperView, HelperPop, ScrollCell_Helper, HelperList, HelperListUIPop, HelperPageBase,
           HelperUIPage, HelperListUIPage)
