/*
 * Draws lines and trails as ribbons that are rebuilt for each camera. Both renderers turn their
 * points into RibbonPoints with a width, a colour and a share of the length or age, and AddRibbon
 * makes the mesh from them. LineRenderer takes fixed points in its node's space, while
 * TrailRenderer collects world positions of its node in OnLateUpdate and drops them when they are
 * too old.
 */
#include "platform/effects/lines.h"

REGISTER(LineRenderer);
REGISTER(TrailRenderer);

static const Material* PlainMaterial() {
  static const Ref<Material> plain = New<Material>("Effects/Blended");
  return plain.get();
}

// ---- lines

Bounds LineRenderer::LocalBounds() const {
  Bounds bounds = Bounds::Around(points);
  // A width in pixels has no fixed size in metres without a camera, so it is left out.
  bounds.extent += inPixels ? 0 : width / 2;
  return bounds;
}

void LineRenderer::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (points.size() < 2) return;
  const Viewer viewer(camera);
  // The size of one pixel in metres, for a perspective camera at a depth of 1. An orthographicSize
  // of 5 on 1000 rows gives 0.01.
  const float pixel = camera.orthographic ? 2 * camera.orthographicSize / camera.PixelSize().y
                                          : 2 * std::tan(glm::radians(camera.fieldOfView) / 2) / camera.PixelSize().y;
  // A closed line visits its first point again: 4 points give 5, with shares 0, 0.25, 0.5, 0.75
  // and 1.
  const size_t count = points.size() + closed;
  std::vector<RibbonPoint> ribbon;
  for (size_t i = 0; i < count; ++i) {
    const float share = float(i) / float(count - 1);
    const Vec3 at = node->ToWorld(points[i % points.size()]);
    // In perspective, the width grows with the depth to look constant. nearClip is the least
    // depth, because points behind the camera would get a negative width.
    const float broad =
        inPixels ? width * pixel * (viewer.isFlat ? 1 : std::max(viewer.Depth(at), camera.nearClip)) : width;
    ribbon.push_back({at, broad, PackColor(colors.At(share)), share});
  }
  if (!mesh_) mesh_ = New<Mesh>();
  Restart(*mesh_);
  AddRibbon(*mesh_, viewer, ribbon);
  mesh_->Changed();
  DrawItem item = ItemFor(camera, *mesh_, 0);
  if (!item.material) item.material = PlainMaterial();
  // The ribbon is already in world space, so the node's own transform must not apply again.
  item.world = Mat4(1);
  items.push_back(item);
}

static constexpr const char* linesNode = "_Lines";
void LineRenderer::Remove(const std::string& name) {
  if (Ref<Node> lines = Scene::Find(linesNode)) Scene::DestroyNow(lines->FindChild(name));
}
Ref<LineRenderer> LineRenderer::Draw(const std::string& name, std::vector<Vec3> points, Color color, float pixels) {
  // A line with the same name is replaced, so callers can draw it repeatedly.
  Remove(name);
  Ref<Node> lines = Scene::Find(linesNode);
  Ref<LineRenderer> line = Scene::Add(name, lines ? lines : Scene::Add(linesNode))->Add<LineRenderer>();
  line->points = std::move(points);
  line->colors.keys = {{0, color}};
  line->width = pixels;
  line->inPixels = true;
  return line;
}

// ---- trails

void TrailRenderer::OnLateUpdate() {
  // When emits is turned off, the remaining points still age until the trail is gone.
  if (!emits && points_.empty()) return;
  for (Point& point : points_) point.age += FrameClock::FrameTime();
  std::erase_if(points_, [&](const Point& point) { return point.age >= time; });
  if (!emits) return;
  const Vec3 here = node->Position();
  // The last point follows the node and the one before it is fixed. Only when the node is minStep
  // away from the fixed one does a new last point begin, and the old one stays behind.
  const bool far = points_.size() < 2 || glm::distance(points_[points_.size() - 2].at, here) >= minStep;
  if (far) points_.push_back({here});
  else points_.back() = {here};
}

Bounds TrailRenderer::WorldBounds() const {
  if (points_.empty()) return {node->Position(), Vec3(0)};
  Vec3 low = points_[0].at, high = low;
  for (const Point& point : points_) {
    low = glm::min(low, point.at);
    high = glm::max(high, point.at);
  }
  return {(low + high) / 2.0f, (high - low) / 2.0f + width / 2};
}

void TrailRenderer::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (points_.size() < 2) return;
  ribbon_.clear();
  for (const Point& point : points_) {
    // Is 0 at a fresh point and nears 1 at the oldest. The lower limit avoids a division by zero.
    const float share = point.age / std::max(time, 0.001f);
    ribbon_.push_back(
        {point.at, width * (widths.IsEmpty() ? 1 : widths.At(share)), PackColor(colors.At(share)), 1 - share});
  }
  if (!mesh_) mesh_ = New<Mesh>();
  Restart(*mesh_);
  AddRibbon(*mesh_, Viewer(camera), ribbon_);
  mesh_->Changed();
  DrawItem item = ItemFor(camera, *mesh_, 0);
  if (!item.material) item.material = PlainMaterial();
  item.world = Mat4(1);
  items.push_back(item);
}
