/*
 * Overwrites the main player's level, power and currencies and makes the equip bag claim more
 * things, then undoes this when the object dies. The constructor notes each old value just before
 * it changes it, and the destructor writes the notes back.
 */
#include "devtools/check/greatest_values.h"

#include "net/net_object_manager.h"
#include "tables/items.h"
#include "tables/properties.h"

static void PretendMore(int things) {
  if (const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG)) bag->Pretend(things);
}

GreatestValues::GreatestValues() {
  constexpr int amount = 99'999'999, things = 99;
  Ref<NetObject> player = MainPlayer();
  auto set = [&](const std::string& property, int value) {
    const Variant& now = player ? player->GetProperty(property) : Variant::None;
    // A property that is empty, as all are without a player, is neither changed nor noted for the
    // way back.
    if (now.IsEmpty()) return;
    before_.emplace_back(property, now);
    if (now.type() == VariantType::INT64) player->SetPropLong(property, value);
    else player->SetPropInt(property, value);
  };
  PretendMore(things);
  set("Level", ConfigManager::Get<LevelExpUpgradeLoader>()->Highest());
  set("FightPower", amount);
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData()) set(currency.CapitalProp, amount);
}
GreatestValues::~GreatestValues() {
  PretendMore(0);
  if (Ref<NetObject> player = MainPlayer())
    for (auto& [property, value] : before_) player->SetProperty(property, value);
}
