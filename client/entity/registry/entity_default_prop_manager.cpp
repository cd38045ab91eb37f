/*
 * Builds one index from config ID to entity class and table row, and answers questions about
 * defaults from it. InitManager goes through the tables once; later look-ups go through Find and
 * read a column of the row by its name. Rows aren't copied: the entries point into the loaders'
 * data, which must therefore stay in place.
 */
#include "entity/registry/entity_default_prop_manager.h"

#include "core/helpers/convert.h"
#include "tables/companions.h"
#include "tables/dragons.h"
#include "tables/equipment.h"
#include "tables/marriage.h"
#include "tables/mounts.h"
#include "tables/npcs.h"
#include "tables/runes.h"
#include "tables/skills.h"
#include "tables/souls.h"

REGISTER(EntityDefaultPropManager);

// Adds all rows of a table. `entityOf` returns the class for a row, or "" if it has no entity.
template <class Loader>
void EntityDefaultPropManager::AddAll(auto entityOf) {
  auto loader = ConfigManager::Get<Loader>();
  for (auto& [id, row] : loader->GetData()) {
    using RowType = std::remove_cvref_t<decltype(row)>;
    // try_emplace leaves an existing entry alone, so with an ID in two tables the one added first
    // wins and the other is only logged.
    if (!entries_.try_emplace(id, Entry{FindClass(entityOf(row)), &Members::Of<RowType>(), &row}).second)
      LogWarning(Format("the config id {0} stands in two tables", {id}));
  }
}

void EntityDefaultPropManager::InitManager() {
  // ID 0 stands for players. It has no row, so its defaults are empty.
  entries_[0] = {FindClass("PlayerEntity"), nullptr, nullptr};
  auto nobody = [](auto&) { return ""; };
  auto npc = [](auto&) { return "NpcEntity"; };
  auto mount = [](auto&) { return "MountEntity"; };
  auto pet = [](auto&) { return "PetEntity"; };
  // The order of these calls decides which table wins a shared ID. A row with the script
  // "ClonePlayer" makes a player entity, but its defaults still come from the NPC table.
  AddAll<NpcCfgLoader>([](const NpcCfg& row) { return row.Script == "ClonePlayer" ? "PlayerEntity" : "NpcEntity"; });
  AddAll<CommonModelCfgLoader>([](const CommonModelCfg& row) { return row.NPCType == 2 ? "PetEntity" : "NpcEntity"; });
  AddAll<MarryBabyCfgLoader>(npc);
  AddAll<SkillMainCfgLoader>(nobody);
  AddAll<RuneMainCfgLoader>(nobody);
  AddAll<SoulMainCfgLoader>(nobody);
  AddAll<ItemMainCfgLoader>(nobody);
  AddAll<EquipMainCfgLoader>(nobody);
  AddAll<MountAttributeCfgLoader>(mount);
  AddAll<MountSkinCfgLoader>(mount);
  AddAll<DragonMainCfgLoader>(pet);
}

// The entry belongs to the manager. None is returned for an unknown ID, and also while there is no
// manager.
const EntityDefaultPropManager::Entry* EntityDefaultPropManager::Find(int configId) {
  Ref<EntityDefaultPropManager> manager = Instance();
  if (!manager) return nullptr;
  auto found = manager->entries_.find(configId);
  return found == manager->entries_.end() ? nullptr : &found->second;
}

const ClassInfo* EntityDefaultPropManager::GetEntityTypeByConfigID(int configId) {
  const Entry* entry = Find(configId);
  return entry ? entry->entity : nullptr;
}

// Returns a column with its own type.
static Variant ValueOf(const Field& field, const void* row) {
  // The offset counts bytes from the start of the row, so the row must be of the type that the
  // column list was made for; AddAll stores both together for that reason.
  const void* place = static_cast<const char*>(row) + field.offset;
  const std::type_info& type = *field.type->type;
  if (type == typeid(int)) return *static_cast<const int*>(place);
  if (type == typeid(int64_t)) return *static_cast<const int64_t*>(place);
  if (type == typeid(float)) return *static_cast<const float*>(place);
  if (type == typeid(double)) return *static_cast<const double*>(place);
  if (type == typeid(bool)) return *static_cast<const bool*>(place);
  if (type == typeid(std::string)) return *static_cast<const std::string*>(place);
  // A list doesn't go into the variant directly; it's copied into a boxed object.
  if (type == typeid(std::vector<int>)) return New<Box<std::vector<int>>>(*static_cast<const std::vector<int>*>(place));
  // A column of another type looks to the caller like a missing column. To support a new type, add
  // a line above.
  return {};
}

Variant EntityDefaultPropManager::GetDefaultProperty(int configId, std::string_view name) {
  const Entry* entry = Find(configId);
  // The check of `columns` is needed for ID 0, whose entry has none.
  const Field* column = entry && entry->columns ? entry->columns->FindField(name) : nullptr;
  return column ? ValueOf(*column, entry->row) : Variant();
}
int EntityDefaultPropManager::GetDefaultIntProperty(int configId, std::string_view name) {
  return GameConvert::IntConvert(GetDefaultProperty(configId, name));
}
float EntityDefaultPropManager::GetDefaultFloatProperty(int configId, std::string_view name) {
  return GameConvert::FloatConvert(GetDefaultProperty(configId, name));
}

std::span<const std::vector<Variant>> EntityDefaultPropManager::GetDefaultRecord(std::string_view record, int id) {
  // This is the only record with defaults; other names give an empty span. Its table is keyed by
  // text, so ID 12 is looked up as "12".
  if (record != "combo_skill_rec") return {};
  auto rows = ConfigManager::Get<ComboSkillRecLoader>()->GetConfig(std::to_string(id));
  // The span refers to the loader's rows and doesn't own them.
  return rows ? std::span(*rows) : std::span<const std::vector<Variant>>();
}
