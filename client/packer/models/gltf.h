#pragma once
#include <memory>

#include "packer/maker.h"
#include "platform/anim/clip.h"
#include "platform/draw/mesh.h"

// A binary glTF 2.0 file, in our space: glTF is right-handed, so everything is mirrored by negating
// x. A figure's right hand is then at +x while it looks along z. Vertex colours stay as they are.
// What the file has but the game does not use (cameras, textures, morphs) is left out.
class Gltf {
 public:
  struct Node {
    std::string name;
    int parent = -1;
    BonePlace place;
    int mesh = -1, skin = -1;
  };
  struct Skin {
    std::vector<int> joints;  // nodes
    std::vector<Mat4> bindPoses;
  };
  struct Note {  // about a clip, without its movement
    std::string name;
    bool loops = false;
  };

  // `file` names the source of a mistake, which throws a ContentError.
  Gltf(const std::string& file, std::string_view bytes);
  ~Gltf();

  std::vector<Node> nodes;  // parents may come after their children
  std::vector<Skin> skins;
  std::vector<Note> clips;

  int FindNode(std::string_view name) const;  // -1: none
  std::string Path(int node) const;           // "Root/hips/spine"
  // All primitives of a mesh as parts; with the skin's bind poses when one is given.
  Ref<Mesh> ReadMesh(int mesh, int skin = -1) const;
  // Thirty places a second. A clip "run_root" beside "run" is the same with the way that the
  // root travels, so "run" takes over that way.
  Ref<AnimationClip> ReadClip(std::string_view name) const;  // none when there is none of that name

 private:
  struct Data;
  std::unique_ptr<Data> data_;
};
