/*
 * Shows an event's level limit, the entries left today and a possible reward, and lets the player
 * enter with a team or look for one. OnStart finds the event by the panel's name and fills event_
 * and prizes_, on which the button handlers rely. Without an event, the team buttons do nothing.
 */
#include "net/network_manager.h"
#include "records/events.h"
#include "records/team.h"
#include "tables/drops.h"
#include "tables/event_prizes.h"
#include "tables/event_shows.h"
#include "tables/rules.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "world/instance_entry.h"

struct SpyGamePanelManifest {
  WIDGET(Text, limit, "Message/Limit/Text");      // the required level
  WIDGET(Text, surplus, "Message/Surplus/Text");  // today's entries
};

// Lets a team enter the spy's errand.
class SpyGamePanel : public UIBase {
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  HANDLER(OnClickEvent);
  SpyGamePanelManifest ui;
  Ref<RuleCfg> event_;
  std::vector<int> prizes_;  // the possible rewards

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const std::string shown = ConfigManager::Get<CommonEventShowLoader>()->GetConfig(uiName);
    // Only the first number of the list counts: "12,5" gives event 12.
    const int id = ParseInt(Split(shown, ',')[0]);
    event_ = id > 0 ? FindRule(id) : nullptr;
    if (!event_) return;
    SetText(ui.limit, RuleUtils::GetEventLevelLimit(*event_));
    const int most = event_->Int("CompletedCount");
    // Stays 0 if the player has no record of this event, so a limit of 3 shows as 3/3, and as 2/3
    // after one entry.
    int used = 0;
    for (const EventCounts& count : EventCounts::Of(MainPlayer()))
      if (count.event == id) used = count.doneToday;
    SetTextFormat(ui.surplus, "{0}/{1}", {most - used, most});
    prizes_ = ConfigManager::Get<DropShowLoader>()->GetDrops(id);
  }

  void DoTeam() {
    if (event_) GameItemUtil::TeamPrePareEnterClone(MainPlayer(), event_->ID);
  }
  void DoAutoMatch() {
    if (!event_) return;
    const int64_t leader = MainPlayer()->Get(prop::LeaderID);
    const int event = event_->ID, target = MainPlayer()->Get(prop::TeamTarget);
    if (leader == 0) return Match(event);
    // A member who isn't the leader must first agree to quit the team. The callback holds its own
    // copy of the event's ID, because it runs after this method has returned.
    if (leader != MainPlayer()->Get(prop::RGuid))
      return GameItemUtil::CommonMessage({this,
                                             [event] {
        Send(QuitTeam{});
        Match(event);
      }},
          {}, GetLanguageText("public_42"));
    // From here on the player leads the team. A team with no target starts looking for mates, one
    // with another target changes it, and one that already has this target just sees the panel.
    if (target < 1) Send(LookForMates{event});
    else if (target != event) Send(ChangeTeamTarget{event});
    OpenPanel("TeamsPanel");
  }
  static void Match(int event) {
    if (MainPlayer()->Get(prop::TeamAutoMatch) > 0) Send(LookForTeam{event});
    Send(LookForTeam{event});
    OpenPanel("TeamsPanel");
  }
  void OnClickEvent() {
    // The list is empty if the event wasn't found or has no drops, and front() needs an entry.
    if (!prizes_.empty()) TipsUtil::OnlyShowTipsByID(prizes_.front());
  }
};
REGISTER(SpyGamePanel);
