#include <set>

#include "base/text.h"
#include "devtools/check/said_there.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "devtools/script/payments.h"
#include "platform/widgets/describe.h"
#include "platform/widgets/toggle.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panels/panel_manager.h"

// stays PANEL: another row is chosen there in each list, another one of buttons with a mark, another tab and each tick;
// then the connection is lost, and the player comes back. Fails with what isn't as he has left it.
struct StaysCommand : ScriptCommand {
  Routine Run() override {
    const std::string panel = Word(1, "the panel");
    co_await UntilScreensRest();
    int chosen = 0;
    for (const Vec2 place : Choices(*FindOpenPanel(panel))) {
      const std::vector<Ref<UIBase>> open = PanelManager::OpenPanels();
      Payments::Instance()->Excuse();  // what is tapped here isn't judged
      const std::string tap = Format("tap {0} {1}", {place.x, place.y});
      co_await RunScriptLine(tap);
      co_await UntilScreensRest();
      ++chosen;
      for (const Ref<UIBase>& other : std::vector(PanelManager::OpenPanels()))  // that was no choice
        if (std::ranges::find(open, other) == open.end()) PanelManager::ClosePanel(other->uiName);
      if (!IsShown(panel)) break;
    }
    answer.Add("chosen", chosen);
    if (!IsShown(panel)) co_return;
    const std::string when = "after a lost line";
    const SaidThere before = WhatIsSaid(panel);
    co_await ComeBack(panel);
    const SaidThere after = WhatIsSaid(panel);
    if (OtherThan(before, after, after, when).empty()) co_return;
    co_await ComeBack(panel);
    if (const std::string wrong = OtherThan(before, after, WhatIsSaid(panel), when); !wrong.empty())
      throw ScriptError(wrong);
  }

  Routine ComeBack(std::string panel) {
    constexpr int moment = 60;
    co_await RunScriptLine("away");
    for (int frames = moment; frames > 0; --frames) co_await NextFrame();
    co_await UntilScreensRest();
    if (!IsShown(panel)) throw ScriptError("it isn't open any more after a lost line");
  }

  // One of several beside one another, of which another one has its mark.
  static bool IsUnchosen(const Node& button) {
    return !button.GetAbove<LoopScrollView>() && std::ranges::any_of(button.Children(), [](const Ref<Node>& part) {
      return (part->name == "select" || part->name == "chosen") && !part->IsActiveSelf();
    });
  }
  static std::vector<Vec2> Choices(const Node& panel) {
    std::vector<Vec2> places;
    const auto add = [&](const Ref<Node>& node) {
      const WidgetNote note = node ? DescribeWidget(node) : WidgetNote();
      if (node && note.obstacle.empty()) places.push_back(note.Middle());
    };
    for (const Ref<LoopScrollView>& list : panel.GetAllBelow<LoopScrollView>(false)) add(list->GetRect(1));
    for (const Ref<Toggle>& tick : panel.GetAllBelow<Toggle>(false)) add(Ref<Node>(tick->node));
    std::set<const Node*> groups;
    for (const Ref<TriggerListener>& button : panel.GetAllBelow<TriggerListener>(false))
      if (IsUnchosen(*button->node) && groups.insert(button->node->Parent().get()).second) add(Ref<Node>(button->node));
    for (const Ref<TriggerListener>& tab : panel.GetAllBelow<TriggerListener>(false))
      if (tab->istoggle && !tab->Selected()) {
        add(Ref<Node>(tab->node));
        break;
      }
    return places;
  }
};
REGISTER_AS(StaysCommand, "script stays");
