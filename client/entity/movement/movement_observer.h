#pragma once
#include "entity/base/base_entity.h"

// On the main player's node: tells the server how he moves, a few times a second while something changes,
// and at once when he begins to move in another way.
class MovementObserver : public Component {
 public:
  void SyncNow();

 private:
  void OnFirstFrame() override;
  void OnUpdate() override;
  Ref<BaseEntity> entity_;
  Ref<QuickVarList> data_ = New<QuickVarList>();
  MovementMode lastMode_ = MovementMode::Run;
  float untilSync_ = 0;
};
