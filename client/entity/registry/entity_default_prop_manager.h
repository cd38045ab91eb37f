#pragma once
#include <span>
#include <unordered_map>

#include "base/variant.h"
#include "core/config/loader.h"
#include "platform/scene/manager.h"

// The meaning of a config ID: the class of its entity, and its table row. The columns of that row are the defaults for
// properties that the server hasn't sent.
class EntityDefaultPropManager : public ManagerTemplate<EntityDefaultPropManager> {
 public:
  // Returns none for IDs without an entity, such as items and skills.
  static const ClassInfo* GetEntityTypeByConfigID(int configId);

  static Variant GetDefaultProperty(int configId, std::string_view name);  // empty if there is no such column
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
