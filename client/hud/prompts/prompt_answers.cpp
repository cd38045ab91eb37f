/*
 * Carries out a suggestion that the player has accepted. Confirm chooses the handler by promitType
 * and gives it the ID, or the whole prompt for equipment. Activities, items and medicine are
 * looked up afresh in their tables and in the bag, and nothing happens if they aren't found.
 * Requests are sent without waiting here for the server's answer.
 */
#include "hud/prompts/prompt_answers.h"

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "play/state/way_to_boss.h"
#include "records/shop.h"
#include "services/events/go_to_event.h"
#include "tables/daily_activities.h"
#include "tables/items.h"
#include "tables/shops.h"
#include "things/bag_requests.h"
#include "things/equip_check.h"
#include "things/things.h"
#include "things/worn_things.h"
#include "ui/items/tips_util.h"
#include "ui/openings/bag.h"
#include "ui/openings/honours.h"
#include "world/instance_entry.h"

void PromptAnswers::Wear(const IetmPrompt& prompt) {
  const Ref<NetObject> piece = prompt.equip;
  // The prompt's equipType decides, as it was set when the prompt was made. Any type other than
  // Wear shows the details with an Equip button instead.
  if (prompt.equipType == Equip_Type::Wear) return EquipCheck::PutOn(piece);
  TipsUtil::Buttons buttons{BUTTON_CONTENT::Equip};
  TipsUtil::Actions actions{{piece.get(), [piece] { EquipCheck::Wear(piece, EquipCheck::From::Prompt); }}};
  // The Sell button joins only when CanSell is 1 and EquipJudge turns the piece down; its action
  // is added in the same step to match.
  if (piece->GetPropInt("CanSell") == 1 && !GameItemUtil::EquipJudge(piece)) {
    buttons.push_back(BUTTON_CONTENT::Sell);
    actions.push_back({piece.get(), [piece] { BagRequests::Sell(piece); }});
  }
  TipsUtil::ShowTipsByButtons(piece, buttons, actions);
}

static void GoToActivity(int id) {
  const Row<ActiveTimeCfg> row = FindDailyEvent(id);
  const Ref<NetObject> scene = NetObjectManager::Scene();
  const bool isInEvent = scene && scene->Get(prop::EventID) >= 1;
  // The row is tested first, because its EventID is read afterwards. Whoever is in an event
  // already stays there.
  if (row && !isInEvent && GameItemUtil::IsSceneExsitByEventID(row->EventID)) GoToEvent(*row);
}

static void UseItem(int id) {
  constexpr int most = 20, longRest = 1200;
  const auto row = GameItemUtil::GetItemMainCfg(id);
  const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  const Ref<NetObject> thing = bag ? bag->GetViewObjectByID(id) : nullptr;
  if (!row || !thing) return;
  // The two panels below are told the slot as well as the id, so it is taken from the bag before
  // they open.
  const int slot = bag->IndexOf(thing);
  switch (row->Popup) {
    case 1:
      // From 1200 on he is asked before he uses another one; at 1199 it is used at once.
      if (row->PropName == "OffLineTime" && MainPlayer()->Get(prop::OffLineTime) >= longRest)
        return GameItemUtil::CommonMessage(
            {thing.get(), [thing] { BagRequests::Use(thing); }}, {}, GameItemUtil::GetLanguage("offline_14"));
      // One request covers all that he has, but no more than 20: 50 in the bag give 20, 3 give 3.
      return BagRequests::Use(thing, std::min(most, bag->CountViewObjectConfigID(id)));
    case 2: return BagRequests::Use(thing, 1);
    case 3: OpenPanel(OfferTitle{.thing = id, .slot = slot}); return;
    case 4: OpenPanel(ChooseFromChest{.slot = slot, .thing = id}); return;
    default: return;
  }
}

static void BuyMedicine(int item) {
  const auto sold = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(item);
  if (!sold) return;
  // Having exactly the price is enough. With less he gets a message and no request is sent.
  if (GameItemUtil::GetCapitalNum(sold->CapitalType) < sold->Price())
    return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
  Send(BuyFromPedlar{sold->ID, sold->Number});
}

void PromptAnswers::Confirm(const IetmPrompt& prompt) {
  switch (prompt.promitType) {
    case PromitType::BackPack: return;
    case PromitType::Equip: return Wear(prompt);
    case PromitType::Activity: return GoToActivity(prompt.ID);
    case PromitType::ItemUse: return UseItem(prompt.ID);
    case PromitType::Boss: return GoToBoss(prompt.ID);
    case PromitType::Medicine: return BuyMedicine(prompt.ID);
  }
}
