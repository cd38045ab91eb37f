#include "devtools/script/on_screen.h"

#include "devtools/script/command.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/describe.h"

Ref<Node> FindPanel(std::string_view name) {
  for (const Ref<Node>& top : Scene::TopNodes())
    for (const Ref<Canvas>& canvas : top->GetAllBelow<Canvas>())
      if (Ref<Node> panel = canvas->node->FindBelow(name)) return panel;
  return nullptr;
}

Ref<Node> FindOpenPanel(const std::string& name) {
  Ref<Node> panel = FindPanel(name);
  if (!panel || !panel->IsActive()) throw ScriptError(name + (panel ? " is not shown" : " is not open"));
  return panel;
}

bool IsShown(std::string_view name) {
  Ref<Node> panel = FindPanel(name);
  return panel && panel->IsActive();
}

bool IsReadable(std::string_view text) {
  for (const Ref<Node>& top : Scene::TopNodes())
    for (const Ref<Canvas>& canvas : top->GetAllBelow<Canvas>())
      for (const WidgetNote& note : DescribeWidgets(canvas->node)) if (note.text.find(text) != std::string::npos) return true;
  return false;
}
