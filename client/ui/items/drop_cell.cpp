/*
 * Fills the cells of drop lists and keeps a tap's target in step with the picture. SetDropItem
 * looks an item up and overwrites the cell's parts; SetDropAnew clears the cell first, then goes
 * through SetDropItem. ShowDrop bypasses the cell and fills an ordinary slot.
 */
#include "ui/items/drop_cell.h"

#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/widgets/shortcuts.h"

REGISTER(BossHomeDropCell);

static void ShowDropStars(const Ref<Rect>& row, int count) {
  constexpr int mayGo = 4;  // only these four are hidden again; the fifth stays once it has been shown
  for (int star = 1; row && star <= std::max(count, mayGo); ++star)
    SetActive({row->node, "star" + std::to_string(star)}, star <= count);
}

void BossHomeDropCell::Init() {  // for sheets that set no handler for the tap
  const Ref<TriggerListener> button = ButtonOn(node);
  if (button->triggers.empty()) button->AddListener(PointerKind::Click, {this, &BossHomeDropCell::ClickIcon});
}
void BossHomeDropCell::Reset() {
  LoopViewPoolCell::Reset();
  ShowStars(ui.starGo, 0);
  SetPhoto(ui.frame, "");
}
void BossHomeDropCell::ClickIcon() { TipsUtil::OnlyShowTipsByID(item_id); }

void SetDropItem(const Ref<LoopViewPoolCell>& cell, int item) {
  const Ref<BossHomeDropCell> drop = cell.As<BossHomeDropCell>();
  const ItemLook look = FindDropLook(item);
  // Returns before anything is written, so the old picture and the old item_id stay together.
  if (!drop || look.photo.empty()) return;
  FillSlot({drop->ui.icon, drop->ui.bg, drop->ui.frame}, look);
  ShowDropStars(drop->ui.starGo, look.star);
  SetRankNum(drop->ui.rankLevel, look.rank);
  drop->SetItemID(item);
}

void SetDropAnew(const Ref<LoopViewPoolCell>& cell, const ItemLook& look) {
  const Ref<BossHomeDropCell> drop = cell.As<BossHomeDropCell>();
  drop->Reset();
  SetRedQualityItemEffect(Ref<Node>(drop->node), look.color);
  // Set here too, because SetDropItem isn't reached without a picture, and a tap would open the
  // previous item's tips.
  drop->SetItemID(look.thing);
  if (look.photo.empty()) SetPhoto(drop->ui.icon, "");
  else SetDropItem(cell, look.thing);
  // Must follow SetDropItem, which writes its own rank into the same widget.
  SetEquipRankNum(drop->ui.rankLevel, look.rank);
}

void ShowDrop(WidgetOf<Node> slot, int thing) {
  ItemLook look = FindDropLook(thing);
  look.color = std::max(1, look.color);
  ShowItem(std::move(slot), look, "");
}
