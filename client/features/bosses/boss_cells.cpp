#include "features/bosses/boss_cells.h"

#include "tables/npcs.h"

REGISTER(BossWorldBossCell);
REGISTER(BossWorldRecordCell);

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
  SetActive(ui.jieText, grade != 0);
  SetLanguageTextFormat(ui.jieText, "Boss_Value_Jie", {grade});
  SetActive(ui.peaceful, boss.Config() && boss.Config()->IsPeaceful > 0);
}

void BossWorldRecordCell::Show(const BossKillers::Killer& killer) {
  SetText(ui.time, killer.time);
  SetLanguageTextFormat(ui.killer, "BossHomePanel_1", {PlainText(killer.name)});
}
