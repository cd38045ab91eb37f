#include "devtools/check/screen_watch.h"

#include <regex>

#include "base/text.h"
#include "devtools/check/complaints.h"
#include "devtools/check/exceptions.h"
#include "devtools/check/used_rows.h"
#include "devtools/script/on_screen.h"
#include "platform/draw/camera.h"
#include "platform/input/input.h"
#include "platform/text/markup.h"
#include "platform/text/text.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/pointer.h"
#include "ui/look/open_window.h"
#include "ui/panels/changes_to_show.h"
#include "ui/panels/panel_manager.h"

REGISTER(ScreenWatch);

void ScreenWatch::InitManager() {
  UIBase::closes = [this](const UIBase& panel) { Closes(panel); };
}
void ScreenWatch::OnDestroy() { UIBase::closes = nullptr; }

static void Mix(size_t& state, size_t value) { state = (state ^ value) * 1099511628211u; }

// Adds the nodes and their positions to the hash `state`. Digits in texts don't count.
static void MixAll(size_t& state, const Node& node) {
  constexpr float step = 4;  // in pixels
  if (!node.IsActiveSelf()) return;
  Mix(state, std::hash<std::string>()(node.name));
  if (const Rect* rect = node.GetRect()) {
    const Box2 area = ScreenArea(*rect);
    for (float side : {area.x, area.y, area.width, area.height}) Mix(state, size_t(int64_t(side / step)));
  }
  if (Ref<Text> text = node.Get<Text>()) Mix(state, std::hash<std::string>()(WithoutNumbers(text->Caption())));
  for (const Ref<Node>& child : node.Children()) MixAll(state, *child);
}

static bool TakesAllTaps(const Node& panel) {
  const Vec2 screen = PanelManager::uiCamera()->PixelSize();
  for (Vec2 at : {Vec2(0.5f, 0.5f), {0.03f, 0.04f}, {0.97f, 0.04f}, {0.03f, 0.96f}, {0.97f, 0.96f}}) {
    const Ref<Node> met = Pointers::At(at * screen);
    if (!met || !met->IsBelow(&panel)) return false;
  }
  return true;
}

// Returns the topmost window and the panels above it, or all open panels if there is no window. Pages belong to their
// books.
static std::vector<Ref<Node>> Uppermost() {
  std::vector<std::pair<int, Ref<Node>>> panels;
  int window = std::numeric_limits<int>::min();
  for (const Ref<UIBase>& open : PanelManager::OpenPanels()) {
    if (!open || !open->node->IsActive() || open->node->Parent()->GetAbove<UIBase>()) continue;
    const Ref<Canvas> canvas = Canvas::Of(*open->node);
    if (!canvas) continue;
    const Ref<Node> node(open->node);
    panels.emplace_back(canvas->sortingOrder, node);
    if (!node->GetAllBelow<OpenWindow>(false).empty() || TakesAllTaps(*node))
      window = std::max<int>(window, canvas->sortingOrder);
  }
  std::vector<Ref<Node>> seen;
  for (auto& [order, panel] : panels)
    if (order >= window) seen.push_back(panel);
  return seen;
}

void ScreenWatch::Look() {
  constexpr int still = 6;  // in frames
  const bool isTouched = !Input::Touches().empty();  // pressed or dragged widgets look different
  if (!PanelManager::Existing() || !PanelManager::uiCamera() || isTouched) return paces_.clear();
  std::map<const Node*, Pace> paces;
  for (const Ref<Node>& panel : Uppermost()) {
    size_t state = 0;
    const Vec2 screen = PanelManager::uiCamera()->PixelSize();
    Mix(state, size_t(screen.x * 10000 + screen.y));
    MixAll(state, *panel);
    const Pace before = paces_[panel.get()];
    Pace& now = paces[panel.get()] = {state, before.state == state ? before.frames + 1 : 0};
    if (now.frames < still || judged_.contains(state) || !PicturesHaveCome()) continue;
    judged_.insert(state);
    Judge(panel);
  }
  paces_ = std::move(paces);
}

// Reports each complaint about a panel once.
void ScreenWatch::Judge(const Ref<Node>& panel) {
  for (const std::string& complaint : Complaints(panel))
    if (complaint.find(" lies on the hero") == complaint.npos &&
        known_.insert(panel->name + WithoutNumbers(complaint)).second)
      found_ += "\n  " + panel->name + ": " + complaint;
}

// A text, its place, and the path that scripts use for it.
struct Written {
  std::string place, text;
};
using Texts = std::map<std::string, Written>;
static void AddTexts(Texts& texts, const Node& node, const std::string& key, std::string place) {
  if (Ref<Text> text = node.Get<Text>()) texts[key] = {place, text->Caption()};
  int index = 0;
  for (const Ref<Node>& child : node.Children()) {
    ++index;
    if (child->IsActiveSelf())
      AddTexts(texts, *child, Format("{0}/{1}", {key, index}), place + (child->name.empty() ? "" : "/" + child->name));
  }
}
static Texts TextsOf(const UIBase& panel) {
  Texts texts;
  AddTexts(texts, *panel.node, "", panel.uiName);
  return texts;
}

// Removes seconds, which change between two looks.
static std::string WithoutSeconds(const std::string& text) {
  static const std::regex seconds(":[0-9]{2}(?![:0-9])");
  return std::regex_replace(text, seconds, ":");
}

// Refreshes a closing panel once more. If any text changes, the panel was out of date. Empty texts are ignored, because
// they may wait for the server.
void ScreenWatch::Closes(const UIBase& panel) {
  if (std::exchange(isLooking_, true)) return;  // refreshing may close another panel
  Guarded([&] { ShowOnceMore(panel); });
  Guarded([&] {
    for (const std::string& left : LeftByOtherRows(panel))
      Tell(panel,
          left + " in a new cell. Lists reuse cells, so the function for a row must set everything that is visible");
  });
  isLooking_ = false;
}
void ScreenWatch::ShowOnceMore(const UIBase& panel) {
  if (!panel.node->IsActive()) return;  // a page behind another one is updated when it is shown again
  ChangesToShow::ShowNow(panel);
  const auto before = TextsOf(panel);
  panel.ShowAnew();
  Canvases::LayOut();
  for (auto& [key, now] : TextsOf(panel)) {
    const auto said = before.find(key);
    if (said == before.end() || WithoutSeconds(said->second.text) == WithoutSeconds(now.text)) continue;
    if (said->second.text.empty() || now.text.empty()) continue;
    const std::string complaint =
        Format("{0} still says \"{1}\", but \"{2}\" after a refresh. Use Listen to follow its data",
            {now.place, said->second.text, now.text});
    Tell(panel, complaint);
  }
}
void ScreenWatch::Tell(const UIBase& panel, const std::string& complaint) {
  if (!IsMeant(panel.uiName, complaint) && known_.insert(WithoutNumbers(complaint)).second)
    found_ += "\n  " + complaint;
}

std::string ScreenWatch::Found() { return std::exchange(found_, ""); }
