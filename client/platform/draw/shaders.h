#pragma once
#include <string>
#include <string_view>
#include <vector>

// The shaders that materials name. Any solid one also exists see-through, blending by the alpha of
// "_Color": "World/Solid" as "World/Alternative/See Through/Solid".
struct Shader {
  enum class Blend { None, Alpha, Add };
  enum Queue { Solid = 2000, AfterSolid = 2001, FarAway = 2400, Ground = 2500, Transparent = 3000 };
  // What is far away comes after solid things, and only where nothing stands before it.
  struct Pass {  // how its pixels meet what is there already
    int queue = Solid;
    Blend blend = Blend::None;
    bool testsDepth = true, writesDepth = true, bothSides = false;
    bool isBehind = false;  // drawn only where something stands before it
    bool sorts = false;  // from far to near; otherwise things are drawn in the order that is fastest
  };

  std::string_view name;
  std::string_view code;  // GLSL for both stages, see shader_texts.h
  std::string_view with;  // names defined for it
  Pass pass;
  std::string_view whereHidden = {};  // the shader that draws the same once more, behind what hides it
};

// None when there is no such shader: materials keep theirs then, or are drawn as missing.
const Shader* FindShader(std::string_view name);
const Shader* SeeThrough(const Shader& solid);  // the same one see-through; none: it has no such twin
extern const Shader missingShader;

// What else decides the text of a shader, beside its name.
enum ShaderSwitch : unsigned {
  Skinned = 1,
  Textured = 2,
  Multiplied = 4,  // the texture's colours are multiplied by its alpha, as cameras leave them
  PerObjectLighting = 8,
  Simpler = 16,    // without what costs time on weak devices
  Shadowed = 32,   // other things keep the sun away
  Faceted = 64     // see Mesh::hasFacets
};
const std::vector<const Shader*>& AllShaders();
std::string ShaderText(const Shader& shader, bool vertexStage, unsigned switches);  // all of one stage

// As the game's things are drawn: these are made before they are needed, all others when something first wants them.
// Each costs time and, without a graphics card, nearly a megabyte.
struct UsualShader {
  const Shader* shader;
  unsigned switches;  // without those that the quality sets: Simpler, Shadowed
};
const std::vector<UsualShader>& UsualShaders();
