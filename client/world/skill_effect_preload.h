#pragma once
#include "entity/players/player_entity.h"

// Shows the effects of the main player's skills once, far below the world, so that no skill waits for its
// pictures when it is used first. They end with this object.
class SkillEffectPreload : public Object {
 public:
  explicit SkillEffectPreload(const Ref<PlayerEntity>& player);
  ~SkillEffectPreload() override;
  bool IsDone() const;  // what cannot be shown counts too

  // Those of a fighting style on its owner; they run out by themselves.
  static void PrePlaySkillEffect(int style);

 private:
  std::vector<Ref<EffectObject>> effects_;
};
