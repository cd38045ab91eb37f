/*
 * Does what a prompt's confirm button stands for: it leads to an activity or a boss, uses an item,
 * buys a drug or puts on a piece. What a prompt names by id is looked up again at the tap, since
 * it may have changed while the prompt stood. AsksFirst and UseItem belong together: a new "Popup"
 * value that opens a panel needs a place in both.
 */
#include "hud/prompts/prompt_actions.h"

#include "hud/fight/in_contest.h"
#include "net/network_manager.h"
#include "play/state/travel.h"
#include "records/shop.h"
#include "services/events/go_to_event.h"
#include "tables/daily_activities.h"
#include "tables/event_rules.h"
#include "tables/shops.h"
#include "things/bag_requests.h"
#include "things/equip_check.h"
#include "things/things.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "world/instance_entry.h"

// ---- activities

bool PromptActions::IsInEvent() {
  Ref<NetObject> scene = NetObjectManager::Scene();
  return scene && scene->GetPropInt("EventID") >= 1;
}

void PromptActions::StartActivity(int activity) {
  Row<ActiveTimeCfg> row = FindDailyEvent(activity);
  if (!row || IsInEvent()) return;
  // Only an EventID above 0 is checked for its scene; an activity without one goes straight to
  // GoToEvent.
  if (row->EventID > 0 && !GameItemUtil::IsSceneExsitByEventID(row->EventID)) return;
  GoToEvent(*row);
}

void PromptActions::WalkToBoss(int id) {
  GoToLairOf(BossInfo::CreateBossInfo(FindRule(id)));
}

// ---- things

static bool WouldBeWasted(const ItemMainCfg& item) {  // he has rest for long
  constexpr int longRest = 1200;
  // The limit itself counts as long: 1199 isn't wasted, 1200 is.
  return item.PropName == "OffLineTime" && MainPlayer()->GetPropInt("OffLineTime") >= longRest;
}
bool PromptActions::AsksFirst(int item) {
  auto row = GameItemUtil::GetItemMainCfg(item);
  return row && (row->UseNeedGold > 0 || row->Popup == 3 || row->Popup == 4 || WouldBeWasted(*row));
}

void PromptActions::UseItem(int item) {
  constexpr int most = 20;
  auto row = GameItemUtil::GetItemMainCfg(item);
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  Ref<NetObject> thing = bag ? bag->GetViewObjectByID(item) : nullptr;
  if (!row || !thing) return;
  // Stands before the switch, so that a price in gold comes before whatever "Popup" says.
  if (row->UseNeedGold > 0) return TipsUtil::OnlyShowTipsByID(item);  // nothing is paid unasked
  const int slot = bag->IndexOf(thing);
  switch (row->Popup) {
    case 1:
      if (!WouldBeWasted(*row)) {
        // Uses all that he has in one request, up to 20: of 35 it uses 20, of 7 all 7.
        BagRequests::Use(thing, std::min(most, bag->CountViewObjectConfigID(item)));
        return;
      }
      // The text is a function here, so it can follow whether the thing still has a place in the
      // bag.
      return GameItemUtil::CommonMessage(
          {thing.get(), [thing] { BagRequests::Use(thing); }}, {}, {thing.get(), [thing] {
        return BagRequests::PlaceOf(thing) > 0 ? GameItemUtil::GetLanguage("offline_14") : "";
      }});
    case 2:  // its window opens the next one, if he is there
      // Whoever fights by himself gets up to 20 from this one stack; otherwise it is a single
      // piece.
      BagRequests::Use(thing, FightsByItself() ? std::min(most, thing->GetPropInt("Amount", 1)) : 1);
      return;
    case 3: OpenPanel("TitleObtainUIPanel", UILAYER::NORMAL, {item, int(VIEW_ID_EQUIP_BAG), slot}); return;
    case 4: OpenPanel("ItemSelectPanel", UILAYER::NORMAL, {slot, item}); return;
    default: return;
  }
}

void PromptActions::BuyDrug(int item) {
  auto offer = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(item);
  if (!offer) return;
  // The money must do for the whole batch: 10 pieces at 5 each need 50, and exactly 50 is enough.
  if (GameItemUtil::GetCapitalNum(offer->CapitalType) < offer->Number * offer->SellValue)
    return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
  Send(BuyFromPedlar{offer->ID, offer->Number});
}

void PromptActions::Wear(const IetmPrompt& prompt) {
  Ref<NetObject> piece = prompt.equip;
  // The piece may have left the bag while the prompt stood.
  if (BagRequests::PlaceOf(piece) < 1) return;
  if (prompt.equipType == Equip_Type::Wear) return EquipCheck::Wear(piece, EquipCheck::From::Prompt);
  TipsUtil::Buttons buttons{BUTTON_CONTENT::Equip};
  TipsUtil::Actions actions{{piece.get(), [piece] { EquipCheck::Wear(piece, EquipCheck::From::Prompt); }}};
  // Selling is offered only for a piece that may be sold and that EquipJudge turns down. Each
  // button is added together with its action, which keeps both lists equally long.
  if (piece->GetPropInt("CanSell") == 1 && !GameItemUtil::EquipJudge(piece)) {
    buttons.push_back(BUTTON_CONTENT::Sell);
    actions.push_back({piece.get(), [piece] { BagRequests::Sell(piece); }});
  }
  TipsUtil::ShowTipsByButtons(piece, buttons, actions);
}
