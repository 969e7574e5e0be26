#include "account/ServerSelectUIPop.h"

#include "account/AccountSystem.h"
#include "engine/platform/Device.h"
#include "shell/GameApplication.h"

// ISO 3166, as the groups name theirs.
static int CountryOfDevice() {
    std::string language = DeviceLanguage();
    if (language.starts_with("zh")) return 158;
    return language.starts_with("ja") ? 392 : 840;
}

void ServerSelectUIPop::Initialize() {
    _loopScrollServer->DataSetEvent.Add(this, &ServerSelectUIPop::FillCell);
    _loopScrollServer->Clicked.Add(this, &ServerSelectUIPop::Choose);
}

void ServerSelectUIPop::OnStart() { InitializeServerGroup(); }

void ServerSelectUIPop::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() != "Initialize") return;
    _isSetPlayerPrefs = parameters.at(1).As<bool>();
    _closeAction = parameters.at(2).As<CloseAction>();
}

void ServerSelectUIPop::InitializeServerGroup() {
    _serverGroupDatas = SelectServerGroup();
    size_t chosen = 0;
    for (size_t i = 0; i < _toggleGroups.size(); ++i) {
        bool used = i < _serverGroupDatas.size();
        _toggleGroups[i]->SetActive(used);
        if (!used) continue;
        _textServerGroupNames[i]->SetText(DataText("SERVERGROUP_NAME_", _serverGroupDatas[i].Id));
        if (_serverGroupDatas[i].CountryId == CountryOfDevice()) chosen = i;
    }
    _toggleGroups[chosen]->SetIsOnWithoutNotify(true);
    SetRecycleScrollServer(chosen);
}

void ServerSelectUIPop::OnToggleSelect(bool isOn) {
    if (!isOn) return;
    auto on = std::find_if(_toggleGroups.begin(), _toggleGroups.end(),
                           [](const auto& toggle) { return toggle->IsOn(); });
    SetRecycleScrollServer(size_t(on - _toggleGroups.begin()));
}

void ServerSelectUIPop::SetRecycleScrollServer(size_t group) {
    if (group >= _serverGroupDatas.size()) return;
    _serverDatas = SelectKivoServerByGroupid(_serverGroupDatas[group].Id);
    _loopScrollServer->totalCount = int(_serverDatas.size());
    _loopScrollServer->RefillCells();
}

void ServerSelectUIPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_Server&>(cell).InitializeUIScrollCell(_serverDatas.at(size_t(e.index)));
}

void ServerSelectUIPop::Choose(ScrollCellBase&, MyButtonEventArgs e) {
    int serverId = _serverDatas.at(size_t(e.index)).Id;
    if (_isSetPlayerPrefs) AccountSystem::SetPlayerPrefsServerId(serverId);
    if (_closeAction) _closeAction(serverId);
    Close();
}

void ScrollCell_Server::InitializeUIScrollCell(const KivoServerDataModel& server) {
    slot_name->SetText(DataText("SERVER_NAME_", server.Id));
    _imageNew->SetActive(server.IsNew == 1);
}

COMPONENTS(ServerSelectUIPop, ScrollCell_Server)
