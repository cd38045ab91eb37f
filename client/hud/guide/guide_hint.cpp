/*
 * Keeps a guide's hint beside the widget that it explains. Follow hides the hint while the widget
 * can't be tapped, and otherwise measures both in the overlay's coordinates. A frame is centred on
 * the widget; for other hints PlaceBeside tries the four sides and takes the best. On the main
 * screen the map, the player's figure and the exit are taken into account as well.
 */
#include "hud/guide/guide_hint.h"

#include <limits>

#include "platform/widgets/canvas.h"
#include "platform/widgets/pointer.h"
#include "ui/panels/panel_manager.h"

bool CanBeTapped(const Ref<Node>& widget) {
  if (!widget || !widget->IsActive() || !widget->GetRect()) return false;
  const Box2 area = ScreenArea(*widget->GetRect());
  // The middle stands for the whole widget: something that covers no more than a corner doesn't
  // count.
  Ref<Node> met = Pointers::At({area.x + area.width / 2, area.y + area.height / 2});
  if (!met) return false;
  Ref<Node> button = Pointers::Receiver(met, PointerKind::Click);
  // What is met may lie in the widget, hold it, or pass its click to a button that holds it.
  // Anything else lies on top of the widget.
  return met->IsBelow(widget.get()) || widget->IsBelow(met.get()) || (button && widget->IsBelow(button.get()));
}

Vec2 DirectionOf(GuideWay way) {
  static constexpr Vec2 directions[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
  return directions[int(way) & 3];
}

// The side that the step wants, the one across, and then rather below the widget than above it.
static std::array<GuideWay, 4> WaysFrom(GuideWay wanted) {
  using enum GuideWay;
  // Two steps further among four is the opposite way: Down is 3, and (3 + 2) & 3 gives 1, Up.
  const GuideWay across = GuideWay((int(wanted) + 2) & 3);
  if (wanted == Left || wanted == Right) return {wanted, across, Up, Down};
  return {wanted, across, Left, Right};
}

GuidePlace PlaceBeside(
    const Box2& room, const Box2& target, Vec2 size, GuideWay wanted, Vec2 offset, std::span<const Box2> kept) {
  constexpr float gap = 16;
  // `reach` is the distance between both middles at which hint and widget just touch, for each
  // axis.
  const Vec2 middle(target.x + target.width / 2, target.y + target.height / 2),
      reach = (Vec2(target.width, target.height) + size) / 2.0f;
  // The limits for the hint's middle within which the whole hint lies in the room.
  const Vec2 low = Vec2(room.x, room.y) + size / 2.0f, high = Vec2(room.Right(), room.Top()) - size / 2.0f;
  auto coversAny = [&](Vec2 center) {
    const Vec2 corner = center - size / 2.0f;
    return std::ranges::any_of(kept, [&](const Box2& area) {
      const Box2 both = Common(area, {corner.x, corner.y, size.x, size.y});
      return both.width > 0 && both.height > 0;
    });
  };
  constexpr float free = 1, covers = 0;
  GuidePlace best;
  float most = -std::numeric_limits<float>::max();
  for (const GuideWay way : WaysFrom(wanted)) {
    // The hint stands against its direction: one that points right is left of the widget. With a
    // widget 100 wide and a hint 60 wide, their middles are 80 + 16 = 96 apart.
    const Vec2 beside = middle - DirectionOf(way) * (reach + gap) + offset;
    // In a room smaller than the hint, `low` would exceed `high`, which clamp doesn't allow;
    // `high` then decides.
    const Vec2 center = glm::clamp(beside, glm::min(low, high), high);
    const Vec2 apart = glm::abs(center - middle) - reach;
    // Being apart on one axis is enough, hence the larger value. It can fall below 0 because the
    // clamp may have pushed the hint back over the widget.
    const float clear = std::max(apart.x, apart.y);  // below 0: it would lie on the widget
    // A free side is worth 1, one that covers a kept area 0, and an overlap with the widget less
    // the deeper it is. On a tie the earlier way stays, so the order of WaysFrom counts.
    const float worth = clear < 0 ? clear : coversAny(center) ? covers : free;
    if (worth > most) {
      most = worth;
      best = {center, way};
    }
    if (worth == free) break;
  }
  return best;
}

static Box2 AreaOf(const Rect& rect, const Node& overlay) {
  const auto corners = rect.WorldCorners();
  const Vec2 low(overlay.ToLocal(corners[0])), high(overlay.ToLocal(corners[2]));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// On the main screen, hints for what stands beside the small map leave the map free.
static void LeaveMap(Box2& room, const Box2& target, const Node& overlay) {
  constexpr float gap = 16;
  Ref<UIBase> panel = PanelManager::GetPanel("MapNavigationUIPanel");
  Ref<Node> map = panel ? panel->node->FindBelow("map") : nullptr;
  const float left = map && map->IsActive() ? AreaOf(*map->GetRect(), overlay).x : room.Right();
  // Only a widget that ends left of the map narrows the room: with the map beginning at 300, the
  // room ends at 284.
  if (target.Right() <= left) room.width = std::min(room.width, left - gap - room.x);
}

// Where the view keeps the player's figure and his name.
static Box2 FigureArea(const Box2& screen) {
  constexpr float width = 190, foot = 0.3f, top = 0.76f;  // canvas units; parts of the screen's height
  // On a screen 1000 high, this reaches from 300 to 760 above its lower edge.
  return {screen.x + (screen.width - width) / 2, screen.y + foot * screen.height, width, (top - foot) * screen.height};
}

GuideWay GuideHint::Follow(const Node& overlay, const Rect& exit) const {
  constexpr int frame = 1;
  const GuideWay wanted = GuideWay(step->is_rotate & 3);
  // A row of a list is named by what it shows: once that is something else, nothing points at it any more.
  const bool isStillIt = target && step->guide_obj_args.find(target->name) != std::string::npos;
  const bool isSeen = isStillIt && CanBeTapped(target);
  // Switched at each call, so a hint comes back once its widget can be tapped again.
  holder->SetActive(isSeen);
  if (!isSeen) return wanted;
  const Box2 area = AreaOf(*target->GetRect(), overlay);
  if (step->show_type == frame) {
    holder->SetLocalPosition({area.x + area.width / 2, area.y + area.height / 2, 0});
    return wanted;
  }
  constexpr float edge = 24;  // of the screen
  const Box2 whole = overlay.GetRect()->Area();
  Box2 room{whole.x + edge, whole.y + edge, whole.width - 2 * edge, whole.height - 2 * edge};
  const std::string panel = step->guidePanelName();
  const bool isOnMainScreen = panel.starts_with("City") || panel == "MapNavigationUIPanel";
  if (isOnMainScreen) LeaveMap(room, area, overlay);
  const Vec2 size = holder->GetRect()->Size();
  std::vector<Box2> kept;
  if (isOnMainScreen) kept = {FigureArea(whole), AreaOf(exit, overlay)};
  const GuidePlace place = PlaceBeside(room, area, size, wanted, Vec2(step->offset_right, step->offset_up), kept);
  holder->SetLocalPosition(Vec3(place.center, 0));
  if (Ref<Node> tip = holder->FindBelow("tip")) {  // on the side of the widget, turned to it
    constexpr float overhang = 14;
    // `way` is the axis towards the widget and `along` the other one: for Right they are (1, 0)
    // and (0, 1).
    const Vec2 way = DirectionOf(place.way), along = 1.0f - glm::abs(way),
               reach = (size - tip->GetRect()->Size()) / 2.0f;
    const Vec2 middle(area.x + area.width / 2, area.y + area.height / 2);
    // The tip sticks out 14 units towards the widget. Along the side it follows the widget's
    // middle, within the hint's length: if the screen's edge has pushed the hint up by 50, the tip
    // slides down by 50.
    tip->SetLocalPosition(Vec3(way * (reach + overhang) + along * glm::clamp(middle - place.center, -reach, reach), 0));
    tip->SetLocalEuler({0, 0, 90.0f * float(place.way)});
  }
  // May differ from what the step wants, so the caller has to use this way and not is_rotate.
  return place.way;
}
