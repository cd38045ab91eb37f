#pragma once
#include "platform/scene/node.h"

// Something that lasts for a while in a sequence: a camera shot, a walk, a line of text. It may be anywhere below a
// Sequencer, which calls it. Each Begin is followed by an End, even if the sequence is stopped, hidden or destroyed.
// Exceptions are logged, and the other items go on.
//
//   class BellItem : public SequenceItem {
//     void Begin() override { ... }
//   };
//   REGISTER_AS(BellItem, "bell");   // used in content/cutscenes as: 2-5: bell
class SequenceItem : public Component {
 public:
  FIELD(float, at);       // start time in the sequence, in seconds
  FIELD(float, seconds);  // duration; at least one frame

 protected:
  virtual void Begin() {}
  virtual void Move(float /*time*/) {}  // each frame and once at the end; `time` is in seconds since Begin
  virtual void End() {}
  // Converts a point from the sequencer's space.
  Vec3 ToWorld(Vec3 point) const { return stage_ ? stage_->ToWorld(point) : point; }

 private:
  friend class Sequencer;
  void Follow(float time);  // `time` is that of the sequence
  void Finish();
  void OnDisable() final { Finish(); }

  Ref<Node> stage_;  // the sequencer's node
  enum class State { Waits, Runs, Over } state_ = State::Waits;
};
