#include "platform/draw/mesh.h"

#include <cstring>
#include <stdexcept>

#include "platform/draw/facets.h"

REGISTER(Mesh);

Bounds Bounds::Around(const std::vector<Vec3>& points) {
  if (points.empty()) return {};
  Vec3 low = points[0], high = points[0];
  for (Vec3 point : points) low = glm::min(low, point), high = glm::max(high, point);
  return {(low + high) * 0.5f, (high - low) * 0.5f};
}

Bounds Bounds::Moved(const Mat4& m) const {
  Vec3 reach = glm::abs(Vec3(m[0])) * extent.x + glm::abs(Vec3(m[1])) * extent.y + glm::abs(Vec3(m[2])) * extent.z;
  return {Vec3(m * Vec4(center, 1)), reach};
}

Bounds Bounds::With(const Bounds& other) const {
  Vec3 low = glm::min(Min(), other.Min()), high = glm::max(Max(), other.Max());
  return {(low + high) * 0.5f, (high - low) * 0.5f};
}

void Mesh::Clear() {
  positions.clear(), normals.clear(), uvs.clear(), uvs2.clear(), colors.clear(), bones.clear(), weights.clear();
  parts.assign(1, {});
  bindPoses.clear();
  bounds = {}, coarse = nullptr, hasFacets = false, change = 0;
  Changed();
}

// ---- in bundles: one text of plain bytes for each list, little-endian

template <class T> static void Put(MsgWriter& out, const std::vector<T>& list) {
  out.WriteText({reinterpret_cast<const char*>(list.data()), list.size() * sizeof(T)});
}
template <class T> static void Take(MsgReader& in, std::vector<T>& list) {
  std::string_view bytes = in.ReadText();
  if (bytes.size() % sizeof(T)) throw std::runtime_error("a mesh with half an entry");
  list.resize(bytes.size() / sizeof(T));
  if (!bytes.empty()) std::memcpy(static_cast<void*>(list.data()), bytes.data(), bytes.size());
}

std::string Mesh::SaveLists() const {
  MsgWriter out;
  Put(out, positions), Put(out, normals), Put(out, uvs), Put(out, uvs2), Put(out, colors);
  Put(out, bones), Put(out, weights), Put(out, bindPoses);
  out.WriteArraySize(parts.size());
  for (auto& part : parts) Put(out, part);
  Write(out, hasFacets), Write(out, change);
  return out.data;
}

std::string Mesh::Save(const Mesh& mesh) {  // one after the other, until an empty one
  MsgWriter out;
  for (const Mesh* shape = &mesh; shape; shape = shape->coarse.get()) {
    const Ref<Mesh> shared = ShareCorners(*shape);
    out.WriteText(shared ? shared->SaveLists() : shape->SaveLists());
  }
  out.WriteText("");
  return out.data;
}

void Mesh::Load(std::string_view data) {
  MsgReader in(data);
  LoadLists(in.ReadText());
  Mesh* shape = this;
  for (std::string_view next = in.ReadText(); !next.empty(); next = in.ReadText()) {
    shape = (shape->coarse = New<Mesh>()).get();
    shape->LoadLists(next);
  }
}

void Mesh::LoadLists(std::string_view data) {
  Clear();
  MsgReader in(data);
  Take(in, positions), Take(in, normals), Take(in, uvs), Take(in, uvs2), Take(in, colors);
  Take(in, bones), Take(in, weights), Take(in, bindPoses);
  parts.resize(in.ReadArraySize());
  for (auto& part : parts) Take(in, part);
  Read(in, hasFacets), Read(in, change);
  size_t count = positions.size();
  for (size_t size : {normals.size(), uvs.size(), uvs2.size(), colors.size(), bones.size(), weights.size()})
    if (size && size != count) throw std::runtime_error("a mesh whose lists differ in length");
  for (auto& part : parts)
    for (uint32_t corner : part)
      if (corner >= count) throw std::runtime_error("a mesh with a corner that it does not have");
  FitBounds();
}
