/*
 * Fills the rows that several boss screens share: a boss, an item that it drops, and who defeated
 * it. BossWorldBossCell::Show asks GroundsFor which nodes hold the backgrounds, so a derived cell
 * can choose other nodes and keep the rest. It resets the row first, because rows are used again.
 */
#include "features/bosses/boss_cells.h"

#include "tables/npcs.h"
#include "ui/effects/play_effect_by_color.h"

REGISTER(BossWorldBossCell);
REGISTER(BossWorldRecordCell);
REGISTER(BossWorldDropCell);
REGISTER(BossHomeBossCell);
REGISTER(BossHomeRecordCell);

// The backgrounds for a boss. Bosses of the cross servers show the plain one on the node of the special ones.
static bool IsAcrossServers(const BossInfo& boss) { return boss.Config() && boss.Config()->PageType >= 5; }
BossWorldBossCell::Grounds BossWorldBossCell::GroundsFor(const BossInfo& boss) const {
  return {ui.bg, IsAcrossServers(boss) ? ui.bg : ui.bgs};
}

void BossWorldBossCell::Show(int index, BossInfo& boss) {
  constexpr int grounds = 4;
  Reset();
  node->name = std::to_string(index);  // content finds the row by this name
  if (auto npc = FindNpc(boss.BossConfigID())) {
    if (!npc->SpecialPhoto.empty()) SetPhoto(ui.icon, npc->SpecialPhoto);
    SetText(ui.levelText, Format("Lv.{0}", {boss.Level()}));
    const auto [special, plain] = GroundsFor(boss);
    // Children count from 1 here: a PhotoBg of 2 shows the second child, and 0 hides them all.
    for (auto& ground : special->node->Children()) SetActive(ground, ground->SiblingIndex() + 1 == npc->PhotoBg);
    // Four pictures take turns: rows 0 to 3 get pictures 1 to 4, and row 4 starts again at 1.
    if (npc->PhotoBg == 0 || IsAcrossServers(boss))
      SetPhoto(Ref<Node>(plain->node), Format("worldboss_{0}", {index % grounds + 1}));
    SetText(ui.nameText, GameItemUtil::GetLanguage(Format("name_{0}", {boss.BossConfigID()})));
  }
  const int grade = boss.Config() ? boss.Config()->BossValue : 0;
  SetActive(ui.jieText->node->Parent(), grade != 0);
  SetLanguageTextFormat(ui.jieText, "Boss_Value_Jie", {grade});
}

void BossWorldDropCell::ShowDrop(Ref<LoopViewPoolCell> cell, const int& thing) {
  // The type of the cell, not the item, decides which lookup is used.
  const ItemLook look = cell.As<BossWorldDropCell>() ? FindGoodsLook(thing) : FindDropLook(thing);
  SetDropAnew(cell, look);
  if (const Ref<Rect>& effect = cell.As<BossHomeDropCell>()->ui.effect)
    TransformUtil::PlayEffectByColor(effect->node, std::max(1, look.color));
}

void BossWorldRecordCell::Show(const BossKillers::Killer& killer) {
  SetText(ui.time, killer.time);
  SetLanguageTextFormat(ui.killer, "BossHomePanel_1", {PlainText(killer.name)});
}
