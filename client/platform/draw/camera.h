#pragma once
#include <array>

#include "platform/draw/device.h"
#include "platform/scene/layers.h"
#include "platform/scene/scene.h"

ENUM(CameraClear, Nothing, Depth, Color, Sky);  // what it does to the picture before it draws

// Looks along its node's forward direction. While it is shown, it draws every frame, into `target`
// or into the player's picture; switched off, only when Render is called.
class Camera : public Component {
 public:
  FIELD(float, fieldOfView, 60.0f);  // degrees from the lower to the upper edge
  FIELD(bool, orthographic);
  FIELD(float, orthographicSize, 5.0f);  // half the height of what it sees
  FIELD(float, nearClip, 0.3f);
  FIELD(float, farClip, 1000.0f);
  FIELD(Layers, cullingMask);
  FIELD(float, depth);  // cameras draw from the smallest to the largest
  FIELD(CameraClear, clear, CameraClear::Sky);
  FIELD(Color, background, 0, 0, 0, 1);
  FIELD(Ref<RenderTexture>, target);
  std::array<float, 32> layerDistances{};  // how far it sees the things of a layer; 0: to farClip

  static Ref<Camera> Main();  // the first one shown on a node tagged "MainCamera"; none without one
  void Render();              // now, whether it is switched on or not

  Vec2 PixelSize() const;  // of what it draws into
  float Aspect() const;    // width by height
  void SetAspect(float aspect) { aspect_ = aspect; }  // 0: that of what it draws into

  // Points on the screen are pixels from the lower left corner, points of the viewport go from 0
  // to 1. Their z is the distance in front of the camera, in metres; behind it, it is negative.
  Vec3 WorldToScreen(Vec3 point) const;
  Vec3 WorldToViewport(Vec3 point) const;
  Vec3 ScreenToWorld(Vec3 point) const;
  Vec3 ViewportToWorld(Vec3 point) const;
  Ray ScreenRay(Vec2 point) const;  // starts at the near clip distance
  // Of the view, in the camera's own space (z forward): lower left, upper left, upper right, lower right.
  std::array<Vec3, 4> Corners(float distance) const;

  // World to camera; the camera's space looks along -z. Once set, it stays until the reset.
  Mat4 WorldToCamera() const;
  Mat4 CameraToWorld() const { return glm::inverse(WorldToCamera()); }
  void SetWorldToCamera(const Mat4& matrix) {
    override_ = matrix;
    overridden_ = true;
  }
  void ResetWorldToCamera() {
    overridden_ = false;
    offset_.reset();
  }
  // it looks from there, seen from its node, wherever that goes
  void SetViewOffset(const Mat4& offset) { offset_ = offset; }
  Mat4 Projection() const;

  // Whether something of that layer is within its view; for a camera that is drawing at the moment.
  bool Sees(const Bounds& bounds, int layer) const;
  bool Sees(Vec3 center, float radius) const;
  Vec3 Eye() const { return eye_; }
  float PixelsPerMetre(Vec3 at) const;

 private:
  friend class Cameras;
  void OnCreate() override;
  void OnDestroy() override;
  void Look();  // works out the values below

  Mat4 override_{1};
  bool overridden_ = false;
  std::optional<Mat4> offset_;
  float aspect_ = 0;
  Vec3 eye_{0};
  float pixelsPerMetre_ = 1;  // a metre before it
  std::array<Vec4, 6> sides_{};  // planes; what is inside lies in front of all
};

class Cameras {
 public:
  // What the interface paints over after this camera, in pixels of the player's picture; canvases set it.
  static inline std::vector<Box2> (*CoveredAfter)(const Camera& camera) = nullptr;
  static void DrawAll();  // for the frame loop: all cameras that are shown, then the window shows the picture
  static Ref<Texture> TakePicture();  // what the player sees now, drawn once more with smooth edges
};
