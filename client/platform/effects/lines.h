#pragma once
#include "platform/draw/renderer.h"
#include "platform/effects/ribbon.h"
#include "platform/effects/values.h"

// A line through points in the world, as a band that faces the viewer. Without materials it shows
// its plain colour.
class LineRenderer : public Renderer {
 public:
  FIELD(std::vector<Vec3>, points);  // in the node's space
  FIELD(bool, closed);               // back to the first point
  FIELD(float, width, 0.05f);
  FIELD(bool, inPixels);             // the width, so that it is as broad at any distance
  FIELD(Gradient, colors);           // from the first point, 0, to the last, 1
  Bounds LocalBounds() const override;

  // Named lines, for tools: another one of the same name replaces the first.
  static Ref<LineRenderer> Draw(const std::string& name, std::vector<Vec3> points, Color color, float pixels = 2);
  static void Remove(const std::string& name);

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  Ref<Mesh> mesh_;
};

// The way that its node has come in the last moments, as a band. Hiding the node ends it.
class TrailRenderer : public Renderer {
 public:
  FIELD(float, time, 0.5f);      // seconds that a point of the way is seen
  FIELD(float, width, 0.1f);
  FIELD(Curve, widths);          // times the width, from the node, 0, to the end, 1
  FIELD(Gradient, colors);       // the same way round
  FIELD(float, minStep, 0.05f);  // metres between two points
  FIELD(bool, emits, true);      // false: what is there runs out

  void Clear() { points_.clear(); }
  Bounds LocalBounds() const override { return {}; }
  Bounds WorldBounds() const override;

 protected:
  void OnLateUpdate() override;
  void OnDisable() override { Clear(); }
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  struct Point {
    Vec3 at{0};
    float age = 0;
  };
  std::vector<Point> points_;  // the oldest first; the last one moves with the node
  std::vector<RibbonPoint> ribbon_;
  Ref<Mesh> mesh_;
};
