// accept WishOffer: waits until that is offered, closes windows and offers that lie before it, and takes it.
#include <algorithm>

#include "core/config/panel_tables.h"
#include "devtools/check/what_it_shows.h"
#include "devtools/script/command.h"
#include "ui/panels/panel_manager.h"

struct AcceptCommand : ScriptCommand {
  Routine Run() override {
    constexpr double patience = 30;
    const std::string kind = Word(1, "which offer");
    const auto isThere = [kind] { return std::ranges::count(WhatIsOffered(), kind) > 0; };
    co_await WaitFor("there is no " + kind, patience, {this, isThere});
    for (const Ref<UIBase>& open : std::vector(PanelManager::OpenPanels()))
      if (open && !ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(open->uiName))
        PanelManager::ClosePanel(open->uiName);
    while (isThere() && WhatIsOffered().front() != kind) co_await RunScriptLine("click CityPromptUIPanel closeButton");
    if (!isThere()) throw ScriptError(kind + " has gone with those before it");
    co_await RunScriptLine("click CityPromptUIPanel confirmButton");
  }
};
REGISTER_AS(AcceptCommand, "script accept");
