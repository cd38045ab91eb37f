/*
 * Works out the lighting for a camera from the components that exist at the moment. They enter a
 * list when created and leave it when destroyed; LightingFor starts with the level's values and
 * lets lights under the camera's top node replace the sun.
 */
#include "platform/draw/light.h"

REGISTER(Light);
REGISTER(Surroundings);

static std::vector<Light*> lights;
static std::vector<Surroundings*> surroundings;

void Light::OnCreate() { lights.push_back(this); }
void Light::OnDestroy() { std::erase(lights, this); }
void Surroundings::OnCreate() { surroundings.push_back(this); }
void Surroundings::OnDestroy() { std::erase(surroundings, this); }

// The values are given by position, so their order must match the fields of Lighting.
static Lighting OfLevel() {
  Lighting light;
  for (Surroundings* each : surroundings)
    if (each->IsShown())
      light = {each->toSun, each->sun, each->sky, each->ground, each->sunShare, each->aroundShare, each->fog,
          each->fogFrom, each->fogTo, Surroundings::showFog ? each->fogMost : 0, each->ridgeLight, each->skyLow,
          each->skyMiddle, each->skyTop};
  return light;
}

Lighting LightingFor(const Node& camera) {
  Lighting lighting = OfLevel();
  const Node* top = &camera;
  while (const Node* above = top->Parent().get()) top = above;
  for (Light* light : lights) {
    if (!light->IsShown() || !light->node->IsBelow(top)) continue;
    // toSun points towards the light, against its shine. If several lights match, the last one
    // created wins; an intensity of 1 gives a share of 0.8.
    lighting.toSun = -light->node->Forward();
    lighting.sun = light->color;
    lighting.sunShare = 0.8f * light->intensity;
  }
  return lighting;
}
