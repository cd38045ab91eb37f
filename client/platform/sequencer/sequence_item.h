#pragma once
#include "platform/scene/node.h"

// Something that happens in a sequence for a while: a shot of the camera, a walk, a line of text. It stands
// anywhere below a Sequencer, which calls it. Each Begin has its End, also when the sequence is stopped, hidden
// or destroyed meanwhile. What throws is logged, and the others go on.
//
//   class BellItem : public SequenceItem {
//     void Begin() override { ... }
//   };
//   REGISTER_AS(BellItem, "bell");   // a text in content/cutscenes may say: 2-5: bell
class SequenceItem : public Component {
 public:
  FIELD(float, at);       // seconds after the start of the sequence
  FIELD(float, seconds);  // how long it lasts; a frame at least

 protected:
  virtual void Begin() {}
  virtual void Move(float /*time*/) {}  // every frame, and once more at its very end; seconds since it began
  virtual void End() {}
  Vec3 ToWorld(Vec3 point) const { return stage_ ? stage_->ToWorld(point) : point; }  // of the sequence's own space

 private:
  friend class Sequencer;
  void Follow(float time);  // of the sequence
  void Finish();
  void OnDisable() final { Finish(); }

  Ref<Node> stage_;  // the sequencer's
  enum class State { Waits, Runs, Over } state_ = State::Waits;
};
