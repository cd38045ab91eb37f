#pragma once
#include "entity/base/base_entity.h"

// On the main player's node: sends the player's movement to the server. A change of mode is sent at once, other changes
// a few times per second.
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
