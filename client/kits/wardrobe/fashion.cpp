#include "kits/wardrobe/fashion.h"

#include "net/net_object_manager.h"
#include "records/wardrobe.h"
#include "tables/tricks.h"
#include "things/worn_things.h"
#include "ui/widgets/shortcuts.h"

namespace Fashion {

std::string TitleOf(std::string_view place) {
  constexpr std::array keys{"text_ui_fashion_2", "text_ui_fashion_1", "text_ui_fashion_9", "text_ui_fashion_10"};
  auto found = std::ranges::find(Places, place);
  return found == Places.end() ? "" : GameItemUtil::GetLanguage(keys[size_t(found - Places.begin())]);
}
std::vector<Row<EquipMainCfg>> Catalogue(std::string_view place) {
  constexpr int everybody = 99;
  std::vector<Row<EquipMainCfg>> pieces;
  if (auto rows = ConfigManager::Get<EquipMainCfgLoader>()->GetEquipCfgListByEquipType(place))
    for (auto& row : *rows)
      if (row->Prof == everybody || row->Prof == MainPlayer()->Get(prop::Prof)) pieces.push_back(row);
  return pieces;
}

int TimesOf(int fashion) { return Fashions::Find(MainPlayer(), fashion)->times; }
bool IsWorn(int fashion) {
  return std::ranges::any_of(
      Places, [&](auto place) { return fashion > 0 && MainPlayer()->GetPropInt(place) == fashion; });
}
bool MayResolve(const Ref<NetObject>& thing) {
  auto piece = FindPiece(thing->ConfigID());
  return piece && (piece->EquipType == "FashionMaterial" || TimesOf(thing->ConfigID()) >= Fashions::Most);
}
void ShowTimes(const std::array<Ref<Rect>, 3>& gems, int fashion) {
  const int times = TimesOf(fashion);
  for (int i = 0; i < 3; ++i) SetActive(gems[size_t(i)], i < times);
}
}  // namespace Fashion
