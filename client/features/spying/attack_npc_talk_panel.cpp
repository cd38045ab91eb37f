#include "features/spying/attack_npc_talk_panel.h"

#include "net/network_manager.h"
#include "records/spying.h"
#include "tables/npcs.h"

REGISTER(AttackNPCTalkPanel);

void AttackNPCTalkPanel::ShowNpcLanguage(const Ref<BaseEntity>& npc) {
  m_curEntity = npc->ID();
  m_end = FrameClock::Now() + MaxTime;
  const bool isNew = entity.insert(m_curEntity).second;
  SetActive(ui.btn, isNew);
  SetActive(ui.exit, !isNew);
  auto row = FindNpc(npc->ConfigID());
  SetText(ui.TalkName, GetLanguageText(Format("name_{0}", {npc->ConfigID()})));
  SetText(ui.TalkContent, row ? GetLanguageText(row->language) : "");
}

void AttackNPCTalkPanel::OnUpdate() {
  if (m_end == 0) return;
  const double left = m_end - FrameClock::Now();
  if (left < 0) return ClickOver(0, node);
  SetText(ui.Time, GameItemUtil::GetLanguageThenFormat("TeamsPanel_15", {int(left)}));
}
void AttackNPCTalkPanel::ClickOver(int, Ref<Node>) {
  if (m_curEntity > 0) Send(HeardOut{.who = m_curEntity});
  Close();
}
void AttackNPCTalkPanel::OnCloseEvent() {
  m_end = 0;
  UIBase::OnCloseEvent();
}
