#include "hud/prompts/medicine_offer.h"

#include "entity/players/player_drugs.h"
#include "hud/prompts/prompt_actions.h"
#include "tables/item_kinds.h"
#include "tables/items.h"
#include "ui/buttons/kept_choice.h"

static bool& HasDeclined(int type) { return KeptChoice("medicine/" + std::to_string(type)); }
static int TypeOf(int item) {
  auto row = GameItemUtil::GetItemMainCfg(item);
  return row ? row->Type : 0;
}

bool MedicineOffer::Begin(int item) {
  if (buying_.IsWaiting() || HasDeclined(TypeOf(item))) return false;
  isSeen_ = false;
  return true;
}
bool MedicineOffer::IsNew() { return !std::exchange(isSeen_, true); }
void MedicineOffer::Buy(int item) { if (buying_.Begin()) PromptActions::BuyDrug(item); }
void MedicineOffer::Decline(int item) { HasDeclined(TypeOf(item)) = true; }
bool MedicineOffer::HasSome(int item) { return PlayerDrugs::Has(TypeOf(item)); }
bool MedicineOffer::IsForHealth(int item) { return TypeOf(item) == ItemKinds::HealthPotion; }

void MedicineOffer::AskAgain(NetObject& player) {
  for (auto [type, ratio, limit] : {std::tuple(ItemKinds::HealthPotion, "HPRatio", "OffLineHP"),
           {ItemKinds::EnergyPotion, "MPRatio", "OffLineMP"}}) {
    if (HasDeclined(type) && (player.GetPropInt(ratio) >= player.GetPropInt(limit) || PlayerDrugs::Has(type)))
      HasDeclined(type) = false;
  }
}
