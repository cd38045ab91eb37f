/*
 * Answers the rune panels' questions about the rune box and a rune's stats from net objects and
 * tables, without state of its own.
 */
#include "features/runes/runes.h"

#include "records/player_records.h"
#include "tables/boxes.h"

Ref<NetObject> SetRune(int place) {
  Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX);
  return box ? box->GetViewObject(place) : nullptr;
}
// The highest capacity whose task is complete, whatever the order of the rows; 0 if none is.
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
