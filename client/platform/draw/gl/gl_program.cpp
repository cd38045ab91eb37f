/*
 * Builds linked GL programs from shader texts and picks one for each item to draw. For turns the
 * item's mesh, material and texture into switches, and Get compiles a pair of shader and switches
 * once and keeps the result, even a failure. A program remembers the uniform values it sent last
 * and skips those that did not change, so Use must come before SetValues or SetPoseStep.
 */
#include "platform/draw/gl/gl_program.h"

#include <stdexcept>

static void Compile(GLuint program, const Shader& shader, GLenum stage, unsigned switches) {
  std::string text = ShaderText(shader, stage == GL_VERTEX_SHADER, switches);
  GLuint id = glCreateShader(stage);
  const char* start = text.c_str();
  glShaderSource(id, 1, &start, nullptr);
  glCompileShader(id);
  glAttachShader(program, id);
  GLint fine = 0;
  glGetShaderiv(id, GL_COMPILE_STATUS, &fine);
  char words[600] = "";
  if (!fine) glGetShaderInfoLog(id, sizeof words, nullptr, words);
  glDeleteShader(id);  // the program keeps it alive
  if (!fine) throw std::runtime_error("shader " + std::string(shader.name) + ": " + words);
}

GlProgram::GlProgram(const Shader& shader, unsigned switches) : shader(shader) {
  try {
    Compile(id_, shader, GL_VERTEX_SHADER, switches);
    Compile(id_, shader, GL_FRAGMENT_SHADER, switches);
    glLinkProgram(id_);
    GLint fine = 0;
    glGetProgramiv(id_, GL_LINK_STATUS, &fine);
    char words[600] = "";
    if (!fine) glGetProgramInfoLog(id_, sizeof words, nullptr, words);
    if (!fine) throw std::runtime_error("shader " + std::string(shader.name) + ": " + words);
  } catch (...) {
    // A constructor that throws runs no destructor, so the program that the initializer of id_
    // created is deleted here.
    glDeleteProgram(id_);
    throw;
  }
  // A block that the linked program does not use has the index GL_INVALID_INDEX and is skipped.
  for (auto [name, binding] : {std::pair{"View", ViewBlock}, std::pair{"Pose", PoseBlock}})
    if (GLuint block = glGetUniformBlockIndex(id_, name); block != GL_INVALID_INDEX)
      glUniformBlockBinding(id_, block, binding);
  poseStep_ = glGetUniformLocation(id_, "poseStep");
  // glUniform1i writes to the current program, so this one has to be made current first. It stays
  // current afterwards, so whoever creates a program while drawing must call Use again.
  if (GLint shadows = glGetUniformLocation(id_, "shadows"); shadows >= 0) {
    glUseProgram(id_);
    glUniform1i(shadows, ShadowUnit);
  }
  GLint count = 0;
  glGetProgramiv(id_, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char name[64];
    GLsizei length;
    GLint size;
    GLenum type;
    glGetActiveUniform(id_, GLuint(i), sizeof name, &length, &size, &type, name);
    // SetValues handles the names with a leading underscore; others, such as poseStep and shadows,
    // are set separately. A sampler keeps its initial unit, 0.
    if (name[0] != '_' || type == GL_SAMPLER_2D) continue;  // textures always use the same unit
    ValueName itsName = std::string_view(name, length);
    values_.push_back({itsName, glGetUniformLocation(id_, name), type, itsName.Default(), Vec4(0)});
  }
}

void GlProgram::Send(Value& value, Vec4 wanted) {  // new programs start with 0 everywhere
  if (value.now == wanted) return;
  value.now = wanted;
  // Types other than float are sent as four numbers, which GL accepts for a vec4.
  if (value.type == GL_FLOAT) glUniform1f(value.place, wanted.x);
  else glUniform4f(value.place, wanted.x, wanted.y, wanted.z, wanted.w);
}

void GlProgram::SetValues(const ShaderValues& own, const ShaderValues& materials, const ShaderValues& common) {
  for (Value& value : values_) {
    const ShaderValues::Entry* entry = own.Find(value.name);
    if (!entry) entry = materials.Find(value.name);
    if (!entry) entry = common.Find(value.name);
    // Uniforms keep their values between draws, so sending the default also removes what the
    // previous item had set.
    Send(value, entry ? entry->value : value.otherwise);
  }
}

// With the steps 3, 3, 5 this sends 3 and 5. A program without poseStep sends nothing.
void GlProgram::SetPoseStep(GLuint rows) {
  if (poseStep_ >= 0 && std::exchange(poseStepNow_, rows) != rows) glUniform1ui(poseStep_, rows);
}

// ---- choosing a program

GlProgram* GlPrograms::Get(const Shader& shader, unsigned switches) {
  // A new key starts with an empty pointer. If compiling fails it stays empty, and later calls
  // return null without another try. The key holds the shader's address, so a Shader must stay
  // where it is.
  auto [found, isNew] = all_.try_emplace({&shader, switches});
  std::unique_ptr<GlProgram>& program = found->second;
  if (isNew) Guarded([&] { program = std::make_unique<GlProgram>(shader, switches); });
  return program.get();
}

// The item's own texture wins, then its overrides, then the material. An override entry without a
// texture still hides the material's one.
const Texture* GlPrograms::TextureOf(const DrawItem& item) {
  static const ValueName mainTexture = "_MainTex";
  if (item.texture) return item.texture;
  const ShaderValues::Entry* entry = item.overrides ? item.overrides->Find(mainTexture) : nullptr;
  if (!entry && item.material) entry = item.material->Find(mainTexture);
  return entry ? entry->texture.get() : nullptr;
}

// A missing "_Thin" reads as 0, so such an item is not thin.
static bool IsThin(const DrawItem& item) {
  static const ValueName name = "_Thin";
  return item.overrides && !item.overrides->entries.empty() && item.overrides->GetFloat(name) > 0;
}

static unsigned ShapeOf(const DrawItem& item) {
  return (item.bones.empty() ? 0u : unsigned(Skinned)) | (item.mesh->hasFacets ? unsigned(Faceted) : 0u);
}

// Null if the shader names no such shader, if that name is unknown, or if it does not compile.
GlProgram* GlPrograms::WhereHidden(const DrawItem& item, const Shader& shader) {
  const Shader* hidden = shader.whereHidden.empty() ? nullptr : FindShader(shader.whereHidden);
  return hidden ? Get(*hidden, ShapeOf(item)) : nullptr;
}

// Falls back to missingShader if there is no material, no such shader or no working program. The
// fallback keeps just the switches that describe the mesh, Skinned and Faceted.
GlProgram& GlPrograms::For(const DrawItem& item) {
  unsigned switches = ShapeOf(item);
  const Material* material = item.material;
  // insert reports true the first time, so each message is logged once. The prefix keeps mesh
  // names apart from the shader names in the same set.
  if (!material && unknown_.insert("mesh " + item.mesh->name).second)
    LogError("the mesh " + item.mesh->name + " is drawn without a material");
  if (material) {
    const Texture* texture = TextureOf(item);
    if (texture) switches |= Textured;
    if (dynamic_cast<const RenderTexture*>(texture)) switches |= Multiplied;
    if (!material->keywords.empty() && material->keywords.contains("PER_OBJECT_LIGHTING"))
      switches |= PerObjectLighting;
    if (detail < 300) switches |= Simpler;
    const Shader* shader = FindShader(material->shader);
    // The twin is chosen before Shadowed is decided, because the queue of the shader finally used
    // counts there.
    if (shader && !onlySolid && IsThin(item) && shader->pass.queue == Shader::Solid)
      if (const Shader* twin = SeeThrough(*shader)) shader = twin;
    if (shadows && shader && shader->pass.queue == Shader::Solid) switches |= Shadowed;
    if (!shader && unknown_.insert(material->shader).second)
      LogError("the material " + material->name + " wants the shader " + material->shader + ", which is not there");
    if (GlProgram* program = shader ? Get(*shader, switches) : nullptr) return *program;
  }
  GlProgram* program = Get(missingShader, switches & (Skinned | Faceted));
  if (!program) throw std::runtime_error("the driver takes no shader at all");
  return *program;
}
