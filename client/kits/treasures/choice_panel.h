#pragma once  // To ask which treasure of a bag goes into a place: TreasureChoicePanel, the part treasure_choice
#include "tables/property_texts.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct TreasureChoiceCellManifest {
  WIDGET(Rect, slot);
  WIDGET(Text, nameText);
  WIDGET(Text, m_prop);
  WIDGET(Rect, existingTran);  // one of its kind is worn already
};
class TreasureChoiceCell : public CellOf<TreasureChoiceCellManifest> {};

struct TreasureChoiceManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, TreasureChoiceCell);
  WIDGET(Text, hint);
};

// Base of the dialogs that ask which of the treasures in a bag is to go into a place, the first argument: the part
// `treasure_choice`. Those whose kind is worn elsewhere come last and can't be chosen.
class TreasureChoicePanel : public UIBase {
 protected:
  using Treasure = Ref<NetObject>;
  TreasureChoicePanel(E_VIEW_ID_DEF bag, E_VIEW_ID_DEF box) : bag_(bag), box_(box) {}
  virtual bool Fits(const Treasure& treasure, int place) const = 0;
  virtual bool IsKindWorn(const Treasure& treasure, int place) const = 0;
  virtual std::string GainsOf(const Treasure& treasure) const { return GameItemUtil::GainLines(treasure, "   "); }
  virtual bool IsOpen(int) const { return true; }  // or it says why not
  // among those of a quality, the lowest first
  virtual int OrderOf(const Treasure& treasure) const { return -treasure->ConfigID(); }

  void Init() override;
  void OnStart() override;
  void Register() override;
  TreasureChoiceManifest ui;

 private:
  HANDLER(OnCellClick);
  void OnCellClick(int, Ref<Node> cell);
  void Show(Ref<LoopViewPoolCell> cell, const Treasure& treasure);
  std::vector<Treasure> Fitting() const;
  const E_VIEW_ID_DEF bag_, box_;
  ListRows<Treasure> treasures_;
  int place_ = 0;
};
