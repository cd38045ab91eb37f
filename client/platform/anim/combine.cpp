/*
 * Copies the corners that each piece uses into one new mesh and renumbers its triangles and bones
 * to match. A first pass over the pieces finds which optional lists the result needs, so that each
 * of them gets an entry for every corner.
 */
#include "platform/anim/combine.h"

// ---- combining meshes

namespace {
constexpr uint32_t unused = ~0u;

// The lists that at least one mesh has. Meshes without such a list get a neutral value in it.
struct Lists {
  bool normals = false, uvs = false, colors = false, bones = false;
  explicit Lists(std::span<const MeshPiece> pieces) {
    for (const MeshPiece& piece : pieces) {
      normals |= !piece.mesh->normals.empty();
      uvs |= !piece.mesh->uvs.empty();
      colors |= !piece.mesh->colors.empty();
      bones |= !piece.mesh->bones.empty();
    }
  }
};

template <class T>
T At(const std::vector<T>& list, size_t index, T otherwise) {
  return index < list.size() ? list[index] : otherwise;
}

void AddCorner(Mesh& to, const MeshPiece& piece, size_t index, const Lists& lists, uint32_t firstBone) {
  const Mesh& from = *piece.mesh;
  to.positions.push_back(from.positions[index]);
  if (lists.normals) to.normals.push_back(At(from.normals, index, Vec3(0, 1, 0)));
  if (lists.colors) to.colors.push_back(At(from.colors, index, 0xFFFFFFFFu));
  if (lists.uvs) to.uvs.push_back(At(from.uvs, index, Vec2(0)));
  if (!lists.bones) return;
  // Four bone numbers share one integer, a byte each, and the product adds `firstBone` to all
  // four: 0x02010000 with 3 becomes 0x05040303. A corner without bones hangs fully on the first
  // bone of its mesh.
  to.bones.push_back(At(from.bones, index, 0u) + firstBone * 0x01010101u);
  to.weights.push_back(At(from.weights, index, Vec4(1, 0, 0, 0)));
}
}  // namespace

Ref<Mesh> CombineMeshes(std::span<const MeshPiece> pieces, bool merge) {
  Ref<Mesh> made = New<Mesh>();
  made->parts.clear();
  Lists lists(pieces);
  const Mesh* last = nullptr;
  uint32_t firstBone = 0;
  for (const MeshPiece& piece : pieces) {
    const Mesh& from = *piece.mesh;
    // Otherwise `firstBone` keeps its value and the piece uses the bones already there. The first
    // piece has none to share, whatever its flag says.
    if (last != &from && !(last && piece.sharesBones)) {
      firstBone = uint32_t(made->bindPoses.size());
      // Bone numbers must fit in a byte, and a larger one would carry over into its neighbour.
      if (firstBone + from.bindPoses.size() > 256) throw std::length_error("a combined mesh has at most 256 bones");
      made->bindPoses.insert(made->bindPoses.end(), from.bindPoses.begin(), from.bindPoses.end());
    }
    last = &from;
    if (!merge || made->parts.empty()) made->parts.emplace_back();
    // Corners are copied at their first use, and unused ones are left out. In an empty result,
    // corners 5, 2, 5 become 0, 1, 0. The table is new for each piece, so pieces never share
    // corners.
    std::vector<uint32_t> moved(from.positions.size(), unused);  // the new number of each corner
    for (uint32_t corner : from.parts.at(size_t(piece.part))) {
      if (moved[corner] == unused) {
        moved[corner] = uint32_t(made->positions.size());
        AddCorner(*made, piece, corner, lists, firstBone);
      }
      made->parts.back().push_back(moved[corner]);
    }
  }
  if (made->parts.empty()) made->parts.emplace_back();
  made->bounds = Bounds::Around(made->positions);
  return made;
}
