#include "platform/draw/mesh.h"

#include <cstring>
#include <stdexcept>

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
  bounds = {}, coarse = nullptr;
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

std::string Mesh::SaveLists(const Mesh& mesh) {
  MsgWriter out;
  Put(out, mesh.positions), Put(out, mesh.normals), Put(out, mesh.uvs), Put(out, mesh.uvs2), Put(out, mesh.colors);
  Put(out, mesh.bones), Put(out, mesh.weights), Put(out, mesh.bindPoses);
  out.WriteArraySize(mesh.parts.size());
  for (auto& part : mesh.parts) Put(out, part);
  return out.data;
}

std::string Mesh::Save(const Mesh& mesh) {
  MsgWriter out;
  out.WriteText(SaveLists(mesh));
  out.WriteText(mesh.coarse ? SaveLists(*mesh.coarse) : "");
  return out.data;
}

void Mesh::Load(std::string_view data) {
  MsgReader in(data);
  LoadLists(in.ReadText());
  const std::string_view fewer = in.ReadText();
  coarse = fewer.empty() ? nullptr : New<Mesh>();
  if (coarse) coarse->LoadLists(fewer);
}

void Mesh::LoadLists(std::string_view data) {
  Clear();
  MsgReader in(data);
  Take(in, positions), Take(in, normals), Take(in, uvs), Take(in, uvs2), Take(in, colors);
  Take(in, bones), Take(in, weights), Take(in, bindPoses);
  parts.resize(in.ReadArraySize());
  for (auto& part : parts) Take(in, part);
  size_t count = positions.size();
  for (size_t size : {normals.size(), uvs.size(), uvs2.size(), colors.size(), bones.size(), weights.size()})
    if (size && size != count) throw std::runtime_error("a mesh whose lists differ in length");
  for (auto& part : parts)
    for (uint32_t corner : part)
      if (corner >= count) throw std::runtime_error("a mesh with a corner that it does not have");
  FitBounds();
}
