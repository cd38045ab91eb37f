#include <map>
#include <set>

#include "base/text.h"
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
  using Seen = std::map<std::string, std::string>;  // what each widget says, and which screens are open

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
    const Seen before = Look(panel);
    co_await ComeBack(panel);
    const Seen after = Look(panel);
    if (Differences(before, after, after).empty()) co_return;
    co_await ComeBack(panel);
    if (const std::string wrong = Differences(before, after, Look(panel)); !wrong.empty()) throw ScriptError(wrong);
  }

  // But for what is another one once more: that changes by itself.
  static std::string Differences(const Seen& before, const Seen& after, const Seen& again) {
    const auto find = [](const Seen& seen, const std::string& widget) {
      const auto found = seen.find(widget);
      return found == seen.end() ? std::string("isn't there") : found->second;
    };
    std::string wrong;
    for (auto& [widget, said] : before)
      if (const std::string says = find(after, widget); says != said && says == find(again, widget))
        wrong += "\n  after a lost line " + widget + " is no longer " + said + ", but " + says;
    return wrong;
  }

  Routine ComeBack(std::string panel) {
    constexpr int moment = 60;
    co_await RunScriptLine("away");
    for (int frames = moment; frames > 0; --frames) co_await NextFrame();
    co_await UntilScreensRest();
    if (!IsShown(panel)) throw ScriptError("it isn't open any more after a lost line");
  }

  static Seen Look(const std::string& panel) {
    Seen seen;
    for (const Ref<UIBase>& open : PanelManager::OpenPanels())  // news lie above them, and pass
      if (open->uiLayer == UILAYER::NORMAL && IsShown(open->uiName)) seen[open->uiName] = "open";
    std::map<std::string, int> count;
    for (const WidgetNote& widget : DescribeWidgets(FindOpenPanel(panel)))
      if (widget.text.find(':') == widget.text.npos && !widget.path.ends_with("/Unread"))  // time runs on
        seen[widget.path + "#" + std::to_string(++count[widget.path])] = '"' + widget.text + "\" " + widget.value;
    return seen;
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
