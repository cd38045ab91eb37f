#pragma once
#include <string>
#include <string_view>
#include <vector>

// The shaders that materials name. Each solid shader also has a see-through version that blends by the alpha of
// "_Color". For "World/Solid" it is "World/Alternative/See Through/Solid".
struct Shader {
  enum class Blend { None, Alpha, Add };
  enum Queue { Solid = 2000, AfterSolid = 2001, FarAway = 2400, Ground = 2500, Transparent = 3000 };
  // FarAway is drawn after solid objects, and only where nothing is in front of it.
  struct Pass {  // how its pixels combine with those already there
    int queue = Solid;
    Blend blend = Blend::None;
    bool testsDepth = true, writesDepth = true, bothSides = false;
    bool isBehind = false;  // drawn only where something else is in front of it
    bool sorts = false;  // draws from far to near; otherwise in the fastest order
  };

  std::string_view name;
  std::string_view code;  // GLSL for both stages, see shader_texts.h
  std::string_view with;  // names to define for this shader
  Pass pass;
  std::string_view whereHidden = {};  // the shader that draws the hidden parts of the same object
};

// Returns none if there is no such shader. Such a material is drawn as missing.
const Shader* FindShader(std::string_view name);
const Shader* SeeThrough(const Shader& solid);  // the see-through version, or none if there is none
extern const Shader missingShader;

// What else changes the code of a shader.
enum ShaderSwitch : unsigned {
  Skinned = 1,
  Textured = 2,
  Multiplied = 4,  // the texture's colours are premultiplied with alpha, as cameras leave them
  PerObjectLighting = 8,
  Simpler = 16,    // skips costly details, for weak devices
  Shadowed = 32,   // receives shadows
  Faceted = 64     // see Mesh::hasFacets
};
const std::vector<const Shader*>& AllShaders();
// Returns the complete code of one stage.
std::string ShaderText(const Shader& shader, bool vertexStage, unsigned switches);

// The shaders that the game mostly uses. They are compiled in advance, all others on first use. Each takes time and,
// without a graphics card, nearly a megabyte.
struct UsualShader {
  const Shader* shader;
  unsigned switches;  // without Simpler and Shadowed, which depend on the quality settings
};
const std::vector<UsualShader>& UsualShaders();
