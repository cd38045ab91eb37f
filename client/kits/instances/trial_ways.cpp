/*
 * Loads the events listed for the panel, takes the first as the chosen one, and turns taps into
 * requests to the server and further panels. OnStart must run first: the handlers do nothing while
 * event_ is null, and ShowHelp needs a chosen event when onlyHelps is true. ShowHelp also sets
 * noCount_, which later decides whether DoTeam enters at once or asks first.
 */
#include "kits/instances/trial_ways.h"

#include "records/events.h"
#include "records/team.h"
#include "tables/event_shows.h"
#include "ui/openings/teams.h"
#include "world/instance_entry.h"

void CloseBy(UIBase& panel, const Ref<Rect>& wayOut) {
  SetBtnClick(wayOut, {&panel, [&panel] { panel.Close(); }});
}

void TrialWays::OnStart() {
  events_.clear();
  const std::string listed = ConfigManager::Get<CommonEventShowLoader>()->GetConfig(uiName);
  // An ID below 1, or one without a rule, is left out, so events_ holds no null.
  for (std::string_view id : SplitList(listed, ','))
    if (Ref<RuleCfg> rule = ParseInt(id) > 0 ? FindRule(ParseInt(id)) : nullptr) events_.push_back(rule);
  event_ = events_.empty() ? nullptr : events_.front();
}
void TrialWays::DoTeam() {
  if (!event_) return;
  // Counted() is read when this runs, which may be only after the player has agreed.
  const Callback<void()> enter{this, [this] { GameItemUtil::TeamPrePareEnterClone(MainPlayer(), Counted()); }};
  if (!noCount_) return enter();
  GameItemUtil::CommonMessage(
      enter, {}, GameItemUtil::GetLanguageThenFormat("text_helpful_2", {GameItemUtil::GetHelpCount(event_->ID)}));
}
void TrialWays::ShowHelp(bool onlyHelps, const Ref<Text>& button, const Ref<Text>& reward) {
  noCount_ = onlyHelps;
  SetText(button, GetLanguageText(onlyHelps ? "text_helpful_3" : "HeroFightPanel_text_1"));
  SetActive(reward, onlyHelps);
  if (onlyHelps) SetLanguageTextFormat(reward, "text_helpful_1", {GameItemUtil::GetHelpPoint(event_->ID)});
}
void TrialWays::Match(int event) {
  if (MainPlayer()->Get(prop::TeamAutoMatch) > 0) Send(LookForTeam{event});
  Send(LookForTeam{event});
  SeeTeams(event, false);
}
void TrialWays::SeeTeams(int event, bool isLeader) {
  if (isLeader) OpenPanel("TeamsPanel");
  else OpenPanel(SeeTeamsFor{.event = -1, .other = event});
}
// Without a team the search starts at once, and a member of someone else's team is asked first. A
// leader who wants event 12 sends LookForMates if the target is 0, ChangeTeamTarget if it is 7,
// and nothing if it is already 12.
void TrialWays::DoAutoMatch() {
  if (!event_) return;
  Ref<NetObject> player = MainPlayer();
  const int wanted = Counted(), target = player->Get(prop::TeamTarget);
  const int64_t leader = player->Get(prop::LeaderID);
  if (leader == 0) return Match(wanted);
  if (leader == player->Get(prop::RGuid)) {
    if (target < 1) Send(LookForMates{wanted});
    else if (target != wanted) Send(ChangeTeamTarget{wanted});
    return SeeTeams(wanted, true);
  }
  GameItemUtil::CommonMessage({this,
                                  [this, wanted] {
    // The old team is left before the search begins. `wanted` was copied at the tap, so a later
    // choice doesn't change it.
    Send(QuitTeam{});
    Match(wanted);
  }},
      {}, GetLanguageText("public_42"));
}
void TrialWays::DoSweep(bool buysMissing) {
  if (event_ && RuleUtils::EventSweepCheck(*event_, buysMissing))
    OpenPanel(OfferSweep{.event = event_->ID, .buysMissing = buysMissing});
}
void TrialWays::OnBuyEvent() {
  if (event_) OpenPanel(BuyEntries{.kind = MoreEntries(), .event = event_->ID});
}
