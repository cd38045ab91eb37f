#pragma once
#include "platform/draw/renderer.h"

// Fills a warning on the ground until the attack hits. Set the values, and then call Replay. The effect ends the
// warning.
class GroundAlert : public Component {
 public:
  Color color{1, 0, 0, 1};
  float alertTime = 3, fadeoutTime = 2;  // seconds until it is full, and seconds that it stays full
  void Replay();
  bool Warns() const { return playing_ && node->IsActive(); }
  bool Covers(Vec3 place, float margin) const;

 protected:
  virtual void Lay(Material& material, Node& shape) = 0;  // `shape` is the node of the first renderer below
  virtual bool Reaches(Vec2 place, float margin) const = 0;  // `place` is to the right of the effect and ahead of it

 private:
  void OnUpdate() override;
  Ref<Material> material_;
  float elapsed_ = 0;
  bool playing_ = false;
};

class AlertEffectHelper : public GroundAlert {
 public:
  float radius = 0.5f;  // in metres

 private:
  void Lay(Material& material, Node& shape) override;
  bool Reaches(Vec2 place, float margin) const override { return glm::length(place) < radius + margin; }
};

class RectAlertEffectHelper : public GroundAlert {  // a rectangle ahead of the effect
 public:
  float width = 1, length = 1;

 private:
  void Lay(Material& material, Node& shape) override;
  bool Reaches(Vec2 place, float margin) const override;
};
