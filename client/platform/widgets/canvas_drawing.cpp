/*
 * Turns the nodes below a canvas into one mesh with few batches. Draw walks the tree and lists the
 * graphics from back to front, each with its scope. It then finds large opaque pictures, adds the
 * triangles of each item without clipped or covered parts, and copies them to the mesh batch by
 * batch. The order matters: an item is hidden by covers later in the list, so all covers must be
 * known before the first Emit.
 */
#include "platform/widgets/canvas_drawing.h"

#include "platform/widgets/canvas.h"
#include "platform/widgets/polygon.h"

Box2 Common(const Box2& a, const Box2& b) {
  float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x), std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}
// Boxes that only share an edge don't overlap, so neighbouring graphics can stay in one batch.
static bool Overlap(const Box2& a, const Box2& b) {
  return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}
static bool Within(const Box2& inner, const Box2& outer) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() && inner.Top() <= outer.Top();
}
static Box2 Both(const Box2& a, const Box2& b) {
  float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

// The four sides of a box, for Cut. Points inside the box are not below 0 for any side.
static std::array<Vec3, 4> SidesOf(const Box2& box) {
  return {Vec3(1, 0, -box.x), Vec3(-1, 0, box.Right()), Vec3(0, 1, -box.y), Vec3(0, -1, box.Top())};
}

// Moves the centre and adds up how far both half axes reach. A 4 x 2 rectangle turned by 90
// degrees has the extent (0, 1) * 2 + (1, 0) * 1 = (1, 2), so its box is 2 x 4.
Box2 Around(const Mat4& place, const Box2& area) {
  Vec2 half(area.width / 2, area.height / 2);
  Vec4 center = place * Vec4(area.x + half.x, area.y + half.y, 0, 1);
  Vec2 extent = glm::abs(Vec2(place[0])) * half.x + glm::abs(Vec2(place[1])) * half.y;
  return {center.x - extent.x, center.y - extent.y, 2 * extent.x, 2 * extent.y};
}

// ---- collecting the graphics

void CanvasDrawing::Add(Graphic& graphic) {
  Rect* rect = graphic.node->GetRect();
  if (!rect) return;
  Mat4 place = fromWorld_ * graphic.node->WorldMatrix();
  Box2 area = rect->Area();
  items.push_back({&graphic, place, area, Around(place, area), scope});
}

void CanvasDrawing::Add(Canvas& canvas) { inner.push_back(&canvas); }

void CanvasDrawing::PassScopeTo(Canvas& canvas) const {
  canvas.outside_ = scope;
  // The unlimited clip is passed on as it is, because a converted one would no longer equal the
  // default.
  if (scope.clip == Scope().clip) return;
  Mat4 toInner = glm::inverse(canvas.node->WorldMatrix()) * canvas_->node->WorldMatrix();
  canvas.outside_.clip = Around(toInner, scope.clip);
}

void CanvasDrawing::Clip(const Rect& rect) {
  scope.clip = Common(scope.clip, Around(fromWorld_ * rect.node->WorldMatrix(), rect.Area()));
}

// The old scope comes back at the end, so changes reach the nodes below but not the siblings. A
// node's items come before those of its children, which puts parents behind.
void CanvasDrawing::Visit(const Node& node) {
  Scope outer = scope;
  size_t first = items.size();
  for (auto& component : node.Components())
    if (component && component->IsEnabled()) component->Join(*this);
  bool isInner = node.GetRect() && node.GetRect()->isCanvas && &node != canvas_->node;
  if (isInner) {
    // The inner canvas draws this node itself, so the graphics that have just joined here are
    // dropped.
    items.resize(first);
    PassScopeTo(*node.GetRect()->canvas);
  } else {
    // Repeated, because a CanvasGroup may come after the picture on the same node.
    for (size_t i = first; i < items.size(); ++i) items[i].scope = scope;
    for (auto& child : node.Children())
      if (child && child->IsActiveSelf()) Visit(*child);
  }
  scope = outer;
}

void CanvasDrawing::Draw(const Canvas& canvas, Scope outside, Vec3 pixels) {
  canvas_ = &canvas;
  pixels_ = pixels;
  fromWorld_ = glm::inverse(canvas.node->WorldMatrix());
  scope = outside;
  items.clear();
  inner.clear();
  Visit(*canvas.node);

  mesh.positions.clear();
  mesh.uvs.clear();
  mesh.colors.clear();
  triangles_.clear();
  pieces_.clear();
  open_.clear();
  batches.clear();
  covers.clear();
  awaited = nullptr;
  for (size_t i = 0; i < items.size(); ++i) FindCover(i);
  for (size_t i = 0; i < items.size(); ++i) Emit(i);
  Gather();
}

// ---- for tools

float CanvasDrawing::OpacityAt(const Item& item, Vec2 point) const {
  if (!item.scope.clip.Contains(point)) return 0;
  const GraphicMesh& built = item.graphic->MeshFor(item.area, pixels_.z);
  const Vec2 at(glm::inverse(item.place) * Vec4(point, 0, 1));
  auto side = [](Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); };
  // Layers multiply: two triangles with alpha 0.5 leave 0.5 * 0.5 = 0.25, which gives 0.75 before
  // opacity and tint.
  float seenThrough = 1;
  int first = 0;
  for (const GraphicMesh::Run& run : built.runs) {
    for (int i = std::exchange(first, run.end); i < run.end; i += 3) {
      const GraphicMesh::Corner &a = built.corners[built.triangles[i]], &b = built.corners[built.triangles[i + 1]],
                                &c = built.corners[built.triangles[i + 2]];
      // Twice the signed area. Dividing by it makes the weights positive inside for either
      // direction of the corners; a flat triangle would divide by 0.
      const float whole = side(a.at, b.at, c.at);
      if (whole == 0) continue;
      const float u = side(b.at, c.at, at) / whole, v = side(c.at, a.at, at) / whole, w = 1 - u - v;
      if (u < 0 || v < 0 || w < 0) continue;
      float alpha = UnpackColor(a.color).w / 255;
      if (const Texture* texture = run.texture.get(); texture && (texture->WaitForPixels(), !texture->pixels.empty())) {
        const Vec2 uv = a.uv * u + b.uv * v + c.uv * w;
        alpha *= texture->PixelAt(int(uv.x * texture->width), int(uv.y * texture->height)).a;
      }
      seenThrough *= 1 - alpha;
    }
  }
  return (1 - seenThrough) * item.scope.opacity * item.graphic->tint_.a;
}

// ---- pictures that hide everything behind them

void CanvasDrawing::FindCover(size_t number) {
  constexpr float least = 300;  // the shortest side in canvas units; smaller covers cost more time than they save
  const Item& item = items[number];
  const Graphic* graphic = item.graphic.get();
  // Anything that lets the background through must not become a cover. With a material of its own,
  // that can't be told here.
  if (!graphic || graphic->material || graphic->color->a < 1 || graphic->tint_.a < 1 || item.scope.opacity < 1) return;
  if (item.around.width < least || item.around.height < least) return;
  if (item.place[0].y != 0 || item.place[1].x != 0) return;  // rotated
  const GraphicMesh& built = item.graphic->MeshFor(item.area, pixels_.z);
  if (built.solid.width <= 0 || built.solid.height <= 0) return;
  const Box2 seen = Common(Around(item.place, built.solid), item.scope.clip);
  const Vec2 origin(pixels_);
  // Rounds inwards, so that a partly covered pixel keeps what is behind it. With origin 0 and 2
  // pixels per unit, a left edge at 10.3 becomes ceil(20.6) / 2 = 10.5, and a right edge at 500.3
  // becomes floor(1000.6) / 2 = 500.
  const Vec2 low = glm::ceil((Vec2(seen.x, seen.y) - origin) * pixels_.z) / pixels_.z + origin;
  const Vec2 high = glm::floor((Vec2(seen.Right(), seen.Top()) - origin) * pixels_.z) / pixels_.z + origin;
  if (high.x - low.x < least || high.y - low.y < least) return;
  const Ref<Texture>& texture = built.runs[0].texture;
  // Until the texture is loaded, the picture hides nothing, and what is behind it is still drawn.
  if (texture && texture->IsComing()) awaited = texture;
  else covers.push_back({number, {low.x, low.y, high.x - low.x, high.y - low.y}});
}

// Removes the parts of the triangles from `first` on that are behind `cover`.
void CanvasDrawing::Uncover(int first, const Box2& cover) {
  const std::vector<uint32_t> all(triangles_.begin() + first, triangles_.end());
  triangles_.resize(first);
  for (size_t i = 0; i < all.size(); i += 3) {
    Polygon shape = ShapeOf(&all[i]);
    Vec2 low(shape[0].at), high(low);
    for (const PolygonPoint& point : shape) {
      low = glm::min(low, Vec2(point.at));
      high = glm::max(high, Vec2(point.at));
    }
    if (!Overlap({low.x, low.y, high.x - low.x, high.y - low.y}, cover)) {
      triangles_.insert(triangles_.end(), all.begin() + i, all.begin() + i + 3);
      continue;
    }
    // Each side splits off the part beyond it, which is kept, and passes the rest on to the next
    // side. If the cover starts at x = 10, the first side keeps what is left of 10. After four
    // sides, `shape` is the hidden part and is dropped. The kept parts don't overlap, so
    // translucent pictures aren't drawn twice.
    for (Vec3 side : SidesOf(cover)) {
      Polygon beside = shape;
      Cut(beside, -side);
      AddShape(beside);
      Cut(shape, side);
    }
  }
}

// ---- building the triangles

static bool IsUpright(const Mat4& place) {  // false if it is rotated or scaled
  return glm::distance(Vec3(place[0]), Vec3(1, 0, 0)) + glm::distance(Vec3(place[1]), Vec3(0, 1, 0)) < 1e-3f;
}

void CanvasDrawing::Emit(size_t number) {
  const Item& item = items[number];
  float opacity = item.scope.opacity;
  // Less than about half a step of an 8-bit alpha, too faint to see.
  if (!item.graphic || item.graphic->color->a * opacity < 1 / 512.0f) return;
  const GraphicMesh& built = item.graphic->MeshFor(item.area, pixels_.z);
  if (built.IsEmpty()) return;

  Mat4 place = item.place;
  // Moves the origin to the nearest pixel border: with grid origin 0 and 4 pixels per unit, x =
  // 7.1 becomes round(28.4) / 4 = 7.
  if (built.wholePixels && IsUpright(place)) {
    Vec2 origin(pixels_), at(place[3]);
    at = glm::round((at - origin) * pixels_.z) / pixels_.z + origin;
    place[3].x = at.x;
    place[3].y = at.y;
  }
  int offset = int(mesh.positions.size());
  size_t end = offset + built.corners.size();
  mesh.positions.resize(end);
  mesh.uvs.resize(end);
  mesh.colors.resize(end);
  Vec3 right(place[0]), up(place[1]), start(place[3]);
  Vec2 low(1e9f), high(-1e9f);
  for (size_t i = offset; i < end; ++i) {
    const GraphicMesh::Corner& corner = built.corners[i - offset];
    float x = start.x + right.x * corner.at.x + up.x * corner.at.y,
          y = start.y + right.y * corner.at.x + up.y * corner.at.y;
    mesh.positions[i] = {x, y, start.z + right.z * corner.at.x + up.z * corner.at.y};
    mesh.uvs[i] = corner.uv;
    mesh.colors[i] = corner.color;
    if (x < low.x) low.x = x;
    if (x > high.x) high.x = x;
    if (y < low.y) low.y = y;
    if (y > high.y) high.y = y;
  }
  // Tint and opacity only change the copied colours, so the built mesh can be used again. This
  // must come before any cutting, because ShapeOf copies these colours for the new corners.
  if (Color tint = item.graphic->tint_; opacity < 1 || tint != Color())
    for (size_t i = offset; i < mesh.colors.size(); ++i)
      mesh.colors[i] = PackBytes(UnpackColor(mesh.colors[i]) * Vec4(tint.r, tint.g, tint.b, tint.a * opacity));

  Box2 around{low.x, low.y, high.x - low.x, high.y - low.y};
  bool isCut = !Within(around, item.scope.clip);
  if (isCut && !Overlap(around, item.scope.clip)) return;
  const Box2 seen = Common(around, item.scope.clip);
  // Only covers with a higher number are in front. This also keeps a cover from hiding itself.
  auto hides = [&](const Cover& cover) { return cover.item > number && Overlap(cover.area, seen); };
  for (const Cover& cover : covers)
    if (hides(cover) && Within(seen, cover.area)) return;
  int begin = 0;
  for (const GraphicMesh::Run& run : built.runs) {
    int first = int(triangles_.size());
    if (isCut) {
      CutRun(built, begin, run.end, offset, item.scope.clip);
    } else {
      triangles_.resize(first + run.end - begin);
      for (int i = begin; i < run.end; ++i) triangles_[first + i - begin] = built.triangles[i] + offset;
    }
    begin = run.end;
    // Several covers may hide a graphic only together, so each one cuts what the others have left.
    for (const Cover& cover : covers)
      if (hides(cover)) Uncover(first, cover.area);
    if (first < int(triangles_.size())) Assign(run.texture, item.graphic->material, seen, first);
  }
}

void CanvasDrawing::CutRun(const GraphicMesh& built, int begin, int end, int offset, const Box2& clip) {
  for (int i = begin; i < end; i += 3) {
    const uint32_t* corners = &built.triangles[i];
    const uint32_t moved[] = {corners[0] + offset, corners[1] + offset, corners[2] + offset};
    Polygon shape = ShapeOf(moved);
    for (Vec3 side : SidesOf(clip)) Cut(shape, side);
    AddShape(shape);
  }
}

Polygon CanvasDrawing::ShapeOf(const uint32_t* corners) const {
  Polygon shape;
  for (int i = 0; i < 3; ++i)
    shape.push_back({mesh.positions[corners[i]], mesh.uvs[corners[i]], UnpackColor(mesh.colors[corners[i]])});
  return shape;
}

// Makes a fan around the first point: 5 points give 3 triangles. This needs a convex shape, which
// a triangle remains after straight cuts. Fewer than 3 points give no triangles.
void CanvasDrawing::AddShape(const Polygon& shape) {
  uint32_t first = uint32_t(mesh.positions.size());
  for (const PolygonPoint& point : shape) {
    mesh.positions.push_back(point.at);
    mesh.uvs.push_back(point.uv);
    mesh.colors.push_back(PackBytes(point.color));
  }
  for (uint32_t k = 2; k < shape.size(); ++k) triangles_.insert(triangles_.end(), {first, first + k - 1, first + k});
}

// ---- sorting triangles into batches

bool CanvasDrawing::Covers(const Open& batch, const Box2& around) const {
  // The box of a batch also spans the gaps between its pieces, so an overlap with it must be
  // confirmed by a piece.
  if (!Overlap(batch.around, around)) return false;
  for (int piece = batch.lastPiece; piece >= 0; piece = pieces_[piece].before)
    if (Overlap(pieces_[piece].around, around)) return true;
  return false;
}

// Adds the triangles to an earlier batch if nothing drawn since then overlaps them. Otherwise starts a new batch.
void CanvasDrawing::Assign(const Ref<Texture>& texture, const Ref<Material>& material, const Box2& around, int first) {
  int home = -1;
  // The match is tested before the overlap ends the search, because triangles added to an
  // overlapping batch are still drawn after its others. Going further back would draw them behind
  // it. For a picture, a text and a picture with the first one's texture, the third joins the
  // first unless it overlaps the text.
  for (int i = int(open_.size()) - 1; i >= 0; --i) {
    if (batches[i].texture == texture && batches[i].material == material) home = i;
    if (Covers(open_[i], around)) break;
  }
  if (home < 0) {
    home = int(open_.size());
    batches.push_back({texture, material});
    open_.push_back({around, -1});
  }
  Open& batch = open_[home];
  batch.around = Both(batch.around, around);
  pieces_.push_back({first, int(triangles_.size()), around, std::exchange(batch.lastPiece, int(pieces_.size()))});
}

// Fills the mesh from its end. If batch 0 has pieces of 6 and 3 corners and batch 1 has one of 6,
// batch 1 gets 9 to 14, and batch 0 gets 0 to 8, with its pieces in drawing order.
void CanvasDrawing::Gather() {
  auto& corners = mesh.parts[0];
  corners.resize(triangles_.size());
  int end = int(corners.size());
  for (size_t i = batches.size(); i-- > 0;) {  // backwards, because each piece links to the one before it
    int last = end;
    for (int at = open_[i].lastPiece; at >= 0; at = pieces_[at].before) {
      const Piece& piece = pieces_[at];
      end -= piece.end - piece.begin;
      std::copy(triangles_.begin() + piece.begin, triangles_.begin() + piece.end, corners.begin() + end);
    }
    batches[i].first = end;
    batches[i].count = last - end;
  }
  mesh.Changed();
}
