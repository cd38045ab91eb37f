#include "packer/models/coarse.h"

#include <array>
#include <map>

static constexpr float cellShare = 0.05f;  // of half the figure's size

// For each corner the one that stands for all in its cell: the nearest to their middle.
static std::vector<uint32_t> FindNeighbours(const Mesh& mesh) {
  const float cell = glm::length(mesh.bounds.extent) * cellShare;
  std::map<std::array<int, 4>, std::vector<uint32_t>> cells;
  for (uint32_t i = 0; i < mesh.positions.size(); ++i) {
    const Vec3 at = glm::floor(mesh.positions[i] / cell);
    int bone = 0;  // the one that moves it most
    if (!mesh.weights.empty())
      for (int k = 1; k < 4; ++k) if (mesh.weights[i][k] > mesh.weights[i][bone]) bone = k;
    if (!mesh.bones.empty()) bone = int(mesh.bones[i] >> (bone * 8) & 255);
    cells[{int(at.x), int(at.y), int(at.z), bone}].push_back(i);
  }
  std::vector<uint32_t> neighbours(mesh.positions.size());
  for (auto& [key, corners] : cells) {
    Vec3 middle(0);
    for (uint32_t corner : corners) middle += mesh.positions[corner] / float(corners.size());
    const uint32_t nearest = *std::ranges::min_element(corners, {}, [&](uint32_t corner) { return glm::distance(mesh.positions[corner], middle); });
    for (uint32_t corner : corners) neighbours[corner] = nearest;
  }
  return neighbours;
}

Ref<Mesh> WithCoarse(Ref<Mesh> mesh) {
  if (mesh->positions.empty() || mesh->bounds.extent == Vec3(0)) return mesh;
  const std::vector<uint32_t> neighbours = FindNeighbours(*mesh);
  Ref<Mesh> coarse = New<Mesh>();
  coarse->bindPoses = mesh->bindPoses;
  coarse->parts.assign(mesh->parts.size(), {});
  std::map<uint32_t, uint32_t> numbers;  // of the corners that are left, in the coarse mesh
  auto take = [&](uint32_t corner) {  // it keeps its looks, and moves with its neighbour
    auto [number, isNew] = numbers.emplace(corner, uint32_t(coarse->positions.size()));
    if (!isNew) return number->second;
    auto copy = [](auto& from, auto& to, uint32_t index) { if (!from.empty()) to.push_back(from[index]); };
    copy(mesh->positions, coarse->positions, neighbours[corner]);
    copy(mesh->bones, coarse->bones, neighbours[corner]);
    copy(mesh->weights, coarse->weights, neighbours[corner]);
    copy(mesh->normals, coarse->normals, corner);
    copy(mesh->uvs, coarse->uvs, corner);
    copy(mesh->uvs2, coarse->uvs2, corner);
    copy(mesh->colors, coarse->colors, corner);
    return number->second;
  };
  for (size_t part = 0; part < mesh->parts.size(); ++part) {
    auto& corners = mesh->parts[part];
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
      const uint32_t a = neighbours[corners[i]], b = neighbours[corners[i + 1]], c = neighbours[corners[i + 2]];
      if (a != b && b != c && c != a)
        for (size_t k = 0; k < 3; ++k) coarse->parts[part].push_back(take(corners[i + k]));
    }
  }
  coarse->FitBounds();
  mesh->coarse = coarse;
  return mesh;
}
