#pragma once  // To let the player turn all items of some kinds into a currency at once: SalvagePanel
#include "records/kinds.h"
#include "ui/panel.h"

struct SalvagePanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Rect, m_item);  // has a slot for each kind, from "item1" on, with "icon", "frame", "bg" and "num"
  WIDGET(Text, m_num);   // how much the player gets for all of them
  WIDGET(TriggerListener, m_decomposing_button);
};

// Shows how many items of each kind the player has, and what they are worth together.
//
//   class CrystalsPanel : public SalvagePanel {
//     int Kinds() const override { return 3100; }
//     void Salvage(const std::vector<ThingsOfAKind>& all) override { Send(ResolveCrystals{all}); }
//   };
class SalvagePanel : public UIBase {
 protected:
  HANDLER(ItemIconClick);
  HANDLER(CapitalIconClick);  // a tap on the currency

 private:
  virtual int Kinds() const = 0;  // the Type of these items in the table of items
  virtual void Salvage(const std::vector<ThingsOfAKind>& all) = 0;

  void Init() override;
  void OnStart() override { Show(); }
  void Register() override { Listen(VIEW_ID_EQUIP_BAG, {this, &SalvagePanel::Show}); }
  void Show();
  void ItemIconClick(int, Ref<Node> slot);
  void CapitalIconClick();

  SalvagePanelManifest ui;
  std::vector<ThingsOfAKind> things_;
  int currency_ = 0;
};
