#include "features/runes/runes.h"

#include "records/player_records.h"
#include "tables/boxes.h"
#include "things/spare.h"

Ref<NetObject> SetRune(int place) {
  Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX);
  return box ? box->GetViewObject(place) : nullptr;
}
int OpenRunePlaces() {
  int open = 0;
  for (auto& [task, row] : ConfigManager::Get<MagicStampBoxCfgLoader>()->GetData())
    if (GameItemUtil::TaskIsComplete(task)) open = std::max(open, row.MsBoxCap);
  return open;
}
std::vector<GameItemUtil::Gain> RuneGains(const Ref<NetObject>& rune) {
  auto gains = GameItemUtil::GainsOf(rune);
  std::erase_if(gains, [&](auto& gain) {
    return ConfigManager::Get<SecondConvertPropCfgLoader>()->IsConvertProperty(rune, gain.property);
  });
  return gains;
}

// Of each kind the best one, while a place for it is free or waits in the story, or a lesser one is set.
class ForRunePlaces : public UseOfThings {
  bool IsForPlace() const override { return true; }
  bool Wants(const Ref<NetObject>& thing) const override {
    auto rune = RuneOf(thing);
    if (!rune || rune->Type != stampedRune) return false;
    int places = 0;
    for (auto& [task, row] : ConfigManager::Get<MagicStampBoxCfgLoader>()->GetData())
      places = std::max(places, row.MsBoxCap);
    std::vector<Row<RuneMainCfg>> worn;
    for (int place = 1; place <= places; ++place) if (auto set = RuneOf(SetRune(place))) worn.push_back(set);
    return IsForBox(*rune, worn, places) && IsAmongBest(thing, 1, [&](const Ref<NetObject>& other) {
      auto its = RuneOf(other);
      return its && its->MSType == rune->MSType;
    });
  }
};
REGISTER(ForRunePlaces);
