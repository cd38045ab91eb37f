#include "ui/items/item_slot.h"
#include "ui/openings/forge.h"
#include "ui/panel.h"

struct EquipShowUIPanelManifest {
  WIDGET(Rect, m_icon);
  WIDGET(Text, m_name);
  WIDGET(TriggerListener, m_confirm);
};

// A newcomer's first piece, and the way to it: the bag opens, and tells about it.
class EquipShowUIPanel : public UIBase {
  EquipShowUIPanelManifest ui;
  Ref<NetObject> curEquip;
  double leads = 0;  // since when

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_confirm, {this, [this](int, Ref<Node>) {
      if (leads > 0) return;
      OpenPanel("BackSelectPanel");
      leads = FrameClock::Now();
    }});
  }
  void OnStart() override {
    leads = 0;
    curEquip = Given<OfferBetterGear>().piece;
    ShowItem(ui.m_icon, curEquip);
    SetText(ui.m_name, curEquip ? GameItemUtil::GetItemName(curEquip->ConfigID()) : "");
  }
  void OnUpdate() override {
    constexpr double untilTheBagIsThere = 0.5;
    if (leads == 0 || FrameClock::Now() - leads < untilTheBagIsThere) return;
    if (curEquip && NetObjectManager::GetViewObjectIndex(curEquip) > 0)
      CallPanel("BackpackPanel", "DoShowEquipInfoPanel", {curEquip});
    Close();
  }
};
REGISTER(EquipShowUIPanel);
