#pragma once
#include "platform/draw/renderer.h"

// Grows the filling of a warning on the ground until the blow lands. Whoever warns sets the values and
// calls Replay; the effect itself ends the show.
class GroundAlert : public Component {
 public:
  Color color{1, 0, 0, 1};
  float alertTime = 3, fadeoutTime = 2;  // seconds until it is full, and that it stays so
  void Replay();
  bool Warns() const { return playing_ && node->IsActive(); }
  bool Covers(Vec3 place, float margin) const;

 protected:
  virtual void Lay(Material& material, Node& shape) = 0;  // of the first renderer below
  virtual bool Reaches(Vec2 place, float margin) const = 0;  // to the right of the effect, and ahead of it

 private:
  void OnUpdate() override;
  Ref<Material> material_;
  float elapsed_ = 0;
  bool playing_ = false;
};

class AlertEffectHelper : public GroundAlert {
 public:
  float radius = 0.5f;  // metres

 private:
  void Lay(Material& material, Node& shape) override;
  bool Reaches(Vec2 place, float margin) const override { return glm::length(place) < radius + margin; }
};

class RectAlertEffectHelper : public GroundAlert {  // ahead of the effect
 public:
  float width = 1, length = 1;

 private:
  void Lay(Material& material, Node& shape) override;
  bool Reaches(Vec2 place, float margin) const override;
};
