/*
 * Keeps the mesh of each graphic and builds it again only when needed. Marking a graphic sets a
 * flag and asks its rectangle for a new drawing. During that drawing, Join adds the graphic, and
 * MeshFor returns the kept mesh or runs Build and then the effects. GraphicMesh stores the
 * triangles in runs, one for each change of texture.
 */
#include "platform/widgets/graphic.h"

#include "platform/draw/mesh.h"
#include "platform/widgets/canvas_drawing.h"

void Graphic::MarkChanged() {
  changed_ = true;
  if (node && node->GetRect()) node->GetRect()->MarkDrawing();
  marked();
}
void Graphic::MarkLayout() {
  if (node && node->GetRect()) node->GetRect()->MarkLayout();
  MarkChanged();
}

void Graphic::SetTint(Color tint) {
  // Doesn't set `changed_`, because the canvas multiplies the tint into its own copy of the
  // colours.
  if (std::exchange(tint_, tint) != tint && node && node->GetRect()) node->GetRect()->MarkDrawing();
}

void Graphic::Join(CanvasDrawing& drawing) { drawing.Add(*this); }

const GraphicMesh& Graphic::MeshFor(const Box2& area, float pixelsPerUnit) {
  if (!built_) built_ = std::make_unique<GraphicMesh>();
  GraphicMesh& mesh = *built_;
  if (!changed_ && area == area_ && mesh.pixelsPerUnit == pixelsPerUnit) return mesh;
  area_ = area;
  mesh.Clear();
  mesh.pixelsPerUnit = pixelsPerUnit;
  Guarded([&] { Build(mesh); });
  for (auto& component : node->Components())
    if (component->IsRunning() && !mesh.IsEmpty())
      if (Ref<MeshEffect> effect = component.As<MeshEffect>()) {
        // An effect may move or fade the corners, so the opaque area no longer holds unless the
        // effect sets it again. Each effect gets the result of the one before it.
        mesh.solid = {};
        Guarded([&] { effect->Change(mesh); });
      }
  changed_ = false;  // also clears marks that Build itself has set
  return mesh;
}

void MeshEffect::MarkChanged() {
  if (!node) return;
  for (auto& component : node->Components())
    if (Ref<Graphic> graphic = component.As<Graphic>()) graphic->MarkChanged();
}

void GraphicMesh::Use(const Ref<Texture>& texture) {
  // Using the same texture again continues the run, which saves a batch entry.
  if (!runs.empty() && runs.back().texture == texture) return;
  runs.push_back({texture, int(triangles.size())});
}

int GraphicMesh::AddCorner(Vec2 at, Vec2 uv, Color color) {
  corners.push_back({at, uv, PackColor(color)});
  return int(corners.size()) - 1;
}

void GraphicMesh::AddTriangle(int a, int b, int c) {
  // Triangles need a run to belong to; without an earlier Use, they get plain colour.
  if (runs.empty()) Use(nullptr);
  triangles.insert(triangles.end(), {uint32_t(a), uint32_t(b), uint32_t(c)});
  runs.back().end = int(triangles.size());
}

void GraphicMesh::AddQuad(const std::array<Corner, 4>& around) {
  int first = int(corners.size());
  corners.insert(corners.end(), around.begin(), around.end());
  AddTriangle(first, first + 1, first + 2);
  AddTriangle(first + 2, first + 3, first);
}

void GraphicMesh::AddQuad(const Box2& area, const Box2& picture, Color color) {
  uint32_t packed = PackColor(color);
  AddQuad(
      {{{{area.x, area.y}, {picture.x, picture.y}, packed}, {{area.x, area.Top()}, {picture.x, picture.Top()}, packed},
          {{area.Right(), area.Top()}, {picture.Right(), picture.Top()}, packed},
          {{area.Right(), area.y}, {picture.Right(), picture.y}, packed}}});
}

void GraphicMesh::Clear() {
  corners.clear();
  triangles.clear();
  runs.clear();
  solid = {};
  wholePixels = false;
}
