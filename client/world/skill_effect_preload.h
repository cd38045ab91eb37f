#pragma once
#include "entity/players/player_entity.h"

// Shows the effects of the main player's skills once, far below the world, so that skills don't wait for them at their
// first use. The effects end with this object.
class SkillEffectPreload : public Object {
 public:
  explicit SkillEffectPreload(const Ref<PlayerEntity>& player);
  ~SkillEffectPreload() override;
  bool IsDone() const;  // effects that can't be loaded count as done

  // Plays the effects of a fighting style on its owner. They end by themselves.
  static void PrePlaySkillEffect(int style);

 private:
  std::vector<Ref<EffectObject>> effects_;
};
