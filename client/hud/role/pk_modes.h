#pragma once
#include "entity/relations/rule_utils.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// The player's PK mode, which says whom the player attacks, and the list of the modes that the scene allows. Add it to
// the list's frame.
//
//   modes = ui.m_modeSelect->node->GetOrAdd<PkModes>();
//   modes->Fill(ui.m_modeSelectScrollView), modes->ShowMode(ui.m_relationTxt);

struct CityPanelRelationManifest {
  WIDGET(Text, text);           // the mode's name
  WIDGET(Rect, BgTransform);    // a child for each mode
  WIDGET(Text, ModelText);      // whom the player attacks in this mode
};

// A mode in the list.
class CityPanelRelationCell : public LoopViewPoolCell {
 public:
  CityPanelRelationManifest ui;
  int ModeType = 0;
  void Init() override { ReadManifest(ui); }
};

class PkModes : public Component {
 public:
  void Fill(const Ref<LoopVerticalScrollView>& list);
  void Open(bool open);  // shows a message instead if the scene allows no mode
  void Choose(const Ref<Node>& button);  // `button` is a row, or inside one
  static void ShowMode(const Ref<Text>& name);  // shows the player's current mode
  static std::vector<PK_MODE> Allowed(int scene);  // `scene` is the scene's "PKMode"

 private:
  void ShowRow(Ref<LoopViewPoolCell> cell, int index);
  std::vector<PK_MODE> modes_;
};
