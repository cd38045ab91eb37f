/*
 * Lists the items of the subclass's kind with their counts and total worth, and hands those that
 * the player owns to Salvage. Show rebuilds things_ at the start and at each change of the bag,
 * and the button and the taps on slots read it.
 */
#include "kits/shop/salvage_panel.h"

#include "tables/items.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/widgets/node_looks.h"

void SalvagePanel::Init() {
  ReadManifest(ui);
  SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
  SetBtnClick(ui.m_decomposing_button, {this, [this] {
    std::vector<ThingsOfAKind> owned = things_;
    // Kinds with a count of 0 have a slot but must not be sent, so they are removed from a copy.
    std::erase_if(owned, [](const ThingsOfAKind& things) { return things.count < 1; });
    if (owned.empty()) return;
    Salvage(owned);
    Close();
  }});
}
void SalvagePanel::Show() {
  things_.clear();
  int64_t sum = 0;
  for (auto& [id, item] : ConfigManager::Get<ItemMainCfgLoader>()->GetData()) {
    if (item.Script != "ToolItem" || item.Type != Kinds()) continue;
    const int64_t count = CountOf(item.ID);
    things_.push_back({.kind = item.ID, .count = int(count)});
    // Three items worth 10 each and two worth 5 give 40. The sum has a meaning only if all these
    // items share one currency, as currency_ keeps that of the last.
    sum += count * item.DecomposeCapitalNum;
    currency_ = item.DecomposeCapitalType;
  }
  const auto slots = ShowNumbered(ui.m_item, "item{0}", int(things_.size()), 1);
  for (size_t i = 0; i < slots.size(); ++i)
    FillSlot({slots[i], "icon", "bg", "frame", "num"}, things_[i].kind, int(things_[i].count));
  SetText(ui.m_num, sum);
}
void SalvagePanel::ItemIconClick(int, Ref<Node> slot) {
  // Slots count from 1, so "item1" is place 0. A key of 0 wraps round to a huge number and fails
  // the check below.
  const auto place = size_t(KeyOf(slot, "item") - 1);
  if (place < things_.size()) TipsUtil::OnlyShowTipsByID(things_[place].kind);
}
void SalvagePanel::CapitalIconClick() {
  const int thing = ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(currency_);
  if (thing > 0) TipsUtil::OnlyShowTipsByID(thing);
}
