#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "hud/prompts/better_equipment.h"
#include "hud/prompts/known_gear.h"
#include "hud/prompts/offer_kind.h"
#include "net/things_in.h"
#include "records/skills.h"
#include "services/open_functions.h"
#include "tables/equipment.h"
#include "tables/tricks.h"
#include "things/bag_requests.h"
#include "things/equip_check.h"
#include "things/gear_grade.h"
#include "things/marks.h"
#include "things/worn_things.h"
#include "ui/items/tips_util.h"

using BetterEquipment::TypeOf;

static bool IsForSamePlace(const Ref<NetObject>& piece, const Ref<NetObject>& other) {
  return piece->GetPropString("EquipType") == other->GetPropString("EquipType");
}
static void TellWhatRanOut() {  // whatever he has for that place counts as new
  for (auto& worn : ThingsIn(VIEW_ID_EQUIP)) {
    if (!EquipCheck::HasRunOut(worn) || KnownGear::Has(worn)) continue;
    GameItemUtil::ShowSystemMessageByLanguage("lent_ran_out", {Markup(GameItemUtil::GetItemName(worn->ConfigID()))});
    for (auto& own : ThingsIn(VIEW_ID_EQUIP_BAG))
      if (IsForSamePlace(own, worn) && EquipCheck::CanWear(own)) KnownGear::Forget(own);
  }
}
// He has got rid of what he had taken off: what he has left for that place counts as new.
static void OfferRestFor(const Ref<NetObject>& gone) {
  if (!GameItemUtil::IsPlayerEquip(gone->ConfigID()) || EquipCheck::WornRival(gone)) return;
  for (auto& own : ThingsIn(VIEW_ID_EQUIP_BAG)) {
    const bool isLesser = own->GetPropInt("Grade") < gone->GetPropInt("Grade");
    if (isLesser && IsForSamePlace(own, gone) && EquipCheck::CanWear(own)) KnownGear::Forget(own);
  }
}
// Such as gems, in what counts now. Of weapons only the best one does: a new one of another kind puts none away, and
// still ends what has been made of them.
static bool LeavesNoWork(const Ref<NetObject>& piece) {
  return std::ranges::none_of(EquipCheck::Rivals(piece), HasWorkIn);
}
// Any other weapon would stay in its box.
static bool IsForStyleInUse(const Ref<NetObject>& piece) {
  const Row<EquipMainCfg> weapon = FindPiece(piece->ConfigID());
  if (!weapon || weapon->EquipType != "Weapon") return true;
  const auto takesIt = [&](int style) {
    const auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
    return row && row->WeaponType == weapon->WeaponType;
  };
  for (const StylesInUse& used : StylesInUse::Of(MainPlayer())) if (takesIt(used.style)) return true;
  return takesIt(MainPlayer()->GetPropInt("Faction"));
}

// A piece of his bag is better than what he wears there, unless he knows it. It doesn't matter since when it lies
// there: he has found it, reached its level, started the game again, or what he wore was lent, and gives nothing any
// more; he reads that, once.
class EquipOffer : public OfferKind {
  double nextLook_ = 0;  // through his bag
  Equip_Type shown_ = Equip_Type::Wear;

  // ---- when it is due

  void Follow() override {
    constexpr double arrival = 3;  // his things have come by then
    nextLook_ = FrameClock::Now() + arrival;
    for (auto worn : {VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX})  // he may take it off again before this is seen
      changes_.Listen(worn, {this, [] { KnownGear::AddWorn(); }});
  }
  OPERATION(EquipBagViewChange);
  void EquipBagViewChange(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
    if (thing && change == NetViewChangeTypes::Remove) {
      OfferRestFor(thing);
      Remove(thing->ConfigID(), thing);
    }
    if (!thing || change != NetViewChangeTypes::Add) return;
    if (BetterEquipment::IsForPlayer(thing)) {
      if (thing->GetPropInt("Grade") <= 0) KnownGear::Forget(thing);  // a new one
      nextLook_ = 0;
    }
    constexpr int firstPieces[] = {20110201, 20120201, 20130201}, guide = 20013;
    if (std::ranges::count(firstPieces, thing->ConfigID()) && MainPlayer()->GetPropInt("GuideID") == guide)
      OpenPanel("EquipShowUIPanel", UILAYER::NORMAL, {thing});
  }

  void OnUpdate() override {
    if (FrameClock::Now() < nextLook_) return;
    nextLook_ = FrameClock::Now() + 1;
    TellWhatRanOut();
    KnownGear::AddWorn();
    auto fresh = ThingsIn(VIEW_ID_EQUIP_BAG, [this](auto& piece) {
      return BetterEquipment::IsForPlayer(piece) && GameItemUtil::IsPlayerEquip(piece->ConfigID()) &&
          IsForStyleInUse(piece) && !EquipCheck::HasRunOut(piece) && !KnownGear::Has(piece) && !IsOffered(piece);
    });
    std::ranges::stable_sort(
        fresh, std::greater(), [](const Ref<NetObject>& piece) { return piece->GetPropInt("Grade"); });
    for (auto& piece : fresh) {
      Consider(piece);
      const bool isWeighed = piece->GetPropInt("Grade") > 0;  // the server tells its grade a little later
      if (isWeighed && !IsOffered(piece)) KnownGear::Add(piece);
    }
    const Ref<NetObject> first = All().empty() || All()[0].kind.get() != this ? nullptr : All()[0].piece;
    if (first && TypeOf(first) != shown_) ShowAgain();
  }
  bool IsOffered(const Ref<NetObject>& piece) const { return Has(piece->ConfigID(), piece); }
  // It takes the place of a lesser one. What he can't wear yet keeps nobody from wearing something now.
  void Consider(const Ref<NetObject>& piece) {
    if (!WouldStrengthen(piece)) return;
    const auto isRival = [&](const Offered& offer) {
      return offer.kind.get() == this && offer.piece && TypeOf(offer.piece) == TypeOf(piece) &&
          IsForSamePlace(offer.piece, piece);
    };
    const auto rival = std::ranges::find_if(All(), isRival);
    if (rival != All().end() && EquipCheck::WornRival(piece)) {
      if (rival->piece->GetPropInt("Grade") >= piece->GetPropInt("Grade")) return;
      Remove(rival->id, Ref(rival->piece));
    }
    Add(piece->ConfigID(), piece);
  }
  bool IsStillMeant(const Offered& offer) override {
    return BagRequests::PlaceOf(offer.piece) > 0 && !EquipCheck::HasRunOut(offer.piece) &&
        WouldStrengthen(offer.piece);
  }
  bool IsKept() override { return false; }  // it is found again there

  // ---- how urgent it is

  Urgency HowUrgent(const Offered&) override { return Urgency::BetterGear; }
  bool ConfirmsItself(const Offered& offer) override {  // pieces of a high rank wait for the player
    return TypeOf(offer.piece) == Equip_Type::Wear &&
        FindLook(offer.piece).rank < ParseInt(SystemValue("AutoEquip", "EquipLevel")) && LeavesNoWork(offer.piece);
  }

  // ---- what he sees

  void Show(const Offered& offer, OfferCard& card) override {
    const ItemLook look = FindLook(offer.piece);
    shown_ = TypeOf(offer.piece);
    const bool isForLater = shown_ == Equip_Type::See;
    card.Say(isForLater ? "gear_for_later" : "normal_ui_02", isForLater ? "Tips_10" : "Tips_9");
    card.ShowLook(look);
    card.ShowName(offer.id, look.color);
    SetEquipRankNum(card.rankText, look.rank);
    SetActive(card.up, true);
    SetActive(card.m_equipStar, true);
    int star = 0;
    if (card.m_equipStar) for (auto& mark : card.m_equipStar->node->Children()) mark->SetActive(star++ < look.star);
  }
  void ShowTips(const Offered& offer) override { TipsUtil::OnlyShowTipsByNetObj(offer.piece); }

  // ---- his answer

  void Accept(const Offered& offer) override {
    KnownGear::AddOnceHeard(offer.piece);
    Wear(offer.piece);
  }
  void Decline(const Offered& offer) override {
    constexpr int beginner = 200;  // they wear the last piece that is offered all the same
    KnownGear::Add(offer.piece);
    if (All().empty() && MainPlayer()->GetPropInt("Level") <= beginner && TypeOf(offer.piece) == Equip_Type::Wear &&
        LeavesNoWork(offer.piece))
      Wear(offer.piece);
  }
  static void Wear(const Ref<NetObject>& piece) {  // or he reads about it, when he can't yet
    if (BagRequests::PlaceOf(piece) < 1) return;
    if (TypeOf(piece) == Equip_Type::Wear) return EquipCheck::Wear(piece, EquipCheck::From::Prompt);
    TipsUtil::ShowTipsToWear(piece, {piece.get(), [piece] { EquipCheck::Wear(piece, EquipCheck::From::Prompt); }});
  }

  OPERATION(PutOnSellCallback);
  void PutOnSellCallback(Ref<NetObject> piece) {  // on the market
    constexpr int selling = 33;
    const int slot = BagRequests::PlaceOf(piece);
    if (slot > 0 && ButtonControllerManager::CheckFunctionOpenByID(selling, true))
      OpenPanel("ExchangesDealUIPanel", UILAYER::NORMAL, {piece, int(VIEW_ID_EQUIP_BAG), slot});
  }
};
REGISTER(EquipOffer);
