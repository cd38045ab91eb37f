#pragma once  // To have a switch that lets the shop help out: AutoBuyItem, BuyMissing, the part auto_buy
#include "ui/buttons/trigger_listener.h"

// The switch of panels that spend things: whether what is missing is bought. The panel reads its state
// and buys. Whatever taps it in a sheet calls triggerAction.
class AutoBuyItem : public Component {
  void StateChanged();
  using Switch = Property<int, &AutoBuyItem::StateChanged>;

 public:
  FIELD(Refs<TriggerListener>, m_bindBtnList);  // that buy
  FIELD(int, itemID);
  FIELD(int, itemCount);
  FIELD(Ref<Node>, m_objState);  // shown while it is on
  FIELD(Switch, state, this);    // 1 on, 0 off

  HANDLER(triggerAction);
  void triggerAction() { state = state != 1; }
};

// Asks the shop for what is missing, as long as the switch is on; else, or where the panel has none, false.
bool BuyMissing(const Ref<AutoBuyItem>& shop, int thing, int count);
