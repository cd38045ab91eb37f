#include "features/souls/worn_souls.h"

#include "tables/named.h"
#include "things/spare.h"

std::vector<SoulAt> SoulsIn(E_VIEW_ID_DEF id) {
  std::vector<SoulAt> souls;
  Ref<NetView> view = NetObjectManager::GetView(id);
  if (view)
    view->EnumerateOcuppied([&](int slot, const Ref<NetObject>& soul) {
      if (auto config = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul->ConfigID()))
        souls.push_back({slot, soul, config});
      return true;
    });
  return souls;
}

Ref<NetObject> WornSoul(int place) {
  Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_SOUL_BOX);
  return box ? box->GetViewObject(place) : nullptr;
}

bool IsKindWorn(int kind) {
  return std::ranges::any_of(
      SoulsIn(VIEW_ID_SOUL_BOX), [&](const SoulAt& worn) { return (worn.config->MSType & kind) > 0; });
}

int SoulPlaceOpensAt(int place) {
  auto row = ConfigManager::Get<SoulBoxCfgLoader>()->GetConfig(place);
  return row ? row->OpenLevel : 0;
}

// One of each kind that he doesn't wear yet, while a place for it is free or will open.
class ForSoulPlaces : public UseOfThings {
  static Row<SoulMainCfg> SoulOf(const Ref<NetObject>& thing) {
    return ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing->ConfigID());
  }
  bool IsForPlace() const override { return true; }
  bool Wants(const Ref<NetObject>& thing) const override {
    auto soul = SoulOf(thing);
    if (!soul || soul->Type == Named::Powder) return false;
    std::vector<int> worn;
    for (const SoulAt& each : SoulsIn(VIEW_ID_SOUL_BOX)) worn.push_back(each.config->ID);
    return IsForSoulBox(*soul, worn) && IsAmongBest(thing, 1, [&](const Ref<NetObject>& other) {
      auto its = SoulOf(other);
      return its && its->MSType == soul->MSType;
    });
  }
};
REGISTER(ForSoulPlaces);
