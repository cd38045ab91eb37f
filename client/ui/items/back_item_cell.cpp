/*
 * Fills a bag slot in steps that build on each other. Show clears everything and draws the item,
 * so ShowWorth and ShowRank must come after it, or their marks are lost.
 */
#include "ui/items/back_item_cell.h"

#include "net/net_object_manager.h"
#include "tables/equipment.h"
#include "things/equip_check.h"
#include "things/worn_things.h"
#include "ui/items/quality.h"
#include "ui/widgets/node_looks.h"

REGISTER(BackItemCell);

void BackItemCell::ShowStars(int count) { ::ShowStars(ui.star, count); }

void BackItemCell::Reset() {
  // Cells are reused for other items, so each mark that an earlier item may have left is turned
  // off here.
  LoopViewPoolCell::Reset();
  FillSlot({ui.photo, {}, ui.photobg, ui.itemval, ui.equipJieNum, ui.star}, nullptr);
  SetPhoto(ui.photobj, "article_bg_1");
  SetActive(ui.discrepancy, false);
  SetActive(ui.chosen, false);
  Mark(false, false, false);
}

void BackItemCell::Show(const Ref<NetObject>& thing) {
  Reset();
  if (thing) FillSlot({ui.photo, ui.photobj, ui.photobg, ui.itemval}, thing);
}

void BackItemCell::Mark(bool better, bool worse, bool mayWear) {
  SetActive(ui.rise, better);
  SetActive(ui.fall, worse);
  SetActive(ui.prompt_tween, mayWear);
}

void BackItemCell::ShowRank(const EquipMainCfg& piece) {
  ShowStars(piece.Star);
  SetEquipRankNum(ui.equipJieNum, piece.Rank);
}
void BackItemCell::ShowWorth(const Ref<NetObject>& thing, int (*worth)(const Ref<NetObject>&)) {
  // Needs a thing; an empty slot must not get here. Anything other than player gear returns
  // without marks.
  auto row = FindPiece(thing->ConfigID());
  if (!row || !GameItemUtil::IsPlayerEquip(thing->ConfigID())) return;
  ShowRank(*row);
  // Gear of another profession gets only that mark and isn't compared.
  if (!IsForProfession(row->Prof, MainPlayer()->Get(prop::Prof))) return SetActive(ui.discrepancy, true);

  const Ref<NetObject> worn = EquipCheck::WornRival(thing);
  // Worth 120 against a worn 100 shows the rise, 80 the fall, and 100 neither. With nothing worn
  // any piece is better, but one with an EnableTime above 0 then gets no rise, though it may still
  // be marked as wearable.
  const bool isBetter = !worn || worth(thing) > worth(worn), isLent = !worn && thing->Get(prop::EnableTime) > 0;
  Mark(isBetter && !isLent, worn && worth(thing) < worth(worn), isBetter && EquipCheck::CanWear(thing));
}
