/*
 * Draws the target buttons, the list of teams for the selected target and the player's own team,
 * and turns clicks into requests. Select is the hub: a group button opens or closes its rows,
 * while a target button leads either to ShowTeam or to AskForTeams and ShowTeams. Answers arrive
 * through the listeners from Register and AskForTeams, which redraw from the player's properties
 * and records. selectEventID_ decides which record the list reads, and comparing it with the
 * team's target in curEventID_ decides which part is shown.
 */
#include "features/teams/teams_panel.h"

#include "net/network_manager.h"
#include "tables/named.h"
#include "ui/openings/teams.h"
#include "ui/widgets/node_looks.h"

REGISTER(TeamsItemCell);
REGISTER(TeamsMemberCell);
REGISTER(TeamsInviteCell);
REGISTER(TeamsRequestCell);
REGISTER(TeamsPanel);

void TeamsPanel::Init() {
  ReadManifest(ui);
  SetActive(ui.timeDown, false);
  ui.teams->SetHandler({this, &TeamsPanel::ShowItem});
  ui.members->SetHandler({this, &TeamsPanel::ShowMember});
  playerInfoList_.Use(ui.people,
      {this, [this](Ref<LoopViewPoolCell> cell, const PlayerInfo& who) { ShowPerson(cell, who, "{0} Lv.{1}"); }});
  requests_.Use(ui.requests,
      {this, [this](Ref<LoopViewPoolCell> cell, const PlayerInfo& who) { ShowPerson(cell, who, "{0} LV.{1}"); }});
}

void TeamsPanel::OnStart() {
  // An event given by the caller wins over the team's own target, and a second value, if given,
  // replaces the event in curEventID_. Opened with event 12 alone, the panel begins at 12 even if
  // the team's target is 7.
  const auto [event, other] = Given<SeeTeamsFor>();
  const bool hasTarget = IsInTeam() && Team::Target() > 0;
  IsCreatTeam_ = event || hasTarget;
  if (event) curEventID_ = other.value_or(*event);
  else if (hasTarget) curEventID_ = Team::Target();
  // Must be set before ShowClassify, which compares it with the level that each group needs.
  playerLevel_ = player_->Get(prop::Level);
  ShowClassify();
  // With IsCreatTeam_ set, ShowClassify has already selected the matching button, so the first one
  // is selected only otherwise.
  if (buttons_.size() > 1 && !IsCreatTeam_) Select(0);
}
void TeamsPanel::Register() {
  changes_.Listen(player_, {this, &TeamsPanel::OnPlayerChanged});
  changes_.Listen<TeamMembers>(player_, {this, &TeamsPanel::OnMembers});
  changes_.Listen<TeamRequests>(player_, NetObject::RecordCallback{this, &TeamsPanel::OnRequests});
  changes_.Listen<GuildInfo>({this, &TeamsPanel::OnGuild});
}

// ---- the targets: groups that open and close, and single ones

void TeamsPanel::ShowClassify() {
  const auto& groups = targets_->GetTragerListDic();
  int count = 0;
  // A group with one target takes a single button, a larger one takes a head plus a button per
  // target. Groups of 1 and 3 targets need 1 + 4 = 5 buttons.
  for (auto& [name, group] : groups) count += group.size() > 1 ? 1 + int(group.size()) : 1;
  buttons_.clear();
  for (auto& node : ShowChildren(ui.targets->node, count)) buttons_.push_back({node});
  // The code below indexes buttons_ up to count without further checks, so too few nodes must end
  // the method here.
  if (int(buttons_.size()) < count) return LogError("TeamsPanel has no button for its targets");
  std::vector<size_t> chosen;
  size_t next = 0;
  // Fills the next free button as a head or as a row and returns its index. The click handler
  // copies that index, because next moves on with the following button.
  auto show = [&](const char* part, const std::string& text) {
    Button& button = buttons_[next];
    for (const char* each : {"outer_no", "within_no"}) SetActive({button.node, each}, std::string_view(each) == part);
    SetText({button.node, std::string(part) + "/Text"}, GetLanguageText(text));
    TriggerListener::Get(button.node->FindChild(part))->AddEventListener(PointerKind::Click, {this, [this, at = next] {
      Select(at);
    }});
    return next++;
  };
  for (auto& [name, group] : groups) {
    const size_t head = show("outer_no", name);
    for (const char* mark : {"outer_no/release", "outer_no/collect"}) SetActive({buttons_[head].node, mark}, false);
    // The first target stands for the whole group: its NeedLevel decides whether the head is
    // visible. This relies on groups not being empty.
    buttons_[head].node->SetActive(playerLevel_ >= group.front()->NeedLevel);
    for (auto& row : group) {
      // The only target of a group lives on the head button itself, which then carries an event
      // and acts as a target in Select. Heads of larger groups keep event -1.
      const size_t place = group.size() == 1 ? head : show("within_no", row->SubName);
      buttons_[place].event = row->EventID;
      if (place != head) {
        // Rows start hidden and appear when Select opens their head, which finds them through
        // rows.
        buttons_[place].node->SetActive(false);
        buttons_[head].rows.push_back(place);
      }
      if (!IsCreatTeam_ || row->EventID != curEventID_) continue;
      // The head goes first, so that its group is open before the row is selected and the row's
      // selection is the one that remains.
      if (place != head) chosen.push_back(head);
      chosen.push_back(place);
    }
  }
  // Selecting waits until the loop is done, because opening a head shows just the rows registered
  // so far.
  for (size_t button : chosen) Select(button);
}

// Handles a click on a button as well as the initial choice. The index must be valid for buttons_.
void TeamsPanel::Select(size_t place) {
  for (size_t i = 0; i < buttons_.size(); ++i)
    for (const char* part : {"outer_no", "within_no"}) SetSelected({buttons_[i].node, part}, i == place);
  // Empties the list until the record for the new target arrives, so teams of the previous target
  // don't stay on screen.
  SetActive(ui.without, true);
  ui.teams->Resume(0);
  const Button& button = buttons_[place];
  // Set before AskForTeams, since SceneTeams builds the record name from it.
  selectEventID_ = button.event;
  if (button.event < 0) {
    const Ref<Node> collect = button.node->Find("outer_no/collect");
    // The collect mark doubles as the memory of the group's state: if it is inactive, the group is
    // closed and this click opens it. A second click finds it active and hides the rows again.
    const bool opens = collect && !collect->IsActiveSelf();
    for (size_t row : button.rows) buttons_[row].node->SetActive(opens);
    SetActive(collect, opens);
    SetActive({button.node, "outer_no/release"}, !opens);
    SetActive(ui.begin, false);
    SetActive(ui.troops, false);
    return;
  }
  const bool hasTeam = player_->Get(prop::TeamID) != 0;
  if (hasTeam) {
    // Reads the target afresh, as it may have changed since the last selection. If it equals the
    // selected one, the team is shown and no list is requested.
    curEventID_ = Team::Target();
    if (curEventID_ == selectEventID_) return ShowTeam();
  }
  AskForTeams();
  ShowTeams(!hasTeam);
}
void TeamsPanel::AskForTeams() {
  // Each target has its own record, for example vir_scene_team_rec_5 for target 5. The set keeps a
  // second visit from adding a second listener, and OnClose clears it together with the
  // subscriptions. Listening comes before the request so that the answer finds its listener.
  if (recordNameSet_.insert(SceneTeams()).second)
    changes_.Listen(player_, SceneTeams(), NetObject::RecordCallback{this, &TeamsPanel::OnSceneTeams});
  Send(SeeTeams{selectEventID_});
}

// ---- changes from the server

void TeamsPanel::OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
  // The flag is set by the qiehuan button, so a target change that this player did not request is
  // ignored here. The exchange runs only for TeamTarget and uses up the flag even if the new
  // target is 0 or below.
  if (name == prop::TeamTarget && std::exchange(isSwitch_, false) && now.GetInt() > 0) {
    curEventID_ = now.GetInt();
    if (curEventID_ == selectEventID_) ShowTeam();
  } else if (name == prop::TeamImmediately && Team::Target() >= 0) {
    SetActive(ui.consentOn, now.GetInt() == 1);
  } else if (name == prop::TeamAutoMatch) {
    // One property drives two captions: recruit for a player in a team, AutoPipei for a player
    // without one.
    const bool runs = now.GetInt() != 0;
    if (IsInTeam()) SetCaption(ui.recruit, GetLanguageText(runs ? "public_45" : "public_44"));
    else SetCaption(ui.AutoPipei, GetLanguageText(runs ? "public_20" : "public_19"));
  }
}
void TeamsPanel::OnMembers() {
  const int target = Team::Target();
  // No members means that the player has no team now, so the list returns with the button to
  // create one. For a group there is no list to go back to.
  if (Team::Count() == 0) {
    if (selectEventID_ < 0) return;
    ShowTeams(true);
    AskForTeams();
    curEventID_ = -1;
  } else if (selectEventID_ >= 0) {
    curEventID_ = target;
    if (selectEventID_ == 0 && target != 0) AskForTeams();
    // If the leader chooses another target, the members go on seeing their team.
    if (target == selectEventID_ || ui.troops->node->IsActiveSelf()) ShowTeam();
    else ShowTeams(false);
  }
}
void TeamsPanel::OnRequests(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
  using enum NetObjectRecordChangeTypes;
  // Only removed rows redraw the open list, so new requests don't reorder it while the player
  // reads. When the last row goes, ShowRequests hides the list.
  if ((change == RemoveRow || change == Clear) && ui.ApplyList && ui.ApplyList->node->IsActive()) ShowRequests();
}
void TeamsPanel::OnSceneTeams(
    Ref<NetObject>, const std::string& record, NetObjectRecordChangeTypes change, int, int, const Variant&) {
  // The answer for another target may arrive after the player has chosen this one.
  if (change == NetObjectRecordChangeTypes::ClientRefresh || record != SceneTeams()) return;
  // Takes the row count from the record itself, so the list and the sign for no teams agree.
  // ResumeInPlace is used here, unlike the Resume(0) with which Select empties the list.
  const int count = player_->GetRecordRowNum(record);
  SetActive(ui.without, count == 0);
  ui.teams->ResumeInPlace(count);
}

// ---- the two parts: the list of teams, and the player's team

void TeamsPanel::ShowTeams(bool mayCreate) {
  SetActive(ui.begin, true);
  SetActive(ui.troops, false);
  // Creating a team and switching the team's target exclude each other: mayCreate is for players
  // without a team, its opposite for those who have one.
  SetActive(ui.establish_button, mayCreate);
  SetActive(ui.qiehuan, !mayCreate);
  SetActive(ui.AutoPipei, mayCreate && selectEventID_ != 0);
  SetCaption(ui.AutoPipei, GetLanguageText(player_->Get(prop::TeamAutoMatch) != 0 ? "public_20" : "public_19"));
}
void TeamsPanel::ShowItem(Ref<LoopViewPoolCell> cell, int index) {
  // Cells read the record of the current selection, so an index is valid only while selectEventID_
  // stays the same.
  auto value = [&](int column) -> const Variant& { return player_->GetRecordValue(SceneTeams(), index, column); };
  auto& row = cell.As<TeamsItemCell>()->ui;
  // Column 0 is the team's ID, the same value that TeamRequest sends. Only the list for target 0
  // marks the player's own team this way.
  const bool isOwn = selectEventID_ == 0 && value(0).GetInt() == player_->Get(prop::TeamID);
  SetText(row.name, PlainText(value(4).GetString()));
  SetText(row.level, Team::Profession(value(9).GetInt(), value(10).GetInt()));
  SetText(row.quantity, Format("{0}/3", {value(2).GetInt()}));
  // Players without a team can join any row. Players in a team see the button only on their own
  // row, where Join makes it leave the team.
  SetActive(row.join, !IsInTeam() || isOwn);
  SetCaption(row.join, GetLanguageText(IsInTeam() ? "public_13" : "TeamsPanel_text_5"));
}

void TeamsPanel::ShowTeam() {
  const bool leads = Team::Leads();
  const int count = Team::Count();
  SetActive(ui.begin, false);
  SetActive(ui.troops, true);
  // The leader gets the controls for requests, entering and recruiting, while other members get
  // only the urge button in their place.
  SetActive(ui.Invite_Apply, leads);
  SetActive(ui.enter, leads);
  SetActive(ui.Invite_world, leads && curEventID_ != Named::ThreeFords);
  SetActive(ui.urge, !leads);
  if (leads) SetActive(ui.consentOn, player_->Get(prop::TeamImmediately) == 1);
  SetActive(ui.recruit, leads && selectEventID_ != 0);
  SetCaption(ui.recruit, GetLanguageText(player_->Get(prop::TeamAutoMatch) == 1 ? "public_45" : "public_44"));
  const auto marks = ui.marks->node->Children();
  for (int i = 0; i < int(marks.size()); ++i) {
    marks[size_t(i)]->SetActive(i < count);
    const int state = TeamMembers::Of(player_)[i].distance;
    // A state outside the known range leaves both signs as they were. Within it, a member who is
    // neither Here nor Elsewhere has both switched off.
    if (state < Team::Here || state > Team::Away) continue;
    SetActive({marks[size_t(i)], "show"}, state == Team::Here);
    SetActive({marks[size_t(i)], "far"}, state == Team::Elsewhere);
  }
  if (const std::string name = targets_->GetTargetName(curEventID_); !name.empty())
    SetText(ui.target, GetLanguageText(name));
  SetLanguageTextFormat(ui.exp, "TeamsPanel_text_12", {Team::Bonus(count)});
  // Draws all three slots whatever the team's size, because ShowMember turns the empty ones into
  // buttons for inviting. With 2 members, index 2 is such a slot.
  ui.members->Resume(m_teamMemberCount);
}
void TeamsPanel::ShowMember(Ref<LoopViewPoolCell> cell, int index) {
  Ref<TeamsMemberCell> place = cell.As<TeamsMemberCell>();
  const bool isThere = index < Team::Count();
  place->ShowOrHide(isThere);
  if (isThere) {
    const TeamMembers member = TeamMembers::Of(player_)[index];
    // Decides between quit and kick: a member's own row offers quit, the others offer kick to the
    // leader.
    const bool isSelf = member.role == player_->Get(prop::RGuid);
    SetText(place->ui.name, PlainText(member.name));
    SetText(place->ui.level,
        Format("{0} Lv.{1}", {Team::Profession(member.profession, member.transferStage), member.level}));
    ShowPortrait(place->ui.photo, member.roleKey);
    SetActive(place->ui.captain, member.role == player_->Get(prop::LeaderID));
    Team::ShowPlace(place->ui.distance, Team::PlaceOf(member), Team::PlaceOf(member));
    SetActive(place->ui.quit, isSelf);
    SetActive(place->ui.kick, !isSelf && Team::Leads());
  }
  // ShowTeam sets the recruit button before it draws the cells, so this has the last word: a team
  // of 3 hides it even for its leader. A search still running at that point leads to TurnSearch.
  const bool isFull = Team::Count() >= m_teamMemberCount;
  SetActive(ui.recruit, !isFull && Team::Leads());
  if (isFull && player_->Get(prop::TeamAutoMatch) == 1) TurnSearch();
}

// ---- buttons

void TeamsPanel::OnClickEvent(int, Ref<Node> button) {
  const std::string& name = button->name;
  // Marks the tab as selected first; the chain below then loads its people.
  if (name == "friend" || name == "guild") TriggerListener::Get(button)->DoSelect();
  // The first branch whose name and conditions both match handles the click. If the conditions
  // fail, the click does nothing, as no other branch has that name.
  if (name == "establish_button") Create();
  else if (name == "quit" && IsInTeam() && curEventID_ >= 0) Send(QuitTeam{});
  else if (name == "kick" && player_->Get(prop::TeamID) >= 0 && Team::Leads())
    Send(SendOffMate{TeamMembers::Of(player_)[ui.members->GetIndex(button)].role});
  else if (name == "join") Join(button);
  else if (name == "Agree_button") Agree(button);
  else if (name == "empty" && Leads()) Send(RefuseTeamRequests{});
  else if (name == "Invite_Apply") ShowRequests();
  else if (name == "esc_apply") SetActive(ui.ApplyList, false);
  else if (name == "ecs_troops") Close();
  else if (name == "Refresh_button" && selectEventID_ >= 0) AskForTeams();
  else if (name == "qiehuan" && IsInTeam() && curEventID_ >= 0 && selectEventID_ > 0) {
    // Lets OnPlayerChanged recognise the new target as the answer to this request and show the
    // team.
    isSwitch_ = true;
    Send(ChangeTeamTarget{selectEventID_});
  } else if (name == "consent" && IsInTeam()) Send(OpenTeam{player_->Get(prop::TeamImmediately) == 0});
  else if (name == "AutoPipei") ToggleTeamSearch();
  else if (name == "recruit") TurnSearch();
  else if (name == "urge" && IsInTeam() && Team::Target() > 0 && !Team::Leads()) Send(UrgeLeader{});
  else if (name == "Invite_world") CallWorld();
  else if (name == "enter") Enter();
  else if (name == "increase_button") IncreaseTeam();
  else if (name == "around") ShowAround();
  else if (name == "friend") ShowFriends();
  else if (name == "guild") ShowGuild();
  else if (name == "Operation_button") {
    if (const PlayerInfo* who = playerInfoList_.At(button); who && !who->name.empty()) Send(InviteMate{who->name});
  } else if (name == "esc_invite") CloseInvite();
}
void TeamsPanel::Create() {
  // With a group selected, or a target missing from the table, row stays null and nothing is sent.
  auto row = selectEventID_ >= 0 ? targets_->GetTagetData(selectEventID_) : nullptr;
  if (IsInTeam() || !row) return;
  // Uses the present level, not playerLevel_, which dates from when the panel was opened.
  if (player_->Get(prop::Level) < row->NeedLevel) return GameItemUtil::ShowSystemMessageByLanguage("Composite_3");
  Send(CreateTeam{selectEventID_});
}
void TeamsPanel::TeamRequest(int, Ref<Node> button) {
  // A negative index means that the button belongs to no row. Column 0 holds the ID of the team to
  // ask.
  if (const int row = ui.teams->GetIndex(button); row >= 0)
    Send(AskToJoinTeam{player_->GetRecordValue(SceneTeams(), row, 0).GetInt()});
}
void TeamsPanel::Join(const Ref<Node>& button) {
  if (IsInTeam()) Send(QuitTeam{});
  else TeamRequest(0, button);
}
