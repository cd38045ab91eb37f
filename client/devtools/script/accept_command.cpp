// accept Boss: waits for that offer, closes the windows and offers in front of it, and accepts it.
#include <algorithm>

#include "core/config/panel_tables.h"
#include "devtools/check/what_it_shows.h"
#include "devtools/script/command.h"
#include "ui/panels/panel_manager.h"

// Looks at the offers afresh on each pass: the wanted one is confirmed if it is at the front,
// otherwise the front one is closed. Each click runs as a command of its own, which prints its own
// answer when it succeeds.
struct AcceptCommand : ScriptCommand {
  Routine Run() override {
    constexpr double patience = 30;
    const std::string kind = Word(1, "which offer");
    const auto isThere = [kind] { return std::ranges::count(WhatIsOffered(), kind) > 0; };
    co_await WaitFor("there is no " + kind, patience, {this, isThere});
    for (int windows = 0; isThere();) {  // closing one may open the next
      CloseWindows();
      const bool isFirst = WhatIsOffered().front() == kind;
      try {
        co_await RunScriptLine(
            isFirst ? "click CityPromptUIPanel confirmButton" : "click CityPromptUIPanel closeButton");
        if (isFirst) co_return;
      } catch (const ScriptError&) {
        // A failed click is tried again after closing the windows once more. Successes don't reset
        // the count, so the fifth failure in all ends the command with that click's error.
        constexpr int most = 5;
        if (++windows == most) throw;
      }
    }
    throw ScriptError(kind + " was closed together with the offers before it");
  }
  static void CloseWindows() {
    // Walks a copy, so that closing panels can't change the list under the loop.
    for (const Ref<UIBase>& open : std::vector(PanelManager::OpenPanels()))
      if (open && !ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(open->uiName))
        PanelManager::ClosePanel(open->uiName);
  }
};
REGISTER_AS(AcceptCommand, "script accept");
