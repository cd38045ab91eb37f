#pragma once
#include "platform/draw/device.h"
#include "platform/widgets/polygon.h"

class Canvas;

// Collects and draws everything that a canvas shows, from back to front. Components take part in Component::Join. A
// picture adds itself. A mask or a group changes `scope`, which applies to its node and everything below.
class CanvasDrawing {
 public:
  struct Scope {
    float opacity = 1;
    bool hits = true;  // graphics here get pointer events
    Box2 clip{-1e6f, -1e6f, 2e6f, 2e6f};  // in canvas space, like everything below
    friend bool operator==(const Scope&, const Scope&) = default;
  };
  Scope scope;

  void Add(Graphic& graphic);
  void Add(Canvas& inner);  // `inner` draws this node and everything below it
  void Clip(const Rect& rect);

  // ---- for Canvas

  struct Item {
    Ref<Graphic> graphic;
    Mat4 place;   // from the graphic's space to canvas space
    Box2 area;    // its rectangle in its own space
    Box2 around;  // its rectangle in canvas space
    Scope scope;
  };
  struct Batch {
    Ref<Texture> texture;
    Ref<Material> material;
    int first = 0, count = 0;  // a range of corners in the mesh
  };
  struct Cover {  // a large opaque picture; nothing is drawn behind it
    size_t item;
    Box2 area;    // in whole pixels
  };
  std::vector<Item> items;
  std::vector<Cover> covers;
  Ref<Texture> awaited;  // the texture of a picture that will be a cover once it is loaded
  std::vector<Batch> batches;
  std::vector<Ref<Canvas>> inner;  // in the order of the tree
  Mesh mesh;

  // For tools. Returns how much a graphic hides at `point` in canvas space: 0 nothing, 1 everything. Masks on that
  // point are respected.
  float OpacityAt(const Item& item, Vec2 point) const;

  // `pixels` is the pixel grid in canvas space: x and y of its origin, then pixels per unit.
  void Draw(const Canvas& canvas, Scope outside, Vec3 pixels);

 private:
  friend class Canvas;
  struct Piece {  // triangles of one graphic in the same batch
    int begin, end;  // a range of `triangles_`
    Box2 around;
    int before;      // the previous piece of the batch; -1: none
  };
  struct Open {  // data of a batch while pieces are added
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

Box2 Common(const Box2& a, const Box2& b);  // the overlap of both; its size is 0 if there is none
Box2 Around(const Mat4& place, const Box2& area);
