// The game's servers, a tab for each group of them. Whoever opens it tells whether the choice is kept, and
// what follows it: ["Initialize", keep, CloseAction].
#pragma once

#include "data/tables/Texts.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"

class ServerSelectUIPop : public MessagePopBase {
    PANEL(ServerSelectUIPop, MessagePopBase, field(_toggleGroups), field(_textServerGroupNames),
          field(_loopScrollServer), action(OnToggleSelect), action(Close))

public:
    using CloseAction = std::function<void(int serverId)>;
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void OnStart() override;

private:
    void InitializeServerGroup();
    void OnToggleSelect(bool isOn);
    void SetRecycleScrollServer(size_t group);
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void Choose(ScrollCellBase& cell, MyButtonEventArgs e);

    std::vector<Ref<UIToggle>> _toggleGroups;
    std::vector<Ref<UIText>> _textServerGroupNames;
    Ref<RecycleVerticalScrollRect> _loopScrollServer;
    std::vector<ServerGroupDataModel> _serverGroupDatas;
    std::vector<KivoServerDataModel> _serverDatas;  // of the group that is shown
    bool _isSetPlayerPrefs = false;
    CloseAction _closeAction;
};

class ScrollCell_Server : public ScrollCellBase {
    PANEL(ScrollCell_Server, ScrollCellBase, field(_imageNew))

public:
    void InitializeUIScrollCell(const KivoServerDataModel& server);

private:
    Ref<UIGraphic> _imageNew;
};
