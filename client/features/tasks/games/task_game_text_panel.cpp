#include "features/tasks/games/task_game.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/image.h"

// A sheet of paper over a picture: fingers rub it away.
class UIEraserTexture : public Component, public PointerReceiver {
 public:
  FIELD(float, brushScale, 1.0f);   // the radius, in points of the sheet
  FIELD(float, coefficient, 0.2f);   // the share that must be clear
  Callback<void()> onTouch, OnEndDraw;

  void ResetCover() { Fill(paper); }
  void Clear() { Fill({0, 0, 0, 0}); }

  PointerKinds Receives() const override {
    return {PointerKind::Down, PointerKind::Drag, PointerKind::BeginDrag, PointerKind::EndDrag, PointerKind::Up};
  }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    if (!cover_) return;
    const Vec2 point = PointOf(event.position);
    if (kind == PointerKind::Down) {
      last_ = point;
      onTouch();
    }
    if (kind == PointerKind::Up) return CountClear();
    const int steps = std::max(1, int(glm::distance(point, last_) / (brushScale / 2)));
    for (int i = 1; i <= steps; ++i) Erase(last_ + (point - last_) * (float(i) / float(steps)));
    last_ = point;
    cover_->Changed();
  }

 private:
  static constexpr int width = 512, height = 320;
  static constexpr Color paper{0.96f, 0.94f, 0.88f, 1};

  // The sheet is as large as the widget, whatever the screen is.
  Vec2 PointOf(Vec2 position) const {
    const Box2 area = ScreenArea(*node->GetRect());
    return (position - Vec2(area.x, area.y)) / Vec2(area.width, area.height) * Vec2(width, height);
  }
  void Fill(Color color) {
    cover_ = Texture::Make(width, height, color);
    if (Ref<RawImage> image = node->Get<RawImage>()) image->texture = cover_;
  }
  uint8_t& Alpha(int x, int y) { return cover_->pixels[size_t(y * width + x) * 4 + 3]; }
  void Erase(Vec2 centre) {
    const int radius = int(brushScale), cx = int(centre.x), cy = int(centre.y);
    for (int y = std::max(0, cy - radius); y < std::min(height, cy + radius); ++y)
      for (int x = std::max(0, cx - radius); x < std::min(width, cx + radius); ++x)
        if ((x - cx) * (x - cx) + (y - cy) * (y - cy) <= radius * radius) Alpha(x, y) = 0;
  }
  void CountClear() {
    int clear = 0;
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x) clear += Alpha(x, y) == 0;
    if (float(clear) >= coefficient * width * height) OnEndDraw();
  }

  Ref<Texture> cover_;
  Vec2 last_{0};
};
REGISTER(UIEraserTexture);

struct TaskGameTextPanelManifest {
  WIDGET(UIEraserTexture, cover);
  WIDGET(Text, time);
  WIDGET(Rect, efc_tra);
  WIDGET(Rect, hand);
};

// Something lies under white paper, which is to be rubbed away.
class TaskGameTextPanel : public TaskGame {
  HANDLER(close_click);
  FIELD(int, autoCloseTime, 5);
  FIELD(float, WaitTime, 2.0f);
  TaskGameTextPanelManifest ui;

  void OnStart() override {
    if (Data().Count() == 2) TaskGame::OnStart();
  }
  void Init() override {
    ReadManifest(ui);
    ui.cover->onTouch = {this, [this] { Touched(); }};
    ui.cover->OnEndDraw = {this, [this] { Finish(); }};
  }
  Times GetTimes() const override { return {autoCloseTime, WaitTime}; }
  Parts GetParts() override { return {ui.time, ui.efc_tra, ui.hand}; }
  void Reset() override { ui.cover->ResetCover(); }
  void Solve() override { ui.cover->Clear(); }
  void close_click() { Leave(); }
};
REGISTER_AS(TaskGameTextPanel, "TaskGamesTextPanel");
