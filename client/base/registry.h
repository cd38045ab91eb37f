#pragma once
#include "base/callback.h"
#include "base/members.h"

// Finds classes by name or by family, without a central list. A family is a base class that contains `using Family =
// ThatBase;`. To add a class, write one line in its .cpp file: REGISTER(MountPanel);
struct ClassInfo {
  std::string_view name;
  const std::type_info* type;
  const std::type_info* family;
  size_t size;
  Object* (*make)(void* place);  // makes a new object, at `place` when that is given
  bool (*isA)(const Object&);    // whether an object is of this class or derived from it

  Ref<Object> Make() const;
  bool IsA(const Object& object) const { return isA(object); }
  // Its fields, handlers and widgets, with those of its base classes. Main thread only.
  const Members& Declared() const;
};

const ClassInfo* FindClass(std::string_view name);  // none when there is no such class
const ClassInfo* FindClass(const std::type_info& type);
std::vector<const ClassInfo*> ClassesOf(const std::type_info& family);  // sorted by name
std::vector<const ClassInfo*> AllClasses();

template <class T>
Ref<T> MakeByName(std::string_view name) {
  const ClassInfo* info = FindClass(name);
  return info ? info->Make().template As<T>() : nullptr;
}

// Sets an object's field by name. Returns false if it has no such field.
bool SetField(Object& object, std::string_view name, std::string_view text);

// Finds an object's handler by name: FindHandler<int, Ref<Node>>(panel, "OnClickTake")
template <class... Args>
Callback<void(Args...)> FindHandler(Ref<Object> object, std::string_view name) {
  const Object& self = *object;
  if (const ClassInfo* info = FindClass(typeid(self)))
    for (const Handler& handler : info->Declared().handlers)
      if (auto method = std::any_cast<void (Object::*)(Args...)>(&handler.method); method && handler.name == name)
        return {object.get(), *method};
  return {};
}

bool AddClass(ClassInfo info);

#define REGISTER_AS(Class, name)                                                                          \
  static const bool registered##Class =                                                                   \
      AddClass({name, &typeid(Class), &typeid(Class::Family), sizeof(Class), [](void* place) -> Object* { \
    return place ? ::new (place) Class : new Class;                                                       \
  }, [](const Object& object) { return dynamic_cast<const Class*>(&object) != nullptr; }})
#define REGISTER(Class) REGISTER_AS(Class, #Class)
