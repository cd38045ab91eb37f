#include "features/tasks/games/task_game.h"
#include "platform/widgets/canvas.h"

// Passes the finger's movements to its panel.
class Slide : public Component, public PointerReceiver {
 public:
  Callback<void(PointerKind kind, Vec2 position)> onMove;
  PointerKinds Receives() const override { return {PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    onMove(kind, kind == PointerKind::BeginDrag ? event.pressPosition : event.position);
  }
};
REGISTER(Slide);

struct TaskThirdGameManifes {
  WIDGET(Rect, games);  // contains the dots "bot1" to "bot4", and the lines "line1" to "line3" between them
  WIDGET(Rect, bot1);
  WIDGET(Rect, image);  // the area to draw in
  WIDGET(Rect, anim);   // shows how to play, until the player begins
  WIDGET(Rect, hand);
  WIDGET(Text, text);
  WIDGET(Rect, efc_tra);
};

// The player must connect four lights in order, with one line. Each dot and line has a child that is shown when it is
// lit.
class TaskThirdGamesPanel : public TaskGame {
  HANDLER(Close_Btn);
  FIELD(int, autoCloseTime, 10);
  FIELD(float, waittime, 3.0f);
  FIELD(float, radius, 20.0f);  // pixels around the first dot, where the line can begin
  FIELD(std::vector<Vec2>, points);  // the path of the hint's hand, beginning at its place; positive values are upwards
  static constexpr int dots = 4;
  TaskThirdGameManifes ui;
  int joined_ = 0;  // the number of connected dots

  void Init() override {
    ReadManifest(ui);
    ui.image->node->GetOrAdd<Slide>()->onMove = {this, &TaskThirdGamesPanel::OnMove};
  }
  Times GetTimes() const override { return {autoCloseTime, waittime}; }
  Parts GetParts() override { return {ui.text, ui.efc_tra, ui.hand}; }
  Ref<Node> Part(const std::string& name, int number) const {
    return ui.games->node->Find(name + std::to_string(number));
  }

  void Show() {
    auto light = [](const Ref<Node>& part, bool on) {
      if (part && part->ChildCount() > 0) part->Children()[0]->SetActive(on);
    };
    for (int i = 1; i <= dots; ++i) {
      light(Part("bot", i), i <= joined_);
      light(Part("line", i), i < joined_);
    }
  }
  void Reset() override {
    joined_ = 0;
    Show();
    SetActive(ui.anim, true);
    for (auto& part : ui.anim->node->Children()) part->SetActive(part->SiblingIndex() > 6);
    if (!points.empty() && ui.hand) ui.hand->SetAnchoredPosition(points.front());
  }
  void Solve() override {
    joined_ = dots;
    Show();
  }

  bool Reaches(int dot, Vec2 position) const {
    const Ref<Node> target = dot == 1 ? ui.bot1->node : Part("bot", dot);
    if (!target) return false;
    const Box2 area = ScreenArea(*target->GetRect());
    if (dot == 1) {
      const Vec2 way = glm::abs(position - Vec2(area.x + area.width / 2, area.y + area.height / 2));
      return way.x < radius && way.y < radius;
    }
    return position.x > area.x && position.x < area.Right() && position.y > area.y && position.y < area.Top();
  }
  void OnMove(PointerKind kind, Vec2 position) {
    if (joined_ == dots) return;  // the game is solved
    if (kind != PointerKind::Drag) joined_ = 0;
    if (kind == PointerKind::EndDrag) return Show();  // the player let go too early
    if (kind == PointerKind::Drag && joined_ == 0) return;
    if (!Reaches(joined_ + 1, position)) return;
    if (++joined_ == 1) {
      HideHint();
      SetActive(ui.anim, false);
      SetText(ui.text, "");
    }
    Show();
    const auto [id] = Given<int>();
    if (joined_ == dots && id != 0) Finish();
  }
  void Close_Btn() { Leave(); }
};
REGISTER(TaskThirdGamesPanel);
