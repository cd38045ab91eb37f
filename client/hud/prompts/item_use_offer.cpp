/*
 * Offers things in the bag that ask to be used, and uses them or opens their window when the
 * player agrees. New things come in through EquipBagViewChange, growing stacks through the
 * listeners that Follow sets up, and ShowItem takes things named from elsewhere. Accept first
 * clears surplus offers of the same item and then chooses by the row's Popup value what happens.
 */
#include <map>

#include "core/texts/language.h"
#include "hud/prompts/offer_kind.h"
#include "records/honours.h"
#include "tables/honours.h"
#include "tables/item_kinds.h"
#include "tables/items.h"
#include "things/bag_requests.h"
#include "ui/items/tips_util.h"

// Decides both which items Follow listens to and which new ones EquipBagViewChange offers, so a
// change here reaches both ways in.
static bool AsksToBeUsed(const ItemMainCfg& item) {  // as soon as he has it
  const bool costsGold = item.UseNeedGold > 0;       // he is asked, in the bag
  return item.Popup != 0 && !costsGold &&
      (item.Type == ItemKinds::Batch || item.Type == ItemKinds::Title || item.PropName == "OffLineTime");
}
// The limit counts as long: at 1200 Accept asks first, at 1199 it uses the thing at once.
static bool WouldBeWasted(const ItemMainCfg& item) {  // he has rest for long
  constexpr int longRest = 1200;
  return item.PropName == "OffLineTime" && MainPlayer()->Get(prop::OffLineTime) >= longRest;
}
// Only a title whose until is 0 counts. With any other value the item that gives it can still be
// offered.
static bool GivesKnownTitle(int item) {
  for (const Titles& own : Titles::Of(MainPlayer())) {
    const auto title = ConfigManager::Get<TitleMainCfgLoader>()->GetConfig(own.title);
    if (title && title->ActiveItemID == item && own.until == 0) return true;
  }
  return false;
}

// A thing in his bag asks to be used.
class ItemUseOffer : public OfferKind {
  // What joins others of its kind is as new as what comes alone.
  std::map<int, int64_t> amounts_;
  // The amounts are noted before any change is heard, so that OnAmountOf has something to compare
  // the first change with.
  void Follow() override {
    changes_.Listen(VIEW_ID_EQUIP_BAG, {this, [this] { ShowAgain(); }});
    for (auto& [id, item] : ConfigManager::Get<ItemMainCfgLoader>()->GetData()) {
      if (!AsksToBeUsed(item)) continue;
      amounts_[id] = CountOf(id, VIEW_ID_EQUIP_BAG);
      changes_.Listen(VIEW_ID_EQUIP_BAG, id, {this, [this, id] { OnAmountOf(id); }});
    }
  }
  // Growth from 3 to 5 adds one offer. From 0 to 2 adds none, since a thing that is new in the bag
  // is left to EquipBagViewChange. The new amount is stored in either case, so a fall from 5 to 4
  // makes the next rise count from 4.
  void OnAmountOf(int item) {
    const int64_t now = CountOf(item, VIEW_ID_EQUIP_BAG), before = std::exchange(amounts_[item], now);
    if (before > 0 && now > before) Add(item);
  }

  OPERATION(ShowItem);
  void ShowItem(const Variant& thing) {
    if (const int item = ItemOf(thing)) AddAnother(item);
  }
  OPERATION(EquipBagViewChange);
  void EquipBagViewChange(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
    const auto item = thing ? GameItemUtil::GetItemMainCfg(thing->ConfigID()) : nullptr;
    if (item && change == NetViewChangeTypes::Remove) Remove(item->ID);
    if (item && change == NetViewChangeTypes::Add && AsksToBeUsed(*item)) AddAnother(item->ID);
  }

  bool IsStillMeant(const Offered& offer) override {
    return CountOf(offer.id, VIEW_ID_EQUIP_BAG) > 0 && !GivesKnownTitle(offer.id);
  }
  // Reaching NeedLevel is enough: with 30 needed, level 29 is too low and level 30 is not. An item
  // without a row is never held back here.
  bool IsOfNoUseYet(const Offered& offer) override {
    const auto item = GameItemUtil::GetItemMainCfg(offer.id);
    return item && MainPlayer()->Get(prop::Level) < item->NeedLevel;
  }
  bool ConfirmsItself(const Offered&) override { return true; }

  void Show(const Offered& offer, OfferCard& card) override {
    const auto item = GameItemUtil::GetItemMainCfg(offer.id);
    card.Say("", item && item->Popup == 2 ? "Button_tips_20" : "Button_tips_1");
    const ItemLook look = FindLook(offer.id);
    card.ShowLook(look);
    card.ShowName(offer.id, look.color);
    SetText(card.numberText, CountOf(offer.id));
  }
  std::string Countdown(const std::string&, int seconds) override {
    return GameItemUtil::GetLanguageThenFormat("PanelTextTools_96", {Format("({0}s)", {seconds})});
  }
  void ShowTips(const Offered& offer) override { TipsUtil::OnlyShowTipsByID(offer.id); }

  // The row and the thing are looked up before any offer is removed, so when either is missing, or
  // gold would be due, the other offers stay as they are.
  void Accept(const Offered& offer) override {
    constexpr int most = 20;
    const auto row = GameItemUtil::GetItemMainCfg(offer.id);
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    const Ref<NetObject> thing = bag ? bag->GetViewObjectByID(offer.id) : nullptr;
    if (!row || !thing) return;
    if (row->UseNeedGold > 0) return TipsUtil::OnlyShowTipsByID(offer.id);  // nothing is paid unasked
    const int slot = bag->IndexOf(thing);
    // Leaves fewer offers than there are pieces: with one piece and one more offer, that offer
    // goes; with three pieces and three offers, two stay. The check on thing must come before this
    // loop, because with a count of 0 its condition would hold for ever.
    const auto isTheSame = [&](const Offered& other) { return other.kind.get() == this && other.id == offer.id; };
    // told twice, by the bag and by itself: whoever closes its window has been asked
    while (std::ranges::count_if(All(), isTheSame) >= CountOf(offer.id, VIEW_ID_EQUIP_BAG)) Remove(offer.id);
    switch (row->Popup) {
      case 1:
        if (WouldBeWasted(*row)) return AskFirst(thing);
        // A stack is used up to 20 at a time: of 35 pieces 20 are used, of 7 all 7.
        BagRequests::Use(thing, std::min(most, bag->CountViewObjectConfigID(offer.id)));
        return;
      case 2:  // its window opens the next one, if he is there
        BagRequests::Use(thing, 1);
        return;
      case 3: OpenPanel("TitleObtainUIPanel", UILAYER::NORMAL, {offer.id, int(VIEW_ID_EQUIP_BAG), slot}); return;
      case 4: OpenPanel("ItemSelectPanel", UILAYER::NORMAL, {slot, offer.id}); return;
      default: return;
    }
  }
  void Decline(const Offered& offer) override {  // a prize has been told twice, by the bag and by itself
    while (Has(offer.id)) Remove(offer.id);
  }
  // The lambda holds its own Ref, so the thing can still be named when the player answers later.
  static void AskFirst(const Ref<NetObject>& thing) {
    GameItemUtil::CommonMessage(
        {thing.get(), [thing] { BagRequests::Use(thing); }}, {}, GameItemUtil::GetLanguage("offline_14"));
  }
};
REGISTER(ItemUseOffer);
