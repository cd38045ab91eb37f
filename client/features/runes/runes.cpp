#include "features/runes/runes.h"

#include "records/player_records.h"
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

// Of each kind the best one, while there is a place for it or a lesser one is set.
class ForRunePlaces : public UseOfThings {
  bool Wants(const Ref<NetObject>& thing) const override {
    auto rune = RuneOf(thing);
    if (!rune || rune->Type != stampedRune) return false;
    bool hasPlace = false;
    for (int place = 1; place <= OpenRunePlaces(); ++place) {
      auto set = RuneOf(SetRune(place));
      if (set && (set->MSType & rune->MSType)) {
        hasPlace = rune->Color > set->Color;
        break;
      }
      hasPlace |= !set;
    }
    return hasPlace && IsAmongBest(thing, 1, [&](const Ref<NetObject>& other) {
      auto its = RuneOf(other);
      return its && its->MSType == rune->MSType;
    });
  }
};
REGISTER(ForRunePlaces);
