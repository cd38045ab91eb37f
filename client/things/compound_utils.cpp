#include "things/compound_utils.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "tables/equipment.h"

template <class Use>
static void ForAll(int viewId, int config, Use use) {
  Ref<NetView> view = NetObjectManager::GetView(viewId);
  for (int slot = 1; view && slot <= view->Capacity(); ++slot)
    if (Ref<NetObject> thing = view->GetViewObject(slot); thing && thing->ConfigID() == config) use(thing);
}

static bool HasGem(const Ref<NetObject>& piece) {
  for (const char* groove : {"Jewel0", "Jewel1", "Jewel2", "Jewel3"}) if (piece->GetPropInt(groove) >= 1) return true;
  return false;
}

int CompoundUtils::FindItemCount(int config, const std::vector<int>& views) {
  const bool isEquipment = bool(FindPiece(config));
  int count = 0;
  for (int view : views)
    if (isEquipment) ForAll(view, config, [&](const Ref<NetObject>& piece) { count += !HasGem(piece); });
    else count += GetItemCount(view, config);
  return count;
}
int CompoundUtils::GetItemCount(int viewId, int config) {
  Ref<NetView> view = NetObjectManager::GetView(viewId);
  return view ? view->CountViewObjectConfigID(config) : 0;
}

CompoundUtils::Top CompoundUtils::FindItemTopExp(int config, const std::vector<int>& views) {
  Top top;
  for (int view : views)
    ForAll(view, config, [&](const Ref<NetObject>& thing) {
      ++top.count;
      if (!top.thing || thing->GetPropLong("Exp") > top.thing->GetPropLong("Exp")) {
        top.thing = thing;
        top.view = view;
      }
    });
  return top;
}

void CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM failure, int currency) {
  const auto key = [&]() -> std::string {
    switch (failure) {
      case E_COMPOUND_FAILD_ENUM_LEVEL: return "Composite_3";
      case E_COMPOUND_FAILD_ENUM_MONEY:
        return currency < 0 ? "Composite_5" : "capital_type_" + std::to_string(currency);
      case E_COMPOUND_FAILD_ENUM_ITEM: return "Composite_4";
      case E_COMPOUND_FAILD_ENUM_RANDOM: return "Composite_6";
      case E_COMPOUND_FAILD_ENUM_UNKNOW: return "Composite_2";
      default: return "";
    }
  };
  GameItemUtil::ShowSystemMessageByLanguage(key());
}
