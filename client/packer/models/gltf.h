#pragma once
#include <memory>

#include "packer/maker.h"
#include "platform/anim/clip.h"
#include "platform/draw/mesh.h"

// Reads a binary glTF 2.0 file. glTF is right-handed, so all x values are negated. A character that looks along z has
// its right hand at +x. Vertex colours aren't converted. Cameras, textures and morphs are ignored, because the game
// doesn't use them.
class Gltf {
 public:
  struct Node {
    std::string name;
    int parent = -1;
    BonePlace place;
    int mesh = -1, skin = -1;
  };
  struct Skin {
    std::vector<int> joints;  // indices of nodes
    std::vector<Mat4> bindPoses;
  };
  struct Note {  // a clip without its movement
    std::string name;
    bool loops = false;
  };

  // Throws a ContentError, which names `file`, if there is a mistake.
  Gltf(const std::string& file, std::string_view bytes);
  ~Gltf();

  std::vector<Node> nodes;  // parents may come after their children
  std::vector<Skin> skins;
  std::vector<Note> clips;

  int FindNode(std::string_view name) const;  // returns -1 if there is none
  std::string Path(int node) const;           // returns "Root/hips/spine"
  // Returns a mesh with its primitives as parts. With `skin`, it includes the skin's bind poses.
  Ref<Mesh> ReadMesh(int mesh, int skin = -1) const;
  // Returns a clip with 30 keys per second, or none if there is none of that name. If "run" has a companion "run_root",
  // the movement of the root is taken from there.
  Ref<AnimationClip> ReadClip(std::string_view name) const;

 private:
  struct Data;
  std::unique_ptr<Data> data_;
};
