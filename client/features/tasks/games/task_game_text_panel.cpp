#include "features/tasks/games/task_game.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/image.h"

// A cover over a picture. The player rubs it away with a finger.
class UIEraserTexture : public Component, public PointerReceiver {
  HANDLER(Close_CLick);

 public:
  FIELD(float, brushScale, 1.0f);   // the brush's radius in pixels of the cover
  FIELD(float, coefficient, 0.2f);  // the share of the cover that must be cleared
  FIELD(Ref<Image>, image);         // the cover; white paper if it has no picture
  Callback<void()> onTouch, OnEndDraw;

  void ResetCover() {
    if (!image) image = node->GetOrAdd<Image>();
    const Ref<Sprite> picture = image->sprite;
    cover_ = Texture::Make(picture ? int(picture->Size().x) : 512, picture ? int(picture->Size().y) : 320, paper);
    if (picture) {
      picture->texture->WaitForPixels();
      for (int y = 0; y < cover_->height; ++y)
        for (int x = 0; x < cover_->width; ++x) {
          const uint32_t packed = PackColor(picture->PixelAt(x, y));
          std::memcpy(&cover_->pixels[size_t(y * cover_->width + x) * 4], &packed, 4);
        }
    }
    image->overrideSprite = Sprite::Make(cover_);
  }
  void AutoFinish() {
    for (size_t i = 3; i < cover_->pixels.size(); i += 4) cover_->pixels[i] = 0;
    cover_->Changed();
  }

  PointerKinds Receives() const override {
    return {PointerKind::Down, PointerKind::Drag, PointerKind::BeginDrag, PointerKind::Up};
  }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    if (!cover_) return;
    const Vec2 point = PointOf(event.position);
    if (kind == PointerKind::Down) {
      before_ = point;
      return onTouch();
    }
    if (kind == PointerKind::Up) {
      hasLast_ = false;
      return CountClear();
    }
    const float way = hasLast_ ? glm::distance(point, last_) : 0;
    if (way > brushScale) {
      const int steps = std::max(1, int(way / brushScale));
      for (int i = 0; i < steps; ++i) {  // a curve through the last three points
        const float t = float(i) / float(steps), rest = 1 - t;
        Erase(rest * rest * last_ + 2 * t * rest * before_ + t * t * point);
      }
      before_ = last_;
    }
    Erase(point);
    hasLast_ = true;
    last_ = point;
    cover_->Changed();
  }

 private:
  void Close_CLick() { ClosePanel("TaskGamesTextPanel"); }
  static constexpr Color paper{0.96f, 0.94f, 0.88f, 1};

  // Converts a screen position to a pixel of the cover, which fills the widget.
  Vec2 PointOf(Vec2 position) const {
    const Box2 area = ScreenArea(*node->GetRect());
    return (position - Vec2(area.x, area.y)) / Vec2(area.width, area.height) * Vec2(cover_->width, cover_->height);
  }
  uint8_t& Alpha(int x, int y) { return cover_->pixels[size_t(y * cover_->width + x) * 4 + 3]; }
  void Erase(Vec2 centre) {
    const int radius = int(brushScale), cx = int(centre.x), cy = int(centre.y);
    for (int y = std::max(0, cy - radius); y < std::min(cover_->height, cy + radius); ++y)
      for (int x = std::max(0, cx - radius); x < std::min(cover_->width, cx + radius); ++x)
        if ((x - cx) * (x - cx) + (y - cy) * (y - cy) <= radius * radius) Alpha(x, y) = 0;
  }
  void CountClear() {
    int clear = 0;
    for (int y = 0; y < cover_->height; ++y)
      for (int x = 0; x < cover_->width; ++x) clear += Alpha(x, y) == 0;
    if (float(clear) >= coefficient * float(cover_->width * cover_->height)) OnEndDraw();
  }

  Ref<Texture> cover_;
  Vec2 last_{0}, before_{0};
  bool hasLast_ = false;  // the finger is down, and last_ is set
};
REGISTER(UIEraserTexture);

// The player must rub away a cover to see the picture below.
class TaskGameTextPanel : public TaskGame {
  HANDLER(close_click);
  FIELD(int, autoCloseTime, 5);
  FIELD(float, WaitTime, 2.0f);
  FIELD(Ref<Text>, time);
  FIELD(Ref<Node>, efc_tra);
  FIELD(Ref<Node>, hand);
  Ref<UIEraserTexture> cover_;

  void OnStart() override {
    if (Data().Count() == 2) TaskGame::OnStart();
  }
  void Init() override {
    cover_ = node->GetBelow<UIEraserTexture>();
    cover_->onTouch = {this, [this] { Touched(); }};
    cover_->OnEndDraw = {this, [this] {
      if (!IsFinished()) Finish();
    }};
  }
  Times GetTimes() const override { return {autoCloseTime, WaitTime}; }
  Parts GetParts() override { return {time, efc_tra, hand}; }
  void Reset() override { cover_->ResetCover(); }
  void Solve() override { cover_->AutoFinish(); }
  void close_click() { Leave(); }
};
REGISTER_AS(TaskGameTextPanel, "TaskGamesTextPanel");
