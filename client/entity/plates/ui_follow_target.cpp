#include "entity/plates/ui_follow_target.h"

#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/layout.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/keeps_clear.h"

REGISTER(UIFollowTarget);

void UIFollowTarget::FollowTransform(Ref<Node> target) {
  if (!target) return void(state_ = FollowState::Expired);
  target_ = std::move(target);
  state_ = FollowState::Active;
  EntityVisibleCam();
}
void UIFollowTarget::UnFollowTransform() {
  state_ = FollowState::None;
  ChildActive(true);
  children_.clear();
}

void UIFollowTarget::EntityVisibleCam() {
  const bool listsHidden = node->name.find("playerSlider") != std::string::npos;
  for (auto& child : node->Children())
    if ((child->IsActiveSelf() || listsHidden) && std::ranges::count(children_, child) == 0) children_.push_back(child);
  entity_ = target_->GetAbove<BaseEntity>();
  if (!entity_ || !entity_->visibleCam()) ChildActive(false);
}

void UIFollowTarget::ChildActive(bool show) {
  for (auto& child : children_) if (child) child->SetActive(show);
}

// A bubble that the upper edge of the screen would cut off comes down, a long one moves up: it never lies on the name.
static float LowerBy(const Node& bubble, float place, float aboveAnchor, float edge) {
  constexpr float name = 44;
  const Ref<Node> page = bubble.Child(0);
  const float half = page ? Layouts::Preferred(*page, 1) / 2 : 0, room = aboveAnchor - half - name;
  return room < 0 ? room : glm::clamp(place + half - edge, 0.0f, room);
}

void UIFollowTarget::OnLateUpdate() {
  if (state_ != FollowState::Active) return;
  if (!target_) return ChildActive(false), void(state_ = FollowState::Expired);
  Ref<Camera> world = Camera::Main(), screen = PanelManager::uiCamera();
  const Vec3 point = world ? world->WorldToScreen(target_->Position()) : Vec3(0);
  const bool isSeen = isSeen_ = IsSeen() && point.z >= 0;  // not behind the camera
  ChildActive(isSeen);
  if (!isSeen || !world || !screen || !range) return;
  if (auto place = ScreenToLocal(*range->node, {point.x, point.y}, *screen)) place_ = *place + offsetPosition;
  depth_ = point.z;
  if (words.x > 0) GiveWay();
  else place_.y -= LowerBy(*node, place_.y, offsetPosition.y, range->Area().Top());
  node->SetLocalPosition(Vec3(place_ + Vec2(0, raised_), 0));
}

Box2 UIFollowTarget::Words(Vec2 size) const {
  const Box2 own = node->GetRect()->Area();
  return {own.x + (own.width - size.x) / 2, own.y, size.x, size.y};
}

// It fades where the main screen or a nearer plate has something to read, and comes again behind it.
void UIFollowTarget::GiveWay() {
  static int frame = -1;
  if (std::exchange(frame, FrameClock::Frame()) != FrameClock::Frame()) ShareRoom();
  constexpr float fading = 6, rising = 300;  // a second
  const float way = rising * FrameClock::FrameTime();
  raised_ = glm::clamp(raise_, raised_ - way, raised_ + way);
  const bool isCovered = !hasRoom_ || KeepsClear::Meets(WorldAreaOf(*node, Words({std::max(words.x, read_.x), words.y})));
  Ref<CanvasGroup> group = isCovered ? node->GetOrAdd<CanvasGroup>() : node->Get<CanvasGroup>();
  const float goal = isCovered ? 0.0f : 1.0f;
  if (!group || group->opacity == goal) return;
  const float step = fading * FrameClock::FrameTime();
  group->opacity = glm::clamp(goal, group->opacity - step, group->opacity + step);
}

// People to talk to come before players, and the main player, who knows his name, comes last. Whoever has become nearer
// than another has to be so clearly, or they would take turns.
bool UIFollowTarget::GoesBefore(const UIFollowTarget& other) const {
  auto rank = [](const Ref<BaseEntity>& entity) { return !entity || !entity->IsPlayer() ? 0 : entity->IsMainPlayer() ? 2 : 1; };
  const int own = rank(entity_), others = rank(other.entity_);
  return own != others ? own < others : depth_ + 1 < other.depth_;
}

void UIFollowTarget::ShareRoom() {
  constexpr float highest = 64, between = 8;  // canvas units; between: more before it comes back than when it went
  constexpr int rests = 16;                   // frames, until what is read is measured again
  static std::vector<Box2> taken;
  taken.clear();
  for (size_t i = 1; i < all_.size(); ++i) if (all_[i]->GoesBefore(*all_[i - 1])) std::swap(all_[i], all_[i - 1]);
  for (size_t i = 0; i < all_.size(); ++i) {
    UIFollowTarget& plate = *all_[i];
    if (plate.words.x <= 0 || plate.state_ != FollowState::Active || !plate.isSeen_ || plate.depth_ <= 0) continue;
    if (const Ref<Node> lines = plate.node->Child(0); lines && (plate.read_ == Vec2(0) || (FrameClock::Frame() + int(i)) % rests == 0))
      plate.read_ = {Layouts::Preferred(*lines, 0), Layouts::Preferred(*lines, 1)};
    Box2 area = plate.Words(glm::max(plate.read_, Vec2(1)));
    area.x += plate.place_.x, area.y += plate.place_.y;
    const float aside = plate.raise_ > 0 || !plate.hasRoom_ ? between : 0.0f, low = area.y;
    area.x -= aside, area.width += 2 * aside;
    auto meets = [&area](const Box2& other) {
      return area.x < other.x + other.width && other.x < area.x + area.width && area.y < other.y + other.height && other.y < area.y + area.height;
    };
    for (auto other = taken.begin(); area.y <= low + highest && (other = std::ranges::find_if(taken, meets)) != taken.end();)
      area.y = other->y + other->height;
    plate.hasRoom_ = area.y <= low + highest;
    plate.raise_ = plate.hasRoom_ ? area.y - low : 0;
    if (plate.hasRoom_) taken.push_back(area);
  }
}

void UIFollowTarget::SetUiFollow(WidgetOf<Node> child, bool add) {
  if (!child) return;
  const Ref<Node> listed = child;
  std::erase(children_, listed);
  listed->SetActive(add);
  if (add) children_.push_back(listed);
}
