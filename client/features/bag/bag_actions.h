#pragma once
#include "tables/equipment.h"
#include "ui/items/tips_util.h"

// The buttons in the tips of an item in the bag, and what they do. The panel that opens the tips keeps this object
// while they are open.
//
//   actions = New<BagActions>(bag->GetViewObject(slot));
//   actions->ShowTips();
class BagActions : public Object {
 public:
  explicit BagActions(Ref<NetObject> thing);

  void ShowTips();       // with all buttons
  void ShowEquipTips();  // with only the three buttons for a new piece of equipment

  void DoWearEquip();
  void SellCallBack();
  void UseCallbcak();
  void ResolveEquipCallBack();
  void KungfuResolveCallBack();
  void GuildDonateCallBack();
  void BeautyEatCallBack();
  void PutOnSellCallback();
  void DoRefineWing();

  const Ref<NetObject> thing;

 private:
  void Add(BUTTON_CONTENT button, void (BagActions::*action)());
  void AddWear();
  void AddSell();
  bool UseForBuff();
  void Use();
  void AskToUse(std::string_view question);

  Row<EquipMainCfg> piece_;
  Row<ItemMainCfg> item_;
  TipsUtil::Buttons buttons_;
  TipsUtil::Actions callbacks_;
};
