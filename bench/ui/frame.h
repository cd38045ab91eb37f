#pragma once
#include "platform/draw/camera.h"
#include "platform/widgets/canvas.h"

// A frame of a game that only shows screens.
inline void Frame() {
  FrameClock::Advance(1 / 30.0);
  Scene::Update();
  Scene::StepRoutines();
  Canvases::LayOut();
  Scene::LateUpdate();
  Scene::EndLeaving();
  Canvases::LayOut();
  Cameras::DrawAll();
  Scene::FreeMemory();
}
