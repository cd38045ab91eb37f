#include "features/bosses/boss_cells.h"

#include "tables/npcs.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/things.h"
#include "ui/items/tips_util.h"

REGISTER(BossWorldBossCell);
REGISTER(BossWorldDropCell);
REGISTER(BossHomeDropCell);
REGISTER(BossWorldRecordCell);
REGISTER(BossHomeRecordCell);

void BossWorldBossCell::ShowBg(int number) {
  if (ui.bg && number >= 1 && number <= int(ui.bg->node->Children().size())) SetActive(ui.bg->node->Children()[size_t(number - 1)], true);
}

static bool WantsNotice(const Ref<NetObject>& player, int rule) {
  for (int row = 0; row < player->GetRecordRowNum("boss_notice_rec"); ++row)
    if (player->GetRecordValue("boss_notice_rec", row, 0).GetInt() == rule) return true;
  return false;
}

void BossWorldBossCell::Show(int index, const Ref<BossInfo>& boss) {
  Reset();
  node->name = std::to_string(index);
  boss->cell = node;
  if (auto npc = ConfigManager::Get<NpcCfgLoader>()->GetConfig(boss->BossConfigID())) {
    if (!npc->SpecialPhoto.empty()) SetPhoto(ui.icon, npc->SpecialPhoto);
    SetText(ui.levelText, Format("Lv.{0}", {boss->Level()}));
    if (ui.bg) for (auto& ground : ui.bg->node->Children()) ground->SetActive(false);
    if (npc->PhotoBg != 0) ShowBg(npc->PhotoBg);
    else SetPhoto(ui.bgs, Format("worldboss_{0}", {index % 4 + 1}));
    SetText(ui.nameText, GameItemUtil::GetLanguage(Format("name_{0}", {boss->BossConfigID()})));
  }
  const int grade = boss->Config() ? boss->Config()->BossValue : 0;
  if (ui.jieText) SetActive(ui.jieText->node->Parent(), grade != 0);
  if (grade != 0) SetLanguageTextFormat(ui.jieText, "Boss_Value_Jie", {grade});
  SetActive(ui.selectGo, false);
  SetActive(ui.timeGo, false);
  SetActive(ui.noticeGo, boss->Rule() && WantsNotice(MainPlayer(), boss->Rule()->ID));
  SetActive(ui.peaceful, boss->Config() && boss->Config()->IsPeaceful > 0);
}

static void ShowStars(const Ref<Rect>& stars, int count) {
  for (int star = 1; stars && star <= 4; ++star) SetActive({stars->node, "star" + std::to_string(star)}, star <= count);
}

void BossWorldDropCell::Show(int thing) {
  Reset();
  const ItemLook look = FindLook(thing);
  SetRedQualityItemEffect(Ref<Node>(node), look.color);
  if (look.photo.empty()) return;
  const int color = std::max(1, look.color);
  SetPhoto(ui.icon, look.photo);
  SetPhoto(ui.frame, Format("quality_{0}", {color}));
  SetPhoto(ui.bg, Format("quality_bg_{0}", {color}));
  ShowStars(ui.starGo, look.star);
  if (ui.effect) TransformUtil::PlayEffectByColor(ui.effect->node, color);
  SetEquipRankNum(ui.rankLevel, look.rank);
  TriggerListener::Get(node)->AddEventListener(PointerKind::Click, {this, [thing](int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(thing); }});
}

void BossHomeDropCell::Reset() {
  LoopViewPoolCell::Reset();
  ShowStars(ui.starGo, 0);
  SetPhoto(ui.frame, "");
}
void BossHomeDropCell::ClickIcon(int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(item_id); }

void BossRecordCell::Show(const BossKillInfo& kill) {
  SetText(ui.time, kill.time);
  SetLanguageTextFormat(ui.killer, "BossHomePanel_1", {kill.killer});
}
