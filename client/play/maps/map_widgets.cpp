/*
 * Moves the map under the player's finger, sends clouds away from an opened place, and clears list
 * cells for their next use.
 */
#include "play/maps/map_widgets.h"

#include "platform/widgets/canvas.h"

REGISTER(MoveMap);
REGISTER(MoveYun);
REGISTER(MapItemCell);

std::optional<Vec3> MoveMap::PlaceOf(const PointerEvent& event) const {
  return event.pressCamera ? ScreenToPlane(*move->node, event.position, *event.pressCamera) : std::nullopt;
}

static float Within(float value, float limit) { return value < -limit ? -limit : value > limit ? limit : value; }

void MoveMap::OnPointer(PointerKind kind, PointerEvent& event) {
  const auto place = PlaceOf(event);
  if (!place) return;
  if (kind == PointerKind::BeginDrag) {
    start_ = *place;
    position_ = move->node->Position();
    anchored_ = move->AnchoredPosition();
    if (OnMoveMapHander) OnMoveMapHander(event.dragged, event.under);
    return;
  }
  // Measured from the start of the drag, not from the last event, so cutting off at the limit adds
  // up no error.
  move->node->SetPosition(position_ + *place - start_);
  // `range` must not be smaller than the map on an axis that may move, or the limit turns
  // negative. With widths 1000 and 600, x stays between -200 and 200.
  const Vec2 limit = (range->Size() - move->Size()) / 2.0f;
  Vec2 at = move->AnchoredPosition();
  at.x = m_moveType == MapMoves::OnlyVertical ? anchored_.x : Within(at.x, limit.x);
  at.y = m_moveType == MapMoves::OnlyHorizontal ? anchored_.y : Within(at.y, limit.y);
  move->SetAnchoredPosition(at);
}

void MoveYun::TweenPlay() {
  constexpr float Distance = 200;
  static const std::map<CloudWay, Vec2> ways{
      {CloudWay::UP, {0, 1}}, {CloudWay::Dowm, {0, -1}}, {CloudWay::Left, {-1, 0}}, {CloudWay::Right, {1, 0}}};
  auto tween = node->Get<SimpleTween>();
  auto way = ways.find(m_moveType);
  if (!tween || !m_myPos) return;
  tween->finished.Add({this, &MoveYun::OnTweenComplete});
  const Vec2 at = m_myPos->AnchoredPosition();
  // A cloud at (50, 30) that goes Left ends at (-150, 30). The fade below is set for any
  // direction, and OnTweenComplete then hides the node.
  if (way != ways.end()) tween->SetTweenPosition({at, at + way->second * Distance});
  tween->SetTweenAlpha({1, 0});
  tween->Play();
}

// Cells are reused, so the texts and the picture of the previous row must go.
void MapItemCell::Reset() {
  LoopViewPoolCell::Reset();
  SetPhoto(cellmanifest.equipIcon, "");
  SetText(cellmanifest.nameText, "");
  SetText(cellmanifest.levelText, "");
}
