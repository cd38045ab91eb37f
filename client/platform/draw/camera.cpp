/*
 * Turns cameras into views with matrices, light and items, and hands them to the graphics device.
 * Render calls Look, which stores what Sees, Eye and PixelsPerMetre answer from; so these describe
 * the latest Render, while the conversions of points compute their matrices afresh. DrawAll and
 * TakePicture both draw through RenderAll, which sets the order of the cameras.
 */
#include "platform/draw/camera.h"

#include "platform/draw/draw_source.h"
#include "platform/draw/light.h"
#include "platform/draw/look_around.h"
#include "platform/draw/renderer.h"
#include "platform/draw/shape_choice.h"
#include "platform/draw/sun_view.h"
#include "platform/draw/visibility_group.h"

REGISTER(Camera);

static std::vector<Camera*> cameras;  // in the order of creation
// Cameras that Render was called for while nobody looks; they draw with the next picture.
static std::vector<Camera*> asked;

void Camera::OnCreate() { cameras.push_back(this); }
// The lists hold plain pointers, so a destroyed camera must leave both.
void Camera::OnDestroy() {
  std::erase(cameras, this);
  std::erase(asked, this);
}

Ref<Camera> Camera::Main() {
  for (Camera* camera : cameras)
    if (camera->node->tag == "MainCamera" && camera->IsShown()) return camera;
  return nullptr;
}

// ---- view and projection

Vec2 Camera::PixelSize() const {
  if (target) return {target->width, target->height};
  return {GraphicsDevice::Current().Width(), GraphicsDevice::Current().Height()};
}
float Camera::Aspect() const {
  Vec2 size = PixelSize();
  return aspect_ > 0 ? aspect_ : size.x / size.y;
}

Mat4 Camera::WorldToCamera() const {
  // A matrix that was set wins over a view offset, and the offset over the node's plain placement.
  if (overridden_) return override_;
  if (offset_) return glm::inverse(node->WorldMatrix() * *offset_);
  // The -1 turns the z axis around: a point 5 m ahead of the node gets z = -5.
  return glm::inverse(Placement(node->Position(), node->Rotation(), {1, 1, -1}));
}

Mat4 Camera::Projection() const {
  if (orthographic) {
    float height = std::max(orthographicSize, 1e-5f), width = height * Aspect();
    return glm::orthoRH_NO(-width, width, -height, height, nearClip, farClip);
  }
  float angle = glm::radians(glm::clamp(fieldOfView, 1.0f, 179.0f));
  return glm::perspectiveRH_NO(angle, Aspect(), std::max(nearClip, 1e-3f), farClip);
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
  Vec4 seen = WorldToCamera() * Vec4(point, 1);
  Vec4 clip = Projection() * seen;
  // In a perspective view, w is 0 for points level with the camera; the small value avoids a
  // division by zero.
  float w = std::abs(clip.w) > 1e-6f ? clip.w : 1e-6f;
  return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, -seen.z};
}
Vec3 Camera::WorldToScreen(Vec3 point) const { return WorldToViewport(point) * Vec3(PixelSize(), 1); }

Vec3 Camera::ViewportToWorld(Vec3 point) const {
  Mat4 projection = Projection();
  // Undoes the perspective division, so x and y grow with the depth. With a field of view of 90
  // degrees, projection[1][1] is 1, and the upper edge (y = 1) at z = 10 lies 10 m above the axis.
  Vec2 reach = orthographic ? Vec2(1) : Vec2(point.z);
  Vec2 seen = (Vec2(point) * 2.0f - 1.0f) * reach / Vec2(projection[0][0], projection[1][1]);
  return Vec3(CameraToWorld() * Vec4(seen, -point.z, 1));
}
Vec3 Camera::ScreenToWorld(Vec3 point) const { return ViewportToWorld(point / Vec3(PixelSize(), 1)); }

Ray Camera::ScreenRay(Vec2 point) const {
  Vec3 from = ScreenToWorld({point, nearClip}), to = ScreenToWorld({point, nearClip + 1});
  return {from, glm::normalize(to - from)};
}

std::array<Vec3, 4> Camera::Corners(float distance) const {
  Mat4 projection = Projection();
  float reach = orthographic ? 1 : distance;
  float x = reach / projection[0][0], y = reach / projection[1][1];
  return {Vec3(-x, -y, distance), Vec3(-x, y, distance), Vec3(x, y, distance), Vec3(x, -y, distance)};
}

// ---- what the camera sees

void Camera::Look() {
  const Mat4 projection = Projection(), toClip = projection * WorldToCamera();
  // At 90 degrees and a height of 720 pixels this is 1 * 720 / 2 = 360, so a metre at a distance
  // of 10 m covers 36 pixels.
  pixelsPerMetre_ = projection[1][1] * PixelSize().y / 2;
  eye_ = Vec3(CameraToWorld()[3]);
  // glm stores matrices by columns, so a row is gathered from all four.
  auto row = [&](int i) { return Vec4(toClip[0][i], toClip[1][i], toClip[2][i], toClip[3][i]); };
  // A point is in view if x, y and z lie between -w and w. Each bound becomes a plane: row 3 plus
  // or minus row i, times the point, is not negative inside.
  for (int i = 0; i < 3; ++i) {
    sides_[i * 2] = row(3) + row(i);
    sides_[i * 2 + 1] = row(3) - row(i);
  }
  // With normals of length 1, the products in Sees are distances in metres and can be compared
  // with a radius.
  for (Vec4& side : sides_) side /= std::max(glm::length(Vec3(side)), 1e-9f);
}

float Camera::PixelsPerMetre(Vec3 at) const {
  return orthographic ? pixelsPerMetre_ : pixelsPerMetre_ / std::max(glm::distance(eye_, at), nearClip);
}

bool Camera::Sees(Vec3 center, float radius) const {
  for (const Vec4& side : sides_)
    if (glm::dot(side, Vec4(center, 1)) < -radius) return false;
  return true;
}

bool Camera::Sees(const Bounds& bounds, int layer) const {
  // The box reaches toward a plane by the product of its extent and the normal without signs:
  // extent (1, 2, 3) and normal (0.6, 0.8, 0) give 2.2. It is out of view only if its center is
  // farther behind the plane than that.
  for (const Vec4& side : sides_)
    if (glm::dot(side, Vec4(bounds.center, 1)) < -glm::dot(glm::abs(Vec3(side)), bounds.extent)) return false;
  float most = layerDistances[layer & 31];
  return most <= 0 || glm::distance(eye_, bounds.center) <= most + glm::length(bounds.extent);
}

// ---- drawing

static bool drawsAll = false, leavesOut = false;  // leavesOut: everything but the drawing itself is done

void Camera::Render() {
  if (UnseenGame::now && !drawsAll) {
    // Erasing first keeps a camera in the list once, at the place of its latest call.
    std::erase(asked, this);
    return asked.push_back(this);
  }
  const SunView sun(*this);
  Look();
  View view;
  view.toView = WorldToCamera();
  view.toClip = Projection();
  view.target = target;
  view.clear = View::Clear(clear);
  view.background = background;
  view.lighting = LightingFor(*node);
  if (!target && clear == CameraClear::Sky && Cameras::CoveredAfter) view.covered = Cameras::CoveredAfter(*this);
  DrawSource::CollectAll(*this, view.items);
  if (!leavesOut) GraphicsDevice::Current().Draw(view);
}

static void RenderAll() {
  auto shown = cameras;
  std::erase_if(shown, [](Camera* camera) { return !camera->IsShown(); });
  // Stable, so cameras of equal depth draw in the order of creation.
  std::ranges::stable_sort(shown, {}, &Camera::depth);
  // Cameras that were asked for draw before the others, whatever their depth.
  shown.insert(shown.begin(), asked.begin(), asked.end());
  // If nothing is really drawn, the requests stay for the next real picture.
  if (!leavesOut) asked.clear();
  drawsAll = true;
  for (Camera* camera : shown) Guarded([&] { camera->Render(); });
  drawsAll = false;
}

void Cameras::DrawAll() {
  RenderAll();
  VisibilityGroup::TestAll();
  Renderer::TellVisible();
  ShapeChoice::Adapt();
  if (!leavesOut) GraphicsDevice::Current().Present();
}
void UnseenGame::LookAround() {
  leavesOut = true;
  Cameras::DrawAll();
  leavesOut = false;
}

Ref<Texture> Cameras::TakePicture() {
  GraphicsDevice& device = GraphicsDevice::Current();
  int before = std::exchange(device.samples, 4);
  const bool later = std::exchange(Texture::decodesLater, false);  // the picture must not lack textures
  // Not DrawAll, so taking a picture neither repeats the visibility steps nor presents anything.
  RenderAll();
  Texture::decodesLater = later;
  Ref<Texture> picture = device.Read();
  // Restored only after Read, so the picture is drawn and read with the same setting.
  device.samples = before;
  return picture;
}
