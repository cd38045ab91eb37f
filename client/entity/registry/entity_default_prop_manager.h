#pragma once
#include <span>
#include <unordered_map>

#include "base/variant.h"
#include "core/config/loader.h"
#include "platform/scene/manager.h"

// What a config id stands for: the class of entity that shows it, and the row of a table whose columns are
// the properties that the server has not sent.
class EntityDefaultPropManager : public ManagerTemplate<EntityDefaultPropManager> {
 public:
  // None for an id that nobody can see: of an item, a skill.
  static const ClassInfo* GetEntityTypeByConfigID(int configId);

  static Variant GetDefaultProperty(int configId, std::string_view name);  // empty without such a column
  static int GetDefaultIntProperty(int configId, std::string_view name);
  static float GetDefaultFloatProperty(int configId, std::string_view name);
  static std::span<const std::vector<Variant>> GetDefaultRecord(std::string_view record, int id);

 private:
  struct Entry {
    const ClassInfo* entity;
    const Members* columns;
    const void* row;
  };
  void InitManager() override;
  template <class Loader>
  void AddAll(auto entityOf);
  static const Entry* Find(int configId);
  std::unordered_map<int, Entry> entries_;
};
