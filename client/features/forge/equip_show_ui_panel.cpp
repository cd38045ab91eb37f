/*
 * Shows one offered piece and, on confirmation, leads the player to it in the bag. The click opens
 * the bag and notes the time in leads_; OnUpdate waits until half a second has passed, asks the
 * bag for the piece's tips and closes this panel.
 */
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/openings/forge.h"
#include "ui/panel.h"

struct EquipShowUIPanelManifest {
  WIDGET(SImage, m_icon);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
  WIDGET(Text, m_name);
  WIDGET(Text, equipJieNum);
  WIDGET(Rect, m_star);
  WIDGET(TriggerListener, m_confirm);
};

// Shows a new player's first piece. Then the bag opens with the piece's tips.
class EquipShowUIPanel : public UIBase {
  EquipShowUIPanelManifest ui;
  Ref<NetObject> curEquip_;
  // Zero means that the player hasn't confirmed yet.
  double leads_ = 0;  // when it began to lead there

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_confirm, {this, [this] {
      // A second click would restart the wait and open the bag again.
      if (leads_ > 0) return;
      OpenPanel("BackSelectPanel");
      leads_ = FrameClock::Now();
    }});
  }
  void OnStart() override {
    leads_ = 0;
    curEquip_ = Given<OfferBetterGear>().piece;
    if (!curEquip_) return;
    const int id = curEquip_->ConfigID();
    FillSlot({ui.m_icon, ui.m_bg, ui.m_frame, {}, ui.equipJieNum, ui.m_star}, id);
    SetText(ui.m_name, GameItemUtil::GetItemName(id));
  }
  void OnUpdate() override {
    constexpr double untilTheBagIsThere = 0.5;
    if (leads_ == 0 || FrameClock::Now() - leads_ < untilTheBagIsThere) return;
    // If the piece can't be found in a view any more, the tips are skipped, but the panel still
    // closes.
    if (curEquip_ && NetObjectManager::GetViewObjectIndex(curEquip_) > 0)
      CallPanel("BackpackPanel", "DoShowEquipInfoPanel", {curEquip_});
    Close();
  }
};
REGISTER(EquipShowUIPanel);
