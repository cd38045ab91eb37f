#include "features/guild/member_page.h"
#include "services/chat/social.h"
#include "ui/openings/guild.h"

struct FactionMemberPanelManifest {
  WIDGET(Text, m_contributionNumText);    // how often the player may still pass on his strength today,
  WIDGET(Text, m_contributionedNumText);  // and be given some
  WIDGET(Rect, m_select);                 // what one can do with a member
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Rect, levelStar);
  WIDGET(TriggerListener, position);
  WIDGET(TriggerListener, kickout);
};

// Who is in the guild, and what the player can do with each of them. Whoever was tapped stays meant, however the list
// changes.
class FactionMemberPanel : public GuildMemberPage {
  HANDLER(OnClickSelect);
  HANDLER(OnClickPosition);
  HANDLER(OnClickKickOut);
  HANDLER(ChatSecret);
  HANDLER(CheckEquip);
  HANDLER(AddFriend);
  HANDLER(AddBlack);
  HANDLER(InvitedToTheTeam);

  FactionMemberPanelManifest ui;
  GuildMemItemInfo curSelectGuildMemItemInfo;  // of role 0: nobody

  void Init() override {
    GuildMemberPage::Init();
    ReadManifest(ui);
  }
  void ShowWays() {
    SetActive(ui.position, Guild::Leads());
    SetActive(ui.kickout, Guild::Leads());
  }
  void OnStart() override {
    OnClickSelect();
    GuildMemberPage::OnStart();
  }
  void ShowMembers() override {
    GuildMemberPage::ShowMembers();
    SetSelfContributionNum();
    const int64_t chosen = curSelectGuildMemItemInfo.m_roleGUID;
    if (chosen == 0) return;
    auto now = std::ranges::find(members, chosen, &GuildMemItemInfo::m_roleGUID);
    if (now == members.end()) return OnClickSelect();  // he has left the guild
    curSelectGuildMemItemInfo = *now;
    SetText(ui.name, PlainText(now->m_roleName));
    ShowWays();
  }
  void ShowRights() override {
    GuildMemberPage::ShowRights();
    ShowWays();
  }
  bool IsChosen(const GuildMemItemInfo& member) const override {
    return member.m_roleGUID == curSelectGuildMemItemInfo.m_roleGUID;
  }

  void SetSelfContributionNum() {
    auto self = std::ranges::find(members, MainPlayer()->Get(prop::RGuid), &GuildMemItemInfo::m_roleGUID);
    if (self == members.end()) return;
    auto show = [&](const Ref<Text>& text, int left) {
      SetText(text, left);
      SetTextColor(text, left > 0 ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1});
    };
    show(ui.m_contributionNumText, ContributionLimitTimes - self->m_contributionNum);
    show(ui.m_contributionedNumText, ContributionLimitTimes - self->m_contributionedNum);
  }

  // ---- one of them

  void Choose(const GuildMemItemInfo& member) override {
    if (!Guild::Exists() || member.m_roleGUID == MainPlayer()->Get(prop::RGuid)) return;
    curSelectGuildMemItemInfo = member;
    SetText(ui.name, PlainText(member.m_roleName));
    ShowLevel(ui.level, ui.levelStar, member.m_roleLevel);
    SetActive(ui.m_select, true);
    ShowWays();
    page.m_guildMemLVSV->Refresh();
  }
  void OnClickSelect() {
    curSelectGuildMemItemInfo = {};
    SetActive(ui.m_select, false);
    page.m_guildMemLVSV->Refresh();
  }
  void OnClickPosition() {
    const GuildMemItemInfo& who = curSelectGuildMemItemInfo;
    if (Guild::Leads() && who.m_roleGUID != 0) OpenPanel(GiveOffice{.name = who.m_roleName, .role = who.m_roleGUID});
  }
  void OnClickKickOut() {
    if (Guild::Leads() && curSelectGuildMemItemInfo.m_roleGUID != 0)
      Send(SendAwayMember{curSelectGuildMemItemInfo.m_roleGUID});
    OnClickSelect();
  }
  void With(void (*step)(const std::string& name)) {
    if (curSelectGuildMemItemInfo.m_roleGUID != 0) step(curSelectGuildMemItemInfo.m_roleName);
  }
  void ChatSecret() {
    if (curSelectGuildMemItemInfo.m_roleGUID != 0)
      Social::Whisper(curSelectGuildMemItemInfo.m_roleName, curSelectGuildMemItemInfo.m_roleKey);
  }
  void CheckEquip() { With(Social::LookAt); }
  void AddFriend() { With(Social::Befriend); }
  void AddBlack() { With(Social::Block); }
  void InvitedToTheTeam() { With(Social::Invite); }
};
REGISTER(FactionMemberPanel);

struct FactionJurisdictionPanelManifest {
  WIDGET(Text, nameText);
  WIDGET(Rect, GuildLeader);  // the marks of the four positions
  WIDGET(Rect, GuildFuLeader);
  WIDGET(Rect, GuildBackBone);
  WIDGET(Rect, GuildMember);
  WIDGET(TriggerListener, confirmBtn);
};

// What somebody shall be in the guild. Opened with his name and his role.
class FactionJurisdictionPanel : public UIBase {
  HANDLER(OnClickSelectFactionPos);
  HANDLER(OnClicConfirm);

  FactionJurisdictionPanelManifest ui;
  std::string name;
  int64_t role = 0;
  int curFactionPos = guild_pos_none;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto given = Given<GiveOffice>();
    name = given.name;
    role = given.role;
    SetText(ui.nameText, GameItemUtil::GetLanguageThenFormat("FactionJurisdictionPanel_2", {PlainText(name)}));
    Choose(guild_pos_none);
  }
  void Choose(int position) {
    curFactionPos = position;
    const std::pair<Ref<Rect>, int> marks[] = {{ui.GuildLeader, guild_pos_leader}, {ui.GuildFuLeader, guild_pos_aide},
        {ui.GuildBackBone, guild_pos_elite}, {ui.GuildMember, guild_pos_member}};
    for (auto& [mark, its] : marks) SetActive(mark, its == position);
  }
  void OnClickSelectFactionPos(int position) { Choose(position == curFactionPos ? int(guild_pos_none) : position); }
  void OnClicConfirm() {
    if (!Guild::Leads() || role == 0 || curFactionPos == guild_pos_none) return;
    Send(SetGuildPosition{role, curFactionPos});
    Close();
  }
};
REGISTER(FactionJurisdictionPanel);
