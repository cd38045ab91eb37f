/*
 * Offers the player a drug that has run out and buys a batch of it when he accepts. ShowDrag adds
 * the offer, Show and Accept each look up the shop row by the item's id, and a change in the equip
 * bag takes the offer away once he has a drug of the same type.
 */
#include "core/texts/language.h"
#include "entity/players/player_drugs.h"
#include "hud/prompts/offer_kind.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "tables/item_kinds.h"
#include "tables/items.h"
#include "tables/shops.h"
#include "ui/items/tips_util.h"
#include "ui/panels/panel_manager.h"

static int TypeOf(int item) {
  const auto row = GameItemUtil::GetItemMainCfg(item);
  return row ? row->Type : 0;
}

// A drug is out.
class MedicineOffer : public OfferKind {
  void Follow() override {
    changes_.Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      // Walks over a copy, because Remove changes the list that All refers to.
      for (const Offered& offer : std::vector(All()))
        if (offer.kind.get() == this && PlayerDrugs::Has(TypeOf(offer.id))) Remove(offer.id);
    }});
  }
  bool IsStillMeant(const Offered&) override { return true; }  // until he has some, see above

  OPERATION(ShowDrag);
  void ShowDrag(const Variant& drug) {
    const int item = ItemOf(drug);
    // All holds the offers of every kind, so a drug is added only while nothing else is offered.
    if (item != 0 && All().empty()) Add(item);
  }

  void Show(const Offered& offer, OfferCard& card) override {
    card.Say("normal_ui_04", "normal_ui_05");
    card.ShowLook(FindLook(offer.id));
    const auto sold = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(offer.id);
    if (!sold) return;
    // The second number is the price of the whole batch: 20 pieces at 3 each show 20 and 60.
    SetText(card.nameText,
        GameItemUtil::GetLanguageThenFormat("medicine_price",
            {sold->Number, sold->Number * sold->SellValue, GameItemUtil::GetItemName(-sold->CapitalType)}));
    SetText(card.numberText, sold->Number);
  }
  void ShowTips(const Offered& offer) override { TipsUtil::OnlyShowTipsByID(offer.id); }

  void Accept(const Offered& offer) override {
    const auto sold = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(offer.id);
    if (!sold) return;
    if (GameItemUtil::GetCapitalNum(sold->CapitalType) < sold->Number * sold->SellValue)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    Send(BuyFromPedlar{sold->ID, sold->Number});
  }
};
REGISTER(MedicineOffer);
