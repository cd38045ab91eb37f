/*
 * Adds a menu for one selected member to the guild's member page, and offers a dialog that changes
 * that member's position. Choose fills chosen_ and opens the menu, the menu's handlers act on
 * chosen_, and OnClickSelect empties it again; ShowMembers matches it with the rows whenever they
 * are shown anew. The dialog receives just the name when it opens and asks the member panel for
 * the role ID when the player confirms, which is why that ID is kept apart in lastChosen_.
 */
#include "core/ask.h"
#include "features/guild/member_page.h"
#include "services/chat/social.h"
#include "services/team.h"
#include "ui/openings/guild.h"

struct FactionMemberPanelManifest {
  WIDGET(Text, m_contributionNumText, "Image/cg/Text_1");    // how often the player can still give strength today
  WIDGET(Text, m_contributionedNumText, "Image/cg/Text_3");  // how often the player can still receive strength today
  WIDGET(Rect, m_select, "Image/select");                    // the menu for a member
  WIDGET(Text, name, "Image/select/name");
  WIDGET(Text, level, "Image/select/Level/Text");
  WIDGET(Rect, levelStar, "Image/select/Level/Image");
  WIDGET(Rect, buttons, "Image/select/Btns_View/Viewport/Content");
};

// The guild's members, and a menu for the selected one. The selection stays when the list changes.
class FactionMemberPanel : public GuildMemberPage {
  HANDLER(OnClickSelect);
  HANDLER(OnClickPosition);
  HANDLER(OnClickKickOut);
  HANDLER(ChatSecret);
  HANDLER(CheckEquip);
  HANDLER(AddFriend);
  HANDLER(AddBlack);
  HANDLER(InvitedToTheTeam);
  OPERATION(SelectedMember);  // the member's role ID, or 0

  FactionMemberPanelManifest ui;
  // A copy and not a pointer into the rows, so it stays valid when the rows are replaced.
  GuildMemItemInfo chosen_;  // role 0: no member is selected
  int64_t lastChosen_ = 0;  // kept when the menu closes, because the dialog about the member's position stays open

  void Init() override {
    GuildMemberPage::Init();
    ReadManifest(ui);
  }
  // Decides which entries the menu offers. The rights can change while the menu is open, so this
  // runs after a change of rights and of the rows as well as after a new selection.
  void ShowWays() {
    const Ref<Node> buttons = ui.buttons->node;
    for (const char* way : {"position", "kickout"}) SetActive({buttons, way}, Guild::Leads());
    for (const char* way : {"chat", "equip", "friend", "addblack", "inviteteam"}) SetActive({buttons, way}, true);
    for (const char* way : {"delblack", "applyteam"}) SetActive({buttons, way}, false);
  }
  int64_t SelectedMember() const { return lastChosen_; }
  void OnStart() override {
    // Clears the selection of the last visit first, so the page doesn't start with an old member
    // marked.
    OnClickSelect();
    GuildMemberPage::OnStart();
  }
  void ShowMembers() override {
    GuildMemberPage::ShowMembers();
    SetSelfContributionNum();
    const int64_t chosen = chosen_.m_roleGUID;
    if (chosen == 0) return;
    auto now = std::ranges::find(members_.Rows(), chosen, &GuildMemItemInfo::m_roleGUID);
    // OnClickSelect also hides the menu, so no handler can act on somebody who is gone.
    if (now == members_.Rows().end()) return OnClickSelect();  // the member has left the guild
    // Takes over the new data of the same member, so that the handlers use the current name and
    // key.
    chosen_ = *now;
    SetText(ui.name, PlainText(now->m_roleName));
    ShowWays();
  }
  void ShowRights() override {
    GuildMemberPage::ShowRights();
    ShowWays();
  }
  // With nobody selected, chosen_ has role 0, which matches no member with a real ID.
  bool IsChosen(const GuildMemItemInfo& member) const override { return member.m_roleGUID == chosen_.m_roleGUID; }

  void SetSelfContributionNum() {
    auto self = std::ranges::find(members_.Rows(), MainPlayer()->Get(prop::RGuid), &GuildMemItemInfo::m_roleGUID);
    // Without the player's own row the counts are unknown, and the texts keep their last values.
    if (self == members_.Rows().end()) return;
    auto show = [&](const Ref<Text>& text, int left) {
      SetText(text, left);
      SetTextColor(text, left > 0 ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1});
    };
    // Shows what is left, not what was used: with a limit of 5 and 4 used it is a white 1, with 5
    // used a red 0.
    show(ui.m_contributionNumText, ContributionLimitTimes_ - self->m_contributionNum);
    show(ui.m_contributionedNumText, ContributionLimitTimes_ - self->m_contributionedNum);
  }

  // ---- the menu for a member

  void Choose(const GuildMemItemInfo& member) override {
    // The menu is for other members, so a tap on the player's own row changes nothing, not even an
    // existing selection.
    if (!Guild::Exists() || member.m_roleGUID == MainPlayer()->Get(prop::RGuid)) return;
    chosen_ = member;
    lastChosen_ = member.m_roleGUID;
    SetText(ui.name, PlainText(member.m_roleName));
    Team::ShowLevel(ui.level, ui.levelStar, member.m_roleLevel);
    SetActive(ui.m_select, true);
    ShowWays();
    // Must follow the change of chosen_, because IsChosen compares the rows with it.
    page_.m_guildMemLVSV->Refresh();
  }
  // Closes the menu and drops the selection, but leaves lastChosen_ alone on purpose, so an open
  // position dialog can still ask for its member.
  void OnClickSelect() {
    chosen_ = {};
    Social::ForgetWhisper();
    SetActive(ui.m_select, false);
    page_.m_guildMemLVSV->Refresh();
  }
  void OnClickPosition() {
    const GuildMemItemInfo& who = chosen_;
    if (Guild::Leads() && who.m_roleGUID != 0) OpenPanel(GiveOffice{.name = who.m_roleName});
  }
  void OnClickKickOut() {
    if (!Guild::Leads() || chosen_.m_roleGUID == 0) return;
    Send(SendAwayMember{chosen_.m_roleGUID});
    // Has to come after the request: it resets chosen_, and the role ID would be 0 by then.
    OnClickSelect();
  }
  // Runs a step that needs nothing but the name, and does nothing when nobody is selected.
  // ChatSecret can't use it, because a whisper also needs the member's key.
  void With(void (*step)(const std::string& name)) {
    if (chosen_.m_roleGUID != 0) step(chosen_.m_roleName);
  }
  void ChatSecret() {
    if (chosen_.m_roleGUID != 0) Social::Whisper(chosen_.m_roleName, chosen_.m_roleKey);
  }
  void CheckEquip() { With(Social::LookAt); }
  void AddFriend() { With(Social::Befriend); }
  void AddBlack() { With(Social::Block); }
  void InvitedToTheTeam() { With(Social::Invite); }
};
REGISTER(FactionMemberPanel);

struct FactionJurisdictionPanelManifest {
  WIDGET(Text, nameText);
  WIDGET(Rect, GuildLeader, "manage/1/Background/Checkmark");  // these four mark the member's position
  WIDGET(Rect, GuildFuLeader, "manage/2/Background/Checkmark");
  WIDGET(Rect, GuildBackBone, "elite/3/Background/Checkmark");
  WIDGET(Rect, GuildMember, "member/4/Background/Checkmark");
};

// Changes the position of a guild member. Opened with the member's name. Each choice is named after the number of its
// position.
class FactionJurisdictionPanel : public UIBase {
  HANDLER(OnClickSelectFactionPos);
  HANDLER(OnClicConfirm);

  FactionJurisdictionPanelManifest ui;
  // The position picked in the dialog but not yet sent; guild_pos_none means that nothing is
  // picked.
  int curFactionPos_ = guild_pos_none;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (Data().Count() > 0)
      SetText(ui.nameText,
          GameItemUtil::GetLanguageThenFormat("FactionJurisdictionPanel_2", {PlainText(Given<GiveOffice>().name)}));
    // Starts without a mark, so a choice from an earlier opening can't be confirmed for another
    // member.
    Choose(guild_pos_none);
  }
  // Keeps the stored position and the marks in step. Change the position through this method, or
  // the dialog would show one thing and send another.
  void Choose(int position) {
    curFactionPos_ = position;
    const std::pair<Ref<Rect>, int> marks[] = {{ui.GuildLeader, guild_pos_leader}, {ui.GuildFuLeader, guild_pos_aide},
        {ui.GuildBackBone, guild_pos_elite}, {ui.GuildMember, guild_pos_member}};
    for (auto& [mark, its] : marks) SetActive(mark, its == position);
  }
  void OnClickSelectFactionPos(int, Ref<Node> choice) {
    const int position = KeyOf(choice);
    // A second tap on the marked position takes the choice back.
    Choose(position == curFactionPos_ ? int(guild_pos_none) : position);
  }
  void OnClicConfirm() {
    // The role ID comes from the member panel at the moment of confirming; it is not among this
    // dialog's own data.
    const auto role = AskPanel<int64_t>("FactionMemberPanel", "SelectedMember");
    // In these cases nothing is sent and the dialog stays open, so the player can still pick a
    // position.
    if (!Guild::Leads() || role == 0 || curFactionPos_ == guild_pos_none) return;
    Send(SetGuildPosition{role, curFactionPos_});
    Close();
  }
};
REGISTER(FactionJurisdictionPanel);
