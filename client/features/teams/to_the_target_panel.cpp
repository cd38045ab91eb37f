#include "features/teams/portraits.h"
#include "features/teams/teams_panel.h"
#include "net/for_role.h"
#include "tables/scene_kind.h"
#include "tables/teams.h"
#include "ui/panel.h"
#include "ui/panels/panel_manager.h"
#include "ui/panels/turns.h"
#include "world/team_entry.h"

static bool IsComplete() { return Team::Count() >= Team::Most(); }

// Whoever leads a team hears that it is complete, until he has answered: also when that happens on his way or while he
// plays something else, or the card has gone with a lost connection.
class CompleteTeam : public ManagerTemplate<CompleteTeam> {
 public:
  static void Answer() { Instance()->isAnswered_ = true; }

 private:
  void InitManager() override { arrivals_.Listen(GameEventTypes::MainUIReady, {this, &CompleteTeam::Follow}); }
  void Follow(GameEventTypes, QuickVarList&) {
    members_.EndAll();
    members_.Listen<TeamMembers>(MainPlayer(), {this, &CompleteTeam::Look});
    Look();
  }
  static bool MaySetOut() {
    return IsComplete() && !IsFBScene() && Team::Leads() && MainPlayer()->GetPropInt("TeamTarget") > 0;
  }
  static bool HaveSetOut() {  // all of them: who joins a little later waits at home
    const int target = MainPlayer()->GetPropInt("TeamTarget");
    bool areThere = target > 0 && NetObjectManager::Scene()->GetPropInt("EventID") == target;
    for (const TeamMembers& mate : TeamMembers::Of(MainPlayer())) areThere &= Team::PlaceOf(mate) == Team::Here;
    return areThere;
  }
  void Look() {
    if (!IsComplete()) isAnswered_ = false;
    else if (HaveSetOut()) isAnswered_ = true;
    if (IsToBeTold()) Turns::Ask(Turn::Question, {this, &CompleteTeam::Tell});
  }
  bool IsToBeTold() const { return !isAnswered_ && MaySetOut() && !PanelManager::IsOpen("ToTheTargetPanel"); }
  void Tell() {
    if (!IsToBeTold()) return;
    if (Turns::Shows(Turn::Talk)) Turns::Ask(Turn::Question, {this, &CompleteTeam::Tell});  // he listens to somebody
    else OpenPanel("ToTheTargetPanel");
  }

  ForRole<bool> isAnswered_;
  Subscriptions arrivals_, members_;
};
REGISTER(CompleteTeam);

struct ToTheTargetPanelManifest {
  WIDGET(Text, targetName);
  WIDGET(Text, takes);  // what setting out costs him
  WIDGET(Rect, players);
};

// The team is complete: its leader may set out, unless somebody leaves meanwhile.
class ToTheTargetPanel : public UIBase {
  HANDLER(Enter);
  ToTheTargetPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const std::string name =
        ConfigManager::Get<GameTargetLoader>()->GetTargetName(MainPlayer()->GetPropInt("TeamTarget"));
    SetText(ui.targetName, name.empty() ? "" : GetLanguageText(name));
    TeamEntry::ShowTerms(ui.takes, MainPlayer()->GetPropInt("TeamTarget"));
    const auto places = ui.players->node->Children();
    for (int row = 0; row < int(places.size()); ++row) {
      const TeamMembers mate = TeamMembers::Of(MainPlayer())[row];
      SetActive(places[size_t(row)], row < Team::Count());
      if (row < Team::Count()) ShowTeamMate(places[size_t(row)], mate.roleKey, mate.name, mate.level);
    }
  }
  void Register() override {
    Listen<TeamMembers>(MainPlayer(), {this, [this] {
      if (IsComplete()) OnStart();
      else ClosePanel(node->name);
    }}, Hears::WhileShown);
  }
  void OnCloseEvent() override {
    CompleteTeam::Answer();
    UIBase::OnCloseEvent();
  }
  void Enter() {
    const int event = MainPlayer()->GetPropInt("TeamTarget");
    if (!Team::Leads() || event <= 0) return;
    TeamsPanel::SetOut(event);
    Close();
  }
};
REGISTER(ToTheTargetPanel);
static const StandsAs completeTeamStands("ToTheTargetPanel", Turn::Question);  // talks wait for it
