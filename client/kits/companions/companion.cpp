/*
 * Reads a companion's state by joining its object with the table rows for its config ID and level.
 * The constructor looks up both rows once, so a Companion is a snapshot: after a level change,
 * build a new one. Methods that use `model` need one that converts to true.
 */
#include "kits/companions/companion.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "records/companions.h"
#include "tables/skills.h"
#include "ui/items/consume_helper.h"

Companion::Companion(Ref<NetObject> whom) : object(std::move(whom)) {
  // Must come before the level row, because both Is(Ally) and ActiveID depend on `model`.
  model = object ? ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(object->ConfigID()) : nullptr;
  const int has = object ? object->Get(prop::Level) : 0;  // allies start at level 1, even if the server says 0
  level = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(
      model ? model->ActiveID : 0, Is(Ally) ? std::max(1, has) : has);
}

// Without a slot the player doesn't own it. A timed one is active until its end time passes on the
// server's clock, the others once their row's UpgradeType is above 1.
bool Companion::IsActive() const {
  if (Slot() < 0) return false;
  return IsTimed() ? object->Get(prop::EnableTime) > ServerTimeManager::GetServerTime() : level->UpgradeType > 1;
}
std::string Companion::Name() const { return GameItemUtil::GetLanguage("name_" + std::to_string(model->ID)); }
// A rank of 0 is shown as 1.
std::string Companion::RankText() const {
  return GameItemUtil::GetLanguageThenFormat(
      "PanelTextTools_44", {GameItemUtil::GetLanguage("public_num_" + std::to_string(std::max(1, level->JieNum)))});
}
ItemInfo Companion::StepItem() const {
  auto cost = ConsumeHelper::GetConsume(level->ConsumeID);
  return cost && !cost->items.empty() ? cost->items.front() : ItemInfo();
}
Row<CommonGrowthPropCfg> Companion::Promise() const {
  return ConfigManager::Get<CommonGrowthPropCfgLoader>()->GetConfig(level->PropID);
}
std::vector<int64_t> Companion::Gains() const {
  std::vector<int64_t> gains;
  if (auto row = Promise())
    for (const std::string& packed : row->propArray) gains.push_back(ParseLong(packed));
  return gains;
}
// Counts the rows that the level has reached: with rows for levels 1, 10 and 20, level 12 gives 2.
// Level 0 counts as 1.
int Companion::UnlockedSkills() const {
  auto opening = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetUnLockSkill(model->ActiveID);
  const int has = std::max(1, object->Get(prop::Level));
  return opening ? int(std::ranges::count_if(*opening, [&](auto& row) { return row->Level <= has; })) : 0;
}
// The object's own ID tells which container to search; -1 also stands for a container that doesn't
// exist.
int Companion::Slot() const {
  Ref<NetView> view = NetObjectManager::GetView(E_VIEW_ID_DEF(View()));
  return view ? view->IndexOf(object) : -1;
}
