#pragma once
#include <memory>
#include <span>
#include <vector>

#include "platform/draw/material.h"
#include "platform/draw/mesh.h"

// The one narrow way to the screen: views in, pixels out. There is an implementation for OpenGL
// ES 3.0 (see platform/window/window.h) and one that draws nothing, for tests of logic alone.

struct DrawItem {
  const Mesh* mesh = nullptr;  // meshes, materials and bones stay alive until Draw returns
  int part = 0;
  int first = 0, count = -1;   // a run of the part's corners; -1: all of them
  const Material* material = nullptr;       // none: a material that is easily seen to be missing
  const ShaderValues* overrides = nullptr;  // values of this one item
  const Texture* texture = nullptr;         // goes before the material's "_MainTex"
  Mat4 world{1};
  // from the mesh's place to the world, in the order of its bones; `world` is not used then
  std::span<const Mat4> bones;
  int order = 0;                // sorting order; a larger one is drawn later
  float distance = 0;           // from the viewer: transparent things are drawn from far to near
};

struct Lighting {  // see the look: colour x (sun + mix(ground, sky))
  Vec3 toSun{-0.54f, 0.72f, -0.45f};
  Color sun{1.0f, 0.843f, 0.627f}, sky{0.624f, 0.749f, 0.776f}, ground{0.557f, 0.482f, 0.369f};
  float sunShare = 0.8f, aroundShare = 0.67f;
  Color fog{0.867f, 0.890f, 0.824f};
  float fogFrom = 30, fogTo = 130, fogMost = 0;
  float ridgeLight = 1;  // how much of their colour distant mountains keep, the rest is fog
  Color skyLow{0.961f, 0.886f, 0.737f}, skyMiddle{0.776f, 0.827f, 0.769f}, skyTop{0.561f, 0.706f, 0.741f};
};

struct View {
  Mat4 toView{1}, toClip{1};   // world to camera (x right, y up, looking along -z), camera to clip space
  Ref<RenderTexture> target;   // none: the picture the player sees
  enum class Clear { Nothing, Depth, Color, Sky } clear = Clear::Color;
  Color background{0, 0, 0, 1};
  std::vector<Box2> covered;  // pixels where all of this will be painted over: nothing that tests depth is drawn there
  Lighting lighting;
  std::vector<DrawItem> items;  // Draw sorts them: order, then queue, then distance
};

class GraphicsDevice {
 public:
  virtual ~GraphicsDevice() = default;
  virtual void Draw(View& view) = 0;
  virtual void Present() = 0;  // what was drawn becomes visible in the window, if there is one
  void SetSize(int width, int height) {
    width_ = std::max(1, width);
    height_ = std::max(1, height);
  }
  virtual Ref<Texture> Read(Ref<RenderTexture> target = nullptr) = 0;  // none: the player's picture
  // Of the player's picture, in pixels. A window that is wider than maxWidth shows it enlarged.
  int Width() const { return IsTooWide() ? maxWidth : width_; }
  int Height() const { return IsTooWide() ? std::max(1, height_ * maxWidth / width_) : height_; }

  // the next frames make the shaders that are missing, one by one, before anything is seen that needs them
  virtual void WarmUp() {}

  // What a weaker device may do with less of.
  int samples = 1;  // a pixel of the player's picture: 4 are smooth, 1 is fast
  int maxWidth = 0;  // 0: any
  int shaderDetail = 400;  // from 200 to 500; below 300 figures have no rim of light
  float shadowDistance = 60;  // farther away things have none
  bool hasCard = true;  // otherwise the processor draws

  struct Work {
    int64_t calls = 0, triangles = 0;
  };
  Work work;  // since the start, for whoever measures
  ShaderValues globals;  // what shaders read when neither the item nor its material says anything

  // The device that draws now: the one that draws nothing until another is in use.
  static GraphicsDevice& Current();
  static void Use(std::unique_ptr<GraphicsDevice> device);  // none: back to the one that draws nothing

 private:
  bool IsTooWide() const { return maxWidth > 0 && width_ > maxWidth; }
  int width_ = 1280, height_ = 720;
};
