/*
 * Runs the lights in a routine that waits after each one; a new Play stops the running sequence,
 * whose callback is then not called.
 */
#include "services/draws/draw_lights.h"

REGISTER(DrawLights);

void DrawLights::Play(std::vector<Light> lights, Callback<void()> onOver) {
  StopAllRoutines();
  StartRoutine(Run(std::move(lights), std::move(onOver)));
}
Routine DrawLights::Run(std::vector<Light> lights, Callback<void()> onOver) {
  for (const Light& light : lights) {
    if (light.mark) light.mark->SetActive(light.on);
    if (light.seconds > 0) co_await Seconds(light.seconds);
  }
  onOver();
}
