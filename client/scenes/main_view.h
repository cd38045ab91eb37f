#pragma once
#include "platform/draw/camera.h"

// What the main camera shows of the world. A screen that needs less, or something else, requests a view by its name,
// and ends the request when it closes. If there are several requests, the last view in this list wins. Only this class
// sets the layers of the main camera, except for WorldDebutController, which hides characters during its flight. A
// request ends with its scene.
ENUM(MainView, World, Narrowed, Stage);  // Narrowed: only the ground, behind full screens; Stage: a single figure

class MainViewLayers : public Component {
 public:
  static void Show(MainView view);
  static void End(MainView view);

 private:
  static Ref<MainViewLayers> OfMainCamera();  // none without a main camera
  void OnCreate() override;
  void Set(MainView view, bool asked);

  Ref<Camera> camera_;
  unsigned world_ = 0;  // the layers that the level shows
  unsigned asked_ = 1;  // a bit for each view
};
