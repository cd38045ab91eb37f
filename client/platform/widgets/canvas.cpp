/*
 * Fits canvases to their cameras, builds their drawings, hands these out as draw items and finds
 * the node under a pointer. `LayOut` sizes the outermost canvases and runs the layouts that are
 * due. `Collect` redraws what has changed since the last refresh and gives the batches to the one
 * camera that shows the canvas. `Meet` searches the items of the same drawing from front to back.
 * These steps share the static list of shown canvases, which `OnEnable` and `OnDisable` keep up to
 * date.
 */
#include "platform/widgets/canvas.h"

#include <ranges>

#include "platform/widgets/layout.h"
#include "platform/widgets/passes_touches.h"

REGISTER(Canvas);

static constexpr float kUnit = 0.01f;  // metres per canvas unit
// Sets the range of distances for each canvas number in `Collect`. Canvas 2 with batch 3 gets
// -8195, and canvas 3 starts at -12288. Batches from 4095 on share one value, so that they don't
// run into the range of the next canvas.
static constexpr int kMostBatches = 4096;
static std::vector<Canvas*> canvases;  // shown canvases
static int changes = 0;

// ---- size and camera

void Canvas::OnCreate() { node->GetOrAdd<Rect>(); }
void Canvas::OnEnable() {
  isWhole_ = false;
  canvases.push_back(this);
  Cameras::CoveredAfter = CoveredAfter;
  node->GetRect()->canvas = this;
  Changed();
  // A camera that is already set is fitted at once. Without one, the next `LayOut` does it, and
  // `Fit` then adds a camera.
  if (camera && Outermost().get() == this) Fit();
}
void Canvas::OnDisable() {
  std::erase(canvases, this);
  if (Rect* rect = node->GetRect()) {
    rect->isCanvas = false;
    rect->canvas = nullptr;
  }
}

void Canvas::Changed() {
  if (!node || !node->GetRect()) return;
  // `isCanvas` means that the canvas draws for itself. An inner canvas without `ownOrder` doesn't,
  // so `Of` passes it by and finds the one around it.
  node->GetRect()->isCanvas = ownOrder || Outermost().get() == this;
  node->GetRect()->MarkDrawing();
}

Ref<Canvas> Canvas::Outermost() const {
  // Goes on up to the root instead of stopping at the first canvas found, so the last one met
  // wins.
  const Canvas* outermost = this;
  for (Ref<Node> at = node->Parent(); at; at = at->Parent())
    if (at->GetRect() && at->GetRect()->canvas) outermost = at->GetRect()->canvas;
  return const_cast<Canvas*>(outermost);
}

Ref<Canvas> Canvas::Of(const Node& node) {
  for (Ref<Node> at = const_cast<Node*>(&node); at; at = at->Parent())
    if (at->GetRect() && at->GetRect()->isCanvas) return at->GetRect()->canvas;
  return nullptr;
}

Ref<Camera> Canvas::GetCamera() const { return Outermost()->camera; }

float Canvas::PixelsPerUnit() const {
  Ref<Canvas> outermost = Outermost();
  // A screen 1080 pixels high with a canvas of 720 units gives 1.5.
  return outermost->camera ? outermost->camera->PixelSize().y / std::max(1.0f, outermost->node->GetRect()->Height())
                           : 1;
}

void Canvas::Fit() {
  if (!camera) {
    camera = node->Add<Camera>();
    camera->orthographic = true;
    camera->nearClip = -100;
    camera->farClip = 100;
    camera->clear = CameraClear::Depth;
    camera->cullingMask = Layers(LayerMask(node->layer));
    camera->depth = 1000;
  }
  Vec2 pixels = camera->PixelSize();
  // If the window doubles in both directions, the size in units stays the same, but the pixels per
  // unit change, so the drawing has to be made again.
  if (std::exchange(pixels_, pixels) != pixels) node->GetRect()->MarkDrawing();
  Vec2 ratio = glm::max(pixels, 1.0f) / glm::max(design, 1.0f);
  // With `match` 0 the canvas keeps the design's width, with 1 its height. For a design of 1280 x
  // 720 in a window of 640 x 720, 1 gives 640 x 720. The next step needs a width of 960, so it
  // multiplies by 1.5 and gives 960 x 1080.
  Vec2 size = pixels / (std::pow(ratio.x, 1 - match) * std::pow(ratio.y, match));
  // Panels need a width of 4:3. In a narrower window, such as on half a screen, they are smaller instead.
  size *= std::max(1.0f, design.y * 4 / 3 / std::max(1.0f, size.x));
  Fitted now{size, camera->node->PlacementStamp(), camera.get()};
  if (now == std::exchange(fitted_, now)) return;

  node->GetRect()->SetSize(size);
  float half = size.y * kUnit / 2;
  if (camera->orthographic) camera->orthographicSize = half;
  if (!camera->node->IsBelow(node)) {
    // For a perspective camera, this is the distance at which the canvas just fills the height of
    // the view: half a height of 3.6 at 60 degrees gives about 6.24.
    float distance = camera->orthographic ? (camera->nearClip + camera->farClip) / 2
                                          : half / std::tan(glm::radians(camera->fieldOfView) / 2);
    node->SetRotation(camera->node->Rotation());
    node->SetPosition(camera->node->Position() + camera->node->Forward() * distance);
  }
  // Cancels the scale of the parents, so that a unit has the same length under any of them. The
  // lower limit avoids a division by zero.
  Vec3 above = node->Parent() ? node->Parent()->WorldScale() : Vec3(1);
  node->SetLocalScale(Vec3(kUnit) / glm::max(above, 1e-6f));
  // Placing this node may have moved a camera that sits on it. With the old stamp, the next `Fit`
  // would take that for a change and do the work again.
  fitted_.stamp = camera->node->PlacementStamp();
}

// ---- drawing

void Canvas::Join(CanvasDrawing& drawing) {
  if (node->GetRect()->isCanvas && drawing.canvas_ != this) drawing.Add(*this);
}

void Canvas::Refresh() {
  Rect& rect = *node->GetRect();
  if (Ref<Node> above = node->Parent())
    if (Ref<Canvas> around = Of(*above)) around->Refresh();
  Drawn now{rect.drawingChanges, rect.Size(), PixelsPerUnit(), outside_};
  if (now == drawn_) return;
  drawn_ = now;
  ++changes;

  Ref<Canvas> outermost = Outermost();
  Mat4 fromOutermost = glm::inverse(node->WorldMatrix()) * outermost->node->WorldMatrix();
  Box2 screen = outermost->node->GetRect()->Area();
  Vec4 origin = fromOutermost * Vec4(screen.x, screen.y, 0, 1);
  drawing_.Draw(*this, outside_, {origin.x, origin.y, now.pixelsPerUnit});
}

// A canvas gets its number before those inside it: an outer one with A, which holds B, and then C
// gives 0, 1, 2 and 3.
void Canvas::Number(int& next) {
  number_ = next++;
  for (auto& canvas : drawing_.inner)
    if (canvas) canvas->Number(next);
}

void Canvas::RefreshAll() {
  static int seen = 0;
  if (std::exchange(seen, Rect::allDrawingChanges) == Rect::allDrawingChanges) return;
  for (Canvas* canvas : std::vector(canvases)) canvas->Refresh();
  int next = 0;
  for (Canvas* canvas : canvases)
    if (canvas->Outermost().get() == canvas) canvas->Number(next);
}

std::vector<Box2> Canvas::CoveredAfter(const Camera& viewer) {
  std::vector<Box2> all;
  for (auto& canvas : Canvases::Shown()) {
    const Camera& camera = *canvas->GetCamera();
    // An unfinished canvas isn't drawn by `Collect`, and a camera that draws earlier can't cover
    // what this viewer draws.
    if (!canvas->isWhole_ || camera.depth <= viewer.depth || camera.clear != CameraClear::Depth) continue;
    if (!camera.orthographic || !camera.IsShown() || !camera.cullingMask.Has(canvas->node->layer)) continue;
    for (const CanvasDrawing::Cover& cover : canvas->drawing_.covers) {
      auto pixel = [&](float x, float y) {
        return Vec2(camera.WorldToScreen(Vec3(canvas->node->WorldMatrix() * Vec4(x, y, 0, 1))));
      };
      const Box2& area = cover.area;
      const Vec2 low = pixel(area.x, area.y), high = pixel(area.Right(), area.Top()),
                 beside = pixel(area.Right(), area.y);
      // Without rotation, the lower right corner has the x of the upper right and the y of the
      // lower left.
      if (glm::distance(beside, Vec2(high.x, low.y)) > 0.01f) continue;  // rotated
      // Shrinks the area to the pixels it covers fully: 10.3 to 20.8 becomes 11 to 20. The 0.01
      // forgives rounding, so 10.005 still counts as 10.
      const Vec2 from = glm::max(glm::ceil(low - 0.01f), 0.0f), to = glm::floor(high + 0.01f);
      if (from.x < to.x && from.y < to.y) all.push_back({from.x, from.y, to.x - from.x, to.y - from.y});
    }
  }
  return all;
}

void Canvas::Collect(const Camera& viewer, std::vector<DrawItem>& items) {
  if (!node->GetRect()->isCanvas || GetCamera().get() != &viewer) return;
  // Once its pixels are there, it hides what is behind it.
  if (drawing_.awaited && !drawing_.awaited->IsComing()) node->GetRect()->MarkDrawing();
  RefreshAll();
  // Once true, this stays so until the canvas is enabled again. A picture that is exchanged later
  // doesn't make a visible panel vanish while it loads.
  isWhole_ = isWhole_ ||
      std::ranges::none_of(drawing_.batches, [](auto& batch) { return batch.texture && batch.texture->IsComing(); });
  if (!isWhole_) return;  // waits until all pictures are loaded, because players shouldn't see half a panel
  static const Ref<Material> plain = New<Material>("UI/DefaultETC1");
  for (size_t i = 0; i < drawing_.batches.size(); ++i) {
    const CanvasDrawing::Batch& batch = drawing_.batches[i];
    DrawItem item;
    item.mesh = &drawing_.mesh;
    item.first = batch.first;
    item.count = batch.count;
    item.material = batch.material ? batch.material.get() : plain.get();
    item.texture = batch.texture.get();
    item.world = node->WorldMatrix();
    item.order = sortingOrder;
    // Keeps the order of the batches.
    item.distance = -float(number_ * kMostBatches + std::min(int(i), kMostBatches - 1));
    items.push_back(item);
  }
}

// ---- finding what a pointer meets

static bool IsRefused(const Node* from, Vec2 position, const Ref<Camera>& camera) {
  // Asks the filters on the node and on all nodes above it. One refusal is enough, and components
  // that aren't running have no say.
  for (const Node* at = from; at; at = at->Parent().get())
    for (auto& component : at->Components())
      if (auto* filter = dynamic_cast<HitFilter*>(component.get()))
        if (component->IsRunning() && !filter->AcceptsHit(position, camera)) return true;
  return false;
}

Ref<Node> Canvas::Meet(Vec2 position) const {
  Ref<Camera> viewer = GetCamera();
  std::optional<Vec2> point = viewer ? ScreenToLocal(*node, position, *viewer) : std::nullopt;
  if (!point) return nullptr;
  // Later items are drawn over earlier ones, so the search starts at the end. A refused item
  // doesn't end it; what lies below can still be met.
  for (size_t i = drawing_.items.size(); i-- > 0;) {
    const CanvasDrawing::Item& item = drawing_.items[i];
    if (!item.scope.hits || !item.around.Contains(*point) || !item.scope.clip.Contains(*point)) continue;
    if (!item.graphic || !item.graphic->hit) continue;
    Vec2 local(glm::inverse(item.place) * Vec4(*point, 0, 1));
    if (!item.area.Contains(local) || !item.graphic->Meets(local)) continue;
    if (IsRefused(item.graphic->node, position, viewer)) continue;
    auto* passes = dynamic_cast<PassesTouches*>(item.graphic.get());
    return passes ? passes->TouchedAt(local) : Ref<Node>(item.graphic->node);
  }
  return nullptr;
}

std::vector<Ref<Canvas>> Canvases::Shown() {
  Canvas::RefreshAll();
  std::vector<std::pair<std::tuple<float, int, int>, Canvas*>> all;
  for (Canvas* canvas : canvases)
    if (Ref<Camera> camera = canvas->GetCamera(); camera && canvas->node->GetRect()->isCanvas && !camera->target)
      all.push_back({{camera->depth, canvas->sortingOrder, canvas->number_}, canvas});
  // The camera's depth counts first, then `sortingOrder`, then the number: order 5 at depth 0
  // comes before order 0 at depth 1000. `Canvases::Meet` reads the result backwards to start in
  // front.
  std::ranges::sort(all);
  std::vector<Ref<Canvas>> shown;
  for (auto& [order, canvas] : all) shown.push_back(canvas);
  return shown;
}

CanvasHit Canvases::Meet(Vec2 position) {
  const std::vector<Ref<Canvas>> shown = Shown();
  for (auto canvas = shown.rbegin(); canvas != shown.rend(); ++canvas)
    if (Ref<Node> node = (*canvas)->Meet(position)) return {node, (*canvas)->GetCamera()};
  return {};
}

int Canvases::Changes() { return changes; }

void Canvases::LayOut() {
  for (Canvas* canvas : std::vector(canvases)) {
    bool isOutermost = canvas->Outermost().get() == canvas;
    // Notices here that `ownOrder` was switched or the node has moved to another parent.
    if (canvas->node->GetRect()->isCanvas != (isOutermost || canvas->ownOrder)) canvas->Changed();
    if (isOutermost) canvas->Fit();
  }
  // Comes after the loop, because `Fit` sets the sizes that the layouts divide.
  Layouts::RunDue();
}

// ---- converting between screen and nodes

std::optional<Vec3> ScreenToPlane(const Node& node, Vec2 position, const Camera& camera) {
  Ray ray = camera.ScreenRay(position);
  Vec3 normal = glm::normalize(Vec3(node.WorldMatrix()[2]));
  float along = glm::dot(ray.direction, normal);
  // A ray along the plane has no single meeting point. Written with a negation, the test also
  // refuses NaN, as from a node with zero scale.
  if (!(std::abs(along) > 1e-6f)) return std::nullopt;
  return ray.origin + ray.direction * (glm::dot(node.Position() - ray.origin, normal) / along);
}

std::optional<Vec2> ScreenToLocal(const Node& node, Vec2 position, const Camera& camera) {
  std::optional<Vec3> point = ScreenToPlane(node, position, camera);
  if (!point) return std::nullopt;
  return Vec2(node.ToLocal(*point));
}

Box2 ScreenArea(const Rect& rect) {
  Ref<Canvas> canvas = Canvas::Of(*rect.node);
  Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
  if (!camera) return {};
  // Starts inside out, so that the first corner replaces both values. A rotated rectangle gets the
  // upright box around its corners.
  Vec2 low(1e9f), high(-1e9f);
  for (Vec3 corner : rect.WorldCorners()) {
    Vec2 at(camera->WorldToScreen(corner));
    low = glm::min(low, at);
    high = glm::max(high, at);
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}
