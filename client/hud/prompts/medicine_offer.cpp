#include "core/config/panel_tables.h"
#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "entity/players/player_drugs.h"
#include "hud/fight/in_contest.h"
#include "hud/prompts/offer_kind.h"
#include "net/network_manager.h"
#include "platform/widgets/unmeant_taps.h"
#include "records/shop.h"
#include "tables/item_kinds.h"
#include "tables/items.h"
#include "tables/shops.h"
#include "ui/buttons/kept_choice.h"
#include "ui/buttons/one_request.h"
#include "ui/items/tips_util.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/steps_aside.h"

static int TypeOf(int item) {
  const auto row = GameItemUtil::GetItemMainCfg(item);
  return row ? row->Type : 0;
}

// A drug is out. Whoever has declined one isn't asked again until he has been well, or has had some. Where the card
// hides what he has to watch, such as the board of a contest, it goes by itself soon, and comes once.
class MedicineOffer : public OfferKind {
  bool isSeen_ = false;
  double seenAt_ = 0;
  OneRequest buying_;
  static bool& HasDeclined(int type) { return KeptChoice("medicine/" + std::to_string(type)); }

  void Follow() override {
    for (const char* ratio : {"HPRatio", "MPRatio"})
      changes_.Listen(MainPlayer(), ratio, {this, &MedicineOffer::AskAgain});
    changes_.Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      AskAgain();
      for (const Offered& offer : std::vector(All()))
        if (offer.kind.get() == this && PlayerDrugs::Has(TypeOf(offer.id))) Remove(offer.id);
    }});
  }
  bool IsStillMeant(const Offered&) override { return true; }  // until he has some, see above
  static bool HidesSomething() {
    const auto preloaded = ConfigManager::Get<PreloadPanelCfgLoader>();
    const auto givesWay = [](const Ref<StepsAside>& part) { return std::ranges::count(part->to, "CityPromptUIPanel"); };
    return std::ranges::any_of(PanelManager::OpenPanels(), [&](const Ref<UIBase>& panel) {
      return panel && !preloaded->isPreloadPanel(panel->uiName) &&
          std::ranges::any_of(panel->node->GetAllBelow<StepsAside>(false), givesWay);
    });
  }
  void OnUpdate() override {
    constexpr double enough = 10;  // seconds
    if (!isSeen_ || FrameClock::Now() < seenAt_ + enough || !HidesSomething()) return;
    for (const Offered& offer : std::vector(All()))
      if (offer.kind.get() == this) {
        Decline(offer);
        Remove(offer.id);
      }
  }
  void AskAgain() {
    const Ref<NetObject> player = MainPlayer();
    if (!player || HidesSomething()) return;  // or on his way to another scene
    for (auto [type, ratio, limit] : {std::tuple(ItemKinds::HealthPotion, "HPRatio", "OffLineHP"),
             {ItemKinds::EnergyPotion, "MPRatio", "OffLineMP"}}) {
      const bool isWell = player->GetPropInt(ratio) >= player->GetPropInt(limit);
      if (HasDeclined(type) && (isWell || PlayerDrugs::Has(type))) HasDeclined(type) = false;
    }
  }

  OPERATION(ShowDrag);
  void ShowDrag(const Variant& drug) {
    const Offered offer{this, ItemOf(drug)};
    const Urgency urgency = offer.HowUrgent();
    const bool isFirst = std::ranges::all_of(All(), [&](auto& other) { return urgency < other.HowUrgent(); });
    if (offer.id == 0 || !isFirst || buying_.IsWaiting() || HasDeclined(TypeOf(offer.id))) return;
    isSeen_ = false;
    Add(offer.id);
  }
  Urgency HowUrgent(const Offered& offer) override {
    if (!IsInAFight()) return Urgency::AnyTime;
    return TypeOf(offer.id) == ItemKinds::HealthPotion ? Urgency::Health : Urgency::Energy;
  }

  void Show(const Offered& offer, OfferCard& card) override {
    card.Say("normal_ui_04", "normal_ui_05");
    card.ShowLook(FindLook(offer.id));
    const auto sold = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(offer.id);
    if (!sold) return;
    SetText(card.nameText,
        GameItemUtil::GetLanguageThenFormat("medicine_price",
            {sold->Number, sold->Number * sold->SellValue, Markup(GameItemUtil::GetItemName(-sold->CapitalType))}));
    SetText(card.numberText, sold->Number);
    constexpr float read = 1;  // second: it comes by itself, where others cost nothing
    if (std::exchange(isSeen_, true)) return;
    seenAt_ = FrameClock::Now();
    UnmeantTaps::IgnoreOn(card.confirmButton->node, read);
  }
  void ShowTips(const Offered& offer) override { TipsUtil::OnlyShowTipsByID(offer.id); }

  void Accept(const Offered& offer) override {
    const auto sold = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(offer.id);
    if (!buying_.Begin() || !sold) return;  // quick taps buy once
    if (GameItemUtil::GetCapitalNum(sold->CapitalType) < sold->Number * sold->SellValue)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    Send(BuyFromPedlar{sold->ID, sold->Number});
  }
  void Decline(const Offered& offer) override { HasDeclined(TypeOf(offer.id)) = true; }
};
REGISTER(MedicineOffer);
