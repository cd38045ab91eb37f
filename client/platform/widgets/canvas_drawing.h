#pragma once
#include "platform/draw/device.h"
#include "platform/widgets/polygon.h"

class Canvas;

// One look at all that a canvas shows, from back to front. Components take part in Component::Join:
// a picture adds itself, a mask or a group changes the scope, which holds for its node and all below.
class CanvasDrawing {
 public:
  struct Scope {
    float opacity = 1;
    bool hits = true;     // pointers meet what is here
    Box2 clip{-1e6f, -1e6f, 2e6f, 2e6f};  // in the canvas's space, as all that follows
    friend bool operator==(const Scope&, const Scope&) = default;
  };
  Scope scope;

  void Add(Graphic& graphic);
  void Add(Canvas& inner);  // it draws this node and all below it
  void Clip(const Rect& rect);

  // ---- for the canvas

  struct Item {
    Ref<Graphic> graphic;
    Mat4 place;  // from the graphic's space to the canvas's
    Box2 area;   // of its rectangle, in its own space
    Box2 around; // the same in the canvas's space
    Scope scope;
  };
  struct Batch {
    Ref<Texture> texture;
    Ref<Material> material;
    int first = 0, count = 0;  // corners in the mesh
  };
  struct Cover {  // of a large solid picture: nothing behind it is drawn there
    size_t item;
    Box2 area;  // whole pixels
  };
  std::vector<Item> items;
  std::vector<Cover> covers;
  Ref<Texture> awaited;  // of a picture that will be one, once its pixels have come
  std::vector<Batch> batches;
  std::vector<Ref<Canvas>> inner;  // in the order of the tree
  Mesh mesh;

  // For tools, in the canvas's space: around all that it draws, masks aside, and how much it hides of what is
  // behind it at a point.
  float OpacityAt(const Item& item, Vec2 point) const;

  // `pixels` is the grid of the screen in the canvas's space: its origin, and pixels for each unit.
  void Draw(const Canvas& canvas, Scope outside, Vec3 pixels);

 private:
  friend class Canvas;
  struct Piece {  // triangles of one graphic that belong into a batch
    int begin, end;  // in `triangles_`
    Box2 around;
    int before;      // the piece before it in its batch; -1: none
  };
  struct Open {  // what batches need while pieces are still coming
    Box2 around;
    int lastPiece;
  };
  bool Covers(const Open& batch, const Box2& around) const;
  void Visit(const Node& node);
  void PassScopeTo(Canvas& canvas) const;
  void FindCover(size_t item);
  void Emit(size_t number);
  void CutRun(const GraphicMesh& built, int begin, int end, int offset, const Box2& clip);
  void Uncover(int first, const Box2& cover);
  Polygon ShapeOf(const uint32_t* corners) const;
  void AddShape(const Polygon& shape);
  void Assign(const Ref<Texture>& texture, const Ref<Material>& material, const Box2& around, int first);
  void Gather();

  const Canvas* canvas_ = nullptr;
  Mat4 fromWorld_{1};
  Vec3 pixels_{0, 0, 1};
  std::vector<uint32_t> triangles_;  // in the order of the items
  std::vector<Piece> pieces_;
  std::vector<Open> open_;
};

Box2 Common(const Box2& a, const Box2& b);  // what lies in both; empty: without size
Box2 Around(const Mat4& place, const Box2& area);
