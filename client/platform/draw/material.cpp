/*
 * Gives each value name a number that holds for the whole run, and stores, copies and loads the
 * values of materials. Names compare as numbers, so looking up a value needs no text comparison
 * and no lock.
 */
#include "platform/draw/material.h"

#include <deque>
#include <map>
#include <mutex>

REGISTER(Material);

namespace {
struct Names {  // never deleted, because materials may outlive main
  std::mutex lock;
  std::map<std::string, int, std::less<>> ids;
  // Indexed by id. The views point at the keys of ids, which stay in place because a map does not
  // move its nodes.
  std::deque<std::string_view> texts;
};
Names& names = *new Names;
}  // namespace

ValueName::ValueName(std::string_view name) {
  std::lock_guard guard(names.lock);
  auto found = names.ids.find(name);
  if (found == names.ids.end()) {
    // The number of names so far becomes the id: the first name gets 0, the next 1.
    found = names.ids.emplace(name, int(names.texts.size())).first;
    names.texts.push_back(found->first);
  }
  id = found->second;
}
std::string_view ValueName::Text() const {
  std::lock_guard guard(names.lock);
  return names.texts[id];
}

// "_MainTex_ST" gives 1 1 0 0, "_Gray" gives 0.
Vec4 ValueName::Default() const {
  std::string_view name = Text();
  if (name == "_Color") return Vec4(1);
  return name.ends_with("_ST") ? Vec4(1, 1, 0, 0) : Vec4(0);
}

// Replacing an entry also replaces its texture, so setting a plain number drops an earlier texture
// of that name. Names stay unique this way, which Find relies on when it stops at the first match.
void ShaderValues::Set(ValueName name, Vec4 value, Ref<Texture> texture) {
  for (Entry& entry : entries)
    if (entry.name == name) {
      (entry.value = value, entry.texture = std::move(texture));
      return;
    }
  entries.push_back({name, value, std::move(texture)});
}
Vec4 ShaderValues::GetVector(ValueName name) const {
  const Entry* entry = Find(name);
  return entry ? entry->value : name.Default();
}
Color ShaderValues::GetColor(ValueName name) const {
  Vec4 value = GetVector(name);
  return {value.x, value.y, value.z, value.w};
}
Ref<Texture> ShaderValues::GetTexture(ValueName name) const {
  const Entry* entry = Find(name);
  return entry ? entry->texture : nullptr;
}

// The copy has its own list of entries, but these refer to the same textures.
Ref<Material> Material::Copy() const {
  Ref<Material> copy = New<Material>(shader);
  copy->name = name;
  copy->keywords = keywords;
  copy->queue = queue;
  copy->entries = entries;
  return copy;
}

void Material::Load(std::string data) {
  MaterialData read;
  MsgReader in(data);
  Read(in, read);
  shader = read.Shader.empty() ? "Plain" : read.Shader;
  queue = read.Queue;
  keywords = {read.Keywords.begin(), read.Keywords.end()};
  // Without this, values from an earlier Load that the new data lacks would stay.
  Clear();
  for (auto& value : read.Values) {
    Vec4 numbers(0);
    // Missing numbers stay 0 and those after the fourth are ignored: a single 0.5 becomes 0.5 0 0
    // 0.
    for (size_t i = 0; i < 4 && i < value.Numbers.size(); ++i) numbers[int(i)] = value.Numbers[i];
    Set(value.Name, numbers, ReferenceScope::Get<Texture>(value.Texture));
  }
}
