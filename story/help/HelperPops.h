// The help pages: a list of them, and one page. Each comes as a popup and as a page of the whole screen.
// Screens with a help button open theirs with
//     HelperPop::Open(_helperAsset);          # _helperAsset=Help_Equipment in the screen file
#pragma once

#include "engine/ui/UIGraphic.h"
#include "framework/ui/RecycleScrollRect.h"
#include "net/packets/TaskPacket.h"
#include "shell/AutoSwitchTextService.h"
#include "shell/MessagePops.h"
#include "story/help/HelperAsset.h"

// The blocks of a page.
class HelperView : public Component {
    COMPONENT(HelperView, Component, field(_blocks), field(_contentTexts), field(_images))

public:
    void Show(const HelperAsset& page);

private:
    std::vector<Ref<SceneObject>> _blocks;
    std::vector<Ref<UIText>> _contentTexts;
    std::vector<Ref<UIImage>> _images;
};

class HelperPop : public MessagePopBase {
    PANEL(HelperPop, MessagePopBase, field(_titleText), field(_view), action(Close))

public:
    static void Open(std::shared_ptr<HelperAsset> page);
    // ["HelperAsset", the page]
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Ref<UIText> _titleText;
    Ref<HelperView> _view;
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

// The list of pages; whoever shows it opens the page that was tapped.
class HelperList : public Component {
    PANEL(HelperList, Component, field(m_HelperAssets), field(_scrollRectHelper))

public:
    Event<std::shared_ptr<HelperAsset>> Chosen;

protected:
    void OnStart() override;

private:
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void Choose(ScrollCellBase& cell, MyButtonEventArgs e);
    // Tasks count each page once for each player.
    void TellFirstView(int id);

    std::vector<std::shared_ptr<HelperAsset>> m_HelperAssets;
    Ref<RecycleScrollRect> _scrollRectHelper;
    TaskPacket _taskPacket;
};

class HelperListUIPop : public MessagePopBase {
    PANEL(HelperListUIPop, MessagePopBase, field(_list), action(Close))

protected:
    void Initialize() override;

private:
    Ref<HelperList> _list;
};

// ---- over the whole screen, with a pattern that drifts by

class HelperPageBase : public UIPageBase {
    PANEL(HelperPageBase, UIPageBase, field(_rawImagePattern), field(_offset), action(OnClose))

protected:
    void OnUpdate() override;

private:
    void OnClose();
    Ref<UIRawImage> _rawImagePattern;
    Vec2 _offset;  // in each frame, in widths and heights of the pattern
};

class HelperUIPage : public HelperPageBase {
    PANEL(HelperUIPage, HelperPageBase, field(_titleText), field(_view))

public:
    static void Open(std::shared_ptr<HelperAsset> page);
    // ["HelperAsset", the page]
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Ref<UIText> _titleText;
    Ref<HelperView> _view;
};

class HelperListUIPage : public HelperPageBase {
    PANEL(HelperListUIPage, HelperPageBase, field(_list))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;

private:
    Ref<HelperList> _list;
};
