/*
 * Shows one banner for two kinds of news: an open row from the player's record of daily
 * activities, or a boss handed to ShowBoss. Check looks through the rows that are already there,
 * while Follow subscribes to later changes of the record. Both kinds are drawn over the same
 * widgets and start with Reset, so an activity's id and a boss are not held together. The tap
 * handlers read whichever of the two is set.
 */
#include "hud/old_main_screen/city_notice.h"

#include "core/panels.h"
#include "play/state/way_to_boss.h"
#include "records/daily.h"
#include "records/quiz.h"
#include "tables/daily_activities.h"
#include "tables/npcs.h"

REGISTER(CityNotice);

static bool IsOpen(const DailyEvents& its) { return its.event != 0 && its.flag == 0 && its.told == 0; }

void CityNotice::SetUp(const Manifest& widgets) {
  ui = widgets;
  SetBtnClick(ui.m_bossBtn, {this, &CityNotice::StartActiveBtn});
  SetBtnClick(ui.m_bossBtn, {this, &CityNotice::OnBossBtnClick});
  SetBtnClick(ui.m_bossExitBtn, {this, &CityNotice::ActiveExitBtn});
}
void CityNotice::Follow() {
  changes_.EndAll();
  changes_.Listen(MainPlayer(), DailyEvents::Record, {this, &CityNotice::OnActiveTimeChange});
}

void CityNotice::Check() {
  Reset();
  for (const DailyEvents& its : DailyEvents::Of(MainPlayer()))
    if (IsOpen(its)) {
      // This id is kept even if ShowActivity finds no table row and returns without drawing.
      curActiveNoticeId_ = its.event;
      return ShowActivity(its.event);
    }
}
void CityNotice::ShowActivity(int id) {
  Row<ActiveTimeCfg> row = FindDailyEvent(id);
  if (!row) return;
  Reset();
  curActiveNoticeId_ = id;
  SetActive(ui.m_bossGo, true);
  SetText(ui.m_bossText, GameItemUtil::GetLanguage(Format("event_active_time_{0}", {row->Type})));
  SetPhoto(ui.m_bossImage, row->Photo);
}
void CityNotice::Reset() {
  curActiveNoticeId_ = 0;
  bossInfo_ = nullptr;
  SetActive(ui.m_bossGo, false);
  SetText(ui.m_bossText, "");
  SetPhoto(ui.m_bossImage, "");
}
void CityNotice::OnActiveTimeChange(
    Ref<NetObject> player, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
  const DailyEvents its = DailyEvents::Of(player)[row];
  // A row that closes clears the banner only if it is the one on display. The test against 0
  // matters while a boss is shown: curActiveNoticeId_ is 0 then, and an empty row would match it
  // and wipe the boss.
  if (IsOpen(its)) ShowActivity(its.event);
  else if (its.event != 0 && its.event == curActiveNoticeId_) Reset();
}

void CityNotice::CloseNotice() {
  // The id must be sent before Reset sets it to 0.
  Send(CloseEventNotice{curActiveNoticeId_});
  Reset();
}
void CityNotice::ActiveExitBtn() { CloseNotice(); }
void CityNotice::StartActiveBtn() {
  // The row is looked up first because CloseNotice forgets the id.
  Row<ActiveTimeCfg> row = FindDailyEvent(curActiveNoticeId_);
  if (!row) return;
  CloseNotice();
  const auto parts = Split(row->BtnArgs, ',');
  // Type 1 needs a panel and an argument: "A,b" opens panel A with "b", and a lone "A" opens
  // nothing. Types 4 and 9 return before the range below, which would include them.
  if (row->Type == 1 && parts.size() >= 2) OpenPanel(parts[0], UILAYER::NORMAL, {std::string(parts[1])});
  if (row->Type == 4) return Send(EnterQuiz());
  if (row->Type == 9) return Send(EnterBanquet());
  if (row->Type >= 2 && row->Type <= 12) OpenPanel(row->BtnArgs);
}

void CityNotice::ShowBoss(const Ref<BossInfo>& boss) {
  if (!boss) return;
  Reset();
  bossInfo_ = boss;
  Row<NpcCfg> row = FindNpc(boss->BossConfigID());
  SetText(ui.m_bossText, GameItemUtil::GetLanguage(Format("name_{0}", {boss->BossConfigID()})));
  SetPhoto(ui.m_bossImage, row ? row->SpecialPhoto : "");
  SetActive(ui.m_bossGo, true);
}
void CityNotice::OnBossBtnClick() {
  if (!bossInfo_) return;
  // Taking the boss out of the field makes a second tap do nothing, while the local reference
  // serves the lines below.
  const Ref<BossInfo> boss = std::exchange(bossInfo_, nullptr);
  if (boss->Rule()) GoToBoss(boss->Rule()->ID);
  SetActive(ui.m_bossGo, false);
}
