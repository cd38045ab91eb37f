/*
 * Finds a companion that an item would wake but that is already awake, and offers to feed it the
 * item instead. OfferToCompanion searches three views in a fixed order, each with its own test for
 * being awake, and stops at the first match. Ask then sends the request only after the player
 * confirms.
 */
#include "features/tips/companion_food.h"

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/companions.h"
#include "tables/companions.h"
#include "tables/growth.h"
#include "ui/items/consume_helper.h"

static Row<CommonModelCfg> ModelOf(const Ref<NetObject>& companion) {
  return ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(companion->ConfigID());
}
// The growth stage at a level, or 0 if the table has no such row. The callers take a value above 1
// as awake.
static int GrowthAt(const CommonModelCfg& model, int level) {
  auto row = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(model.ActiveID, level);
  return row ? row->UpgradeType : 0;
}

// Only the first item in the cost of level 1 counts.
static int WakingItem(const Ref<NetObject>& companion) {  // the item that wakes the companion; 0: none
  auto model = ModelOf(companion);
  auto first = model ? ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(model->ActiveID, 1) : nullptr;
  if (!first) return 0;
  auto cost = ConsumeHelper::GetConsume(first->ConsumeID);
  return cost && !cost->items.empty() ? cost->items.front().configid : 0;
}
static bool IsAwake(const Ref<NetObject>& companion) {
  auto model = ModelOf(companion);
  if (!model) return false;
  // Companions with a time limit are awake until that time has passed, whatever their level.
  if (model->IsAddTime == 1) return companion->Get(prop::EnableTime) > ServerTimeManager::GetServerTime();
  return GrowthAt(*model, companion->Get(prop::Level)) > 1;
}
static bool HasGrown(const Ref<NetObject>& pet) {
  auto model = ModelOf(pet);
  // Level 0 is read as level 1, the first row that the table is asked for.
  return model && GrowthAt(*model, std::max(1, pet->Get(prop::Level))) > 1;
}

static void Ask(int view, const Ref<NetObject>& companion, int item) {
  const std::string name = GameItemUtil::GetLanguage("name_" + std::to_string(companion->ConfigID()));
  auto row = GameItemUtil::GetItemMainCfg(item);
  // The row is used without a check, because OfferToCompanion has already made sure that the item
  // exists.
  GameItemUtil::CommonMessage({companion.get(), [=] { Send(FeedCompanion{view, companion, item}); }}, {},
      GameItemUtil::GetLanguageThenFormat("text_beautyitem", {name, name, row->ActiveOfferExp}));
}

bool OfferToCompanion(int item) {
  if (!GameItemUtil::GetItemMainCfg(item)) return false;
  struct Place {
    int view;
    bool (*isReady)(const Ref<NetObject>&);
  };
  for (auto [id, isReady] :
      {Place{VIEW_ID_GROWTH_BOX, IsAwake}, {VIEW_ID_PET_BOX, nullptr}, {VIEW_ID_PET_BAG, HasGrown}}) {
    Ref<NetObject> found;
    if (Ref<NetView> view = NetObjectManager::GetView(id))
      view->EnumerateOcuppied([&](int slot, const Ref<NetObject>& companion) {
        // In the view without a test of its own, only the companion in slot 1 qualifies.
        if (WakingItem(companion) == item && (isReady ? isReady(companion) : slot == 1)) found = companion;
        // Returning false ends the enumeration, so the first match is kept.
        return !found;
      });
    if (found) {
      Ask(id, found, item);
      return true;
    }
  }
  return false;
}
