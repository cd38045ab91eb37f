#pragma once  // To show a worn piece or a kept weapon, with what can be done with it: RoleBackpackCell, WeaponCartridgeCell
#include "ui/panel.h"

struct WornCellManifest {
  WIDGET(Rect, star);
  WIDGET(SImage, equip_icon);
  WIDGET(SImage, equip_frame);
  WIDGET(SImage, equip_bg);
  WIDGET(Text, rankLevel);
  WIDGET(Rect, wearEffect);
  WIDGET(Rect, showEffect);
};
class WornCell : public CellOf<WornCellManifest> {
 public:
  virtual void setNetObj(const Ref<NetObject>& object);
  void ShowWearEffect();
  Ref<NetObject> piece;
};

// Whoever taps it may take it off; its place is strengthened as far as the piece allows, and then wings are refined.
class RoleBackpackCell : public WornCell {
 public:
  void setNetObj(const Ref<NetObject>& object) override;

 private:
  HANDLER(ClickIcon);
  HANDLER(ClickIconRoleMain);
  void ClickIcon();
  void ClickIconRoleMain();  // only tells about it
  void TakeOff();
  void Refine();
};

class WeaponCartridgeCell : public WornCell {
  HANDLER(ClickIcon);
  HANDLER(PutDownEquip);
  void ClickIcon();
  void PutDownEquip();
};
