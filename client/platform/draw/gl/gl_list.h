#pragma once
#include <array>

#include "platform/draw/gl/gl_assets.h"
#include "platform/draw/gl/gl_program.h"

// Draws the items of a view. Sorts them, and draws equal items at several places with one call.
class GlList {
 public:
  GlList(GlPrograms& programs, GlTextures& textures);
  ~GlList();
  void Draw(const View& view, const ShaderValues& globals);
  void Sweep() { meshes_.Sweep(); }
  GraphicsDevice::Work work;  // totals since the start

 private:
  using Kind = std::array<int, 4>;
  struct Ordered {  // an item with the values that decide its order
    const DrawItem* item;
    GlProgram* program;
    int queue;
    Kind kind;
    float distance;
    bool mirrored;
    GLintptr pose;  // the offset of its bones in the buffer
    bool joins = false;  // drawn by the same call as the previous item, with its own bones
  };
  struct Rows {
    Vec4 row[3];
  };  // a matrix without its last row, which is always 0 0 0 1

  Kind KindOf(const DrawItem& item, const GlProgram& program);
  static Rows RowsOf(const Mat4& matrix);
  static bool Before(const Ordered& a, const Ordered& b);
  static bool SameRun(const DrawItem& a, const DrawItem& b) { return a.first == b.first && a.count == b.count; }
  static bool SameBut(const Ordered& a, const Ordered& b);
  void Sort(const View& view);
  void SendPlaces();
  void SendPoses();
  void SetState(const Ordered& first, const ShaderValues& globals);
  size_t DrawFrom(size_t start, const ShaderValues& globals);

  GlPrograms& programs_;
  GlTextures& textures_;
  GlMeshes meshes_;
  GLuint placeBuffer_ = 0, poseBuffer_ = 0;
  GLint alignment_ = 256;
  std::vector<Ordered> ordered_;
  std::unordered_map<const void*, int> kinds_;
  std::vector<Rows> places_, poses_;
};
