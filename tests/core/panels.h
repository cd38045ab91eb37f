#pragma once
#include <map>

#include "base/registry.h"
#include "core/panels.h"
#include "platform/scene/component.h"

// Replaces the panel manager. Panels that have a class can be opened, but nothing is drawn.
struct TestPanels : PanelHost {
  TestPanels() { PanelHost::Set(this); }
  ~TestPanels() { PanelHost::Set(nullptr); }
  Ref<Object> Open(std::string_view panel, UILAYER layer, Ref<QuickVarList> args) override {
    opened += std::string(panel) + ":" + std::string(NameOf(layer)) + " ";
    args->Dispose();
    if (Ref<Component> made = MakeByName<Component>(panel)) open[std::string(panel)] = made;
    return Find(panel);
  }
  void Close(std::string_view panel) override { open.erase(std::string(panel)); }
  Ref<Object> Find(std::string_view panel) override {
    auto found = open.find(std::string(panel));
    return found == open.end() ? nullptr : found->second;
  }
  std::map<std::string, Ref<Object>> open;
  std::string opened;  // the panels that were opened, until the test clears it
};
