// Contents of downloaded bundles: pictures, shapes, animations, sounds. The first byte names the kind.
#include "fuzz/fuzz.h"
#include "platform/anim/controller.h"
#include "platform/anim/skinned_mesh_data.h"
#include "platform/assets/level.h"
#include "platform/draw/compressed_texture.h"
#include "tests/audio/make_sound.h"

static const char* const kinds[] = {"Texture", "TextureBlocks", "Sprite", "Mesh", "Material", "AnimationClip",
    "AnimatorController", "SkinnedMeshData", "AudioClip", "NodeTemplate", "Level", "AssetManifest"};

template <class Data>
static std::string Packed(const Data& data) {
  MsgWriter out;
  Write(out, data);
  return out.data;
}

static const FuzzTarget asset("asset", [](std::span<const uint8_t> input) {
  if (input.empty() || input[0] >= std::size(kinds)) return;
  Try([&] { MakeByName<Asset>(kinds[input[0]])->Load(std::string(TextOf(input.subspan(1)))); });
}, [] {
  Mesh mesh;
  mesh.positions = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
  mesh.normals = {{0, 0, 1}, {0, 0, 1}, {0, 0, 1}};
  mesh.parts = {{0, 1, 2}};
  AnimationClip clip;
  clip.tracks = {{.bone = "arm", .positions = {{0, 1, 0}, {0, 2, 0}}, .rotations = {{1, 0, 0, 0}}}};
  clip.events = {{.name = "Step", .time = 0.5f}};
  const AnimatorController::Layer layer{.name = "all",
      .states = {{.name = "Stand", .clip = "Stand", .ways = {{.to = "Run", .when = {{.parameter = "fast"}}}}},
          {.name = "Run"}}};
  const NodeData well{.Name = "village", .Children = {NodeData{.Name = "well"}}};
  const std::string data[] = {Texture::Save(*Texture::Make(5, 4, {0, 1, 0, 1})),
      TextureBlocks::Save({std::string(16, 'a')}), "", Mesh::Save(mesh), "", clip.Save(),
      Packed(ControllerData{.parameters = {{.name = "fast"}}, .layers = {layer}, .clips = {"Stand"}}),
      Packed(SkinData{.bones = {"hip", "hip/arm"}, .materials = {"cloth"}, .mesh = "coat"}), MakeSound(0.05, 1),
      Packed(well), Packed(std::vector{well}), ""};
  std::vector<Bytes> seeds;
  for (size_t kind = 0; kind < std::size(data); ++kind) seeds.push_back(BytesOf(char(kind) + data[kind]));
  return seeds;
});
