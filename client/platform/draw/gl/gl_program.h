#pragma once
#include <GLES3/gl3.h>

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "platform/draw/device.h"
#include "platform/draw/shaders.h"

// A shader as the driver has compiled it, with the values that it reads.
class GlProgram {
 public:
  // Blocks that all programs share, by their binding.
  enum Block { ViewBlock, PoseBlock };
  static constexpr int ShadowUnit = 1;  // of textures; all others are on 0

  GlProgram(const Shader& shader, unsigned switches);  // throws std::runtime_error with the driver's words
  ~GlProgram() { glDeleteProgram(id_); }
  GlProgram(const GlProgram&) = delete;

  const Shader& shader;

  void Use() const { glUseProgram(id_); }
  // The first of these that has a value gives it; none of them may be missing.
  void SetValues(const ShaderValues& own, const ShaderValues& materials, const ShaderValues& common);
  void SetPoseStep(GLuint rows);

 private:
  struct Value {
    ValueName name;
    GLint place;
    GLenum type;
    Vec4 otherwise, now;
  };
  void Send(Value& value, Vec4 wanted);
  GLuint id_ = glCreateProgram();
  GLint poseStep_ = -1;
  GLuint poseStepNow_ = 0;
  std::vector<Value> values_;
};

// All programs, made when they are first needed.
class GlPrograms {
 public:
  GlProgram& For(const DrawItem& item);  // a loud one and a line in the log when the material's cannot be had
  GlProgram* Get(const Shader& shader, unsigned switches);  // none for one that the driver refused
  GlProgram* WhereHidden(const DrawItem& item, const Shader& shader);  // none: it isn't seen there
  bool Has(const Shader& shader, unsigned switches) const { return all_.contains({&shader, switches}); }
  static const Texture* TextureOf(const DrawItem& item);
  int detail = 0;  // see GraphicsDevice::shaderDetail
  bool shadows = false;  // there are some in this view
  bool onlySolid = false;  // nothing that one can see through; who is only thin is as solid as ever

 private:
  std::map<std::pair<const Shader*, unsigned>, std::unique_ptr<GlProgram>> all_;
  std::set<std::string, std::less<>> unknown_;
};
