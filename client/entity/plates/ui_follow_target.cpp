#include "entity/plates/ui_follow_target.h"

#include "entity/plates/bubble_room.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/layout_groups.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/keeps_clear.h"

REGISTER(UIFollowTarget);

void UIFollowTarget::FollowTransform(Ref<Node> target) {
  if (!target) {
    state_ = FollowState::Expired;
    return;
  }
  if (target_ != target || state_ != FollowState::Active) moved_.reset();
  target_ = std::move(target);
  state_ = FollowState::Active;
  EntityVisibleCam();
}
void UIFollowTarget::UnFollowTransform() {
  state_ = FollowState::None;
  ChildActive(true);
  children_.clear();
}

static bool IsInSight(const BaseEntity& entity) {  // some of its parts may be hidden, also the first one
  return entity.visibleCam() ||
      std::ranges::any_of(entity.Renderers(), [](auto& part) { return part && part->WasSeen(); });
}
bool UIFollowTarget::IsSeen() const { return !entity_ || (IsInSight(*entity_) && entity_->IsVisible()); }
void UIFollowTarget::EntityVisibleCam() {
  const bool listsHidden = node->name.find("playerSlider") != std::string::npos;
  for (auto& child : node->Children())
    if ((child->IsActiveSelf() || listsHidden) && std::ranges::count(children_, child) == 0) children_.push_back(child);
  entity_ = target_->GetAbove<BaseEntity>();
  if (!entity_ || !IsInSight(*entity_)) ChildActive(false);
}

void UIFollowTarget::ChildActive(bool show) {
  for (auto& child : children_) if (child) child->SetActive(show);
}

void UIFollowTarget::OnLateUpdate() {
  if (state_ != FollowState::Active) return;
  if (!target_) {
    ChildActive(false);
    state_ = FollowState::Expired;
    return;
  }
  Ref<Camera> world = Camera::Main(), screen = PanelManager::uiCamera();
  const Vec3 point = world ? world->WorldToScreen(target_->Position()) : Vec3(0);
  const bool isSeen = isSeen_ = IsSeen() && point.z >= 0;  // not behind the camera
  ChildActive(isSeen);
  if (!isSeen || !world || !screen || !range) return;
  if (auto place = ScreenToLocal(*range->node, {point.x, point.y}, *screen)) place_ = *place + offsetPosition;
  depth_ = point.z;
  if (words.x <= 0) return FindRoom(*world, *screen);
  GiveWay();
  node->SetLocalPosition(Vec3(place_ + Vec2(0, raised_), 0));
}

static Box2 Inside(const Node& node, const Box2& area) {  // that is given in the world
  const Vec3 low = node.ToLocal({area.x, area.y, 0}), high = node.ToLocal({area.Right(), area.Top(), 0});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// The head of who is followed, or all of him, in the range.
Box2 UIFollowTarget::Figure(bool isWhole, const Camera& world, const Camera& screen) const {
  constexpr float head = 0.7f, whole = 2.2f;  // metres below where his plate hangs
  const Vec2 top = place_ - offsetPosition;
  const Vec3 below = world.WorldToScreen(target_->Position() - Vec3(0, isWhole ? whole : head, 0));
  const auto low = ScreenToLocal(*range->node, {below.x, below.y}, screen);
  const float height = low ? std::max(0.0f, top.y - low->y) : 0, width = isWhole ? height / 3 : height;
  return {top.x - width / 2, top.y - height, width, height};
}

void UIFollowTarget::FindRoom(const Camera& world, const Camera& screen) {
  constexpr float quick = 9;  // a second
  const Ref<Node> page = node->Child(0);
  if (!page) return;
  const Vec2 size(Layouts::Preferred(*page, 0), Layouts::Preferred(*page, 1));
  const Box2 home{place_.x - size.x / 2, place_.y, size.x, size.y};
  BubbleRoom room{.screen = range->Area(), .heads = {Figure(true, world, screen)}};
  for (const Box2& area : KeepsClear::TakenBeside(node)) room.main.push_back(Inside(*range->node, area));
  for (UIFollowTarget* other : all_) {
    if (other == this || !other->IsShown()) continue;
    const bool isBubble = other->words.x <= 0, isOwn = other->entity_ == entity_;
    if (isBubble && other < this) room.heads.push_back(other->page_);  // of two bubbles one goes first
    if (isBubble) continue;
    if (other->hasRoom_) (isOwn ? room.heads : room.names).push_back(other->Read());
    if (!isOwn) room.heads.push_back(other->Figure(false, world, screen));
  }
  move_ = FindBubbleRoom(home, move_, room);
  moved_ = moved_ ? *moved_ + (move_ - *moved_) * (1 - std::exp(-quick * FrameClock::FrameTime())) : move_;
  page_ = {home.x + moved_->x, home.y + moved_->y, size.x, size.y};
  node->SetLocalPosition(Vec3(page_.x + size.x / 2, page_.y + size.y / 2, 0));
}

Box2 UIFollowTarget::Words(Vec2 size) const {
  const Box2 own = node->GetRect()->Area();
  return {own.x + (own.width - size.x) / 2, own.y, size.x, size.y};
}

Box2 UIFollowTarget::Read() const {
  Box2 area = Words(glm::max(read_, Vec2(1)));
  return area.x += place_.x, area.y += place_.y + raise_, area;
}

std::optional<Box2> UIFollowTarget::OwnName() {
  const Ref<Camera> screen = PanelManager::uiCamera();
  const auto own = std::ranges::find_if(all_, [](const UIFollowTarget* plate) {
    return plate->words.x > 0 && plate->IsShown() && !plate->lines_.empty() && plate->entity_ &&
        plate->entity_->IsMainPlayer();
  });
  if (!screen || own == all_.end() || !(*own)->range) return {};
  const Box2 read = (*own)->Read();
  auto pixel = [&](float x, float y) { return Vec2(screen->WorldToScreen((*own)->range->node->ToWorld({x, y, 0}))); };
  const Vec2 low = pixel(read.x, read.y), high = pixel(read.Right(), read.Top());
  return Box2{low.x, low.y, high.x - low.x, high.y - low.y};
}

bool UIFollowTarget::IsSpokenOver() const {
  constexpr float edge = 4;  // of a page
  const Box2 own = Read();
  return std::ranges::any_of(all_, [&](const UIFollowTarget* other) {
    const Box2& page = other->page_;
    return other->words.x <= 0 && other->IsShown() && other->entity_ != entity_ &&
           Overlap(own, {page.x + edge, page.y + edge, page.width - 2 * edge, page.height - 2 * edge});
  });
}

static void Fade(Node& node, bool isShown) {
  constexpr float fading = 12;  // a second
  Ref<CanvasGroup> group = isShown ? node.Get<CanvasGroup>() : node.GetOrAdd<CanvasGroup>();
  const float goal = isShown ? 1.0f : 0.0f;
  if (!group || group->opacity == goal) return;
  const float step = fading * FrameClock::FrameTime();
  group->opacity = glm::clamp(goal, group->opacity - step, group->opacity + step);
}

// It fades where the main screen, a nearer plate or a bubble has something to read, and comes again behind it.
void UIFollowTarget::GiveWay() {
  static int frame = -1;
  if (std::exchange(frame, FrameClock::Frame()) != FrameClock::Frame()) ShareRoom();
  constexpr float rising = 1500, sinking = 300;  // a second: somebody may leap here, but nothing hurries it back
  constexpr float early = 32;  // canvas units: it is gone before it gets there
  raised_ = glm::clamp(raise_, raised_ - sinking * FrameClock::FrameTime(), raised_ + rising * FrameClock::FrameTime());
  auto isClear = [&](const Vec2& size, float above) {
    Box2 area = Words({size.x + early, size.y});
    area.y += above;
    return !KeepsClear::Meets(WorldAreaOf(*node, area));
  };
  const float width = lines_.empty() ? words.x : lines_.front().area.width;
  Fade(*node, hasRoom_ && !IsSpokenOver() && isClear({width, words.y}, 0));
  for (size_t i = 0; i < lines_.size(); ++i)  // the first goes with the plate
    if (const Line& line = lines_[i]; line.node)
      Fade(*line.node, i == 0 || isClear({line.area.width, line.area.height}, line.area.y));
}

// People to talk to come before players, and the main player, who knows his name, comes last. Whoever has become nearer
// than another has to be so clearly, or they would take turns.
bool UIFollowTarget::GoesBefore(const UIFollowTarget& other) const {
  auto rank = [](const Ref<BaseEntity>& entity) {
    return !entity || !entity->IsPlayer() ? 0 : entity->IsMainPlayer() ? 2 : 1;
  };
  const int own = rank(entity_), others = rank(other.entity_);
  return own != others ? own < others : depth_ + 1 < other.depth_;
}

// Each line by itself: a long title must not take the room beside a short name.
void UIFollowTarget::Measure() {
  const Ref<Node> page = node->Child(0);
  if (!page) return;
  read_ = {Layouts::Preferred(*page, 0), Layouts::Preferred(*page, 1)};
  lines_.clear();
  if (!page->Get<VerticalLayout>()) return lines_.push_back({{-read_.x / 2, 0, read_.x, read_.y}, nullptr});
  float foot = 0;
  for (int i = page->ChildCount() - 1; i >= 0; --i) {
    const Ref<Node> line = page->Child(i);
    if (!line->IsActiveSelf()) continue;
    const Vec2 size(Layouts::Preferred(*line, 0), Layouts::Preferred(*line, 1));
    lines_.push_back({{-size.x / 2, foot, size.x, size.y}, line});
    foot += size.y;
  }
}

void UIFollowTarget::ShareRoom() {
  constexpr float highest = 64, between = 8;  // canvas units; between: more before it comes back than when it went
  constexpr int rests = 16;                   // frames, until what is read is measured again
  static std::vector<Box2> taken;
  taken.clear();
  for (size_t i = 1; i < all_.size(); ++i) if (all_[i]->GoesBefore(*all_[i - 1])) std::swap(all_[i], all_[i - 1]);
  const Ref<Camera> world = Camera::Main(), screen = PanelManager::uiCamera();
  for (const UIFollowTarget* plate : all_)  // nobody's name lies on the face of the main player
    if (world && screen && plate->words.x > 0 && plate->IsShown() && plate->entity_ && plate->entity_->IsMainPlayer())
      taken.push_back(plate->Figure(false, *world, *screen));
  for (size_t i = 0; i < all_.size(); ++i) {
    UIFollowTarget& plate = *all_[i];
    if (plate.words.x <= 0 || !plate.IsShown()) continue;
    if (plate.lines_.empty() || (FrameClock::Frame() + int(i)) % rests == 0) plate.Measure();
    const Vec2 foot(plate.place_.x, plate.place_.y + plate.Words(Vec2(1)).y);
    const float aside = plate.raise_ > 0 || !plate.hasRoom_ ? between : 0.0f;
    float raise = 0;
    auto missing = [&] {  // until no line lies on another one
      float most = 0;
      for (const auto& [line, shows] : plate.lines_) {
        const Box2 own{foot.x + line.x - aside, foot.y + line.y + raise, line.width + 2 * aside, line.height};
        for (const Box2& other : taken) if (Overlap(own, other)) most = std::max(most, other.Top() - own.y);
      }
      return most;
    };
    constexpr float least = 0.5f;  // less may be lost in rounding, and it would go on for ever
    for (float more; raise <= highest && (more = missing()) > 0;) raise += std::max(more, least);
    plate.hasRoom_ = raise <= highest;
    plate.raise_ = plate.hasRoom_ ? raise : 0;
    if (plate.hasRoom_)
      for (const auto& [line, shows] : plate.lines_)
        taken.push_back({foot.x + line.x, foot.y + line.y + raise, line.width, line.height});
  }
}

void UIFollowTarget::SetUiFollow(WidgetOf<Node> child, bool add) {
  if (!child) return;
  const Ref<Node> listed = child;
  std::erase(children_, listed);
  listed->SetActive(add);
  if (add) children_.push_back(listed);
}
