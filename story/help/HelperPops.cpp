#include "story/help/HelperPops.h"

#include "shell/Services.h"
#include "engine/core/Format.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ui/UIManager.h"

void HelperPop::Open(std::shared_ptr<HelperAsset> page) {
    UIManager::Instance()->OpenPopAsync<HelperPop>([page](HelperPop& pop) {
        pop.ReceiveMessage({"HelperAsset", page});
    });
}

void HelperPop::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() != "HelperAsset") return;
    auto page = parameters.at(1).As<std::shared_ptr<HelperAsset>>();
    _titleText->SetText(page->Title());
    for (size_t i = 0; i < _blocks.size(); ++i) {
        _blocks[i]->SetActive(i < page->Blocks.size());
        if (i >= page->Blocks.size()) continue;
        const HelperAsset::Block& block = page->Blocks[i];
        _contentTexts.at(i)->SetText(block.Text());
        _images.at(i)->SetActive(block.Picture() != nullptr);
        _images.at(i)->SetSprite(block.Picture());
    }
}

// ---------------------------------------------------------------- the list

void HelperListUIPop::OnStart() {
    Super::OnStart();
    _scrollRectHelper->DataSetEvent.Add(this, &HelperListUIPop::FillCell);
    _scrollRectHelper->Clicked.Add(this, &HelperListUIPop::OpenPage);
    _scrollRectHelper->totalCount = int(m_HelperAssets.size());
    _scrollRectHelper->RefillCells();
}

void HelperListUIPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_Helper&>(cell).SetScrollCell(m_HelperAssets.at(size_t(e.index)));
}

void HelperListUIPop::OpenPage(ScrollCellBase&, MyButtonEventArgs e) {
    auto page = m_HelperAssets.at(size_t(e.index));
    TellFirstView(page->Id);
    HelperPop::Open(page);
}

void HelperListUIPop::TellFirstView(int id) {
    constexpr int kLittleHelper = 90544;
    std::string key = Format("{0}_Task_{1}", id, User().Id);
    if (id == 0 || StoredSettings::Has(key)) return;
    _taskPacket.SendTaskResponse(kLittleHelper, id, 1, [key](int errorCode, const auto&) {
        if (errorCode == 0)
            StoredSettings::Set(key, 1);
        else
            ZVDebugMsg::CustomLogWarn(Format("小幫手任務回覆錯誤 錯誤碼:{0}", errorCode));
    });
}

COMPONENTS(HelperPop, ScrollCell_Helper, HelperListUIPop)
