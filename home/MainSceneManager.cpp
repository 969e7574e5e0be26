#include "home/MainSceneManager.h"

void MainSceneManager::OnCreate() {
    ZVBehaviour::OnCreate();
    if (_instance) return Destroy(Holder());
    _instance = this;
    _sceneMainCamera = Camera::Main();
}

void MainSceneManager::OnEnable() {
    ZVBehaviour::OnEnable();
    GameSetting::VFXSwitch.Changed.Add(this, &MainSceneManager::ShowEffects);
}
void MainSceneManager::OnDisable() {
    GameSetting::VFXSwitch.Changed.Remove(this, &MainSceneManager::ShowEffects);
    ZVBehaviour::OnDisable();
}

void MainSceneManager::InItManager(Ref<Camera> vfxCamera, Ref<SceneObject> monsterRoot) {
    _vfxCamera = std::move(vfxCamera);
    _monsterRoot = std::move(monsterRoot);
    ShowEffects(GameSetting::VFXSwitch);
}

void MainSceneManager::ShowEffects(const GameSetting::SwitchSetting& setting) {
    if (_vfxCamera) _vfxCamera->SetEnabled(setting == GameSetting::SwitchSetting::Open);
}

void MainSceneManager::ClearMonsterModel() {
    if (!_monsterRoot) return;
    for (const auto& model : std::vector(_monsterRoot->Children())) Destroy(*model);
}
