/*
 * Takes snapshots of what is on the screen and compares them. WhatIsSaid puts the open screens and
 * the widgets of one panel into a map, and OtherThan compares three such maps.
 */
#include "devtools/check/said_there.h"

#include "devtools/script/on_screen.h"
#include "platform/widgets/describe.h"
#include "ui/panels/panel_manager.h"

SaidThere WhatIsSaid(const std::string& panel) {
  SaidThere said;
  for (const Ref<UIBase>& open : PanelManager::OpenPanels())  // notices on higher layers disappear by themselves
    if (open->uiLayer == UILAYER::NORMAL && IsShown(open->uiName)) said[open->uiName] = "open";
  // Widgets may share a path, so they are numbered: the second "Row/Name" becomes "Row/Name#2".
  std::map<std::string, int> count;
  for (const WidgetNote& widget : DescribeWidgets(FindOpenPanel(panel)))
    if (widget.text.find(':') == widget.text.npos && !widget.path.ends_with("/Unread"))  // times change by themselves
      said[widget.path + "#" + std::to_string(++count[widget.path])] = '"' + widget.text + "\" " + widget.value;
  return said;
}

std::string OtherThan(
    const SaidThere& before, const SaidThere& after, const SaidThere& again, const std::string& when) {
  const auto find = [](const SaidThere& said, const std::string& widget) {
    const auto found = said.find(widget);
    return found == said.end() ? std::string("isn't there") : found->second;
  };
  std::string all;
  // Only entries of `before` are looked up, so additions aren't reported. Values 5, 6, 6 in the
  // three maps give a line; 5, 6, 7 don't.
  for (auto& [widget, said] : before)
    if (const std::string says = find(after, widget); says != said && says == find(again, widget))
      all += "\n  " + when + " " + widget + " is no longer " + said + ", but " + says;
  return all;
}
