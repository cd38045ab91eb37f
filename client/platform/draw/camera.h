#pragma once
#include <array>

#include "platform/draw/device.h"
#include "platform/scene/layers.h"
#include "platform/scene/scene.h"

ENUM(CameraClear, Nothing, Depth, Color, Sky);  // what it clears before it draws

// Looks along its node's forward direction. While it is shown, it draws every frame, into `target` or into the
// player's picture. While it is disabled, it draws only when Render is called.
class Camera : public Component {
 public:
  FIELD(float, fieldOfView, 60.0f);  // vertical, in degrees
  FIELD(bool, orthographic);
  FIELD(float, orthographicSize, 5.0f);  // half the height of its view
  FIELD(float, nearClip, 0.3f);
  FIELD(float, farClip, 1000.0f);
  FIELD(Layers, cullingMask);
  FIELD(float, depth);  // cameras with a smaller depth draw first
  FIELD(CameraClear, clear, CameraClear::Sky);
  FIELD(Color, background, 0, 0, 0, 1);
  FIELD(Ref<RenderTexture>, target);
  std::array<float, 32> layerDistances{};  // how far it sees objects of each layer; 0: up to farClip

  static Ref<Camera> Main();  // the first shown camera on a node tagged "MainCamera", or none
  void Render();              // draws now, even if the camera is disabled

  Vec2 PixelSize() const;  // the size of its target or the player's picture
  float Aspect() const;    // width / height
  void SetAspect(float aspect) { aspect_ = aspect; }  // 0: use the aspect of its target

  // Screen points are pixels from the lower left corner, viewport points go from 0 to 1. Their z is the distance in
  // front of the camera in metres, and negative behind it.
  Vec3 WorldToScreen(Vec3 point) const;
  Vec3 WorldToViewport(Vec3 point) const;
  Vec3 ScreenToWorld(Vec3 point) const;
  Vec3 ViewportToWorld(Vec3 point) const;
  Ray ScreenRay(Vec2 point) const;  // starts at the near clip plane
  // Returns the corners of the view at `distance`, in camera space (z forward). They go clockwise from the lower
  // left one.
  std::array<Vec3, 4> Corners(float distance) const;

  // World to camera space, which looks along -z. A matrix that was set stays until the reset.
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
  // Views the world from `offset`, relative to its node, and follows the node.
  void SetViewOffset(const Mat4& offset) { offset_ = offset; }
  Mat4 Projection() const;

  // True if an object on that layer is in view. Works for a camera that is drawing now.
  bool Sees(const Bounds& bounds, int layer) const;
  bool Sees(Vec3 center, float radius) const;
  Vec3 Eye() const { return eye_; }
  float PixelsPerMetre(Vec3 at) const;

 private:
  friend class Cameras;
  void OnCreate() override;
  void OnDestroy() override;
  void Look();  // computes the values below

  Mat4 override_{1};
  bool overridden_ = false;
  std::optional<Mat4> offset_;
  float aspect_ = 0;
  Vec3 eye_{0};
  float pixelsPerMetre_ = 1;  // pixels for a metre at a distance of one metre
  std::array<Vec4, 6> sides_{};  // planes; a point in view is in front of all six
};

class Cameras {
 public:
  // Returns where the interface will cover what this camera draws, in pixels of the player's picture. Canvases set
  // it.
  static inline std::vector<Box2> (*CoveredAfter)(const Camera& camera) = nullptr;
  static void DrawAll();  // for the frame loop: draws all shown cameras, then shows the picture in the window
  static Ref<Texture> TakePicture();  // draws the player's current picture once more, with smooth edges
};
