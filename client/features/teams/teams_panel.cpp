#include "features/teams/teams_panel.h"

#include "net/network_manager.h"
#include "tables/named.h"
#include "ui/lists/tree_lines.h"
#include "world/team_entry.h"

REGISTER(TeamListContentCell);
REGISTER(TeamsItemCell);
REGISTER(TeamsMemberCell);
REGISTER(TeamsInviteCell);
REGISTER(TeamsRequestCell);
REGISTER(TeamsPanel);

void TeamsPanel::Init() {
  ReadManifest(ui);
  ReadTargets();
  ui.targets->SetHandler({this, &TeamsPanel::ShowLine});
  ui.teams->SetHandler({this, &TeamsPanel::ShowItem});
  ui.members->SetHandler({this, &TeamsPanel::ShowMember});
  for (auto& [list, isOfRequests] : {std::pair(ui.people, false), std::pair(ui.requests, true)})
    list->SetHandler({this, [this, isOfRequests](Ref<LoopViewPoolCell> cell, int index) {
      const TeamRequests asks = TeamRequests::Of(player_)[index];
      const PlayerInfo who = isOfRequests
          ? PlayerInfo{asks.name, asks.roleKey, asks.profession, asks.transferStage, asks.level}
          : m_playerInfoList.at(size_t(index));
      auto& row = cell.As<TeamsInviteCell>()->ui;
      SetText(row.name, PlainText(who.name));
      SetText(row.level, Format("{0} Lv.{1}", {Team::Profession(who.prof, who.transfer), who.level}));
      ShowPortrait(row.photo, who.roleKey);
    }});
}

void TeamsPanel::OnStart() {
  const auto [first, second] = Given<int, int>();
  const int wish = Data().Count() == 1 ? first : Data().Count() == 2 ? second : Team::Target();
  m_selectEventID = -1;
  openGroup_ = nullptr;
  CloseInvite();
  SetActive(ui.ApplyList, false);
  lines_.clear();
  ShowClassify({});
  if (wish > 0 || Team::Exists()) SelectEvent(wish);  // 0: nothing in particular
  if (m_selectEventID < 0 && !lines_.empty()) Select(lines_.front());
}
void TeamsPanel::Register() {
  Listen(player_, {this, [this](Ref<NetObject>, const std::string& name, const Variant& before, const Variant&) {
    if (name == prop::TeamAutoMatch) isStopped_ = false;
    const bool showsOwn = name == prop::TeamTarget && before.GetInt() == m_selectEventID;
    if (showsOwn || (name == prop::TeamID && before.GetInt() < 1)) follows_ = true;
    if (name.starts_with("Team") || name == prop::LeaderID) Change();
  }});
  Listen<TeamMembers>(player_,
      {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
    Change();
    ShowPeople(std::move(m_playerInfoList));  // without who has joined
    if (change != NetObjectRecordChangeTypes::SetValue && (!Team::Exists() || m_selectEventID != Team::Target()))
      AskForTeams();
  }});
  Listen<TeamRequests>(player_, {this, [this] {
    Change();
    const int count = TeamRequests::Of(player_).Count();
    if (count > 0) {
      ui.requests->ResumeInPlace(count);
    } else {
      SetActive(ui.ApplyList, false);
    }
  }});
  // Records that come for a question have the names of targets.
  Listen<PlayersAround>(player_, {this, &TeamsPanel::ReadAround});
  for (auto& [name, group] : targets_->GetTragerListDic())
    for (auto& row : group)
      Listen(player_, "vir_scene_team_rec_" + std::to_string(row->EventID),
          {this,
              [this](Ref<NetObject>, const std::string& record, NetObjectRecordChangeTypes, int, int, const Variant&) {
        if (record == SceneTeams()) Change();
      }});
  Listen<GuildInfo>({this, &TeamsPanel::OnGuild});
  Listen(VIEW_ID_EQUIP_BAG, {this, &TeamsPanel::Change});  // a pass that was missing
}
void TeamsPanel::OnUpdate() {
  if (std::exchange(follows_, false) && Team::Exists() && m_selectEventID != Team::Target())
    SelectEvent(Team::Target());
  if (std::exchange(isChanged_, false)) ShowPane();
  ShowTimeDown();
}

// ---- the targets: groups that open and close, and those that stand by themselves

void TeamsPanel::ReadTargets() {
  for (auto& [name, group] : targets_->GetTragerListDic()) {
    groups_.push_back(group);
    std::ranges::stable_sort(groups_.back(), {}, [](const Row<GameTargetData>& row) { return row->NeedLevel; });
  }
}
void TeamsPanel::ShowClassify(const Line& chosen) {
  const std::vector<Line> before = std::exchange(lines_, {});
  for (auto& group : groups_) {
    if (group.front()->EventID == Named::BridgeForTwo || !IsOpen(group.front())) continue;
    lines_.push_back({&group, -1});
    if (group.size() > 1 && openGroup_ == &group)
      for (int row = 0; row < int(group.size()); ++row) lines_.push_back({&group, row});
  }
  ResumeTree(*ui.targets, before, lines_, chosen, {chosen.group, -1});
}
void TeamsPanel::ShowLine(Ref<LoopViewPoolCell> cell, int index) {
  const Line line = lines_.at(size_t(index));
  auto& its = cell.As<TeamListContentCell>()->ui;
  const bool isWithin = line.row >= 0, isAlone = line.group->size() == 1, isOpen = openGroup_ == line.group;
  const Row<GameTargetData> row = line.group->at(size_t(std::max(line.row, 0)));
  SetActive(its.outer_no, !isWithin);
  SetActive(its.within_no, isWithin);
  SetText(isWithin ? its.within_no : its.outer_no, GetLanguageText(isWithin ? row->SubName : row->Name));
  const bool isShut = !IsOpen(row), isClosed = !isShut && !TeamEntry::OpensNext(row->EventID).empty();
  SetActive(its.opens, isWithin && (isShut || isClosed));
  SetText(its.opens,
      isShut ? GameItemUtil::GetLanguageThenFormat("EmoshenyuanPanel_11", {row->NeedLevel})
             : GetLanguageText("team_closed"));
  SetActive(its.collect, !isWithin && !isAlone && isOpen);
  SetActive(its.release, !isWithin && !isAlone && !isOpen);
  SetActive(its.chosen, (isWithin || isAlone) && row->EventID == m_selectEventID);
  its.select->AddEventListener(PointerKind::Click, {this, [this, line](int, Ref<Node>) { Select(line); }});
}
void TeamsPanel::SelectEvent(int event) {
  for (auto& group : groups_)
    for (int row = 0; row < int(group.size()); ++row)
      if (group[size_t(row)]->EventID == event) return Select({&group, group.size() > 1 ? row : -1});
}
void TeamsPanel::Select(const Line& line) {
  const bool isGroup = line.row < 0 && line.group->size() > 1;
  openGroup_ = isGroup && openGroup_ == line.group ? nullptr : line.group;
  m_selectEventID = isGroup ? -1 : line.group->at(size_t(std::max(line.row, 0)))->EventID;
  ShowClassify(line);
  ShowPane();
  if (!Team::Exists() || m_selectEventID != Team::Target()) AskForTeams();
}
void TeamsPanel::AskForTeams() {
  if (m_selectEventID >= 0) Send(SeeTeams{m_selectEventID});
}

// ---- the panes

void TeamsPanel::ShowPane() {
  const bool isOwn = Team::Exists() && m_selectEventID == Team::Target();
  SetActive(ui.choose, !isOwn && m_selectEventID < 0);
  SetActive(ui.troops, isOwn);
  SetActive(ui.begin, !isOwn && m_selectEventID >= 0);
  if (!isOwn) {
    CloseInvite();
    SetActive(ui.ApplyList, false);
  }
  if (isOwn) ShowTeam();
  else if (m_selectEventID >= 0) ShowTeams();
}
void TeamsPanel::ShowTeams() {
  const int count = player_->GetRecordRowNum(SceneTeams());
  const auto target = targets_->GetTagetData(m_selectEventID);
  const bool isShut = target && !IsOpen(target), maySearch = !Team::Exists() && m_selectEventID != 0;
  SetActive(ui.without, count == 0);
  const std::string opens = TeamEntry::OpensNext(m_selectEventID);
  SetText(ui.without,
      isShut               ? GameItemUtil::GetLanguageThenFormat("team_opens", {target->NeedLevel})
          : !opens.empty() ? opens
                           : GetLanguageText(maySearch ? "team_none_to_join"
                                     : Team::Exists()  ? "team_may_turn"
                                                       : "team_none_yet"));
  SetActive(ui.establish_button, !Team::Exists());
  SetActive(ui.qiehuan, Team::Leads() && m_selectEventID > 0);
  SetActive(ui.AutoPipei, maySearch);
  SetCaption(ui.AutoPipei, GetLanguageText(IsSearchingHere() ? "public_20" : "public_19"));
  ui.teams->ResumeInPlace(count);
}
void TeamsPanel::ShowItem(Ref<LoopViewPoolCell> cell, int index) {
  auto value = [&](int column) -> const Variant& { return player_->GetRecordValue(SceneTeams(), index, column); };
  auto& row = cell.As<TeamsItemCell>()->ui;
  const bool isHis = Team::Exists() && value(0).GetInt() == player_->Get(prop::TeamID),
             isOwn = isHis && m_selectEventID == 0;
  SetText(row.name, PlainText(value(4).GetString()));
  SetText(row.level, Team::Profession(value(9).GetInt(), value(10).GetInt()));
  SetText(row.quantity, Format("{0}/3", {value(2).GetInt()}));
  SetActive(row.join, isOwn || (!isHis && Team::MayJoin() && value(2).GetInt() < Team::Most()));
  SetCaption(row.join, GetLanguageText(isOwn ? "public_13" : "TeamsPanel_text_5"));
}

void TeamsPanel::ShowTeam() {
  const bool leads = Team::Leads(), isSearching = player_->Get(prop::TeamAutoMatch) == 1;
  const int count = Team::Count(), event = Team::Target();
  if (Team::Players() >= Team::Most()) CloseInvite();
  SetActive(ui.Invite_Apply, leads);
  SetActive(ui.enter, leads && event > 0);
  SetActive(ui.urge, !leads && event > 0);
  SetActive(ui.Invite_world, leads && event > 0 && event != Named::ThreeFords);
  SetActive(ui.recruit, leads && event > 0 && count < Team::Most());
  SetActive(ui.invite, count >= Team::Most() && Team::Players() < Team::Most());
  SetCaption(ui.recruit, GetLanguageText(isSearching ? "public_45" : "public_44"));
  SetActive(ui.consent, leads);
  SetActive(ui.consentOn, player_->Get(prop::TeamImmediately) == 1);
  if (const std::string name = targets_->GetTargetName(event); !name.empty()) SetText(ui.target, GetLanguageText(name));
  SetLanguageTextFormat(ui.exp, "TeamsPanel_text_12", {Team::Bonus(count)});
  TeamEntry::ShowTerms(ui.takes, event);
  if (leads && event == 0 && lines_.size() > 1) {
    SetText(ui.takes, GetLanguageText("team_for_nothing"));
    SetActive(ui.takes, true);
  }
  SetCaption(
      ui.Invite_Apply, GameItemUtil::GetLanguageThenFormat("TeamsPanel_requests", {TeamRequests::Of(player_).Count()}));
  const auto marks = ui.marks->node->Children();
  for (size_t i = 0; i < marks.size(); ++i) {
    const bool isThere = int(i) < count;
    const Team::Place place = Team::PlaceOf(TeamMembers::Of(player_)[int(i)]);
    SetActive({marks[i], "show"}, isThere && place == Team::Here);
    SetActive({marks[i], "far"}, isThere && place == Team::Elsewhere);
  }
  ui.members->Resume(Team::Most());
  if (count >= Team::Most() && leads && isSearching && !std::exchange(isStopped_, true)) StartOrStopecruit(nullptr);
}
void TeamsPanel::ShowMember(Ref<LoopViewPoolCell> cell, int index) {
  Ref<TeamsMemberCell> place = cell.As<TeamsMemberCell>();
  const bool isThere = index < Team::Count();
  place->ShowOrHide(isThere);
  if (!isThere) return;
  const TeamMembers member = TeamMembers::Of(player_)[index];
  const bool isSelf = member.role == player_->Get(prop::RGuid);
  SetText(place->ui.name, PlainText(member.name));
  SetText(
      place->ui.level, Format("{0} Lv.{1}", {Team::Profession(member.profession, member.transferStage), member.level}));
  ShowPortrait(place->ui.photo, member.roleKey);
  SetActive(place->ui.captain, member.role == player_->Get(prop::LeaderID));
  Team::ShowPlace(place->ui.distance, Team::PlaceOf(member));
  SetActive(place->ui.quit, isSelf);
  SetActive(place->ui.kick, !isSelf && Team::Leads());
}

// ---- the buttons; what the server would refuse is not asked for

void TeamsPanel::OnClickEvent(int, Ref<Node> button) {
  static const std::map<std::string_view, void (TeamsPanel::*)(const Ref<Node>&)> actions{
      {"establish_button", &TeamsPanel::Create}, {"join", &TeamsPanel::Join}, {"quit", &TeamsPanel::Quit},
      {"kick", &TeamsPanel::Kick}, {"qiehuan", &TeamsPanel::SwitchTarget}, {"consent", &TeamsPanel::Consent},
      {"AutoPipei", &TeamsPanel::Match}, {"recruit", &TeamsPanel::StartOrStopecruit},
      {"Invite_world", &TeamsPanel::CallWorld}, {"enter", &TeamsPanel::Enter}, {"urge", &TeamsPanel::Urge},
      {"around", &TeamsPanel::ShowAround}, {"friend", &TeamsPanel::ShowFriends}, {"guild", &TeamsPanel::ShowGuild},
      {"Invite_Apply", &TeamsPanel::ShowRequests}, {"Agree_button", &TeamsPanel::Agree},
      {"empty", &TeamsPanel::Refuse}};
  if (auto action = actions.find(button->name); action != actions.end()) return (this->*action->second)(button);
  if (button->name == "Refresh_button") AskForTeams();
  else if (button->name == "esc_apply") SetActive(ui.ApplyList, false);
}
void TeamsPanel::Create(const Ref<Node>&) {
  auto row = targets_->GetTagetData(m_selectEventID);
  if (Team::Exists() || !row) return;
  if (player_->Get(prop::Level) < row->NeedLevel) return GameItemUtil::ShowSystemMessageByLanguage("Composite_3");
  Send(CreateTeam{m_selectEventID});
}
void TeamsPanel::Join(const Ref<Node>& button) {
  const int team = player_->GetRecordValue(SceneTeams(), ui.teams->GetIndex(button), 0).GetInt();
  const bool isHis = team == player_->Get(prop::TeamID);
  if (isHis || !Team::MayJoin()) Send(QuitTeam{});
  else Send(AskToJoinTeam{team});
}
void TeamsPanel::Quit(const Ref<Node>&) {
  if (Team::Exists()) Send(QuitTeam{});
}
void TeamsPanel::Kick(const Ref<Node>& button) {
  if (Team::Leads()) Send(SendOffMate{TeamMembers::Of(player_)[ui.members->GetIndex(button)].role});
}
void TeamsPanel::SwitchTarget(const Ref<Node>&) {
  if (Team::Exists() && m_selectEventID > 0) Send(ChangeTeamTarget{m_selectEventID});
}
void TeamsPanel::Consent(const Ref<Node>&) {
  if (Team::Exists()) Send(OpenTeam{player_->Get(prop::TeamImmediately) == 0});
}
