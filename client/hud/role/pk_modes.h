#pragma once
#include "entity/relations/rule_utils.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// Whom the player attacks: his mode, and the list of those that the scene allows. Stands on the list's frame.
//
//   modes = ui.m_modeSelect->node->GetOrAdd<PkModes>();
//   modes->Fill(ui.m_modeSelectScrollView), modes->ShowMode(ui.m_relationTxt);

struct CityPanelRelationManifest {
  WIDGET(Text, text);           // what it is called
  WIDGET(Rect, BgTransform);    // a child for each mode
  WIDGET(Text, ModelText);      // whom one attacks in it
};

// A mode that the player may choose.
class CityPanelRelationCell : public LoopViewPoolCell {
 public:
  CityPanelRelationManifest ui;
  int ModeType = 0;
  void Init() override { ReadManifest(ui); }
};

class PkModes : public Component {
 public:
  void Fill(const Ref<LoopVerticalScrollView>& list);
  void Open(bool open);  // says so when there is nothing to choose
  void Choose(const Ref<Node>& button);  // of a row, or in one
  static void ShowMode(const Ref<Text>& name);  // the player's own
  static std::vector<PK_MODE> Allowed(int scene);  // by the scene's "PKMode"

 private:
  void ShowRow(Ref<LoopViewPoolCell> cell, int index);
  std::vector<PK_MODE> modes_;
};
