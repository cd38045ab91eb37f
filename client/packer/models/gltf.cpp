/*
 * Turns the bytes of a binary glTF file into nodes, skins, meshes and clips, with x negated
 * throughout. The constructor splits the bytes into JSON and a block of numbers, then fills the
 * nodes, skins and clip notes at once. Meshes and clips are decoded later, from the same private
 * data, when ReadMesh or ReadClip asks for them. Numbers held in accessors go through Read, which
 * follows the accessor to its view and converts component by component.
 */
#include "packer/models/gltf.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <nlohmann/json.hpp>

using Json = nlohmann::json;

// ---- the file: a JSON text, and a block of numbers that its accessors refer to

struct Gltf::Data {
  // A copy of the binary chunk, so that meshes and clips can still be read when the caller's bytes
  // are gone.
  std::string file, numbers;
  Json json;

  // The 0 means that there is no line to name.
  [[noreturn]] void Fail(const std::string& sentence) const { throw ContentError(file, 0, sentence); }
  void Open(std::string_view bytes);
  // A ContentError passes unchanged, since it names the file already. Other exceptions, such as
  // the JSON library's for a missing key or at()'s for a bad index, become one here, so the
  // readers needn't test each key.
  template <class Step>
  void Checked(Step step) const {  // adds the name of the file to every mistake
    try {
      step();
    } catch (const ContentError&) { throw; } catch (const std::exception& error) {
      Fail(error.what());
    }
  }
  // A list that the file leaves out counts as empty: loops over it do nothing, and at() on it
  // throws. The empty list is static because a reference to it is returned.
  const Json& List(const char* name) const {
    static const Json none = Json::array();
    auto found = json.find(name);
    return found == json.end() ? none : *found;
  }
  template <class T>
  std::vector<T> Read(int accessor) const;
  // Returns one number of an accessor, which may be a float or an integer.
  static double Number(const char* at, int type, bool normalized);
};

// After a header of 12 bytes come chunks, each with its length, its type and its content. A first
// chunk of 100 bytes has its length at 12, its type at 16 and its content from 20, so the next
// chunk starts at 120. Chunks of other types are skipped.
void Gltf::Data::Open(std::string_view bytes) {
  auto word = [&](size_t at) {
    uint32_t value = 0;
    if (at + 4 > bytes.size()) Fail("the file ends too early");
    // Copying the bytes works at any alignment. They are taken in the machine's own order, so this
    // needs a little-endian machine, as glTF numbers are little-endian.
    std::memcpy(&value, &bytes[at], 4);
    return value;
  };
  if (!bytes.starts_with("glTF") || word(4) != 2) Fail("this is not a binary glTF 2.0 file");
  for (size_t at = 12; at + 8 <= bytes.size(); at += 8 + word(at)) {
    // This must come before substr, which would quietly return a shorter chunk.
    if (at + 8 + word(at) > bytes.size()) Fail("the file ends too early");
    std::string_view chunk = bytes.substr(at + 8, word(at));
    if (word(at + 4) == 0x4E4F534A) json = Json::parse(chunk);
    if (word(at + 4) == 0x004E4942) numbers = chunk;
  }
}

double Gltf::Data::Number(const char* at, int type, bool normalized) {
  // The argument only selects the type to read; its zero is overwritten.
  auto read = [&](auto value) {
    std::memcpy(&value, at, sizeof value);
    constexpr bool whole = std::is_integral_v<decltype(value)>;
    // A uint8_t of 51 gives 51 / 255 = 0.2 if normalized, otherwise 51. Floats ignore the flag. A
    // double holds every 32-bit integer exactly, so large vertex indices survive the detour.
    return whole && normalized ? double(value) / double(std::numeric_limits<decltype(value)>::max()) : double(value);
  };
  switch (type) {
    case 5120: return read(int8_t());
    case 5121: return read(uint8_t());
    case 5122: return read(int16_t());
    case 5123: return read(uint16_t());
    case 5125: return read(uint32_t());
    default: return read(float());
  }
}

// T is a number, or several numbers of one type such as Vec3 or Mat4.
template <class T>
std::vector<T> Gltf::Data::Read(int index) const {
  // A negative index becomes a huge size_t, so at() refuses it like any other index out of range.
  const Json& accessor = List("accessors").at(size_t(index));
  const Json& view = List("bufferViews").at(accessor.at("bufferView").get<size_t>());
  const int type = accessor.at("componentType");
  // Bytes per component. This must agree with the types that Number reads.
  const size_t width = type == 5120 || type == 5121 ? 1 : type == 5122 || type == 5123 ? 2 : 4;
  static const std::map<std::string, size_t> widths{{"SCALAR", 1}, {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT4", 16}};
  const size_t parts = widths.at(accessor.at("type"));
  // Without a stride the elements lie close together, 3 * 4 = 12 bytes apart for a VEC3 of floats.
  // Interleaved attributes have a larger stride.
  const size_t count = accessor.at("count"), stride = view.value("byteStride", parts * width);
  const size_t start = view.value("byteOffset", size_t(0)) + accessor.value("byteOffset", size_t(0));
  // The last element needs only its own bytes, not a whole stride: three float VEC3s with a stride
  // of 32 need 2 * 32 + 12 = 76 bytes. An empty accessor skips the test, because count - 1 would
  // wrap around.
  if (count && start + (count - 1) * stride + parts * width > numbers.size())
    Fail("an accessor points beyond the file");
  std::vector<T> list(count);
  // How many numbers T holds, such as 3 for Vec3. The loop stops at the smaller of this and what
  // the file has, so a VEC4 read as Vec3 loses its fourth number instead of overwriting the next
  // element.
  constexpr size_t room = sizeof(T) / sizeof(float);  // all numbers read here have four bytes
  for (size_t i = 0; i < count; ++i)
    for (size_t part = 0; part < std::min(parts, room); ++part) {
      double value = Number(&numbers[start + i * stride + part * width], type, accessor.value("normalized", false));
      // Integers must be stored as integers, because the bits of a float would be read back as a
      // different number. Matrices need no transposing, as glTF and glm both store them column by
      // column.
      if constexpr (std::is_same_v<T, uint32_t> || std::is_same_v<T, glm::uvec4>)
        reinterpret_cast<uint32_t*>(&list[i])[part] = uint32_t(value);
      else reinterpret_cast<float*>(&list[i])[part] = float(value);
    }
  return list;
}

// ---- mirroring

static Vec3 Mirrored(Vec3 v) { return {-v.x, v.y, v.z}; }
// Mirroring x keeps a turn about x but reverses turns about y and z: 90 degrees about y become
// -90.
static Quat Mirrored(Quat q) { return {q.w, q.x, -q.y, -q.z}; }
// The mirror is its own inverse, so this mirrors a point back, applies m and mirrors the result. A
// translation by (5, 0, 0) becomes one by (-5, 0, 0).
static Mat4 Mirrored(const Mat4& m) {
  const Mat4 mirror = glm::scale(Mat4(1), Vec3(-1, 1, 1));
  return mirror * m * mirror;
}
// glTF stores w last, but the constructor takes it first.
static Quat ToQuat(Vec4 v) { return {v.w, v.x, v.y, v.z}; }

// ---- nodes and skins

template <class V>
static V ReadRow(const Json& node, const char* name, V otherwise) {
  // A row that is too short throws; further numbers are ignored.
  if (auto row = node.find(name); row != node.end())
    for (int i = 0; i < V::length(); ++i) otherwise[i] = row->at(size_t(i));
  return otherwise;
}

// The order matters: parents are set once all nodes exist, and loops are sought once all parents
// are set. Skins come after the nodes because their joints are checked against them.
Gltf::Gltf(const std::string& file, std::string_view bytes) : data_(new Data{file, {}, {}}) {
  data_->Checked([&] {
    data_->Open(bytes);
    for (const Json& node : data_->List("nodes")) {
      if (node.contains("matrix")) data_->Fail("a node has a matrix. Export translation, rotation and scale instead");
      Vec4 turn = ReadRow(node, "rotation", Vec4(0, 0, 0, 1));
      // The scale stays as it is, because mirroring before and after it cancels out.
      BonePlace place{
          Mirrored(ReadRow(node, "translation", Vec3(0))), Mirrored(ToQuat(turn)), ReadRow(node, "scale", Vec3(1))};
      nodes.push_back({node.value("name", ""), -1, place, node.value("mesh", -1), node.value("skin", -1)});
    }
    // glTF lists the children of a node, while Node stores its parent. This needs a second pass
    // because a child may come later in the file.
    for (size_t i = 0; i < nodes.size(); ++i)
      for (size_t child : data_->List("nodes")[i].value("children", std::vector<size_t>()))
        nodes.at(child).parent = int(i);
    // A way up that is longer than the number of nodes must repeat one. If two nodes are each
    // other's parent, the third step fails. Without this, Path would never return.
    for (const Node& node : nodes) {
      size_t above = 0;
      for (int at = node.parent; at >= 0; at = nodes[size_t(at)].parent)
        if (++above > nodes.size()) data_->Fail("a node is inside itself");
    }
    for (const Json& skin : data_->List("skins")) {
      skins.push_back({skin.at("joints").get<std::vector<int>>(), data_->Read<Mat4>(skin.at("inverseBindMatrices"))});
      for (Mat4& pose : skins.back().bindPoses) pose = Mirrored(pose);
      // ReadMesh packs each joint number into one byte, which holds 0 to 255.
      if (skins.back().joints.size() > 256) data_->Fail("a skin has more than 256 joints");
      for (int joint : skins.back().joints)
        if (size_t(joint) >= nodes.size()) data_->Fail("a skin names a bone that doesn't exist");
    }
    // The notes keep the order of the animations, because ReadClip uses a note's position as the
    // animation's index.
    for (const Json& clip : data_->List("animations"))
      clips.push_back({clip.value("name", ""), clip.value("extras", Json::object()).value("loop", false)});
  });
}
Gltf::~Gltf() = default;

// If several nodes share a name, the first one wins.
int Gltf::FindNode(std::string_view name) const {
  for (size_t i = 0; i < nodes.size(); ++i)
    if (nodes[i].name == name) return int(i);
  return -1;
}

// The index must be valid. The recursion ends because the constructor refuses loops.
std::string Gltf::Path(int node) const {
  const Node& at = nodes[size_t(node)];
  return at.parent < 0 ? at.name : Path(at.parent) + "/" + at.name;
}

// ---- meshes

Ref<Mesh> Gltf::ReadMesh(int index, int skin) const {
  Ref<Mesh> mesh = New<Mesh>();
  // Leaves exactly one part per primitive, whatever a new mesh starts with.
  mesh->parts.clear();
  data_->Checked([&] {
    for (const Json& primitive : data_->List("meshes").at(size_t(index)).at("primitives")) {
      // All primitives share the vertex lists, so their indices must be shifted. After a primitive
      // with 100 vertices, corner 0 of the next one becomes 100.
      const uint32_t first = uint32_t(mesh->positions.size());
      auto attribute = [&]<class T>(const char* name, T) {  // empty if there is none
        auto found = primitive.at("attributes").find(name);
        return found == primitive.at("attributes").end() ? std::vector<T>() : data_->Read<T>(*found);
      };
      for (Vec3 v : attribute("POSITION", Vec3())) mesh->positions.push_back(Mirrored(v));
      for (Vec3 v : attribute("NORMAL", Vec3())) mesh->normals.push_back(Mirrored(v));
      // glTF counts v from the top of the picture, so 0.25 becomes 0.75.
      for (Vec2 v : attribute("TEXCOORD_0", Vec2())) mesh->uvs.push_back({v.x, 1 - v.y});
      for (Vec4 v : attribute("COLOR_0", Vec4())) mesh->colors.push_back(PackColor({v.x, v.y, v.z, v.w}));
      // Four joint numbers share one integer, the first in the lowest byte: 1, 2, 3, 4 give
      // 0x04030201. Each must be below 256.
      for (glm::uvec4 v : attribute("JOINTS_0", glm::uvec4()))
        mesh->bones.push_back(v.x | v.y << 8 | v.z << 16 | v.w << 24);
      for (Vec4 v : attribute("WEIGHTS_0", Vec4())) mesh->weights.push_back(v);
      // A primitive without indices is refused, because at() throws.
      std::vector<uint32_t>& corners = mesh->parts.emplace_back(data_->Read<uint32_t>(primitive.at("indices")));
      if (corners.size() % 3) data_->Fail("a mesh is not made of triangles");
      for (uint32_t& corner : corners) corner += first;
      const size_t count = mesh->positions.size();
      // Each list is empty or has one entry per vertex so far. This also refuses primitives that
      // differ in their attributes: 100 vertices with normals and then 50 without give 100 normals
      // for 150 positions.
      for (size_t size :
          {mesh->normals.size(), mesh->uvs.size(), mesh->colors.size(), mesh->bones.size(), mesh->weights.size()})
        if (size && size != count) data_->Fail("the lists of a mesh differ in length");
      if (!corners.empty() && *std::ranges::max_element(corners) >= count) data_->Fail("a triangle lacks a corner");
      // mirroring has turned the triangles over
      for (size_t i = 0; i < corners.size(); i += 3) std::swap(corners[i + 1], corners[i + 2]);
    }
  });
  if (skin >= 0) mesh->bindPoses = skins.at(size_t(skin)).bindPoses;
  mesh->bounds = Bounds::Around(mesh->positions);
  return mesh;
}

// ---- clips

namespace {
constexpr float placesPerSecond = 30;

// Returns the value at `time`, between two keys.
template <class T, class Between>
T ValueAt(const std::vector<float>& times, const std::vector<T>& values, float time, Between between) {
  // The keys must ascend. Times outside them take the first or last value. For keys at 0, 0.5 and
  // 1, the time 0.75 gives next = 2 and a share of 0.5. The next key is strictly later than
  // `time`, so the division is never by zero, even if two keys coincide.
  size_t next = size_t(std::ranges::upper_bound(times, time) - times.begin());
  if (next == 0) return values.front();
  if (next == times.size()) return values.back();
  float share = (time - times[next - 1]) / (times[next] - times[next - 1]);
  return between(values[next - 1], values[next], share);
}

// Returns values at equal intervals from 0 to `length`, or a single value if it never changes.
template <class T, class Between>
std::vector<T> Even(const std::vector<float>& times, const std::vector<T>& values, float length, Between between) {
  if (std::ranges::all_of(values, [&](const T& value) { return value == values.front(); })) return {values.front()};
  std::vector<T> even;
  // Both ends are included: 0.5 s give 15 steps and 16 values. Very short clips still get one
  // step, since the loop divides by the number of steps.
  int steps = std::max(1, int(std::round(length * placesPerSecond)));
  for (int i = 0; i <= steps; ++i) even.push_back(ValueAt(times, values, length * float(i) / float(steps), between));
  return even;
}

Vec3 MixPoints(Vec3 a, Vec3 b, float share) { return glm::mix(a, b, share); }
}  // namespace

Ref<AnimationClip> Gltf::ReadClip(std::string_view name) const {
  auto found = std::ranges::find(clips, name, &Note::name);
  if (found == clips.end()) return nullptr;
  Ref<AnimationClip> clip = New<AnimationClip>();
  clip->name = name;
  clip->loops = found->loops;
  data_->Checked([&] {
    const Json& animation = data_->List("animations").at(size_t(found - clips.begin()));
    std::map<int, std::vector<float>> times;  // by accessor, because most channels share their times
    clip->length = 0;
    for (const Json& sampler : animation.at("samplers")) {
      // The first use of an accessor creates an empty list, which is then filled; later samplers
      // find it there.
      std::vector<float>& keys = times[sampler.at("input")];
      if (keys.empty()) keys = data_->Read<float>(sampler.at("input"));
      // Keys ascend, so the last is the latest. The longest sampler sets the length for all
      // tracks, and shorter ones hold their last value.
      if (!keys.empty()) clip->length = std::max(clip->length, keys.back());
      if (sampler.value("interpolation", "LINEAR") != "LINEAR")
        data_->Fail("clip " + clip->name + " has keys that aren't linear");
    }
    // A single pose with its key at 0 would have no length, so it gets 1/30 s.
    if (clip->length <= 0) clip->length = 1 / placesPerSecond;
    for (const Json& channel : animation.at("channels")) {
      const Json& sampler = animation.at("samplers").at(channel.at("sampler").get<size_t>());
      const std::string path = channel.at("target").at("path");
      const std::string& bone = nodes.at(channel.at("target").at("node").get<size_t>()).name;
      // The channels of one bone share a track, which the first of them creates. Inserting may
      // move the list, so the iterator is taken from insert.
      auto track = std::ranges::find(clip->tracks, bone, &AnimationClip::Track::bone);
      if (track == clip->tracks.end()) track = clip->tracks.insert(track, {.bone = bone});
      const std::vector<float>& keys = times[sampler.at("input")];
      if (path == "rotation") {
        std::vector<Quat> turns;
        for (Vec4 turn : data_->Read<Vec4>(sampler.at("output"))) turns.push_back(Mirrored(ToQuat(turn)));
        track->rotations = Even(keys, turns, clip->length, MixTurns);
      } else if (path == "translation" || path == "scale") {
        std::vector<Vec3> points = data_->Read<Vec3>(sampler.at("output"));
        if (path == "translation") std::ranges::transform(points, points.begin(), [](Vec3 v) { return Mirrored(v); });
        (path == "scale" ? track->scales : track->positions) = Even(keys, points, clip->length, MixPoints);
      }
    }
  });
  // A name that already ends in "_root" has no companion, which ends the recursion: "run" looks
  // for "run_root", but that looks no further. Only the positions of a bone without a parent are
  // taken.
  if (Ref<AnimationClip> travelling = name.ends_with("_root") ? nullptr : ReadClip(std::string(name) + "_root"))
    for (auto& track : travelling->tracks)
      if (nodes[size_t(FindNode(track.bone))].parent < 0) clip->travel = track.positions;
  return clip;
}
