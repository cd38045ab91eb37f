#pragma once
#include <optional>

#include "platform/draw/draw_source.h"
#include "platform/widgets/canvas_drawing.h"

// Draws all graphics on its node and below it, in the order of the tree. What has not changed
// since the last frame costs nothing.
//
// The outermost canvas fills the picture of its camera, at 0.01 metres a canvas unit. Without a
// camera it makes one for itself, which draws on top of everything. A canvas within another one has
// an order of its own when `ownOrder` is set, and is no more than a node otherwise.
class Canvas : public DrawSource {
  void Changed();
  using Switch = Property<bool, &Canvas::Changed>;

 public:
  FIELD(Switch, ownOrder, this);
  FIELD(int, sortingOrder);  // one order with renderers; a larger one is drawn later and met first
  FIELD(Ref<Camera>, camera);
  FIELD(Vec2, design, 1920.0f, 1080.0f);  // the size that screens are made for
  FIELD(float, match, 1.0f);  // 1: as high as the design on every screen; 0: as wide

  Ref<Canvas> Outermost() const;     // itself, if no canvas is above it
  Ref<Camera> GetCamera() const;     // of the outermost
  float PixelsPerUnit() const;
  const std::vector<CanvasDrawing::Batch>& Batches() const { return drawing_.batches; }
  const CanvasDrawing& Drawing() const { return drawing_; }

  // The nearest canvas with an order of its own, on this node or above it.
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
  void Fit();      // to the picture of the camera
  void Refresh();  // the drawing, if anything has changed
  static void RefreshAll();
  static std::vector<Box2> CoveredAfter(const Camera& viewer);
  void Number(int& next);
  Ref<Node> Meet(Vec2 position) const;

  Vec2 pixels_{0};
  struct Fitted {
    Vec2 size{0};
    int stamp = 0;  // of the camera's place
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
  CanvasDrawing::Scope outside_;  // what the canvas around it has set
  bool isWhole_ = false;  // all its pictures have come since it was shown
  int number_ = 0;  // in the order of the tree, for canvases of the same sorting order
};

struct CanvasHit {
  Ref<Node> node;  // none: nothing there meets pointers
  Ref<Camera> camera;
};

class Canvases {
 public:
  static void LayOut();  // for the frame loop: sizes of canvases, then all layouts that are due
  static CanvasHit Meet(Vec2 position);  // what a pointer at these pixels of the picture meets
  static std::vector<Ref<Canvas>> Shown();  // as they are drawn now, from back to front; none that draws into a texture
  static int Changes();  // another number whenever any canvas has been drawn anew
};

// ---- places on the screen, in pixels from the lower left corner

// Where a point of the screen lies on the plane of a node; none when the camera looks along it.
std::optional<Vec3> ScreenToPlane(const Node& node, Vec2 position, const Camera& camera);  // in the world
std::optional<Vec2> ScreenToLocal(const Node& node, Vec2 position, const Camera& camera);  // in the node's space
Box2 ScreenArea(const Rect& rect);  // the box around it
