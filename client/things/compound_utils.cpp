/*
 * Counts the player's items for recipes over several containers, picks the one with the most
 * experience, and tells why a composition failed. The containers are passed as plain numbers and
 * searched in the order given.
 */
#include "things/compound_utils.h"

#include "core/texts/language.h"
#include "net/things_in.h"
#include "tables/equipment.h"
#include "things/worn_things.h"

static std::vector<Ref<NetObject>> AllOf(int config, int view) {
  return ThingsIn(E_VIEW_ID_DEF(view), [=](auto& thing) { return thing->ConfigID() == config; });
}

int CompoundUtils::FindItemCount(int config, const std::vector<int>& views) {
  // A row in the equipment table decides how to count: equipment piece by piece, without those
  // that EquipJudge picks out, and everything else by the container's own count.
  const bool isEquipment = bool(FindPiece(config));
  int count = 0;
  for (int view : views)
    count += isEquipment ? int(std::ranges::count_if(AllOf(config, view), std::not_fn(GameItemUtil::EquipJudge)))
                         : GetItemCount(view, config);
  return count;
}
int CompoundUtils::GetItemCount(int viewId, int config) {
  Ref<NetView> view = NetObjectManager::GetView(viewId);
  return view ? view->CountViewObjectConfigID(config) : 0;
}

CompoundUtils::Top CompoundUtils::FindItemTopExp(int config, const std::vector<int>& views) {
  Top top;
  for (int view : views)
    for (auto& thing : AllOf(config, view)) {
      ++top.count;
      // Only strictly more experience replaces the find, so the earlier container and place win a
      // tie.
      if (!top.thing || thing->Get(prop::Exp) > top.thing->Get(prop::Exp)) {
        top.thing = thing;
        top.view = view;
      }
    }
  return top;
}

void CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM failure, int currency) {
  const auto key = [&]() -> std::string {
    switch (failure) {
      case E_COMPOUND_FAILD_ENUM_LEVEL: return "Composite_3";
      case E_COMPOUND_FAILD_ENUM_MONEY:
        // A currency of 0 or more names its own message; the default of -1 gives the general one.
        return currency < 0 ? "Composite_5" : "capital_type_" + std::to_string(currency);
      case E_COMPOUND_FAILD_ENUM_ITEM: return "Composite_4";
      case E_COMPOUND_FAILD_ENUM_RANDOM: return "Composite_6";
      case E_COMPOUND_FAILD_ENUM_UNKNOW: return "Composite_2";
      default: return "";
    }
  };
  GameItemUtil::ShowSystemMessageByLanguage(key());
}
