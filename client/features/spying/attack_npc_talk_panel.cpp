#include "features/spying/attack_npc_talk_panel.h"

#include "net/network_manager.h"
#include "records/spying.h"
#include "tables/npcs.h"

REGISTER(AttackNPCTalkPanel);

void AttackNPCTalkPanel::ShowNpcLanguage(const Ref<BaseEntity>& npc) {
  m_curEntity = npc->ID();
  const bool isNew = entity.insert(m_curEntity).second;
  SetActive(ui.btn, isNew);
  SetActive(ui.exit, !isNew);
  const auto row = FindNpc(npc->ConfigID());
  if (!row) return;
  SetText(ui.TalkName, GetLanguageText(Format("name_{0}", {npc->ConfigID()})));
  SetText(ui.TalkContent, GetLanguageText(row->language));
}

void AttackNPCTalkPanel::ShowTime(int seconds) { SetLanguageTextFormat(ui.Time, "TeamsPanel_15", {seconds}); }
void AttackNPCTalkPanel::OnUpdate() {
  if (!m_start) return;
  const int left = int(std::floor(MaxTime - m_time));
  m_time += FrameClock::FrameTime();
  if (left < 0) return ClickOver();
  ShowTime(left);
}
void AttackNPCTalkPanel::ClickOver() {
  if (m_curEntity > 0) Send(HeardOut{.who = m_curEntity});
  OnCloseEvent();
}
void AttackNPCTalkPanel::OnCloseEvent() {
  ShowTime(0);
  m_start = false;
  m_time = 0;
  UIBase::OnCloseEvent();
}
