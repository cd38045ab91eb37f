#pragma once
#include "platform/draw/device.h"
#include "platform/scene/scene.h"

// A distant light, such as the sun. It shines along its node's forward direction, on everything that cameras below the
// same top node draw.
class Light : public Component {
 public:
  FIELD(Color, color);
  FIELD(float, intensity, 1.0f);

 private:
  void OnCreate() override;
  void OnDestroy() override;
};

// Light, sky and fog of a level. The one created last counts. Without any, the values are those of `Lighting`.
class Surroundings : public Component {
 public:
  FIELD(Vec3, toSun, -0.54f, 0.72f, -0.45f);
  FIELD(Color, sun, 1.0f, 0.843f, 0.627f);
  FIELD(Color, sky, 0.624f, 0.749f, 0.776f);
  FIELD(Color, ground, 0.557f, 0.482f, 0.369f);
  FIELD(float, sunShare, 0.8f);
  FIELD(float, aroundShare, 0.67f);
  FIELD(Color, fog, 0.867f, 0.890f, 0.824f);
  FIELD(float, fogFrom, 30.0f);
  FIELD(float, fogTo, 130.0f);
  FIELD(float, fogMost, 0.8f);
  FIELD(float, ridgeLight, 1.0f);  // lower at night, so that mountains are dark
  FIELD(Color, skyLow, 0.961f, 0.886f, 0.737f);
  FIELD(Color, skyMiddle, 0.776f, 0.827f, 0.769f);
  FIELD(Color, skyTop, 0.561f, 0.706f, 0.741f);
  static inline bool showFog = true;  // false: the view is clear up to the horizon

 private:
  void OnCreate() override;
  void OnDestroy() override;
};

Lighting LightingFor(const Node& camera);
