#pragma once
#include <array>
#include <memory>

#include "base/property.h"
#include "platform/draw/material.h"
#include "platform/scene/rect.h"

class Camera;
class GraphicMesh;

// Base of everything that is drawn in a canvas, such as pictures and texts. Build fills a mesh in node space, where
// the rectangle is Rect::Area(). The canvas keeps the mesh until the graphic is marked as changed, and draws many
// meshes in one call.
class Graphic : public Component {
 public:
  void MarkChanged();  // call it when Build would give another result; not needed for a new size, place or order
  void MarkLayout();   // to be called when the preferred size may have changed; implies MarkChanged

  // Types of fields that call these functions when they are set. Use Look for fields that Build reads, and Measure
  // for fields that also change the preferred size: FIELD(Look<float>, fill, this, 1.0f).
  template <class T>
  using Look = Property<T, &Graphic::MarkChanged>;
  template <class T>
  using Measure = Property<T, &Graphic::MarkLayout>;

  FIELD(Look<Color>, color, this);
  FIELD(Look<Ref<Material>>, material, this);  // none: the default material of the interface
  FIELD(bool, hit, true);                      // gets pointer events

  CallbackList<> marked;  // called by MarkChanged, for code that builds something from this graphic

  // Adds everything visible to `mesh`. Corner colours should include `color`.
  virtual void Build(GraphicMesh& mesh) = 0;
  // Returns the size that a layout should give it; 0 means no preference. The height may depend on the current
  // width, because layouts set widths first.
  virtual Vec2 PreferredSize() { return {0, 0}; }
  // Returns true if a pointer at this point of its rectangle meets it. For pictures with holes.
  virtual bool Meets(Vec2 /*localPoint*/) { return true; }
  // Returns the text that players read there, for tools.
  virtual std::string Caption() const { return ""; }

  // Multiplies all its colours, such as for the darker look of a pressed button.
  void SetTint(Color tint);
  Color Tint() const { return tint_; }

 protected:
  void Join(CanvasDrawing& drawing) override;

 private:
  friend class CanvasDrawing;
  const GraphicMesh& MeshFor(const Box2& area, float pixelsPerUnit);  // built again if needed

  bool changed_ = true;
  Color tint_;
  Box2 area_;
  std::unique_ptr<GraphicMesh> built_;
};

// Collects triangles. Areas are in node space. Picture areas are parts of the texture, from 0 to 1, starting at its
// lower left corner.
class GraphicMesh {
 public:
  struct Corner {
    Vec2 at, uv;
    uint32_t color;
  };
  struct Run {  // triangles with the same texture
    Ref<Texture> texture;
    int end;  // an index in `triangles`
  };
  std::vector<Corner> corners;
  std::vector<uint32_t> triangles;  // three corners per triangle
  std::vector<Run> runs;

  Box2 solid;                // an opaque area, so nothing behind it needs drawing; size 0: none
  float pixelsPerUnit = 1;   // of the canvas, for graphics that depend on their size on the screen
  bool wholePixels = false;  // set by Build: the canvas moves the node's origin to the border of a pixel

  void Use(const Ref<Texture>& texture);  // sets the texture for the following triangles; none: plain colour
  void AddQuad(const Box2& area, const Box2& picture, Color color);
  void AddQuad(const std::array<Corner, 4>& around);  // corners in order around the quad
  int AddCorner(Vec2 at, Vec2 uv, Color color);       // returns its number
  void AddTriangle(int a, int b, int c);
  void Clear();
  bool IsEmpty() const { return triangles.empty(); }
};

// Changes the mesh that a graphic of its node has built, such as an outline, a shadow or a gradient.
class MeshEffect : public Component {
 public:
  virtual void Change(GraphicMesh& mesh) = 0;
  void MarkChanged();
  template <class T>
  using Look = Property<T, &MeshEffect::MarkChanged>;

 protected:
  void OnEnable() override { MarkChanged(); }
  void OnDisable() override { MarkChanged(); }
};

// For components on the node of a graphic or above it. They can refuse pointers, such as those outside a polygon.
// `camera` is that of the canvas.
class HitFilter {
 public:
  virtual ~HitFilter() = default;
  virtual bool AcceptsHit(Vec2 screenPoint, Ref<Camera> camera) = 0;
};
