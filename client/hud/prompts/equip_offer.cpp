/*
 * Offers the player gear that is better than what he wears. A bag change puts an ungraded piece in
 * waiting_, OnUpdate takes it out once it can be judged, and Consider compares grades and leaves
 * the best one per EquipType on offer. The player's answer then goes through Accept or Decline,
 * which both end in Wear when the piece is to be put on.
 */
#include "core/config/system_cfg.h"
#include "hud/prompts/better_equipment.h"
#include "hud/prompts/offer_kind.h"
#include "services/open_functions.h"
#include "tables/equipment.h"
#include "things/bag_requests.h"
#include "things/equip_check.h"
#include "things/gear_values.h"
#include "things/worn_things.h"
#include "ui/items/tips_util.h"

using BetterEquipment::TypeOf;

// A piece has come that is better than what he wears there.
class EquipOffer : public OfferKind {
  std::vector<Ref<NetObject>> waiting_;  // until the server has told how good they are

  // ---- when it is due

  OPERATION(EquipBagViewChange);
  // A piece that leaves is taken out of waiting_ as well as out of the offers, or OnUpdate could
  // still offer it afterwards.
  void EquipBagViewChange(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
    if (!thing) return;
    if (change == NetViewChangeTypes::Remove) {
      std::erase(waiting_, thing);
      Remove(thing->ConfigID(), thing);
    }
    if (change != NetViewChangeTypes::Add) return;
    if (BetterEquipment::IsForPlayer(thing) && GradeOf(thing) <= 0) waiting_.push_back(thing);
    constexpr int firstPieces[] = {20110201, 20120201, 20130201}, guide = 20013;
    if (std::ranges::count(firstPieces, thing->ConfigID()) && MainPlayer()->Get(prop::GuideID) == guide)
      OpenPanel("EquipShowUIPanel", UILAYER::NORMAL, {thing});
  }
  // With no worn rival there is nothing to compare, so such a piece goes on to Consider without
  // waiting for its grade. What isn't player equipment leaves waiting_ without an offer.
  void OnUpdate() override {
    std::erase_if(waiting_, [this](const Ref<NetObject>& piece) {
      const bool isWeighed = GradeOf(piece) > 0 || !EquipCheck::WornRival(piece);
      if (isWeighed && GameItemUtil::IsPlayerEquip(piece->ConfigID())) Consider(piece);
      return isWeighed;
    });
  }
  // Equal grades lose. With 50 worn, a piece of 50 is dropped; one of 60 pushes out an offered 55
  // of the same EquipType, and a later 58 stops at that 60.
  void Consider(const Ref<NetObject>& piece) {
    if (const Ref<NetObject> worn = EquipCheck::WornRival(piece)) {
      if (GradeOf(worn) >= GradeOf(piece)) return;
      const auto rival = std::ranges::find_if(All(), [&](const Offered& offer) {  // it takes the place of a lesser one
        return offer.kind.get() == this && offer.piece &&
            offer.piece->Get(prop::EquipType) == piece->Get(prop::EquipType);
      });
      if (rival != All().end()) {
        if (GradeOf(rival->piece) >= GradeOf(piece)) return;
        // Remove changes the list that rival points into, so the piece is passed as a Ref of its
        // own and rival must not be used afterwards.
        Remove(rival->id, Ref(rival->piece));
      }
    }
    Add(piece->ConfigID(), piece);
  }
  bool IsStillMeant(const Offered& offer) override { return BagRequests::PlaceOf(offer.piece) > 0; }

  // The limit itself waits: with EquipLevel at 5, rank 4 confirms itself and rank 5 does not.
  bool ConfirmsItself(const Offered& offer) override {  // pieces of a high rank wait for the player
    return FindLook(offer.piece).rank < ParseInt(SystemValue("AutoEquip", "EquipLevel"));
  }

  // ---- what he sees

  void Show(const Offered& offer, OfferCard& card) override {
    const ItemLook look = FindLook(offer.piece);
    card.Say("normal_ui_02", TypeOf(offer.piece) == Equip_Type::See ? "Tips_10" : "Tips_9");
    card.ShowLook(look);
    card.ShowName(offer.id, look.color);
    SetEquipRankNum(card.rankText, look.rank);
    SetActive(card.up, true);
    SetActive(card.m_equipStar, true);
    // Counts each child, lit or not: with look.star at 3, children 0, 1 and 2 are switched on and
    // the rest off.
    int star = 0;
    if (card.m_equipStar)
      for (auto& mark : card.m_equipStar->node->Children()) mark->SetActive(star++ < look.star);
  }
  void ShowTips(const Offered& offer) override { TipsUtil::OnlyShowTipsByNetObj(offer.piece); }

  // ---- his answer

  void Accept(const Offered& offer) override { Wear(offer.piece); }
  // This offer must have left All() before the call, or the list could not be empty here.
  void Decline(const Offered& offer) override {
    constexpr int beginner = 200;  // they wear the last piece that is offered all the same
    if (All().empty() && MainPlayer()->Get(prop::Level) <= beginner && TypeOf(offer.piece) == Equip_Type::Wear)
      Wear(offer.piece);
  }
  static void Wear(const Ref<NetObject>& piece) {  // or he reads about it, when he can't yet
    if (TypeOf(piece) == Equip_Type::Wear) return EquipCheck::PutOn(piece);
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
