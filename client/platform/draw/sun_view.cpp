/*
 * Draws the scene from the sun before a viewer's picture and tells the stage in now_. The
 * constructor places one shared camera, renders during Step::Taking and leaves Step::Taken until
 * the destructor resets it. Only a perspective camera that clears to the sky takes shadows.
 */
#include "platform/draw/sun_view.h"

#include "platform/draw/light.h"

static Ref<Camera> Sun() {
  static Ref<Camera> sun;
  if (sun) return sun;
  Ref<Node> node = Scene::Add("_Sun");
  node->survivesLevels = true;
  sun = node->Add<Camera>();
  sun->SetEnabled(false);
  sun->orthographic = true;
  sun->clear = CameraClear::Nothing;
  sun->SetAspect(1);
  return sun;
}

// The sun's own camera is orthographic, so a SunView made while it renders does nothing and leaves
// now_ alone.
SunView::SunView(const Camera& viewer)
    : takes_(pixels > 0 && !viewer.orthographic && viewer.clear == CameraClear::Sky) {
  if (!takes_) return;
  constexpr float height = 70;  // metres above the point that it looks at
  const float reach = GraphicsDevice::Current().shadowDistance * 0.6f, pixel = 2 * reach / float(pixels);
  const Vec3 toSun = glm::normalize(LightingFor(*viewer.node).toSun);
  const Quat turn = LookRotation(-toSun);
  // Moves by whole pixels, because shadow edges would flicker while the viewer walks.
  Vec3 middle = glm::inverse(turn) * (viewer.node->Position() + viewer.node->Forward() * reach * 0.75f);
  // Rounds down along the sun's axes: with a pixel of 0.1 m, 3.27 becomes 3.2.
  middle.x = std::floor(middle.x / pixel) * pixel;
  middle.y = std::floor(middle.y / pixel) * pixel;

  Ref<Camera> sun = Sun();
  sun->node->SetRotation(turn);
  sun->node->SetPosition(turn * middle + toSun * height);
  sun->orthographicSize = reach;
  sun->nearClip = 0;
  sun->farClip = 2 * height;
  sun->cullingMask = viewer.cullingMask;
  now_ = Step::Taking;
  Guarded([&] { sun->Render(); });
  now_ = Step::Taken;
}
SunView::~SunView() {
  if (takes_) now_ = Step::None;
}
