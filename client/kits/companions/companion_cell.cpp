#include "kits/companions/companion_cell.h"


REGISTER(DevelopMainItemCell);

void DevelopMainItemCell::Reset() {
  LoopViewPoolCell::Reset();
  SetPhoto(ui_.equipIcon, "");
  SetText(ui_.nameText, "");
  SetActive(ui_.battle, false);
}
