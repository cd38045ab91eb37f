#include "base/registry.h"

#include <map>
#include <typeindex>
#include <unordered_map>

static auto& ByName() {
  // never deleted, because workers may look here until the end
  static auto& classes = *new std::unordered_map<std::string_view, ClassInfo>;
  return classes;
}
static auto& ByType() {
  static auto& classes = *new std::unordered_map<std::type_index, const ClassInfo*>;
  return classes;
}

bool AddClass(ClassInfo info) {
  auto [entry, isNew] = ByName().emplace(info.name, info);
  if (!isNew) LogError("two classes are registered as " + std::string(info.name));
  return ByType().emplace(*info.type, &entry->second).second;
}

const ClassInfo* FindClass(std::string_view name) {
  auto it = ByName().find(name);
  return it == ByName().end() ? nullptr : &it->second;
}
const ClassInfo* FindClass(const std::type_info& type) {
  auto it = ByType().find(type);
  return it == ByType().end() ? nullptr : it->second;
}

std::vector<const ClassInfo*> ClassesOf(const std::type_info& family) {
  std::vector<const ClassInfo*> found;
  for (auto& [name, info] : ByName())
    if (*info.family == family) found.push_back(&info);
  std::ranges::sort(found, {}, &ClassInfo::name);
  return found;
}

std::vector<const ClassInfo*> AllClasses() {
  std::vector<const ClassInfo*> all;
  for (auto& [name, info] : ByName()) all.push_back(&info);
  std::ranges::sort(all, {}, &ClassInfo::name);
  return all;
}

Ref<Object> ClassInfo::Make() const { return Adopt(make(nullptr)); }

const Members& ClassInfo::Declared() const {
  static auto& known = *new std::map<const ClassInfo*, Members>;
  auto it = known.find(this);
  if (it == known.end()) it = known.emplace(this, Members(size, make)).first;
  return it->second;
}

bool SetField(Object& object, std::string_view name, std::string_view text) {
  const ClassInfo* info = FindClass(typeid(object));
  const Field* field = info ? info->Declared().FindField(name) : nullptr;
  if (field) field->type->parse(text, field->In(object));
  return field != nullptr;
}
