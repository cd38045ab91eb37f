#include "hud/fight/auto_sale.h"

#include "net/net_object_manager.h"
#include "net/net_view.h"
#include "tables/equipment.h"
#include "ui/items/worn_things.h"

static Row<EquipMainCfg> PieceOf(const Ref<NetObject>& thing) {
  return ConfigManager::Get<EquipMainCfgLoader>()->GetValue(thing->ConfigID());
}

std::vector<Ref<NetObject>> ThingsToSell() {
  constexpr int ofAllProfessions = 99;
  Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP), bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  std::map<std::string, int> grades;  // of what is worn, by its kind
  std::vector<Ref<NetObject>> things;
  if (!worn || !bag || MainPlayer()->GetPropInt("OffLineAutoSell") != 1) return things;
  worn->EnumerateOcuppied([&](int, Ref<NetObject> thing) {
    if (auto row = PieceOf(thing)) grades.emplace(row->EquipType, thing->GetPropInt("Grade"));
    return true;
  });
  bag->EnumerateOcuppied([&](int, Ref<NetObject> thing) {
    auto row = PieceOf(thing);
    if (!row || row->CanAutomaticSell == 0 || !GameItemUtil::IsSpare(thing)) return true;
    auto grade = grades.find(row->EquipType);
    const bool isForOthers = row->Prof != ofAllProfessions && row->Prof != MainPlayer()->GetPropInt("Prof");
    if (isForOthers || (grade != grades.end() && grade->second >= thing->GetPropInt("Grade"))) things.push_back(thing);
    return true;
  });
  return things;
}
