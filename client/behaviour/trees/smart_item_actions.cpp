/*
 * Three leaf actions for behaviour trees. They look for things near the character or in its bags
 * and report success or failure to the node above them. The first one only asks whether something
 * lies near, while the other two send requests to the server. Their success says nothing about the
 * server's answer. The fields are settings of the node, and no action keeps anything from one run
 * to the next.
 */
#include "behaviour/trees/smart_action.h"
#include "core/managers.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "net/net_view.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/things.h"
#include "tables/equipment.h"
#include "tables/item_kinds.h"
#include "tables/items.h"
#include "things/bag_choice.h"
#include "things/equip_check.h"
#include "things/gear_values.h"

class SmartActionPickUpItem : public SmartActionBase {  // true if there is an item near that the character may pick up
  FIELD(int, radius);
  bool Act(const Ref<BaseEntity>& owner, SmartArgs&) override {
    // The list carries the arguments in and the result out: the manager's find is read back as the
    // third value. A radius below 1 means 10, so 0 gives 10.0 and 3 gives 3.0.
    PooledList args{owner, radius < 1 ? 10.0 : double(radius)};
    CallManager("DropItemManager", "FindNearbyDropItem", args);
    const auto [who, near, drop] = ArgumentsAs<Ref<BaseEntity>, double, Ref<Object>>(args);
    return bool(drop);
  }
};
REGISTER(SmartActionPickUpItem);

class SmartActionUseItem : public SmartActionBase {  // uses the first item of a type or ID
  NAMES(int, item_id, "thing", -1);
  FIELD(int, item_type, -1);
  FIELD(std::string, view_id);  // separated by ","

  bool Fits(const NetObject& thing) const {
    // A positive item_type takes precedence, and item_id is then ignored.
    if (item_type <= 0) return thing.ConfigID() == item_id;
    auto row = GameItemUtil::GetItemMainCfg(thing.ConfigID());
    return row && row->Type == item_type;
  }
  bool Act(const Ref<BaseEntity>&, SmartArgs&) override {
    // Without a view or a wanted item there is nothing to do. That counts as success, so a
    // sequence goes on.
    if (view_id.empty() || (item_type <= 0 && item_id <= 0)) return true;
    // The order of the IDs is the order of preference: a later view is searched only if the
    // earlier ones have no fitting item.
    for (std::string_view id : Split(view_id, ',')) {
      Ref<NetView> view = NetObjectManager::GetView(ParseInt(id));
      Ref<NetObject> found;
      if (view)
        view->EnumerateOcuppied([&](int, Ref<NetObject> thing) {
          if (Fits(*thing)) found = thing;
          return !found;
        });
      if (found) {
        Send(UseThing{.bag = ParseInt(id), .thing = found});
        return true;
      }
    }
    return false;
  }
};
REGISTER(SmartActionUseItem);

// Sells common potions, and common equipment that isn't better than the worn pieces.
class SmartActionSell : public SmartActionBase {
  static bool MaySell(const Ref<NetObject>& thing) {
    auto value = [&](std::string_view name) {
      return EntityDefaultPropManager::GetDefaultIntProperty(thing->ConfigID(), name);
    };
    const std::string script = EntityDefaultPropManager::GetDefaultProperty(thing->ConfigID(), "Script").GetString();
    // Tools never reach the comparison with worn pieces: this line alone decides about them.
    if (script == "ToolItem") return ItemKinds::IsPotion(value("Type")) && value("Color") <= 1;
    auto row = script == "Equipment" ? FindPiece(thing->ConfigID()) : nullptr;
    if (!row || row->CanAutomaticSell <= 0 || row->Color < 1 || row->Color > 2) return false;
    const Ref<NetObject> worn = EquipCheck::WornLike(thing);
    // A piece is kept if nothing comparable is worn. An equal score is enough to sell: with a worn
    // score of 500, a piece of 500 may go and one of 501 stays.
    return worn && worn->Get(prop::EnableTime) <= 0 && ScoreOf(worn) >= row->EquipScore &&
        GameItemUtil::CanEquipEat(thing);
  }

  bool Act(const Ref<BaseEntity>&, SmartArgs&) override {
    if (!NetObjectManager::GetView(VIEW_ID_EQUIP)) return false;
    SendWith<SellThings>(ThingsIn(VIEW_ID_EQUIP_BAG, MaySell));
    return true;
  }
};
REGISTER(SmartActionSell);
