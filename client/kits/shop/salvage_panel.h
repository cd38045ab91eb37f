#pragma once  // To turn all things of some kinds into a currency at once: SalvagePanel
#include "records/kinds.h"
#include "ui/panel.h"

struct SalvagePanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Rect, m_item);  // a slot for each kind, from "item1" on: "icon", "frame", "bg" and "num"
  WIDGET(Text, m_num);   // what all of them turn into
  WIDGET(TriggerListener, m_decomposing_button);
};

// How many the player has of each kind, and what they turn into together.
//
//   class CrystalsPanel : public SalvagePanel {
//     int Kinds() const override { return 3100; }
//     void Salvage(const std::vector<ThingsOfAKind>& all) override { Send(ResolveCrystals{all}); }
//   };
class SalvagePanel : public UIBase {
 protected:
  HANDLER(ItemIconClick);
  HANDLER(CapitalIconClick);  // of the currency

 private:
  virtual int Kinds() const = 0;  // the Type that they have in the table of items
  virtual void Salvage(const std::vector<ThingsOfAKind>& all) = 0;

  void Init() override;
  void OnStart() override { Show(); }
  void Register() override { Listen(VIEW_ID_EQUIP_BAG, {this, &SalvagePanel::Show}); }
  void Show();
  void ItemIconClick(int, Ref<Node> slot);
  void CapitalIconClick();

  SalvagePanelManifest ui;
  std::vector<ThingsOfAKind> things_;
  Refs<Node> slots_;  // where they are shown, one by one
  int currency_ = 0;
};
