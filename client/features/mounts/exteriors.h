#pragma once
#include "features/mounts/mounts.h"
#include "ui/lists/chosen_rows.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// The looks of all mounts, compared with the player's mount. The player can use any look that isn't better than the own
// mount.

struct RidingCellManifest {
  WIDGET(Text, item_name);
  WIDGET(Rect, notice);  // shown if the player uses this look
};
class RidingCell : public CellOf<RidingCellManifest> {};

struct ExteriorsManifest {
  WIDGET(Rect, m_appearance, "appearance");  // contains everything else
  WIDGET(LoopVerticalScrollView, m_scrollView, RidingCell);
  WIDGET(UIModel, m_wai);
  WIDGET(Text, m_HpValue);
  WIDGET(Text, m_PhyAtkValue);
  WIDGET(Text, m_DefValue);
  WIDGET(Text, m_SpeedValue);
  WIDGET(Text, m_AddHp);  // the difference to the player's mount
  WIDGET(Text, m_AddPhyAtk);
  WIDGET(Text, m_AddDef);
  WIDGET(Text, m_AddSpeed);
  WIDGET(Rect, m_AddHpBg, "appearance/horse_attribute/HP/bg");
  WIDGET(Rect, m_AddPhyAtkBg, "appearance/horse_attribute/PhyAtk/bg");
  WIDGET(Rect, m_AddDefBg, "appearance/horse_attribute/Def/bg");
  WIDGET(Rect, m_AddSpeedBg, "appearance/horse_attribute/MoveSpeed/bg");
  WIDGET(Text, m_condition);
  WIDGET(TriggerListener, m_replace);
};

class Exteriors : public Object {
 public:
  explicit Exteriors(ExteriorsManifest& ui);
  bool Open();  // false if the player has no mount
  void Close() { SetActive(ui_.m_appearance, false); }
  void Refresh();  // to be called when the player has changed the look
  void Choose(const Ref<Node>& cell);
  void DoReplace();

 private:
  void ShowLook(Ref<LoopViewPoolCell> cell, const int& look);
  void ShowChosen();
  ExteriorsManifest& ui_;  // belongs to the panel that owns this object
  ChosenRows<int> looks_;
  FigureFrame frame_;
};
