/*
 * Fills one row of a companion list. The cells are pooled, so Reset wipes what the previous
 * companion left, including the battle mark, which Show doesn't touch.
 */
#include "kits/companions/companion_cell.h"

#include "core/texts/language.h"
#include "ui/items/quality.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

REGISTER(DevelopMainItemCell);

void DevelopMainItemCell::Reset() {
  LoopViewPoolCell::Reset();
  SetPhoto(ui_.equipIcon, "");
  SetText(ui_.nameText, "");
  SetActive(ui_.battle, false);
}

// Needs a companion with a model. The node takes the model's ID as its name, and the red point
// goes by the same ID.
void DevelopMainItemCell::Show(const Companion& whom, bool isActive, bool isChosen) {
  node->name = std::to_string(whom.model->ID);
  SetSelected(Ref<Node>(node), isChosen);
  FillSlot({ui_.equipIcon, {}, ui_.frame}, {.photo = whom.model->Photo, .color = whom.model->color});
  SetText(ui_.nameText, whom.Name());
  SetActive(ui_.lockTran, !isActive);
  ShowRedPoint(Ref<Node>(node), whom.model->ID);
}

// Call it after Show, which would overwrite the coloured name with the plain one.
void DevelopMainItemCell::ShowRank(const Companion& whom) {
  ShowQuality(ui_.bg, {}, whom.model->color);
  SetTextForColor(level, whom.RankText(), whom.model->color);
  SetTextForColor(ui_.nameText, whom.Name(), whom.model->color);
}
