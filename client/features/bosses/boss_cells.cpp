#include "features/bosses/boss_cells.h"

#include "tables/npcs.h"
#include "things/things.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/effects/ui_effect.h"

REGISTER(BossWorldBossCell);
REGISTER(BossWorldRecordCell);
REGISTER(BossWorldDropCell);
REGISTER(BossHomeBossCell);
REGISTER(BossHomeRecordCell);

void BossWorldBossCell::Show(int index, BossInfo& boss) {
  constexpr int grounds = 4;
  Reset();
  if (auto npc = FindNpc(boss.BossConfigID())) {
    if (!npc->SpecialPhoto.empty()) SetPhoto(ui.icon, npc->SpecialPhoto);
    SetText(ui.levelText, Format("Lv.{0}", {boss.Level()}));
    for (size_t i = 0; i < ui.bg->node->Children().size(); ++i)
      SetActive(ui.bg->node->Children()[i], int(i) + 1 == npc->PhotoBg);
    if (npc->PhotoBg == 0) SetPhoto(ui.bgs, Format("worldboss_{0}", {index % grounds + 1}));
    SetText(ui.nameText, GameItemUtil::GetLanguage(Format("name_{0}", {boss.BossConfigID()})));
  }
  const int grade = boss.Config() ? boss.Config()->BossValue : 0;
  SetActive(ui.jieText->node->Parent(), grade != 0);
  SetLanguageTextFormat(ui.jieText, "Boss_Value_Jie", {grade});
  SetActive(ui.peaceful, boss.Config() && boss.Config()->IsPeaceful > 0);
}

void BossWorldDropCell::ShowDrop(Ref<LoopViewPoolCell> cell, const int& thing) {
  cell->Reset();
  const int color = FindDropLook(thing).color;
  SetRedQualityItemEffect(Ref<Node>(cell->node), color);
  SetDropItem(cell, thing);
  TransformUtil::PlayEffectByColor(cell->node->FindBelow("effect"), std::max(1, color));
}

void BossWorldRecordCell::Show(const BossKillers::Killer& killer) {
  SetText(ui.time, killer.time);
  SetLanguageTextFormat(ui.killer, "BossHomePanel_1", {PlainText(killer.name)});
}
