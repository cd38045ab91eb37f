#pragma once
#include "platform/draw/camera.h"

// What the main camera shows of the world. A screen that needs less, or something else, asks for it by
// name and ends that when it goes; of all that are asked for, the last in this list counts. Nobody else
// sets the layers of that camera, but for a WorldDebutController, which hides people during its flight. A request ends
// with its scene.
ENUM(MainView, World, Narrowed, Stage);  // Narrowed: the ground alone, behind full screens; Stage: a figure put on show

class MainViewLayers : public Component {
 public:
  static void Show(MainView view);
  static void End(MainView view);

 private:
  static Ref<MainViewLayers> OfMainCamera();  // none without one
  void OnCreate() override;
  void Set(MainView view, bool asked);

  Ref<Camera> camera_;
  unsigned world_ = 0;  // what the level shows
  unsigned asked_ = 1;  // a bit for each view
};
