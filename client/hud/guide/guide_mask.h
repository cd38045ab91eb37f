#pragma once
#include "platform/widgets/graphic.h"

// Darkens the screen around one widget. Fingers reach that one alone; the hole closes in on it from the whole screen
// and then goes with it.
//
// While the widget cannot be tapped, since it has gone or something lies on it, there is no mask: nobody is locked in.
// Neither is there one while the player is at something else.
class UIGuideRect : public Graphic {
 public:
  FIELD(Look<bool>, round, this);  // the hole

  void PlayGuide(const Ref<Node>& target);
  void Stop() { target_ = nullptr; }
  bool rests = false;  // the world stays bright for a while
  bool IsNeeded() const { return target_ && canBeTapped_; }  // also while it rests

  void Build(GraphicMesh& mesh) override;
  bool Meets(Vec2 point) override;

 private:
  void OnUpdate() override;

  Ref<Node> target_;
  Vec2 center_{0}, size_{0}, speed_{0};
  bool canBeTapped_ = false, isOpen_ = false;  // there is something to point at
};
