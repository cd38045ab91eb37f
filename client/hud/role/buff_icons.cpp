/*
 * Keeps a row of pooled icons in step with the main player's buff record. Fill rebuilds the row,
 * and OnUpdate moves the shade of each icon by the server's time. Both rely on cells_ and rows_
 * matching by index, so Fill must run again after rows are added or removed.
 */
#include "hud/role/buff_icons.h"

#include "hud/role/vitals.h"
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "records/buffs.h"
#include "tables/rules.h"

REGISTER(CityPanelBufferCell);
REGISTER(BuffIcons);

bool BuffIcons::IsSeen(int buff) {
  Ref<RuleCfg> rule = FindRule(buff);
  // A buff without a rule counts as visible.
  return !rule || rule->Int("Invisible") < 1;
}

void BuffIcons::Fill() {
  Ref<NetObject> player = MainPlayer();
  if (!pool_ || !player) return;
  // The old cells go back first, so that the pool can hand them out again below.
  for (auto& cell : std::exchange(cells_, {})) pool_->PutItem(cell->node);
  rows_.clear();
  auto buffs = Buffs::Of(player);
  for (int row = 0; row < buffs.Count(); ++row) {
    const Buffs buff = buffs[row];
    if (buff.buff == 0 || !(showsAll_ || IsSeen(buff.buff))) continue;
    Ref<CityPanelBufferCell> cell = pool_->FetchItem<CityPanelBufferCell>();
    if (!cell) break;
    cell->config = buff.buff;
    cell->configName = buff.name;
    Ref<RuleCfg> rule = FindRule(cell->config);
    if (cell->Icon) cell->Icon->SetSpriteName(rule ? rule->GetProp("BufferIcon") : "");
    cell->node->SetParent(node);
    cell->node->SetLocalScale({1, 1, 1});
    cell->node->SetActive(true);
    cells_.push_back(cell);
    rows_.push_back(row);
  }
  node->SetActive(!cells_.empty());
}

// Updates in visible steps only, because each change redraws the icons.
void BuffIcons::OnUpdate() {
  constexpr float steps = 60;
  Ref<NetObject> player = MainPlayer();
  if (cells_.empty() || !player) return;  // no player during a reconnect
  const int64_t now = ServerTimeManager::GetServerTime();
  for (size_t i = 0; i < cells_.size(); ++i) {
    const Buffs buff = Buffs::Of(player)[rows_[i]];
    // Rounded down to sixtieths: the shade of a buff that lasts 120 seconds moves every 2 seconds.
    const float passed = std::floor(ShareOf(double(now - buff.start), double(buff.duration)) * steps) / steps;
    if (Ref<Image> shade = cells_[i]->ui.cd; shade && shade->fillAmount != passed) shade->fillAmount = passed;
  }
}
