#pragma once
#include "platform/sequencer/sequence_item.h"

// Plays all items below its node, each at its time. What is over ends before the next begins. The first
// moment is there when Play returns.
class Sequencer : public Component {
 public:
  void Play();  // from the start
  void Stop();  // at once; it also ends when its last item is over, and when its node is hidden
  bool IsPlaying() const { return playing_; }
  float Time() const { return time_; }

 private:
  void OnUpdate() override;
  void OnDisable() override { Stop(); }
  void Show();

  std::vector<Ref<SequenceItem>> items_;  // by their times
  float time_ = 0;
  bool playing_ = false;
};
