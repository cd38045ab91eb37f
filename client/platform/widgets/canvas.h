#pragma once
#include <optional>

#include "platform/draw/draw_source.h"
#include "platform/widgets/canvas_drawing.h"

// Draws all graphics on its node and below it, in the order of the tree. Unchanged graphics cost nothing.
//
// The outermost canvas fills the picture of its camera. A canvas unit is 0.01 metres there. Without a camera, it
// creates one that draws on top of everything. An inner canvas has its own sorting order if `ownOrder` is set.
// Otherwise it acts like a normal node.
class Canvas : public DrawSource {
  void Changed();
  using Switch = Property<bool, &Canvas::Changed>;

 public:
  FIELD(Switch, ownOrder, this);
  FIELD(int, sortingOrder);  // shared with renderers; larger ones are drawn later and get pointer events first
  FIELD(Ref<Camera>, camera);
  FIELD(Vec2, design, 1920.0f, 1080.0f);  // the screen size that panels are designed for
  FIELD(float, match, 1.0f);  // 1: the canvas always has the design's height; 0: the design's width

  Ref<Canvas> Outermost() const;  // returns itself if there is no canvas above it
  Ref<Camera> GetCamera() const;  // the camera of the outermost canvas
  float PixelsPerUnit() const;
  const std::vector<CanvasDrawing::Batch>& Batches() const { return drawing_.batches; }
  const CanvasDrawing& Drawing() const { return drawing_; }

  // Returns the nearest canvas with its own sorting order, on this node or above it.
  static Ref<Canvas> Of(const Node& node);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void Collect(const Camera& camera, std::vector<DrawItem>& items) override;
  void Join(CanvasDrawing& drawing) override;

 private:
  friend class Canvases;
  friend class CanvasDrawing;
  void Fit();      // takes the size of the camera's picture
  void Refresh();  // draws again if anything has changed
  static void RefreshAll();
  static std::vector<Box2> CoveredAfter(const Camera& viewer);
  void Number(int& next);
  Ref<Node> Meet(Vec2 position) const;

  Vec2 pixels_{0};
  struct Fitted {
    Vec2 size{0};
    int stamp = 0;  // placement stamp of the camera
    const Camera* camera = nullptr;
    friend bool operator==(const Fitted&, const Fitted&) = default;
  } fitted_;
  struct Drawn {
    int changes = -1;
    Vec2 size{0};
    float pixelsPerUnit = 0;
    CanvasDrawing::Scope outside;
    friend bool operator==(const Drawn&, const Drawn&) = default;
  } drawn_;
  CanvasDrawing drawing_;
  CanvasDrawing::Scope outside_;  // the scope that the surrounding canvas passes on
  bool isWhole_ = false;  // all its pictures have been loaded since it was shown
  int number_ = 0;  // counts in the order of the tree, for canvases with the same sorting order
};

struct CanvasHit {
  Ref<Node> node;  // none: no node there gets pointer events
  Ref<Camera> camera;
};

class Canvases {
 public:
  static void LayOut();  // for the frame loop: sizes canvases, then runs all layouts that are due
  static CanvasHit Meet(Vec2 position);  // the node that gets pointer events at this pixel of the picture
  // In drawing order, from back to front; without canvases that draw into a texture.
  static std::vector<Ref<Canvas>> Shown();
  static int Changes();  // changes each time any canvas is redrawn
};

// ---- converting between screen and nodes; screen points are pixels from the lower left corner

// Finds the point on the plane of `node` that appears at `position`. None if the camera looks along the plane.
std::optional<Vec3> ScreenToPlane(const Node& node, Vec2 position, const Camera& camera);  // in the world
std::optional<Vec2> ScreenToLocal(const Node& node, Vec2 position, const Camera& camera);  // in node space
Box2 ScreenArea(const Rect& rect);  // the box around a rectangle on the screen
