// The ladder: the player's standing, the search for an opponent, and the opponent.
#include "core/open_with.h"
#include "figures/other_player.h"
#include "figures/ui_model.h"
#include "login/servers/server_list.h"
#include "net/network_manager.h"
#include "properties/arena.h"
#include "records/events.h"
#include "records/ladder.h"
#include "tables/ladder.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"

// Shows the player's ladder standing and runs the search for an opponent. The button sends
// JoinMatch or LeaveMatch, and the server's LadderMatch records drive the rest: OnMatchConfirm
// moves the panel from searching to a found opponent, whom ShowRival displays, or back to
// ShowNobody. isMatching_ and isMatchingSuc_ hold that state and decide what the next click does.
// The player's own half is filled separately by ShowOwn, at the start and when one of the watched
// properties changes.
struct CrossServerLadderMatchingPanelManifest {
  WIDGET(Text, server);
  WIDGET(Text, nameRole);
  WIDGET(Text, rank);  // the player's level
  WIDGET(Text, score);
  WIDGET(Text, curPlay);
  WIDGET(Text, winRate);
  WIDGET(Text, maxWin);
  WIDGET(Rect, role1);  // the figure of a woman
  WIDGET(Rect, role2);  // the figure of a man
  WIDGET(Rect, matchOther);
  WIDGET(Text, serverMatch);
  WIDGET(Text, nameRoleMatch);
  WIDGET(Text, rankMatch);
  WIDGET(Text, curPlayMatch);
  WIDGET(Text, winRateMatch);
  WIDGET(Text, maxWinMatch);
  WIDGET(Rect, role1Match);
  WIDGET(Rect, role2Match);
  WIDGET(Rect, matching);  // shown during the search
  WIDGET(Rect, matchBg);   // shown until an opponent is found
  WIDGET(TriggerListener, starBtn);
  WIDGET(Text, matchBtnText);
};

class CrossServerLadderMatchingPanel : public UIBase {
  HANDLER(OnTaskEvent);
  HANDLER(OnRankEvent);
  HANDLER(OnHonorEvent);
  HANDLER(OnWorldEvent);
  HANDLER(OnTargetEvent);
  CrossServerLadderMatchingPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  // isMatching_ is true during the search, isMatchingSuc_ from a found opponent until the server
  // removes the match. SetMatching changes just the first.
  bool isMatching_ = false, isMatchingSuc_ = false;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.starBtn, {this, [this] { OnMatchEvent(); }});
  }
  void OnStart() override {
    ShowOwn();
    if (!isMatching_) ShowNobody();
  }
  void Register() override {
    Listen<LadderMatch>({this, &CrossServerLadderMatchingPanel::OnMatchConfirm});
    for (const char* own : {"Level", "LadderScore", "LadderPlayCount", "LadderWins"})
      Listen(player_, own, {this, &CrossServerLadderMatchingPanel::ShowOwn});
  }

  // ---- the two players

  static std::string ServerName(int server) {
    auto servers = ConfigManager::Get<ServerListCfgLoader>();
    for (int i = 0; i < servers->GetServerCount(); ++i)
      if (auto row = servers->GetServer(i); row && row->sid == std::to_string(server)) return row->sname;
    // The comma runs the log call first and then gives the empty text as the result, so an unknown
    // server has an empty name.
    return LogError(Format("server_list 没有{0}的配置", {server})), "";
  }
  static std::string Share(int won, int played) {
    // The test for zero avoids a division by zero. The factor 100.0 keeps the division in floating
    // point: 2 wins out of 3 give 66.67, shown as 67%.
    return Format("{0}%", {won == 0 || played == 0 ? 0 : int(std::lround(100.0 * won / played))});
  }
  static void ShowServer(const Ref<Text>& text, int server) {
    SetActive(text, server != 0);
    if (server != 0) SetText(text, ServerName(server));
  }
  static void ShowRole(const Ref<Rect>& woman, const Ref<Rect>& man, int sex, const Ref<NetObject>& figure) {
    SetActive(woman, sex == 0);
    SetActive(man, sex != 0);
    // some sheets have pictures instead
    if (WidgetOf<UIModel> model{(sex == 0 ? woman : man)->node}) model->ChangeNetObjModel(figure, true);
  }
  void ShowOwn() {
    auto number = [&](const char* property) { return player_->GetPropInt(property); };
    ShowServer(ui.server, number("ServerID"));
    SetText(ui.nameRole, PlainText(player_->Get(prop::Name)));
    SetLanguageTextFormat(ui.rank, "FactionSkill_100", {number("Level")});
    SetText(ui.score, number("LadderScore"));
    SetText(ui.curPlay, number("LadderPlayCount"));
    SetText(ui.maxWin, number("LadderWins"));
    SetText(ui.winRate, Share(int(player_->Get(prop::LadderTotalWins)), number("LadderPlayCount")));
    ShowRole(ui.role1, ui.role2, number("Sex"), player_);
  }
  void ShowRival(const LadderRival& rival) {
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(rival.roleKey);
    // Without a row for the role key the opponent gets sex 1 and, below, style 0, so a figure is
    // still asked for.
    const int sex = role && role->Sex == 0 ? 0 : 1;
    SetActive(ui.matchOther, true);
    SetActive(ui.matchBg, false);
    ShowServer(ui.serverMatch, rival.server);
    SetText(ui.nameRoleMatch, PlainText(rival.name));
    SetLanguageTextFormat(ui.rankMatch, "FactionSkill_100", {rival.level});
    SetText(ui.curPlayMatch, rival.played);
    SetText(ui.winRateMatch, Share(rival.won, rival.played));
    SetText(ui.maxWinMatch, rival.streak);
    ShowRole(ui.role1Match, ui.role2Match, sex, FigureOf({.style = role ? role->TricksID : 0, .sex = sex}));
  }
  void ShowNobody() {
    SetMatching(false);
    // The figures are hidden separately from matchOther; ShowRole turns one of them on again for
    // the next opponent.
    for (auto& node : {ui.matchOther, ui.role1Match, ui.role2Match}) SetActive(node, false);
    SetActive(ui.matchBg, true);
  }

  // ---- the search for an opponent

  void SetMatching(bool state) {
    isMatching_ = state;
    SetActive(ui.matching, state);
    SetText(ui.matchBtnText, GetLanguageText(state ? "public_20" : "public_19"));
  }
  void OnMatchEvent() {
    // Once an opponent is found, the button can no longer leave or restart the search.
    if (isMatchingSuc_) return;
    if (isMatching_) {
      SetMatching(false);
      return Send(LeaveMatch{});
    }
    // isMatching_ stays false here; the search is shown when the server answers with
    // C1V1S_MATCHING. Leaving, by contrast, is shown at once.
    Send(JoinMatch{
        .event = ParseInt(ConfigManager::Get<LadderPublicCfgLoader>()->GetCfgValue("EventID")), .isTeam = false});
  }
  void OnMatchConfirm(const LadderMatch& match) {
    if (match.status == C1V1S_MATCHING) return SetMatching(true);
    if (match.status == C1V1S_REMOVE_MATCH) {  // the search has failed
      isMatchingSuc_ = false;
      SetGrey(ui.starBtn, false);
      return ShowNobody();
    }
    // Any other status counts as a found opponent. The panel agrees at once, without asking the
    // player.
    Send(AgreeToDuel());
    SetMatching(false);
    isMatchingSuc_ = true;
    SetGrey(ui.starBtn, true);
    // The agreement and the grey button stand even when the record lacks the two players; just the
    // display of the opponent needs them.
    if (match.both.size() < 2) return;
    // If the first entry is not the player it is the opponent, otherwise the second is, so the
    // order in the record doesn't matter.
    ShowRival(match.both[match.both[0].role != player_->Get(prop::RGuid) ? 0 : 1]);
  }

  void OnTaskEvent() { OpenPanel("CrossServerTaskPanel"); }
  void OnRankEvent() { OpenWith("RankMainPanel", "ShowPanelInfo", {9}); }
  void OnWorldEvent() { OpenWith("WorldRankMainPanel", "ShowPanelInfo", {0}); }
  void OnTargetEvent() {}  // there is no screen for it yet
  void OnHonorEvent() { OpenPanel(SeeShop{.tab = "store_8"}); }
};
REGISTER(CrossServerLadderMatchingPanel);
