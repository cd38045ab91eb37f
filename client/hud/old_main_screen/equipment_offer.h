#pragma once
#include <map>

#include "net/subscriptions.h"
#include "play/state/item_prompt.h"
#include "ui/manifest.h"
#include "ui/widgets/shortcuts.h"

// Offers the pieces of the bag that are better than what the player wears, one after the other: one for each place.
class EquipmentOffer : public Component {
 public:
  struct Manifest {
    WIDGET(Rect, m_equipReplace);  // the frame
    WIDGET(SImage, m_equipIcon);
    WIDGET(SImage, m_equipFrame);
    WIDGET(Text, m_equipName);
    WIDGET(Rect, m_equipStar);
    WIDGET(Text, m_equipBtnName);
    WIDGET(TriggerListener, m_equipBtn);
    WIDGET(TriggerListener, m_equipExit);
  };
  void SetUp(const Manifest& widgets);
  void Follow();  // bag and worn things; looks through the bag when it is the first time in this game
  void ShowTips();

 protected:
  void OnUpdate() override;

 private:
  void Consider(const Ref<NetObject>& piece);
  void Show();
  void ShowNext();
  void Wear();
  void OnBag(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing);
  void OnWorn(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing);

  Manifest ui;
  std::vector<Ref<NetObject>> offered_, waiting_;  // waiting: the server has not told their grade yet
  std::map<const NetObject*, Equip_Type> types_;  // what the button does with each that is offered
  Subscriptions views_;
};
