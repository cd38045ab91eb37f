/*
 * Gathers the buttons for an item's tips and carries out the one that is tapped. The constructor
 * looks up the equipment row and the item row of the thing's config ID; either may be missing, so
 * they are tested before they are read. ShowTips and ShowEquipTips rebuild the lists of buttons
 * and callbacks and pass both to TipsUtil. The callbacks lead back into this object, which sends a
 * bag request, opens a panel or shows a message.
 */
#include "features/bag/bag_actions.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/open_with.h"
#include "net/network_manager.h"
#include "records/buffs.h"
#include "services/open_functions.h"
#include "tables/item_kinds.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "things/bag_requests.h"
#include "things/equip_check.h"
#include "things/worn_things.h"
#include "ui/openings/bag.h"
#include "ui/openings/companions.h"
#include "ui/openings/forge.h"
#include "ui/openings/friends.h"
#include "ui/openings/guild.h"
#include "ui/openings/honours.h"
#include "ui/openings/wardrobe.h"

using GameItemUtil::ShowSystemMessageByLanguage;

constexpr int companions = 11, market = 33;  // IDs of functions

// The lookups read the member, since the parameter has been moved from by then. This works because
// the header declares thing before piece_ and item_, and members are initialised in that order.
BagActions::BagActions(Ref<NetObject> its)
    : thing(std::move(its)),
      piece_(FindPiece(thing->ConfigID())),
      item_(GameItemUtil::GetItemMainCfg(thing->ConfigID())) {}

// ---- the buttons of the tips

void BagActions::Add(BUTTON_CONTENT button, void (BagActions::*action)()) {
  // Both lists grow only here, by one entry each, so a button and its action share an index.
  buttons_.push_back(button);
  callbacks_.push_back({this, action});
}
void BagActions::AddSell() {
  if (thing->GetPropInt("CanSell") == 1 && !GameItemUtil::EquipJudge(thing))
    Add(BUTTON_CONTENT::Sell, &BagActions::SellCallBack);
}

void BagActions::AddWear() {
  if (piece_) Add(BUTTON_CONTENT::Equip, &BagActions::DoWearEquip);
}

void BagActions::ShowTips() {
  const int id = thing->ConfigID();
  if (!piece_ && !item_) return;
  if (GameItemUtil::IsFashion(id)) {
    OpenPanel(TellAboutFashion{.piece = id, .buttons = FASHION_BUTTON_TYPE::Normal});
    return;
  }
  if (GameItemUtil::IsLooseMaterial(id)) return TipsUtil::OnlyShowTipsByNetObj(thing);

  buttons_.clear();
  callbacks_.clear();
  AddWear();
  AddSell();
  if (piece_) {
    // A wing leaves here with at most Equip and Sell; the tests for the other buttons don't run
    // for it.
    if (piece_->EquipType == "Wing") return TipsUtil::ClickWing(thing, buttons_, callbacks_);
    if (!piece_->DecomposeItems.empty()) Add(BUTTON_CONTENT::Resolve, &BagActions::ResolveEquipCallBack);
    if (thing->GetPropInt("Gral") > 0) Add(BUTTON_CONTENT::Donate, &BagActions::GuildDonateCallBack);
    if (thing->GetPropInt("BeautyExp") > 0) Add(BUTTON_CONTENT::BeautyEat, &BagActions::BeautyEatCallBack);
  }
  if (item_) {
    if (item_->Type == ItemKinds::Manual && !item_->DecomposeItems.empty())
      Add(BUTTON_CONTENT::KungfuResolve, &BagActions::KungfuResolveCallBack);
    if (thing->GetPropInt("IsUse") == 1) Add(BUTTON_CONTENT::Use, &BagActions::UseCallbcak);
  }
  TipsUtil::ShowTipsByButtons(thing, buttons_, callbacks_);
}
void BagActions::ShowEquipTips() {
  buttons_.clear();
  callbacks_.clear();
  AddSell();
  AddWear();
  if (item_ && thing->GetPropInt("IsUse") == 1) Add(BUTTON_CONTENT::Use, &BagActions::UseCallbcak);
  TipsUtil::ShowTipsByButtons(thing, buttons_, callbacks_);
}

// ---- using an item

void BagActions::Use() { BagRequests::Use(thing); }
void BagActions::AskToUse(std::string_view question) {
  GameItemUtil::CommonMessage({this, &BagActions::Use}, GameItemUtil::GetLanguage(question));
}

// If the item's buff would replace an active one, uses the item or asks first. It asks if the two have different
// levels.
bool BagActions::UseForBuff() {
  const Ref<RuleCfg> buff = item_->BufferID > 0 ? FindRule(item_->BufferID) : nullptr;
  if (buff)
    for (const Buffs& own : Buffs::Of(MainPlayer())) {
      const Ref<RuleCfg> running = FindRule(own.buff);
      // The first running buff of the same category decides. Levels 3 and 3 use the item at once,
      // 3 and 4 ask the player; both return true, so the caller must not use the item again.
      if (!running || running->Int("ReplaceCategory") != buff->Int("ReplaceCategory")) continue;
      if (running->Int("ReplaceLevel") == buff->Int("ReplaceLevel")) Use();
      else AskToUse("BufferChange_ui_1");
      return true;
    }
  return false;
}

// The cases are tried in order and the first that fits ends the method, so moving one changes what
// happens to an item that fits several. The slot is looked up at the tap, because the thing may
// have left the bag since the tips opened; 0 means that it has no place there.
void BagActions::UseCallbcak() {
  const int slot = BagRequests::PlaceOf(thing), id = thing->ConfigID();
  if (!item_ || slot == 0) return;
  if (id == Named::JadeOfExperience) {
    if (MainPlayer()->Get(prop::Level) < 55) return ShowSystemMessageByLanguage("system_92002101");
    if (thing->Get(prop::CurExp) >= thing->Get(prop::MaxExp)) OpenPanel(SpendFullJade{.slot = slot});
    return;
  }
  // The action is boxed to travel in the argument list. It is Use itself, so such an item never
  // reaches the buff check below.
  if (item_->UseNeedGold > 0) {
    OpenWith(
        "DeserveBuyPanel", "Init", {New<Box<GameItemUtil::Action>>(GameItemUtil::Action{this, &BagActions::Use}), id});
    return;
  }
  if (UseForBuff()) return;
  constexpr int choice = 12;
  if (item_->CustomType == choice) {
    OpenPanel(ChooseFromChest{.slot = slot, .thing = id});
    return;
  }
  // A value of 1199 goes on to the cases below, 1200 asks first.
  if (item_->PropName == "OffLineTime" && MainPlayer()->Get(prop::OffLineTime) > 1199) return AskToUse("offline_14");
  if (item_->PropName == "Density") {
    OpenPanel(ChooseFlowers{.flower = id});
    return;
  }
  if (item_->Type == ItemKinds::Batch) {
    // One item leaves no number to choose, and Popup 2 skips that choice for a stack too.
    if (thing->Get(prop::Amount) <= 1 || item_->Popup == 2) return Use();
    OpenWith("BatchUsePanel", "InitProp", {thing});
    return;
  }
  if (item_->Type == ItemKinds::Title) {
    OpenPanel(OfferTitle{.thing = id, .slot = slot});
    return;
  }
  if (!item_->UseHrefEvent.empty()) {
    HyperlinkManager::BeginHyperlink(ParseInt(item_->UseHrefEvent));
    return;
  }
  Use();
}

// ---- other actions

void BagActions::DoWearEquip() { EquipCheck::Wear(thing); }
void BagActions::SellCallBack() { BagRequests::Sell(thing); }
void BagActions::ResolveEquipCallBack() {
  if (piece_ && !piece_->DecomposeItems.empty()) OpenPanel(BreakDown{.piece = thing});
}
void BagActions::KungfuResolveCallBack() { OpenPanel(SellGear{.tab = 3}); }

void BagActions::GuildDonateCallBack() {
  if (MainPlayer()->Get(prop::GuildGuid) < 1) return ShowSystemMessageByLanguage("text_sell_guild");
  OpenPanel(VisitGuild{.place = "Warehouse", .button = "OnClickHallBtn"});
  OpenPanel("FactionWarehousePanel");
  ClosePanel("SellEquipPanel");
}
void BagActions::BeautyEatCallBack() {
  if (!ButtonControllerManager::CheckFunctionOpenByID(companions))
    return ShowSystemMessageByLanguage("text_sell_beauty");
  OpenPanel(SeeAllies{.page = "BeautyPanel", .further = "BeautyPrimordialUIPanel"});
  ClosePanel("SellEquipPanel");
}
void BagActions::PutOnSellCallback() {
  // The message for a locked function takes its text and number from this row, so without a row
  // the lock isn't tested.
  const Row<ButtonControl> function = FindFunction(market);
  if (function && !ButtonControllerManager::CheckFunctionOpenByID(market))
    return ShowSystemMessageByLanguage(function->LockTips, {std::to_string(function->UnlockNum)});
  const int slot = BagRequests::PlaceOf(thing);
  if (slot > 0) OpenPanel(OfferForSale{.thing = thing, .slot = slot});
}
void BagActions::DoRefineWing() { OpenPanel(SeeForge{.page = "WingRefiningPanel"}); }
