#pragma once
#include <GLES3/gl3.h>

#include <map>
#include <unordered_map>

#include "platform/draw/device.h"

// What the driver keeps of textures and meshes. It is brought up to date when a thing is drawn,
// and goes some time after the thing itself has gone.
class GlTextures {
 public:
  struct Kept {
    Weak<const Texture> owner;
    int version = 0, width = 0, height = 0, samples = 1;
    GLuint texture = 0;
    GLuint frame = 0, depth = 0;  // of a render texture
  };
  ~GlTextures();
  GLuint Get(const Texture& texture);          // to read from
  Kept& GetTarget(const RenderTexture& target);  // to draw into
  // with several samples a pixel: it is drawn here first; otherwise 0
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
  // by width, height and samples: targets that take one view share it
  std::map<std::tuple<int, int, int, bool>, ManySamples> many_;
};

class GlMeshes {
 public:
  struct Kept {
    Weak<const Mesh> owner;
    int version = 0;
    GLuint vertices = 0, corners = 0, array = 0;
    std::vector<std::pair<size_t, GLsizei>> parts;  // where each starts in `corners`, in bytes, and its length
  };
  ~GlMeshes();
  const Kept& Use(const Mesh& mesh);  // its vertex array is bound until the next one or Leave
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
