/*
 * Rebuilds a mesh whose triangles each have a single colour and normal so that neighbours can
 * share corners. ShareCorners groups corners by Place, the values that must agree before two can
 * be one, and then finds for each triangle one corner to hold its Face. That holder is written as
 * the triangle's last corner. The other two may be whichever corners stand at their places, since
 * their own faces are not read.
 */
#include "platform/draw/facets.h"

#include <algorithm>
#include <array>
#include <bit>
#include <map>
#include <optional>

namespace {
template <class T>
T At(const std::vector<T>& list, uint32_t corner) {
  // A missing list reads as zeros, so a mesh without it still gives comparable keys.
  return corner < list.size() ? list[corner] : T();
}
template <class T>
void Copy(const std::vector<T>& from, std::vector<T>& to, uint32_t corner) {
  if (!from.empty()) to.push_back(from[corner]);
}

// Place: the values that all triangles at a corner share. Face: the values that all corners of a triangle share.
using Place = std::array<uint32_t, 12>;
using Face = std::array<uint32_t, 4>;
Place PlaceOf(const Mesh& mesh, uint32_t corner) {
  const Vec3 at = mesh.positions[corner];
  const Vec2 uv = At(mesh.uvs, corner), uv2 = At(mesh.uvs2, corner);
  const Vec4 weights = At(mesh.weights, corner);
  const float numbers[] = {at.x, at.y, at.z, uv.x, uv.y, uv2.x, uv2.y, weights.x, weights.y, weights.z, weights.w};
  Place place{At(mesh.bones, corner)};
  // Adding 0 turns -0 into +0, which would otherwise differ in its bits. Comparing bits also gives
  // the map a proper order if a number is NaN.
  std::ranges::transform(
      numbers, place.begin() + 1, [](float number) { return std::bit_cast<uint32_t>(number + 0.0f); });
  return place;
}
Face FaceOf(const Mesh& mesh, uint32_t corner) {
  const Vec3 normal = At(mesh.normals, corner) + Vec3(0);
  return {At(mesh.colors, corner), std::bit_cast<uint32_t>(normal.x), std::bit_cast<uint32_t>(normal.y),
      std::bit_cast<uint32_t>(normal.z)};
}

bool IsWhole(const Mesh& mesh) {
  const size_t count = mesh.positions.size();
  auto fits = [&](auto& list) { return list.empty() || list.size() == count; };
  // PlaceOf and Copy index without checks, and the loops take three corners at a time; both rely
  // on this test.
  return count && fits(mesh.normals) && fits(mesh.colors) && fits(mesh.uvs) && fits(mesh.uvs2) && fits(mesh.bones) &&
      fits(mesh.weights) && std::ranges::all_of(mesh.parts, [&](auto& part) {
    return part.size() % 3 == 0 && std::ranges::all_of(part, [&](uint32_t corner) { return corner < count; });
  });
}
bool HasFacets(const Mesh& mesh) {
  if (mesh.hasFacets || (mesh.normals.empty() && mesh.colors.empty()) || !IsWhole(mesh)) return false;
  for (auto& part : mesh.parts)
    for (size_t i = 0; i < part.size(); i += 3)
      for (size_t k : {1, 2})
        if (FaceOf(mesh, part[i]) != FaceOf(mesh, part[i + k])) return false;
  return true;
}

// The corners at one place. Each may hold the look of one kind of face; a corner without a face is free.
struct Shared {
  struct Corner {
    uint32_t number;
    std::optional<Face> face;
  };
  std::vector<Corner> corners;
  Corner* Find(const std::optional<Face>& face) {
    // An empty `face` finds a free corner.
    auto found = std::ranges::find(corners, face, &Corner::face);
    return found == corners.end() ? nullptr : &*found;
  }
};
}  // namespace

Ref<Mesh> ShareCorners(const Mesh& mesh) {
  if (!HasFacets(mesh)) return nullptr;
  Ref<Mesh> made = New<Mesh>();
  made->hasFacets = true;
  made->change = mesh.change;
  made->bindPoses = mesh.bindPoses;
  made->parts.assign(mesh.parts.size(), {});
  std::map<Place, Shared> places;
  // The returned reference holds only until the next corner is added at the same place, because
  // the vector may move.
  auto add = [&](Shared& shared, uint32_t corner) -> Shared::Corner& {
    Copy(mesh.positions, made->positions, corner);
    Copy(mesh.normals, made->normals, corner);
    Copy(mesh.colors, made->colors, corner);
    Copy(mesh.uvs, made->uvs, corner);
    Copy(mesh.uvs2, made->uvs2, corner);
    Copy(mesh.bones, made->bones, corner);
    Copy(mesh.weights, made->weights, corner);
    shared.corners.push_back({uint32_t(made->positions.size()) - 1});
    return shared.corners.back();
  };
  for (size_t part = 0; part < mesh.parts.size(); ++part)
    for (size_t i = 0; i < mesh.parts[part].size(); i += 3) {
      const uint32_t* corners = &mesh.parts[part][i];
      const Face face = FaceOf(mesh, corners[0]);
      Shared* shared[3];
      // These pointers stay good while more places are added, since std::map does not move its
      // elements.
      for (size_t k = 0; k < 3; ++k) shared[k] = &places[PlaceOf(mesh, corners[k])];
      // The corner that holds the face: one that has this face already, else a free one, else a new one.
      size_t last = 0;
      Shared::Corner* holder = nullptr;
      // The first round looks for this face at all three places, the second for a free corner.
      // `last` ends as the index of the place that had one.
      for (const std::optional<Face>& wanted : {std::optional(face), std::optional<Face>()})
        for (size_t k = 0; k < 3 && !holder; ++k) holder = shared[last = k]->Find(wanted);
      if (!holder) holder = &add(*shared[last = 2], corners[2]);
      holder->face = face;
      const uint32_t number = holder->number;
      // A free corner may have been copied from another triangle, so its normal and colour are
      // replaced here.
      if (!made->normals.empty()) made->normals[number] = mesh.normals[corners[0]];
      if (!made->colors.empty()) made->colors[number] = mesh.colors[corners[0]];
      // Turns the triangle without changing its winding: with `last` 0 the corners 0, 1, 2 are
      // written as 1, 2, 0.
      for (size_t k : {last + 1, last + 2}) {
        Shared& other = *shared[k % 3];
        made->parts[part].push_back(
            other.corners.empty() ? add(other, corners[k % 3]).number : other.corners[0].number);
      }
      made->parts[part].push_back(number);
    }
  made->FitBounds();
  return made;
}
