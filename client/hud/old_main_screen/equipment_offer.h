#pragma once
#include <map>

#include "net/subscriptions.h"
#include "play/state/item_prompt.h"
#include "ui/manifest.h"
#include "ui/widgets/shortcuts.h"

// Offers pieces from the bag that are better than the player's equipment, one by one. There is one offer per equipment
// slot.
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
  void Follow();  // listens to the bag and the worn equipment; the first call also searches the bag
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
  std::vector<Ref<NetObject>> offered_, waiting_;  // waiting: the server hasn't sent their grade yet
  std::map<const NetObject*, Equip_Type> buttons_;  // what the button does, for each offered piece
  Subscriptions views_;
};
