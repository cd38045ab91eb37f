#include "devtools/check/on_the_hero.h"

#include <map>

#include "entity/plates/ui_follow_target.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/widgets/canvas.h"
#include "ui/look/open_window.h"
#include "ui/panels/turns.h"
#include "ui/widgets/keeps_clear.h"

std::optional<Box2> HerosPlace() {
  constexpr float tall = 1.9f, slim = 0.35f;  // metres; slim: of his width, by his height
  const Ref<Camera> world = Camera::Main();
  const Ref<PlayerEntity> hero = EntityManager::MainPlayer();
  if (!world || !hero || !hero->IsVisible()) return {};
  const Vec3 feet = world->WorldToScreen(hero->node->Position()),
             head = world->WorldToScreen(hero->node->Position() + Vec3(0, tall, 0));
  const float height = head.y - feet.y, width = height * slim;
  if (feet.z <= 0 || height <= 0) return {};
  return Box2{(feet.x + head.x - width) / 2, feet.y, width, height};
}

namespace {
bool MayLieThere(const Ref<Node>& panel) {
  // Nobody is in the world before the login, and the game never opens the old main screen by itself.
  if (panel->name == "LoginPanel" || panel->name == "CityUIPanel") return true;
  const StandsAs* stands = StandsAs::Find(panel->name);
  return (stands && stands->turn) || !panel->GetAllBelow<OpenWindow>(false).empty();
}

// What a player would call it: the thing that names over heads give way to, or else the picture itself.
Ref<Node> ThingOf(const Ref<Node>& drawn, const Ref<Node>& panel) {
  for (Ref<Node> at = drawn; at && at != panel; at = at->Parent())
    if (at->Get<KeepsClear>()) return at;
  return drawn;
}
}  // namespace

std::vector<std::string> ComplaintsOnTheHero(const Ref<Node>& panel, const Box2& place) {
  constexpr int columns = 6, rows = 16, few = 3;
  constexpr float pale = 0.25f, whole = 0.9f;
  if (MayLieThere(panel)) return {};
  std::map<std::string, int> hidden;  // points of him, by what lies on them
  for (const Ref<Canvas>& canvas : Canvases::Shown()) {
    const Ref<Camera> camera = canvas->GetCamera();
    const Vec2 screen = camera->PixelSize();
    for (const CanvasDrawing::Item& item : canvas->Drawing().items) {
      if (!item.graphic) continue;
      const Ref<Node> node(item.graphic->node);
      // names and speech find their own room
      if (!node->IsBelow(panel.get()) || node->GetAbove<UIFollowTarget>()) continue;
      const Box2 area = ScreenArea(*node->GetRect());
      // all of the world is behind it for a while
      if (area.width > screen.x * whole && area.height > screen.y * whole) return {};
      int met = 0;
      for (int i = 0; i < columns * rows; ++i) {
        const Vec2 part((float(i % columns) + 0.5f) / columns, (float(i / columns) + 0.5f) / rows);
        const auto point =
            ScreenToLocal(*canvas->node, Vec2(place.x, place.y) + part * Vec2(place.width, place.height), *camera);
        met += point && item.around.Contains(*point) && canvas->Drawing().OpacityAt(item, *point) > pale;
      }
      if (met > 0) hidden[ThingOf(node, panel)->name] += met;
    }
  }
  std::vector<std::string> found;
  for (auto& [name, points] : hidden)
    if (points >= few) found.push_back((name.empty() ? panel->name : name) + " lies on the hero");
  return found;
}
