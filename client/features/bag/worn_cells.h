#pragma once  // To show a worn piece or a kept weapon, and its actions: RoleBackpackCell, WeaponCartridgeCell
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

// A worn piece. A tap offers to take it off, and to strengthen its slot up to the piece's limit. After that, wings can
// be refined.
class RoleBackpackCell : public WornCell {
 public:
  void setNetObj(const Ref<NetObject>& object) override;

 private:
  HANDLER(ClickIcon);
  HANDLER(ClickIconRoleMain);
  void ClickIcon();
  void ClickIconRoleMain();  // only shows its tips
  void TakeOff();
  void Refine();
};

class WeaponCartridgeCell : public WornCell {
  HANDLER(ClickIcon);
  HANDLER(PutDownEquip);
  void ClickIcon();
  void PutDownEquip();
};
