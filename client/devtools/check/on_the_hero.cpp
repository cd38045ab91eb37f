#include "devtools/check/on_the_hero.h"

#include <map>

#include "entity/plates/ui_follow_target.h"
#include "platform/widgets/canvas.h"
#include "ui/look/open_window.h"
#include "ui/panels/turns.h"
#include "ui/widgets/keeps_clear.h"

namespace {
bool MayLieThere(const Ref<Node>& panel, bool isOnWords) {
  // What flies off him in a fight, and the names of what lies at his feet.
  if (panel->name == "BattleDamagePanel" || panel->name == "DroppedItemPanel") return true;
  if (isOnWords && panel->name == "SystemMessagePanel") return true;  // for two seconds, where there is no other room
  const StandsAs* stands = StandsAs::Find(panel->name);
  return (stands && stands->turn) || !panel->GetAllBelow<OpenWindow>(false).empty();
}

// The outermost, since some show others as their pages.
Ref<Node> PanelOf(const Ref<Node>& drawn) {
  Ref<Node> panel;
  for (Ref<Node> at = drawn; at; at = at->Parent())
    if (at->Get<UIBase>()) panel = at;
  return panel;
}

// What a player would call it: the thing that names over heads give way to, or else the picture itself.
Ref<Node> ThingOf(const Ref<Node>& drawn, const Ref<Node>& panel) {
  for (Ref<Node> at = drawn; at && at != panel; at = at->Parent())
    if (at->Get<KeepsClear>()) return at;
  return drawn;
}
}  // namespace

std::vector<std::string> ComplaintsOnTheHero(const Ref<Node>& panel, const Box2& place, const std::string& part) {
  constexpr int columns = 6, rows = 16, few = 3;
  constexpr float pale = 0.25f, whole = 0.9f;
  const bool isOnWords = !part.empty();
  if (MayLieThere(panel, isOnWords)) return {};
  std::map<std::string, int> hidden;  // points of him, by what lies on them
  for (const Ref<Canvas>& canvas : Canvases::Shown()) {
    const Ref<Camera> camera = canvas->GetCamera();
    const Vec2 screen = camera->PixelSize();
    std::vector<Vec2> points;
    for (int i = 0; i < columns * rows; ++i) {
      const Vec2 part((float(i % columns) + 0.5f) / columns, (float(i / columns) + 0.5f) / rows);
      const Vec2 pixel = Vec2(place.x, place.y) + part * Vec2(place.width, place.height);
      if (auto point = ScreenToLocal(*canvas->node, pixel, *camera)) points.push_back(*point);
    }
    for (const CanvasDrawing::Item& item : canvas->Drawing().items) {
      if (!item.graphic) continue;
      const Ref<Node> node(item.graphic->node);
      const auto met = int(std::ranges::count_if(points,
          [&](Vec2 point) { return item.around.Contains(point) && canvas->Drawing().OpacityAt(item, point) > pale; }));
      // names and speech find their own room
      if (met == 0 || node->GetAbove<UIFollowTarget>()) continue;
      const Ref<Node> owner = node->IsBelow(panel.get()) ? panel : PanelOf(node);
      if (!owner) continue;
      const Box2 area = ScreenArea(*node->GetRect());
      // all of the world is behind it for a while
      if (area.width > screen.x * whole && area.height > screen.y * whole) return {};
      if (!MayLieThere(owner, isOnWords)) hidden[ThingOf(node, owner)->name] += met;
    }
  }
  std::vector<std::string> found;
  for (auto& [name, points] : hidden)
    if (points >= few) found.push_back((name.empty() ? panel->name : name) + " lies on the hero" + part);
  return found;
}
