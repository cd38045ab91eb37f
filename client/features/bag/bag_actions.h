#pragma once
#include "tables/equipment.h"
#include "ui/items/tips_util.h"

// What a player can do with a thing in his bag: the buttons of its tips. Whoever opens the tips keeps this as long
// as they are open.
//
//   actions = New<BagActions>(bag->GetViewObject(slot));
//   actions->ShowTips();
class BagActions : public Object {
 public:
  explicit BagActions(Ref<NetObject> thing);

  void ShowTips();       // with all that can be done
  void ShowEquipTips();  // with the three that a newly won thing needs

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
