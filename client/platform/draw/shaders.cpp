/*
 * Holds the table of shaders that materials name and builds the GLSL text of each stage.
 * FindShader searches the fixed table first and then FindTwin, which makes a see-through version
 * on demand from an unblended entry and keeps it for later calls. SeeThrough only puts the name of
 * that version together and leaves the rest to FindShader. Pointers to shaders stay valid because
 * neither the table nor the stored twins move. ShaderText turns an entry's names and the given
 * switches into definitions ahead of the shared and the own code.
 */
#include "platform/draw/shaders.h"

#include <deque>

#include "base/text.h"
#include "platform/draw/shader_texts.h"

using enum Shader::Blend;
using enum Shader::Queue;
// The passes that table entries share. None of them writes depth, so they never hide what is drawn
// after them.
static constexpr Shader::Pass farAway{.queue = FarAway, .writesDepth = false, .sorts = true},
    onGround{.queue = Ground, .blend = Alpha, .writesDepth = false, .bothSides = true},
    onGroundGlowing{.queue = Ground, .blend = Add, .writesDepth = false, .bothSides = true},
    seeThrough{.queue = Transparent, .blend = Alpha, .writesDepth = false, .bothSides = true, .sorts = true},
    glowing{.queue = Transparent, .blend = Add, .writesDepth = false, .bothSides = true, .sorts = true},
    onScreen{.queue = Transparent,
        .blend = Alpha,
        .testsDepth = false,
        .writesDepth = false,
        .bothSides = true,
        .sorts = true},
    behind{.queue = AfterSolid, .blend = Alpha, .writesDepth = false, .isBehind = true};

const Shader missingShader{"Missing", missing, "", {.bothSides = true}};

// Entries with the same code differ by their definitions and pass: both warnings use one text, but
// only one of them defines STRIP.
static const Shader shaders[] = {
    {"Plain", plain},
    {"Sky", sky, "", farAway},
    {"World/Solid", solid},
    {"World/Ridges", ridges, "", farAway},
    {"World/Shadow", shadow, "", onGround},
    {"World/Circle Warning", warning, "", onGround},
    {"World/Strip Warning", warning, "STRIP", onGround},
    {"Rivi03/Player", solid, "FIGURE RIM"},
    {"Rivi03/Player (RAW)", solid, "FIGURE"},
    {"Rivi03-ModelShow", solid, "FIGURE"},
    {"Custom/MyShader-Rim-RimShader", solid, "FIGURE RIM", {}, "World/Rim"},
    {"World/Rim", rim, "", behind},
    {"Effects/Blended", plain, "", seeThrough},
    {"Effects/Additive", plain, "ADDED", glowing},
    {"Effects/Ground Blended", plain, "GROUND", onGround},
    {"Effects/Ground Additive", plain, "GROUND ADDED", onGroundGlowing},
    {"UI/DefaultETC1", interface, "", onScreen},
    {"UI/DefaultETC1-Gray", interface, "GREY", onScreen},
    {"Unlit/PiaoDaiShader", interface, "RIBBON", onScreen},
};

const std::vector<const Shader*>& AllShaders() {
  static const std::vector<const Shader*> all = [] {
    // missingShader isn't in the table, so FindShader can't return it and it has to be added here.
    std::vector<const Shader*> list{&missingShader};
    for (const Shader& shader : shaders) list.push_back(&shader);
    // These shaders have a see-through version, used for objects that hide the player.
    for (const char* name : {"Rivi03/Player", "World/Solid"}) list.push_back(SeeThrough(*FindShader(name)));
    return list;
  }();
  return all;
}

const std::vector<UsualShader>& UsualShaders() {
  static const std::vector<UsualShader> all = [] {
    std::vector<UsualShader> list;
    // Adds each name with each set of switches: two names with {0, Faceted} make four entries. A
    // name must exist, because the result of FindShader goes into the list unchecked.
    auto add = [&](std::initializer_list<const char*> names, std::initializer_list<unsigned> ways) {
      for (const char* name : names)
        for (unsigned switches : ways) list.push_back({FindShader(name), switches});
    };
    add({"UI/DefaultETC1"}, {0, Textured, Textured | Multiplied});
    add({"UI/DefaultETC1-Gray"}, {Textured});
    add({"Sky", "World/Ridges", "World/Shadow", "World/Circle Warning", "World/Strip Warning"}, {0});
    add({"World/Solid", "World/Alternative/See Through/Solid"}, {0, Faceted});
    add({"Rivi03/Player"}, {0, Skinned, PerObjectLighting, Skinned | PerObjectLighting});
    add({"Rivi03/Alternative/See Through/Player", "Custom/MyShader-Rim-RimShader", "World/Rim"}, {Skinned});
    add({"Effects/Blended", "Effects/Additive", "Effects/Ground Blended", "Effects/Ground Additive"}, {Textured});
    return list;
  }();
  return all;
}

static constexpr std::string_view mark = "/Alternative/See Through/";
// Inserts the mark at the last slash, so "World/Solid" is split into "World" and "Solid". A name
// without a slash, such as "Plain", has no see-through version.
const Shader* SeeThrough(const Shader& solid) {
  const size_t slash = solid.name.rfind('/');
  if (slash == solid.name.npos) return nullptr;
  return FindShader(std::string(solid.name.substr(0, slash)).append(mark).append(solid.name.substr(slash + 1)));
}

// Returns the see-through version of a solid shader. The first call makes it.
static const Shader* FindTwin(std::string_view name) {
  // The shader only views its name and definitions, so the twin owns both strings beside it.
  struct Twin {
    std::string name, with;
    Shader shader;
  };
  // A deque leaves its elements in place when it grows at the end. In a vector, growth would break
  // the returned pointers and the views into short strings.
  static std::deque<Twin> twins;
  for (const Twin& twin : twins)
    if (twin.name == name) return &twin.shader;
  size_t at = name.find(mark);
  if (at == name.npos) return nullptr;
  const Shader* solid = FindShader(std::string(name.substr(0, at)) + "/" + std::string(name.substr(at + mark.size())));
  // Only unblended shaders have a twin. This also refuses the twin of a twin, whose blend is
  // Alpha.
  if (!solid || solid->pass.blend != None) return nullptr;
  // The strings must reach their final place before the shader takes views of them.
  Twin& twin = twins.emplace_back(Twin{std::string(name), "SEE_THROUGH " + std::string(solid->with)});
  twin.shader = {twin.name, solid->code, twin.with, seeThrough};
  // Unlike the other blended passes, a twin writes depth, so its parts that are drawn later and
  // lie behind earlier ones stay hidden.
  twin.shader.pass.writesDepth = true;
  twin.shader.pass.bothSides = false;
  return &twin.shader;
}

const Shader* FindShader(std::string_view name) {
  for (const Shader& shader : shaders)
    if (shader.name == name) return &shader;
  return FindTwin(name);
}

std::string ShaderText(const Shader& shader, bool vertexStage, unsigned switches) {
  // GLSL demands the version in the first line, and the definitions must precede the code that
  // tests them.
  std::string text = "#version 300 es\n";
  auto Define = [&](std::string_view name) { text.append("#define ").append(name).append("\n"); };
  if (vertexStage) Define("VERTEX");
  if (switches & Skinned) Define("SKINNED");
  if (switches & Textured) Define("TEXTURED");
  if (switches & Multiplied) Define("MULTIPLIED");
  if (switches & Simpler) Define("SIMPLER");
  if (switches & Shadowed) Define("SHADOWED");
  if (switches & Faceted) Define("FACETED");
  if (switches & PerObjectLighting) Define("PER_OBJECT_LIGHTING");
  // The names are separated by spaces: "FIGURE RIM" gives two definitions. Empty pieces are
  // skipped, since a #define without a name doesn't compile.
  for (std::string_view name : Split(shader.with, ' '))
    if (!name.empty()) Define(name);
  return text.append(common).append(shader.code);
}
