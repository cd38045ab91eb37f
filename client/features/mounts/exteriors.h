#pragma once
#include "features/mounts/mounts.h"
#include "ui/lists/chosen_rows.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// The looks of all mounts, each beside the player's own. He may ride the look of any that is no better than his.

struct RidingCellManifest {
  WIDGET(Text, item_name);
  WIDGET(Rect, notice);  // the player rides this look
};
class RidingCell : public CellOf<RidingCellManifest> {};

struct ExteriorsManifest {
  WIDGET(Rect, m_own);         // the player's mount, or
  WIDGET(Rect, m_appearance);  // these
  WIDGET(LoopVerticalScrollView, m_scrollView, RidingCell);
  WIDGET(UIModel, m_wai);
  WIDGET(Text, m_HpValue);
  WIDGET(Text, m_PhyAtkValue);
  WIDGET(Text, m_DefValue);
  WIDGET(Text, m_SpeedValue);
  WIDGET(Text, m_AddHp);       // how much more such a mount would give
  WIDGET(Text, m_AddPhyAtk);
  WIDGET(Text, m_AddDef);
  WIDGET(Text, m_AddSpeed);
  WIDGET(Text, m_condition);
  WIDGET(TriggerListener, m_replace);
};

class Exteriors : public Object {
 public:
  explicit Exteriors(ExteriorsManifest& ui);
  void Open();
  void Close() { Turn(false); }
  void Refresh();           // the player rides another look now
  void Choose(const Ref<Node>& cell);
  void DoReplace();

 private:
  void Turn(bool open) {
    SetActive(ui_.m_own, !open);
    SetActive(ui_.m_appearance, open);
  }
  void ShowLook(Ref<LoopViewPoolCell> cell, const int& look);
  void ShowExtrior();
  ExteriorsManifest& ui_;  // of the panel that has this
  ChosenRows<int> looks_;
  FigureFrame frame_;
};
