#include "features/tasks/games/task_game.h"
#include "platform/widgets/canvas.h"

// A wheel that the player turns with a finger. Each movement turns it by at least `minAngle`. The goal is just past
// upright, and can be reached in both directions. If the player lets go earlier, the wheel starts again.
class TaskSlide : public Component, public PointerReceiver {
 public:
  FIELD(float, range, 9.0f);  // the size of the goal, as the z of the wheel's rotation
  FIELD(float, speed, 1.0f);
  FIELD(float, minAngle, 5.0f);  // degrees per event
  FIELD(float, maxAngle, 10.0f);
  Callback<void()> onTouch, onFinish;

  void ResetDial() {
    isComplete_ = false;
    Turn(away);
  }
  void Home() {
    isComplete_ = true;
    Turn(0);
  }

  PointerKinds Receives() const override { return {PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    const Box2 area = ScreenArea(*node->GetRect());
    const Vec2 now = event.position - Vec2(area.x + area.width / 2, area.y + area.height / 2);
    if (kind == PointerKind::BeginDrag) {
      from_ = now;
      return onTouch();
    }
    if (isComplete_) return;
    if (kind == PointerKind::EndDrag) return Turn(away);
    const float between = std::abs(glm::degrees(std::atan2(now.x * from_.y - now.y * from_.x, glm::dot(now, from_))));
    const float step = std::clamp(between * speed, minAngle, maxAngle);
    const bool isClockwise = now.x * from_.y - now.y * from_.x > 0;
    from_ = now;
    Turn(angle_ + (isClockwise ? -step : step));
    if (const float z = std::sin(glm::radians(angle_ / 2)); z > 0 && z < range) {
      Home();
      onFinish();
    }
  }

 private:
  static constexpr float away = -90;
  void Turn(float angle) {
    angle_ = angle;
    node->SetLocalRotation(glm::angleAxis(glm::radians(angle), Vec3(0, 0, 1)));
  }
  Vec2 from_{0};
  float angle_ = away;
  bool isComplete_ = false;
};
REGISTER(TaskSlide);

// The player must turn a wheel to its goal.
class TaskGamePanel : public TaskGame {
  HANDLER(CloseBtn);
  FIELD(int, AutoCloseTimer, 5);
  FIELD(float, waitTime, 2.0f);
  FIELD(Ref<Text>, time);
  FIELD(Ref<Node>, efc_tra);
  FIELD(Ref<Node>, hand);
  Ref<TaskSlide> dial_;

  void Init() override {
    dial_ = node->GetBelow<TaskSlide>();
    dial_->onTouch = {this, [this] { Touched(); }};
    dial_->onFinish = {this, [this] { Finish(); }};
  }
  Times GetTimes() const override { return {AutoCloseTimer, waitTime}; }
  Parts GetParts() override { return {time, efc_tra, hand}; }
  void Reset() override { dial_->ResetDial(); }
  void Solve() override { dial_->Home(); }
  void CloseBtn() { Leave(); }
};
REGISTER_AS(TaskGamePanel, "TaskGamesPanel");
