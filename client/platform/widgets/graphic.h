#pragma once
#include <array>
#include <memory>

#include "base/property.h"
#include "platform/draw/material.h"
#include "platform/scene/rect.h"

class Camera;
class GraphicMesh;

// Base of everything that is drawn in a canvas: pictures, texts. It draws itself into a mesh in
// its node's own space, where the rectangle is Rect::Area(). The canvas keeps that mesh until
// something marks it as changed, and puts many of them into one drawing call.
class Graphic : public Component {
 public:
  void MarkChanged();  // it has to be built again; a change of size, place or order needs no mark
  void MarkLayout();   // its preferred size may have changed; it is built again too

  // Fields that are looked at while building, and those that the preferred size depends on as
  // well: FIELD(Look<float>, fill, this, 1.0f). Setting them marks.
  template <class T>
  using Look = Property<T, &Graphic::MarkChanged>;
  template <class T>
  using Measure = Property<T, &Graphic::MarkLayout>;

  FIELD(Look<Color>, color, this);
  FIELD(Look<Ref<Material>>, material, this);  // none: the plain one of the interface
  FIELD(bool, hit, true);                      // pointers meet it

  CallbackList<> marked;  // called by MarkChanged, for those who build something beside it

  // Adds what is seen. The colour of the corners should contain `color`.
  virtual void Build(GraphicMesh& mesh) = 0;
  // What a layout should give it; 0 when it does not care. The height may depend on the width that
  // the rectangle has now: layouts settle widths first.
  virtual Vec2 PreferredSize() { return {0, 0}; }
  // Whether a pointer within its rectangle meets it, for pictures with holes.
  virtual bool Meets(Vec2 /*localPoint*/) { return true; }
  // What tools tell of it: the text that a player reads there.
  virtual std::string Caption() const { return ""; }

  // Goes over the colours of what is built, such as the darker look of a pressed button.
  void SetTint(Color tint);
  Color Tint() const { return tint_; }

 protected:
  void Join(CanvasDrawing& drawing) override;

 private:
  friend class CanvasDrawing;
  const GraphicMesh& MeshFor(const Box2& area, float pixelsPerUnit);  // built anew if that is due

  bool changed_ = true;
  Color tint_;
  Box2 area_;
  std::unique_ptr<GraphicMesh> built_;
};

// Triangles under construction. Areas are in the node's space; picture areas from 0 to 1 of the
// texture, from its lower left corner.
class GraphicMesh {
 public:
  struct Corner {
    Vec2 at, uv;
    uint32_t color;
  };
  struct Run {  // triangles with the same texture
    Ref<Texture> texture;
    int end;  // in `triangles`
  };
  std::vector<Corner> corners;
  std::vector<uint32_t> triangles;  // three corners each
  std::vector<Run> runs;

  Box2 solid;                // nothing behind it is seen there; without size: it has no such part
  float pixelsPerUnit = 1;   // of the canvas, for those who draw at the size in which they appear
  bool wholePixels = false;  // set it, and the canvas puts the node's origin between two pixels

  void Use(const Ref<Texture>& texture);  // for what is added from here on; none: plain colour
  void AddQuad(const Box2& area, const Box2& picture, Color color);
  void AddQuad(const std::array<Corner, 4>& around);  // one after the other around it
  int AddCorner(Vec2 at, Vec2 uv, Color color);       // its number
  void AddTriangle(int a, int b, int c);
  void Clear();
  bool IsEmpty() const { return triangles.empty(); }
};

// Changes what the graphics of its node have built: an outline, a shadow, a gradient.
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

// Implemented by components on the node of a graphic or above it: refuses pointers, such as those
// outside a polygon. The camera is that of the canvas.
class HitFilter {
 public:
  virtual ~HitFilter() = default;
  virtual bool AcceptsHit(Vec2 screenPoint, Ref<Camera> camera) = 0;
};
