/*
 * Shows a person's words with a countdown, then reports that person to the server. ShowNpcLanguage
 * sets whom to report, and OnUpdate counts once OnStart has run. The end of the countdown goes
 * through ClickOver, which sends before it closes.
 */
#include "features/spying/attack_npc_talk_panel.h"

#include "net/network_manager.h"
#include "records/spying.h"
#include "tables/npcs.h"

REGISTER(AttackNPCTalkPanel);

void AttackNPCTalkPanel::ShowNpcLanguage(const Ref<BaseEntity>& npc) {
  curEntity_ = npc->ID();
  const bool isNew = entity_.insert(curEntity_).second;
  SetActive(ui.btn, isNew);
  SetActive(ui.exit, !isNew);
  const auto row = FindNpc(npc->ConfigID());
  if (!row) return;
  SetText(ui.TalkName, GetLanguageText(Format("name_{0}", {npc->ConfigID()})));
  SetText(ui.TalkContent, GetLanguageText(row->language));
}

void AttackNPCTalkPanel::ShowTime(int seconds) { SetLanguageTextFormat(ui.Time, "TeamsPanel_15", {seconds}); }
void AttackNPCTalkPanel::OnUpdate() {
  if (!start_) return;
  // With MaxTime 4, a time_ of 3.5 still shows 0; only past 4 does the floor give -1 and end the
  // talk.
  const int left = int(std::floor(MaxTime - time_));
  time_ += FrameClock::FrameTime();
  if (left < 0) return ClickOver();
  ShowTime(left);
}
void AttackNPCTalkPanel::ClickOver() {
  if (curEntity_ > 0) Send(HeardOut{.who = curEntity_});
  OnCloseEvent();
}
void AttackNPCTalkPanel::OnCloseEvent() {
  ShowTime(0);
  start_ = false;
  // OnStart doesn't reset the time, so the next countdown depends on this.
  time_ = 0;
  UIBase::OnCloseEvent();
}
