#include "features/tasks/games/task_game.h"
#include "platform/widgets/canvas.h"

// Hands the way of a finger to its panel.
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
  WIDGET(Rect, games);  // the dots "bot1" to "bot4", the lines "line1" to "line3" between them
  WIDGET(Slide, image);
  WIDGET(Rect, hand);
  WIDGET(Text, text);
  WIDGET(Rect, efc_tra);
};

// Four lights are to be joined by one line, in their order. Each dot and line has a child that is shown once it is lit.
// `points` has places for several pictures, one after the other; tasks take turns with them.
class TaskThirdGamesPanel : public TaskGame {
  HANDLER(Close_Btn);
  FIELD(int, autoCloseTime, 10);
  FIELD(float, waittime, 3.0f);
  FIELD(float, radius, 20.0f);  // pixels around the first, where the line begins
  FIELD(std::vector<Vec2>, points);  // from the middle, upwards positive
  static constexpr int dots = 4;
  TaskThirdGameManifes ui;
  int joined = 0;  // so many dots

  void Init() override {
    ReadManifest(ui);
    ui.image->onMove = {this, &TaskThirdGamesPanel::OnMove};
  }
  Times GetTimes() const override { return {autoCloseTime, waittime}; }
  Parts GetParts() override { return {ui.text, ui.efc_tra, ui.hand}; }
  Ref<Node> Part(const std::string& name, int number) const {
    return ui.games->node->FindChild(name + std::to_string(number));
  }

  static void Put(const Ref<Node>& part, Vec2 at, Vec2 way) {  // turned to where that way leads
    if (!part) return;
    part->GetRect()->SetAnchoredPosition(at);
    part->SetLocalEuler({0, 0, glm::degrees(std::atan2(way.y, way.x))});
  }
  void Arrange() {
    const size_t pictures = points.size() / dots;
    if (pictures == 0) return;
    const auto [task] = Given<int>();
    const Vec2* places = &points[size_t(task) % pictures * dots];
    for (int i = 1; i <= dots; ++i) Put(Part("bot", i), places[i - 1], {1, 0});
    for (int i = 1; i < dots; ++i) {
      const Vec2 way = places[i] - places[i - 1];
      Put(Part("line", i), (places[i - 1] + places[i]) / 2.0f, way);
      if (Ref<Node> line = Part("line", i)) line->GetRect()->SetWidth(glm::length(way));
    }
    const Vec2 first = places[1] - places[0];
    Put(ui.hand ? ui.hand->node : nullptr, places[0] + glm::normalize(first) * 90.0f, first);
  }

  void Show() {
    auto light = [](const Ref<Node>& part, bool on) {
      if (part && part->ChildCount() > 0) part->Children()[0]->SetActive(on);
    };
    for (int i = 1; i <= dots; ++i) {
      light(Part("bot", i), i <= joined);
      light(Part("line", i), i < joined);
    }
  }
  void Reset() override {
    joined = 0;
    Arrange();
    Show();
  }
  void Solve() override {
    joined = dots;
    Show();
  }

  bool Reaches(int dot, Vec2 position) const {
    Ref<Node> target = Part("bot", dot);
    if (!target) return false;
    const Box2 area = ScreenArea(*target->GetRect());
    if (dot == 1) {
      const Vec2 way = glm::abs(position - Vec2(area.x + area.width / 2, area.y + area.height / 2));
      return way.x < radius && way.y < radius;
    }
    return position.x > area.x && position.x < area.Right() && position.y > area.y && position.y < area.Top();
  }
  void OnMove(PointerKind kind, Vec2 position) {
    if (IsFinished()) return;
    if (kind == PointerKind::EndDrag) return Reset();  // he has let go too early
    if (kind == PointerKind::BeginDrag) {
      HideHint();
      joined = 0;
    }
    const bool begins = kind == PointerKind::BeginDrag;
    if (!begins && joined == 0) return;
    if (!Reaches(joined + 1, position)) return;
    ++joined;
    Show();
    const auto [id] = Given<int>();
    if (joined == dots && id != 0) Finish();
  }
  void Close_Btn() { Leave(); }
};
REGISTER(TaskThirdGamesPanel);
