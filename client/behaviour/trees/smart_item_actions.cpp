#include "behaviour/trees/smart_action.h"
#include "core/managers.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "net/net_view.h"
#include "net/network_manager.h"
#include "tables/equipment.h"
#include "tables/item_kinds.h"
#include "tables/items.h"
#include "ui/items/marks.h"

class SmartActionPickUpItem : public SmartActionBase {  // whether something lies near that it may pick up
  FIELD(int, radius);
  bool Act(const Ref<BaseEntity>& owner, SmartArgs&) override {
    PooledList args{owner, radius < 1 ? 10.0 : double(radius)};
    return CallManager("DropItemManager", "FindNearbyDropItem", args) && args->GetObject(2);
  }
};
REGISTER(SmartActionPickUpItem);

class SmartActionUseItem : public SmartActionBase {  // the first of a type, or of an id
  FIELD(int, item_id, -1);
  FIELD(int, item_type, -1);
  FIELD(std::string, view_id);  // between ","

  bool Fits(const NetObject& thing) const {
    if (item_type <= 0) return thing.ConfigID() == item_id;
    auto row = GameItemUtil::GetItemMainCfg(thing.ConfigID());
    return row && row->Type == item_type;
  }
  bool Act(const Ref<BaseEntity>&, SmartArgs&) override {
    if (view_id.empty() || (item_type <= 0 && item_id <= 0)) return true;
    for (std::string_view id : Split(view_id, ',')) {
      Ref<NetView> view = NetObjectManager::GetView(ParseInt(id));
      Ref<NetObject> found;
      if (view) view->EnumerateOcuppied([&](int, Ref<NetObject> thing) {
        if (Fits(*thing)) found = thing;
        return !found;
      });
      if (found) {
        NetworkManager::SendCustom(CLIENT_CUSTOMMSG_USEITEM, {ParseInt(id), found});
        return true;
      }
    }
    return false;
  }
};
REGISTER(SmartActionUseItem);

// Sells plain potions, and pieces of equipment that are no better than what it wears.
class SmartActionSell : public SmartActionBase {
  using Scores = std::map<std::string, int>;  // by kind; weapons by theirs

  static Row<EquipMainCfg> PieceOf(const NetObject& thing) { return FindPiece(thing.ConfigID()); }
  static std::string KindOf(const EquipMainCfg& row) {
    return row.EquipType == "Weapon" ? Format("Weapon {0}", {row.WeaponType}) : row.EquipType;
  }
  static void Note(const Ref<NetView>& view, bool onlyWeapons, Scores& scores) {
    if (view)
      view->EnumerateOcuppied([&](int, Ref<NetObject> thing) {
        if (auto row = PieceOf(*thing); row && (!onlyWeapons || row->EquipType == "Weapon"))
          scores.emplace(KindOf(*row), row->EquipScore);
        return true;
      });
  }
  static bool MaySell(const Ref<NetObject>& thing, const Scores& scores) {
    auto value = [&](std::string_view name) {
      return EntityDefaultPropManager::GetDefaultIntProperty(thing->ConfigID(), name);
    };
    const std::string script = EntityDefaultPropManager::GetDefaultProperty(thing->ConfigID(), "Script").GetString();
    if (script == "ToolItem") return ItemKinds::IsPotion(value("Type")) && value("Color") <= 1;
    auto row = script == "Equipment" ? PieceOf(*thing) : nullptr;
    if (!row || WouldBeMissed(thing) || row->CanAutomaticSell <= 0 || row->Color < 1 || row->Color > 2)
      return false;
    auto worn = scores.find(KindOf(*row));
    return worn != scores.end() && worn->second >= row->EquipScore;
  }

  bool Act(const Ref<BaseEntity>&, SmartArgs&) override {
    Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP), bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    if (!worn || MainPlayer()->GetPropInt("OffLineAutoSell") != 1) return false;
    Scores scores;
    Note(worn, false, scores);
    Note(NetObjectManager::GetView(VIEW_ID_WEAPON_BOX), true, scores);
    PooledList things;
    if (bag) bag->EnumerateOcuppied([&](int, Ref<NetObject> thing) {
      if (MaySell(thing, scores)) things->AddObject(thing);
      return true;
    });
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, things);
    return true;
  }
};
REGISTER(SmartActionSell);
