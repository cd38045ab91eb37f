#include "features/souls/worn_souls.h"
#include "net/network_manager.h"
#include "records/things.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "ui/items/item_slot.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"

struct SoulTipsPanelManifest {
  WIDGET(Rect, soul);
  WIDGET(Text, soulName);
  WIDGET(Text, gains);
  WIDGET(TriggerListener, puton);
  WIDGET(TriggerListener, putoff);
  WIDGET(TriggerListener, upgrade);
};

// A soul, and what may be done with it where it lies. The arguments are its container, the soul, and the place that it
// may go to.
class SoulTipsPanel : public UIBase {
  SoulTipsPanelManifest ui;
  Ref<NetObject> soul;
  int place = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.puton, {this, [this](int, Ref<Node>) { Move(VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX); }});
    SetBtnClick(ui.putoff, {this, [this](int, Ref<Node>) { Move(VIEW_ID_SOUL_BOX, VIEW_ID_SOUL_BAG); }});
    SetBtnClick(ui.upgrade, {this, [this](int, Ref<Node>) {
      OpenPanel(RaiseWornSoul{.soul = soul});
      Close();
    }});
  }
  void OnStart() override {
    int bag = 0;
    std::tie(bag, soul, place) = Given<int, Ref<NetObject>, int>();
    const bool isWorn = bag == VIEW_ID_SOUL_BOX;
    SetActive(ui.puton, soul && !isWorn);
    SetActive(ui.putoff, soul && isWorn);
    SetActive(ui.upgrade, soul && isWorn);
    if (!soul) return;
    ShowItem(ui.soul, soul);
    SetTextFormat(ui.soulName, "{0} Lv.{1}", {GameItemUtil::GetItemName(soul->ConfigID()), soul->Get(prop::Level)});
    SetText(ui.gains, GameItemUtil::GainLines(soul));
  }
  void OnClose() override { soul = nullptr; }
  void Move(E_VIEW_ID_DEF from, E_VIEW_ID_DEF to) {
    if (soul) Send(MoveThing{.from = from, .thing = soul, .to = to, .place = place});
    Close();
  }
};
REGISTER(SoulTipsPanel);
