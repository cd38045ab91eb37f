/*
 * Runs a vote with a deadline. The rows start masked, and a MateComes message for this event
 * unmasks the member's row through SetPlayerInfo; when no answer is open any more, SetOutTogether
 * follows. eventID_ ties this together: messages and the delayed call are compared with it, and 0
 * means that no vote is running. The operation Init sets it along with the time, and OnUpdate
 * waits for that.
 */
#include "features/teams/portraits.h"
#include "net/network_manager.h"
#include "tables/named.h"
#include "tables/teams.h"
#include "ui/panel.h"

// Asks all members of a team whether they join an event. Members who don't answer join.
class TeamConfirmPanel : public UIBase {
  HANDLER(OnConfirm);
  OPERATION(Init);
  OPERATION(SetPlayerInfo);
  int eventID_ = 0, longTime_ = 0;
  double endTime_ = 0;  // in real time, not game time

  void Init() override {
    SetBtnClick({node, "Exit"}, {this, [this] { Answer(false); }});
  }
  void OnClose() override { eventID_ = 0; }  // ignores later answers to this vote
  void OnStart() override {
    // The panel decides how many rows there are: the loop ends at the first slot that doesn't
    // exist.
    for (int row = 0; const Ref<Node> place = TeamPlace(node, row); ++row) {
      SetActive({place, "photo_bg"}, false);
      SetActive({place, "mask"}, true);
    }
  }
  void Register() override {
    Listen<TeamVote>({this, [this](const TeamVote& vote) {
      if (vote.kind == TeamVote::IsDecided && vote.event == eventID_) ClosePanel(node->name);
    }});
    Listen<MateComes>({this, &TeamConfirmPanel::OnConfirmed});
  }

  void Init(QuickVarList& args) {  // arguments: the event, and the seconds to answer
    const auto [event, seconds] = ArgumentsAs<int, int>(args);
    eventID_ = event;
    // OnUpdate divides by this, so it can't be 0. With 20 seconds to answer and 15 left, the bar
    // is at 0.75.
    longTime_ = std::max(seconds, 1);
    endTime_ = FrameClock::RealNow() + seconds;
    const std::string name = ConfigManager::Get<GameTargetLoader>()->GetTargetName(event);
    SetText({node, "View2/text"},
        !name.empty()                      ? GetLanguageText(name)
            : event == Named::BridgeForTwo ? GetLanguageText("hyperlinkevent_avenue_17000048")
                                           : "");
  }
  // With withTeam, all rows are drawn and everyone but clones and the one at this place is masked,
  // even those who have already confirmed. OnConfirmed therefore passes false and touches one row
  // only.
  void SetPlayerInfo(int place, int roleKey, const std::string& name, int level, bool withTeam) {
    Show(place, roleKey, name, level, true);
    for (int row = 0; withTeam && row < Team::Count(); ++row) {
      const TeamMembers mate = TeamMembers::Of(MainPlayer())[row];
      const bool isClone = mate.role < 1, hasAsked = row == place;
      Show(row, mate.roleKey, mate.name, mate.level, isClone || hasAsked);
    }
    if (HaveAllConfirmed())
      CallLater(0.5, {this, [this, event = eventID_] {
        if (event == eventID_) Send(SetOutTogether{event});
      }});
  }
  void Show(int place, int roleKey, const std::string& name, int level, bool isComing) {
    const Ref<Node> at = TeamPlace(node, place);
    if (!at) return;
    ShowTeamMate(at, roleKey, name, level);
    SetActive({at, "mask"}, !isComing);
  }
  void OnConfirmed(const MateComes& coming) {
    // Answers to another vote are ignored, as are roles that are not in the team.
    if (coming.event != eventID_) return;
    for (int row = 0; row < Team::Count(); ++row) {
      const TeamMembers mate = TeamMembers::Of(MainPlayer())[row];
      if (mate.role == coming.role) return SetPlayerInfo(row, mate.roleKey, mate.name, mate.level, false);
    }
  }
  static bool HaveAllConfirmed() {
    for (const TeamAnswers& mate : TeamAnswers::Of(MainPlayer()))
      if (mate.confirmed < 1) return false;
    return true;
  }

  void Answer(bool comes) { Send(AnswerTeamVote{eventID_, comes}); }  // players can change their answer until the end
  void OnConfirm() { Answer(true); }
  void OnUpdate() override {
    if (eventID_ == 0) return;  // Init hasn't been called yet
    const double left = endTime_ - FrameClock::RealNow();
    if (left < 0) {
      // Has to come before closing, since OnClose sets the event to 0 and Answer sends it.
      Answer(true);
      ClosePanel(node->name);
      return;
    }
    if (const WidgetOf<Image> bar{node, "View3/time/Fill Area/Fill"}) bar->fillAmount = float(left / longTime_);
    SetLanguageTextFormat({node, "View3/time/Fill Area/timevaule"}, "TeamsPanel_15", {int(left)});
  }
};
REGISTER(TeamConfirmPanel);
