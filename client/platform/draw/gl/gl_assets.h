#pragma once
#include <GLES3/gl3.h>

#include <map>
#include <unordered_map>

#include "platform/draw/device.h"

// The driver's copies of textures and meshes. They are updated when they are drawn, and freed some time after the
// original has gone.
class GlTextures {
 public:
  struct Kept {
    Weak<const Texture> owner;
    int version = 0, width = 0, height = 0, samples = 1;
    GLuint texture = 0;
    GLuint frame = 0, depth = 0;  // only for render textures
  };
  ~GlTextures();
  GLuint Get(const Texture& texture);  // for reading
  Kept& GetTarget(const RenderTexture& target);  // for drawing into it
  // Returns the framebuffer with several samples per pixel, which is drawn first. 0 if the target has a single sample.
  GLuint ManyFrame(const Kept& kept, bool isShared);
  void Sweep();

 private:
  struct ManySamples {
    GLuint frame = 0, color = 0, depth = 0;
    mutable bool isUsed = false;  // since the last Sweep
  };
  Kept& Find(const Texture& texture);
  void BeginUnseen(const RenderTexture& target);
  void Free(const Kept& kept);
  void Free(const ManySamples& many);
  std::unordered_map<const Texture*, Kept> all_;
  // By width, height and samples. Targets that take one view share an entry.
  std::map<std::tuple<int, int, int, bool>, ManySamples> many_;
};

class GlMeshes {
 public:
  struct Kept {
    Weak<const Mesh> owner;
    int version = 0;
    GLuint vertices = 0, corners = 0, array = 0;
    std::vector<std::pair<size_t, GLsizei>> parts;  // the offset of each part in `corners` in bytes, and its length
  };
  ~GlMeshes();
  const Kept& Use(const Mesh& mesh);  // binds its vertex array until the next call of Use or Leave
  void Leave() {
    glBindVertexArray(0);
    bound_ = nullptr;
  }
  void Sweep();

 private:
  void Send(Kept& kept, const Mesh& mesh);
  void Free(const Kept& kept);
  std::unordered_map<const Mesh*, Kept> all_;
  const Kept* bound_ = nullptr;
};
