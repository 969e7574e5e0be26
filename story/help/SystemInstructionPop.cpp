/*
 * Fills the instruction popup and decides whether a player gets to see it. ShowBefore either runs
 * `read` at once, for a page already marked as seen, or opens the popup, which keeps `read` as its
 * callback until it closes.
 */
#include "story/help/SystemInstructionPop.h"

#include "engine/core/Format.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ui/UIManager.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

void SystemInstructionPop::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() != "HelperAsset") return;
    auto page = parameters.at(1).As<Asset>();
    _callback = parameters.at(2).As<Action0>();
    const HelperAsset::Block& block = page->Blocks.front();
    _titleText->SetText(page->Title());
    _contentText->SetText(block.Text());
    _image->SetActive(block.Picture() != nullptr);
    _image->SetSprite(block.Picture());
}

void SystemInstructionPop::ShowBefore(const std::string& page, Action0 read) {
    static bool opens = false;
    auto& manager = *UIManager::Instance();
    // `opens` covers the time until the popup has been opened, the lookup the time after that. In
    // both cases `read` isn't run either.
    if (opens || manager.GetSceneUI<SystemInstructionPop>()) return;
    std::string key = Format("{0}_{1}", User().Id, page);
    // A lesson that leads there has explained it.
    if (System<GuideSystem>()->HasGuidebook()) StoredSettings::Set(key, 1);
    // Also true during a lesson, which has just set the key, so `read` runs without a popup.
    if (StoredSettings::Has(key)) {
        if (read) read();
        return;
    }
    auto asset = Content::Get<HelperAsset>(page);
    auto show = [=](SystemInstructionPop& pop) {
        StoredSettings::Set(key, 1);
        pop.ReceiveMessage({"HelperAsset", asset, read});
    };
    // Set before the call, so that an opening that completes at once still leaves it false.
    opens = true;
    manager.OpenPopAsync<SystemInstructionPop>(show).OnCompleted([] { opens = false; });
}

COMPONENTS(SystemInstructionPop)
