#include "core/panels.h"
#include "devtools/script/command.h"
#include "ui/panels/panel_manager.h"

// Opens a panel by its name, with numbers and texts as its arguments.
struct OpenCommand : ScriptCommand {
  Routine Run() override {
    PooledList args;
    for (size_t i = 2; i < words.size(); ++i)
      if (std::optional<int64_t> number = ToNumber<int64_t>(words[i])) args->AddLong(*number);
      else args->AddString(words[i]);
    if (!OpenPanel(Word(1, "the panel"), UILAYER::NORMAL, args)) throw ScriptError(words[1] + " does not open");
    co_await NextFrame();
  }
};
REGISTER_AS(OpenCommand, "script open");

struct CloseCommand : ScriptCommand {
  Routine Run() override {
    ClosePanel(Word(1, "the panel"));
    co_await NextFrame();
  }
};
REGISTER_AS(CloseCommand, "script close");

// Those that are open and shown, in the order of their opening.
struct PanelsCommand : ScriptCommand {
  Routine Run() override {
    std::vector<std::string> names;
    if (PanelManager::Existing())
      for (const Ref<UIBase>& panel : PanelManager::OpenPanels())
        if (panel && panel->node->IsActive()) names.push_back(panel->node->name);
    answer.AddTexts("panels", names);
    co_return;
  }
};
REGISTER_AS(PanelsCommand, "script panels");
