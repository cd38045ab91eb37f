/*
 * Clears what a pooled plate showed for its last owner, since Plates::Fetch resets a plate each
 * time it hands one out.
 */
#include "entity/plates/plate_cells.h"

REGISTER(ModelTopImageCell);
REGISTER(ModelTopNameCell);
REGISTER(ModelNpcHpCell);
REGISTER(ModelCarCell);
REGISTER(ModelDialogueCell);
REGISTER(ModelTopCell);
REGISTER(ModelTopGuardCell);

static void HideAll(std::initializer_list<WidgetOf<Node>> nodes) {
  for (auto& node : nodes) SetActive(node, false);
}

void ModelTopImageCell::Reset() {
  LoopViewPoolCell::Reset();
  HideAll({ui.guild, ui.belong});
}
void ModelTopNameCell::Reset() {
  LoopViewPoolCell::Reset();
  SetText(ui.nameText, "");
  SetActive(ui.nameText, true);
  HideAll({ui.nameEffectText, ui.accept, ui.success});
}
// Stays hidden after a reset, so whoever shows a text must activate the node.
void ModelDialogueCell::Reset() {
  LoopViewPoolCell::Reset();
  node->SetActive(false);
}
void ModelTopCell::Reset() {
  LoopViewPoolCell::Reset();
  SetText(ui.nameText, "");
}
void ModelTopGuardCell::Reset() {
  LoopViewPoolCell::Reset();
  // 1 is a full bar.
  SetSlider(ui.guardSlider, 1);
  SetText(ui.nametText, "");
}
