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
  int m_eventID = 0, m_longTime = 0;
  double m_endTime = 0;  // in real time, not game time

  void Init() override {
    SetBtnClick({node, "Exit"}, {this, [this] { Answer(false); }});
  }
  void OnClose() override { m_eventID = 0; }  // ignores later answers to this vote
  void OnStart() override {
    for (int row = 0; const Ref<Node> place = TeamPlace(node, row); ++row) {
      SetActive({place, "photo_bg"}, false);
      SetActive({place, "mask"}, true);
    }
  }
  void Register() override {
    Listen<TeamVote>({this, [this](const TeamVote& vote) {
      if (vote.kind == TeamVote::IsDecided && vote.event == m_eventID) ClosePanel(node->name);
    }});
    Listen<MateComes>({this, &TeamConfirmPanel::OnConfirmed});
  }

  void Init(QuickVarList& args) {  // arguments: the event, and the seconds to answer
    const auto [event, seconds] = ArgumentsAs<int, int>(args);
    m_eventID = event;
    m_longTime = std::max(seconds, 1);
    m_endTime = FrameClock::RealNow() + seconds;
    const std::string name = ConfigManager::Get<GameTargetLoader>()->GetTargetName(event);
    SetText({node, "View2/text"},
        !name.empty()                      ? GetLanguageText(name)
            : event == Named::BridgeForTwo ? GetLanguageText("hyperlinkevent_avenue_17000048")
                                           : "");
  }
  void SetPlayerInfo(int place, int roleKey, const std::string& name, int level, bool withTeam) {
    Show(place, roleKey, name, level, true);
    for (int row = 0; withTeam && row < Team::Count(); ++row) {
      const TeamMembers mate = TeamMembers::Of(MainPlayer())[row];
      const bool isClone = mate.role < 1, hasAsked = row == place;
      Show(row, mate.roleKey, mate.name, mate.level, isClone || hasAsked);
    }
    if (HaveAllConfirmed())
      CallLater(0.5, {this, [this, event = m_eventID] {
        if (event == m_eventID) Send(SetOutTogether{event});
      }});
  }
  void Show(int place, int roleKey, const std::string& name, int level, bool isComing) {
    const Ref<Node> at = TeamPlace(node, place);
    if (!at) return;
    ShowTeamMate(at, roleKey, name, level);
    SetActive({at, "mask"}, !isComing);
  }
  void OnConfirmed(const MateComes& coming) {
    if (coming.event != m_eventID) return;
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

  void Answer(bool comes) { Send(AnswerTeamVote{m_eventID, comes}); }  // players can change their answer until the end
  void OnConfirm() { Answer(true); }
  void OnUpdate() override {
    if (m_eventID == 0) return;  // Init hasn't been called yet
    const double left = m_endTime - FrameClock::RealNow();
    if (left < 0) {
      Answer(true);
      ClosePanel(node->name);
      return;
    }
    if (const WidgetOf<Image> bar{node, "View3/time/Fill Area/Fill"}) bar->fillAmount = float(left / m_longTime);
    SetLanguageTextFormat({node, "View3/time/Fill Area/timevaule"}, "TeamsPanel_15", {int(left)});
  }
};
REGISTER(TeamConfirmPanel);
