// The help pages: a list of them, and the popup that shows one. Screens with a help button open theirs with
//     HelperPop::Open(_helperAsset);          # _helperAsset=Help_Equipment in the screen file
#pragma once

#include "shell/AutoSwitchTextService.h"
#include "shell/MessagePops.h"
#include "framework/ui/RecycleScrollRect.h"
#include "net/packets/TaskPacket.h"
#include "story/help/HelperAsset.h"

class HelperPop : public MessagePopBase {
    PANEL(HelperPop, MessagePopBase, field(_titleText), field(_blocks), field(_contentTexts), field(_images),
          action(Close))

public:
    static void Open(std::shared_ptr<HelperAsset> page);
    // ["HelperAsset", the page]
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Close() override { CloseThen({}); }

private:
    Ref<UIText> _titleText;
    std::vector<Ref<SceneObject>> _blocks;
    std::vector<Ref<UIText>> _contentTexts;
    std::vector<Ref<UIImage>> _images;
};

class ScrollCell_Helper : public ScrollCellBase {
    PANEL(ScrollCell_Helper, ScrollCellBase, field(_astsTitle))

public:
    void SetScrollCell(std::shared_ptr<HelperAsset> asset) {
        _astsTitle->StartAutoUpdate([asset] { return asset->Title(); });
    }

private:
    Ref<AutoSwitchTextService> _astsTitle;
};

class HelperListUIPop : public MessagePopBase {
    PANEL(HelperListUIPop, MessagePopBase, field(m_HelperAssets), field(_scrollRectHelper), action(Close))

public:
    void ReceiveMessage(const ValueList&) override {}

protected:
    void OnStart() override;
    void Close() override { CloseThen({}); }

private:
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OpenPage(ScrollCellBase& cell, MyButtonEventArgs e);
    // Tasks count each page once for each player.
    void TellFirstView(int id);

    std::vector<std::shared_ptr<HelperAsset>> m_HelperAssets;
    Ref<RecycleScrollRect> _scrollRectHelper;
    TaskPacket _taskPacket;
};
