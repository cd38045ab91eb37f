#pragma once
#include <GLES3/gl3.h>

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "platform/draw/device.h"
#include "platform/draw/shaders.h"

// A shader compiled by the driver, and the values that it reads.
class GlProgram {
 public:
  // Binding points of the blocks that programs share.
  enum Block { ViewBlock, PoseBlock };
  static constexpr int ShadowUnit = 1;  // texture unit of the shadow picture; other textures use unit 0

  GlProgram(const Shader& shader, unsigned switches);  // throws std::runtime_error with the driver's message
  ~GlProgram() { glDeleteProgram(id_); }
  GlProgram(const GlProgram&) = delete;

  const Shader& shader;

  void Use() const { glUseProgram(id_); }
  // Each value comes from the first of these that has it, otherwise from the shader's default.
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

// All compiled programs. Each is compiled on first use.
class GlPrograms {
 public:
  GlProgram& For(const DrawItem& item);  // if the material's shader is unusable, returns a conspicuous one and logs it
  GlProgram* Get(const Shader& shader, unsigned switches);  // none if the driver refused the shader
  // Draws the parts that are hidden by other objects; none: they stay invisible.
  GlProgram* WhereHidden(const DrawItem& item, const Shader& shader);
  bool Has(const Shader& shader, unsigned switches) const { return all_.contains({&shader, switches}); }
  static const Texture* TextureOf(const DrawItem& item);
  int detail = 0;  // see GraphicsDevice::shaderDetail
  bool shadows = false;  // this view has shadows
  bool onlySolid = false;  // draws only solid objects; faded ones count as solid

 private:
  std::map<std::pair<const Shader*, unsigned>, std::unique_ptr<GlProgram>> all_;
  std::set<std::string, std::less<>> unknown_;
};
