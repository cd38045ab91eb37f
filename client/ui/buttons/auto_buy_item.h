#pragma once  // To have a switch that buys missing items from the shop: AutoBuyItem, BuyMissing, the part auto_buy
#include "ui/buttons/trigger_listener.h"

// The switch "buy what is missing" of panels that use up items. The panel reads its state and buys. The button in the
// sheet calls triggerAction.
class AutoBuyItem : public Component {
  void StateChanged();
  using Switch = Property<int, &AutoBuyItem::StateChanged>;

 public:
  FIELD(Refs<TriggerListener>, m_bindBtnList);  // the buttons that buy
  FIELD(int, itemID);
  FIELD(int, itemCount);
  FIELD(Ref<Node>, m_objState);  // shown while the switch is on
  FIELD(Switch, state, this);    // 1: on, 0: off

  HANDLER(triggerAction);
  void triggerAction() { state = state != 1; }
};

// Buys missing items from the shop if the switch is on. Returns false if it is off or the panel has none.
// `onPoor` is called if the player can't pay.
bool BuyMissing(const Ref<AutoBuyItem>& shop, int thing, int count, const Callback<void()>& onPoor);
