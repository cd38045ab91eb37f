#pragma once
#include <memory>
#include <span>
#include <vector>

#include "platform/draw/material.h"
#include "platform/draw/mesh.h"

// The interface to the graphics driver: it takes views and returns pixels. One implementation uses OpenGL ES 3.0 (see
// platform/window/window.h). Another one draws nothing, for tests of logic.

struct DrawItem {
  const Mesh* mesh = nullptr;  // meshes, materials and bones must stay alive until Draw returns
  int part = 0;
  int first = 0, count = -1;   // a range of the part's corners; count -1: to the end
  const Material* material = nullptr;       // none: a material that shows at once that something is missing
  const ShaderValues* overrides = nullptr;  // values for this item only
  const Texture* texture = nullptr;         // replaces the material's "_MainTex"
  Mat4 world{1};
  // For each bone of the mesh, from mesh space to the world. If set, `world` is ignored.
  std::span<const Mat4> bones;
  int order = 0;       // sorting order; larger ones are drawn later
  float distance = 0;  // to the viewer; transparent items are drawn from far to near
};

struct Lighting {  // colour x (sun + mix(ground, sky))
  Vec3 toSun{-0.54f, 0.72f, -0.45f};
  Color sun{1.0f, 0.843f, 0.627f}, sky{0.624f, 0.749f, 0.776f}, ground{0.557f, 0.482f, 0.369f};
  float sunShare = 0.8f, aroundShare = 0.67f;
  Color fog{0.867f, 0.890f, 0.824f};
  float fogFrom = 30, fogTo = 130, fogMost = 0;
  float ridgeLight = 1;  // the share of colour that distant mountains keep; the rest is fog
  Color skyLow{0.961f, 0.886f, 0.737f}, skyMiddle{0.776f, 0.827f, 0.769f}, skyTop{0.561f, 0.706f, 0.741f};
};

struct View {
  Mat4 toView{1}, toClip{1};  // world to camera (x right, y up, looking along -z), and camera to clip space
  Ref<RenderTexture> target;  // none: the player's picture
  enum class Clear { Nothing, Depth, Color, Sky } clear = Clear::Color;
  Color background{0, 0, 0, 1};
  std::vector<Box2> covered;  // pixels that will be painted over; items that test depth are not drawn there
  Lighting lighting;
  std::vector<DrawItem> items;  // Draw sorts them by order, queue and distance
};

class GraphicsDevice {
 public:
  virtual ~GraphicsDevice() = default;
  virtual void Draw(View& view) = 0;
  virtual void Present() = 0;  // shows the picture in the window, if there is one
  void SetSize(int width, int height) {
    width_ = std::max(1, width);
    height_ = std::max(1, height);
  }
  virtual Ref<Texture> Read(Ref<RenderTexture> target = nullptr) = 0;  // none: the player's picture
  // The size of the player's picture in pixels. If the window is wider than `maxWidth`, the picture is scaled up.
  int Width() const { return IsTooWide() ? maxWidth : width_; }
  int Height() const { return IsTooWide() ? std::max(1, height_ * maxWidth / width_) : height_; }

  // Compiles missing shaders during the next frames, one by one, before they are needed.
  virtual void WarmUp() {}

  // Settings that weaker devices can lower.
  int samples = 1;  // per pixel of the player's picture: 4 gives smooth edges, 1 is fast
  int maxWidth = 0;  // 0: no limit
  int shaderDetail = 400;  // from 200 to 500; below 300, figures have no light along their edges
  float shadowDistance = 60;  // objects farther away have no shadows
  bool hasCard = true;  // false: the processor draws

  struct Work {
    int64_t calls = 0, triangles = 0;
  };
  Work work;  // totals since the start, for measurements
  ShaderValues globals;  // values that neither the item nor its material sets

  // The current device. At first it is the one that draws nothing.
  static GraphicsDevice& Current();
  static void Use(std::unique_ptr<GraphicsDevice> device);  // none: the device that draws nothing

 private:
  bool IsTooWide() const { return maxWidth > 0 && width_ > maxWidth; }
  int width_ = 1280, height_ = 720;
};
