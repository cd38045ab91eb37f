#pragma once
#include "platform/sequencer/sequence_item.h"

// Plays all items below its node, each at its time. Items that are over end before new ones begin. Items at time 0 have
// begun when Play returns.
class Sequencer : public Component {
 public:
  void Play();  // from the start
  void Stop();  // stops at once; also happens after the last item and when the node is hidden
  bool IsPlaying() const { return playing_; }
  float Time() const { return time_; }

 private:
  void OnUpdate() override;
  void OnDisable() override { Stop(); }
  void Show();

  std::vector<Ref<SequenceItem>> items_;  // sorted by start time
  float time_ = 0;
  bool playing_ = false;
};
