#include "core/panels.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "platform/engine/engine.h"
#include "platform/widgets/canvas.h"
#include "ui/panels/panel_manager.h"

// Opens a panel by its name. Further words are its arguments.
struct OpenCommand : ScriptCommand {
  Routine Run() override {
    ExpectPanel(Word(1, "the panel"));
    PooledList args;
    AddValues(2, args);
    const double begin = Engine::OwnTime();
    if (!OpenPanel(words[1], UILAYER::NORMAL, args)) throw ScriptError(words[1] + " can't be opened now");
    Canvases::LayOut();
    answer.Add("panel", words[1]);
    answer.Add("ms", Engine::OwnTime() - begin);
    co_await NextFrame();
    answer.Add("frame", Engine::OwnTime() - begin);  // the time of the whole frame, with drawing
  }
};
REGISTER_AS(OpenCommand, "script open");

// call PANEL FUNCTION [VALUES]: calls a function of an open panel by name.
struct CallCommand : ScriptCommand {
  Routine Run() override {
    const std::string panel = Word(1, "the panel"), operation = Word(2, "the operation");
    if (!GetPanel(panel)) throw ScriptError(panel + " is not open");
    PooledList args;
    AddValues(3, args);
    if (!CallPanel(panel, operation, args)) throw ScriptError(panel + " has no operation " + operation);
    co_await NextFrame();
  }
};
REGISTER_AS(CallCommand, "script call");

struct CloseCommand : ScriptCommand {
  Routine Run() override {
    ClosePanel(Word(1, "the panel"));
    co_await NextFrame();
  }
};
REGISTER_AS(CloseCommand, "script close");

// Lists the visible panels, in the order in which they were opened.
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
