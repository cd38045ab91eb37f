#include "platform/anim/combine.h"

#include <numeric>

// ---- meshes

namespace {
constexpr uint32_t unused = ~0u;

// The lists that any of the meshes has; meshes without them get the value that changes nothing.
struct Lists {
  bool normals = false, uvs = false, colors = false, bones = false;
  explicit Lists(std::span<const MeshPiece> pieces) {
    for (const MeshPiece& piece : pieces) {
      normals |= !piece.mesh->normals.empty(), uvs |= !piece.mesh->uvs.empty();
      colors |= !piece.mesh->colors.empty(), bones |= !piece.mesh->bones.empty();
    }
  }
};

template <class T> T At(const std::vector<T>& list, size_t index, T otherwise) {
  return index < list.size() ? list[index] : otherwise;
}

void AddCorner(Mesh& to, const MeshPiece& piece, size_t index, const Lists& lists, uint32_t firstBone) {
  const Mesh& from = *piece.mesh;
  to.positions.push_back(from.positions[index]);
  if (lists.normals) to.normals.push_back(At(from.normals, index, Vec3(0, 1, 0)));
  if (lists.colors) to.colors.push_back(At(from.colors, index, 0xFFFFFFFFu));
  if (lists.uvs) {
    Vec2 uv = At(from.uvs, index, Vec2(0));
    to.uvs.push_back({piece.uvArea.x + uv.x * piece.uvArea.width, piece.uvArea.y + uv.y * piece.uvArea.height});
  }
  if (!lists.bones) return;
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
    if (last != &from && !(last && piece.sharesBones)) {
      firstBone = uint32_t(made->bindPoses.size());
      if (firstBone + from.bindPoses.size() > 256) throw std::length_error("a combined mesh has at most 256 bones");
      made->bindPoses.insert(made->bindPoses.end(), from.bindPoses.begin(), from.bindPoses.end());
    }
    last = &from;
    if (!merge || made->parts.empty()) made->parts.emplace_back();
    std::vector<uint32_t> moved(from.positions.size(), unused);  // each corner's new number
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

// ---- textures

namespace {
struct Size { int width, height; };

// Rows from the bottom up, the highest textures first. False when they do not fit.
bool Arrange(const std::vector<Size>& sizes, int space, std::vector<glm::ivec2>& corners) {
  std::vector<size_t> order(sizes.size());
  std::iota(order.begin(), order.end(), size_t(0));
  std::ranges::stable_sort(order, [&](size_t a, size_t b) { return sizes[a].height > sizes[b].height; });
  corners.assign(sizes.size(), {});
  int x = 0, y = 0, rowHeight = 0;
  for (size_t index : order) {
    if (x + sizes[index].width > space) x = 0, y += rowHeight, rowHeight = 0;
    if (sizes[index].width > space || y + sizes[index].height > space) return false;
    corners[index] = {x, y};
    x += sizes[index].width, rowHeight = std::max(rowHeight, sizes[index].height);
  }
  return true;
}

void CopyScaled(const Texture& from, Texture& to, glm::ivec2 corner, Size size) {
  for (int y = 0; y < size.height; ++y)
    for (int x = 0; x < size.width; ++x) {
      size_t source = size_t(y * from.height / size.height * from.width + x * from.width / size.width);
      uint8_t* pixel = &to.pixels[size_t((corner.y + y) * to.width + corner.x + x) * 4];
      if (from.alphaOnly) pixel[0] = pixel[1] = pixel[2] = 255, pixel[3] = from.pixels[source];
      else std::copy_n(&from.pixels[source * 4], 4, pixel);
    }
}
}  // namespace

Atlas PackTextures(std::span<const Ref<Texture>> textures, int size) {
  Atlas atlas{Texture::Make(size, size), {}};
  atlas.texture->mipmaps = true;
  Ref<Texture> white = Texture::Make(4, 4, Color());
  auto source = [&](size_t i) -> const Texture& {
    return textures[i] && !textures[i]->pixels.empty() ? *textures[i] : *white;
  };
  std::vector<Size> sizes(textures.size());
  std::vector<glm::ivec2> corners;
  double scale = 1;
  do {
    for (size_t i = 0; i < sizes.size(); ++i)
      sizes[i] = {std::max(1, int(source(i).width * scale)), std::max(1, int(source(i).height * scale))};
    scale *= 0.9;
  } while (!Arrange(sizes, size, corners) && scale > 0.001);
  for (size_t i = 0; i < sizes.size(); ++i) {
    CopyScaled(source(i), *atlas.texture, corners[i], sizes[i]);
    float pixel = 1.0f / float(size);
    atlas.areas.push_back({float(corners[i].x) * pixel, float(corners[i].y) * pixel, float(sizes[i].width) * pixel,
                           float(sizes[i].height) * pixel});
  }
  return atlas;
}
