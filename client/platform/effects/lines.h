#pragma once
#include "platform/draw/renderer.h"
#include "platform/effects/ribbon.h"
#include "platform/effects/values.h"

// Draws a line through points as a band that faces the viewer. Without materials it has a plain colour.
class LineRenderer : public Renderer {
 public:
  FIELD(std::vector<Vec3>, points);  // in node space
  FIELD(bool, closed);               // adds a line back to the first point
  FIELD(float, width, 0.05f);
  FIELD(bool, inPixels);             // `width` is in pixels, so it looks the same at any distance
  FIELD(Gradient, colors);           // from the first point (0) to the last (1)
  Bounds LocalBounds() const override;

  // Named lines, for tools. A new line replaces an older one of the same name.
  static Ref<LineRenderer> Draw(const std::string& name, std::vector<Vec3> points, Color color, float pixels = 2);
  static void Remove(const std::string& name);

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  Ref<Mesh> mesh_;
};

// Draws the recent path of its node as a band. Hiding the node removes the trail.
class TrailRenderer : public Renderer {
 public:
  FIELD(float, time, 0.5f);      // how many seconds each point stays visible
  FIELD(float, width, 0.1f);
  FIELD(Curve, widths);          // factor for `width`, from the node (0) to the end (1)
  FIELD(Gradient, colors);  // in the same direction
  FIELD(float, minStep, 0.05f);  // metres between two points
  FIELD(bool, emits, true);      // false: no new points, the rest fades out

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
