#pragma once  // To have a switch that lets the shop help out: AutoBuyItem, the part auto_buy
#include "net/subscriptions.h"
#include "ui/buttons/trigger_listener.h"
#include "things/things.h"

// The switch of panels that spend things: whether what is missing is bought. The panel reads its state
// and buys.
class AutoBuyItem : public Component {
  void StateChanged();
  using Switch = Property<int, &AutoBuyItem::StateChanged>;

 public:
  FIELD(int, itemID);
  FIELD(int, itemCount);
  FIELD(Ref<Node>, m_objState);  // shown while it is on
  FIELD(Switch, State, this);    // 1 on, 0 off
  FIELD(Ref<Node>, coin);        // what the next purchase would cost
  FIELD(Ref<Node>, price);
  void Offer(int item, int count);
  Things Price() const;  // of what it would buy next; none while it is off
  Things NextTaken() const;  // what the next step takes, or what the shop does where that is missing

  HANDLER(triggerAction);  // for a switch with a button of its own
  void triggerAction(int, Ref<Node>) { State = State != 1; }

 private:
  void OnCreate() override {
    TriggerListener::Get(node)->AddListener(PointerKind::Click, {this, &AutoBuyItem::triggerAction});
  }
  void ShowPrice();
  Subscriptions purse_;  // what he can pay decides who sells it, what he has how many
};
