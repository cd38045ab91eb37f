/*
 * Looks up panels, words, pictures and nodes for scripts, anew at each call, so that the answer is
 * about this moment. Panels are found by the name of their node, from the top nodes of the scene
 * downward; words are searched in the captions that SeenTexts lists. FindIn goes on from a panel
 * to one node, with FindRow for a number in brackets and FindButton for a caption in quotes. If
 * that fails, it throws a ScriptError, with a hint where it has one.
 */
#include "devtools/script/on_screen.h"

#include "base/nearest.h"
#include "base/text.h"
#include "core/assets/asset_load_manager.h"
#include "devtools/check/complaints.h"
#include "devtools/check/seen_texts.h"
#include "devtools/script/command.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/describe.h"
#include "ui/pictures/simage.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panels/ui_base.h"

// Finds a node of the UI. Doesn't search the world, which has many more nodes, because this runs every frame.
static Ref<Node> FindOnScreen(const Ref<Node>& node, std::string_view name) {
  if (node->GetRect()) return node->FindBelow(name);
  for (const Ref<Node>& child : node->Children())
    if (Ref<Node> panel = FindOnScreen(child, name)) return panel;
  return nullptr;
}
Ref<Node> FindPanel(std::string_view name) {
  for (const Ref<Node>& top : Scene::TopNodes())
    if (Ref<Node> panel = FindOnScreen(top, name)) return panel;
  return nullptr;
}

Ref<Node> FindOpenPanel(const std::string& name) {
  Ref<Node> panel = FindPanel(name);
  if (name.starts_with('"'))
    throw ScriptError("write the panel before " + name + ", or use \"tap on\", which needs none");
  if (!panel || !panel->IsActive()) throw ScriptError(name + (panel ? " is not shown" : " is not open"));
  return panel;
}

bool IsShown(std::string_view name) {
  Ref<Node> panel = FindPanel(name);
  return panel && panel->IsActive();
}

void ExpectPanel(const std::string& name) {
  // A panel that isn't loaded passes too if its bundle is there: GuidePanel needs
  // "ui/guidepanel.bundle". The classes of UIBase serve just for the suggestion in the message.
  if (FindPanel(name) || AssetLoadManager::IsPartOfGame("ui/" + LowerCase(name) + ".bundle")) return;
  std::vector<std::string> known;
  for (const ClassInfo* info : ClassesOf(typeid(UIBase))) known.emplace_back(info->name);
  throw ScriptError("there is no panel " + name + OrNearest(name, known));
}

bool IsReadable(std::string_view text) {
  return std::ranges::any_of(
      SeenTexts([text](const Text& other) { return other.Caption().find(text) != std::string::npos; }),
      &SeenText::IsReadable);
}

bool EndsAText(std::string_view words) {
  return std::ranges::any_of(
      SeenTexts([words](const Text& other) { return other.Caption().ends_with(words); }), &SeenText::IsReadable);
}

Vec2 PlaceOfWords(std::string_view words) {
  const auto seen = SeenTexts([words](const Text& other) { return other.Caption().find(words) != std::string::npos; });
  // Searches from the end: of several readable texts with these words, the last one listed gives
  // the place.
  const auto front = std::ranges::find_if(seen.rbegin(), seen.rend(), &SeenText::IsReadable);
  if (front == seen.rend()) throw ScriptError("nothing on the screen says \"" + std::string(words) + '"');
  return front->PlaceOf(words);
}

bool IsPictured(std::string_view picture) {
  for (const Ref<Canvas>& canvas : Canvases::Shown())
    for (const Ref<PictureByName>& shown : canvas->node->GetAllBelow<PictureByName>(false))
      if (shown->Name() == picture) return true;
  return false;
}

Routine UntilPicturesHaveCome() {
  // After 90 frames, three seconds at 30 frames a second, it goes on without an error, whether the
  // pictures have come or not.
  for (int frames = 90; frames > 0 && !PicturesHaveCome(); --frames) co_await NextFrame();
}
Routine UntilScreensRest() {
  for (int frames = 12; frames > 0; --frames) co_await NextFrame();
  co_await UntilPicturesHaveCome();
}

// ---- finding nodes by path, row or caption

static Ref<Node> FindRow(const Ref<Node>& in, int number) {
  // Scripts count rows from 1 and the list counts from 0, so "list[3]" asks for GetRect(2).
  if (Ref<LoopScrollView> list = in->Get<LoopScrollView>()) return list->GetRect(number - 1);
  Ref<ScrollRect> view = in->Get<ScrollRect>();
  // Hidden children aren't counted: if the first of three is hidden, [2] is the third. A number of
  // 0 or less never counts down to zero, so it finds no row.
  for (const Ref<Node>& child : (view && view->content ? Ref<Node>(view->content->node) : in)->Children())
    if (child->IsActiveSelf() && --number == 0) return child;
  return nullptr;
}

// Returns the button with exactly this caption. Otherwise returns one that contains it, such as "Story: Lv.1 Good
// Shoes".
static Ref<Node> FindButton(const Ref<Node>& panel, std::string_view caption) {
  // These keep the first node of each weaker match while the loop goes on, since a button with the
  // exact caption may still come, and ends it at once.
  Ref<Node> text, longer, longerButton;
  for (const WidgetNote& widget : DescribeWidgets(panel)) {
    const bool isButton = Pointers::Receiver(widget.node, PointerKind::Click) == widget.node;
    if (widget.text == caption && isButton) return widget.node;
    if (widget.text == caption && !text) text = widget.node;
    // An empty caption is part of every text, and would match the first widget.
    if (caption.empty() || widget.text.find(caption) == std::string::npos) continue;
    Ref<Node>& first = isButton ? longerButton : longer;
    if (!first) first = widget.node;
  }
  // An exact text that takes no click itself goes before a longer button, and that before a longer
  // text.
  return text ? text : longerButton ? longerButton : longer;
}

static void CollectNames(const Node& node, std::vector<std::string>& names) {
  for (const Ref<Node>& child : node.Children()) {
    names.push_back(child->name);
    CollectNames(*child, names);
  }
}
// Returns '; the nearest is "feed"', from the names or captions below a node, or "" if none is similar.
static std::string OrNearestIn(const Ref<Node>& node, std::string_view name, bool isCaption) {
  std::vector<std::string> names;
  if (!isCaption) CollectNames(*node, names);
  else
    for (const WidgetNote& widget : DescribeWidgets(node)) names.push_back(widget.text);
  const std::string nearest = Nearest(name, {names.begin(), names.end()});
  return nearest.empty() || nearest == name ? "" : "; the nearest is \"" + nearest + "\"";
}

Ref<Node> FindIn(const Ref<Node>& panel, const std::string& path) {
  if (path == ".") return panel;
  // The path is tried as it stands first; quotes and brackets count only if that finds nothing.
  if (Ref<Node> node = panel->Find(path)) return node;
  const bool isCaption = path.size() > 2 && path.front() == '"' && path.back() == '"';
  const std::string_view caption = isCaption ? std::string_view(path).substr(1, path.size() - 2) : path;
  Ref<Node> node = isCaption ? FindButton(panel, caption) : panel;
  std::string why = node || !isCaption ? "" : OrNearestIn(panel, caption, true);
  if (!isCaption)
    for (std::string_view step : Split(path, '/')) {
      // In "list[3]" the bracket is at 4, so the name is "list" and the number is the 7 - 4 - 2 =
      // 1 character after the bracket. Without one, npos keeps the whole step as the name.
      const size_t bracket = step.ends_with(']') ? step.rfind('[') : step.npos;
      const std::string_view name = step.substr(0, bracket);
      const Ref<Node> above = node;
      // What Find gives goes before a node that FindBelow would find deeper down, so a step may
      // leave out the levels between.
      node = above->Find(name) ? above->Find(name) : above->FindBelow(name);
      if (!node) why = OrNearestIn(above, name, false);
      if (node && bracket != step.npos) {
        node = FindRow(node, ParseInt(step.substr(bracket + 1, step.size() - bracket - 2)));
        if (!node) why = Format(": {0} shows no such row now", {name});
      }
      if (!node) break;
    }
  if (!node && !isCaption && FindButton(panel, path)) why = "; what is written on a button stands in quotes";
  if (offersWait && panel->name == "CityPromptUIPanel") why = ": offers wait since \"quiet\"";
  if (!node) throw ScriptError("there is no " + path + " in " + panel->name + why);
  return node;
}
