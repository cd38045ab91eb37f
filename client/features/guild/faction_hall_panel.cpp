#include "features/guild/member_page.h"
#include "platform/widgets/toggle.h"
#include "tables/guild.h"

struct FactionHallPanelManifest {
  WIDGET(Text, m_guildLevel);    // what the next level brings
  WIDGET(Text, m_guildCurNum);
  WIDGET(Text, m_guildNextNum);
  WIDGET(Text, m_needgold);
  WIDGET(Text, m_havegold);
  WIDGET(Rect, growth);
  WIDGET(TriggerListener, m_upgradeBtn);
  WIDGET(TriggerListener, m_applyBtn);
  WIDGET(Rect, joining);
  WIDGET(Toggle, m_joinFlag);    // whoever asks is taken in at once
  WIDGET(TriggerListener, awartImg);  // the day's share
};

// The home of the guild: its card, what its next level takes, and all members.
class FactionHallPanel : public GuildMemberPage {
  HANDLER(OnClickUpgrade);
  HANDLER(GetAward);
  HANDLER(OnClickApply);
  HANDLER(OnClickRedPacket);
  HANDLER(ToggleIsOnChanged);

  FactionHallPanelManifest ui;

  void Init() override {
    GuildMemberPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    GuildMemberPage::OnStart();
    SetActive(ui.growth, false);
    SetGrey(ui.awartImg, MainPlayer()->Get(prop::GuildDayWelfareState) == 1);
    AskForLevel();
  }
  void AskForLevel() {
    if (Guild::Exists()) Send(SeeGuildLevel());
  }
  void Register() override {
    GuildMemberPage::Register();
    Listen(MainPlayer(), prop::GuildGuid, {this, &FactionHallPanel::AskForLevel});
    Listen<GuildEntryChanged>({this, [this](const GuildEntryChanged& now) {
      m_infoGuildBase.m_guildJoin = now.join;
      ShowJoinFlag();
    }});
    Listen<GuildLevel>({this, [this](const GuildLevel& guild) { ShowGrowth(guild.growth); }});
    Listen<GuildRaised>({this, [this](const GuildRaised& guild) {
      ShowGrowth(guild.growth);
      OpenPanel("FactionAnimationPanel", UILAYER::HIGH);
    }});
  }
  void ShowRights() override {
    GuildMemberPage::ShowRights();
    for (const WidgetOf<Node>& ofLeaders :
        {WidgetOf<Node>(ui.m_upgradeBtn), WidgetOf<Node>(ui.m_applyBtn), WidgetOf<Node>(ui.joining)})
      SetActive(ofLeaders, Guild::Leads());
  }
  void ShowCard() override { ShowJoinFlag(); }
  void ShowJoinFlag() { ui.m_joinFlag->SetSilently(m_infoGuildBase.m_guildJoin == 0); }

  void ShowGrowth(const GuildGrowth& now) {
    auto levels = ConfigManager::Get<GuildLevelCfgLoader>();
    auto row = levels->GetValue(now.level), next = levels->GetValue(now.level + 1);
    SetActive(ui.growth, bool(row));
    if (!row) return;
    SetText(ui.m_guildLevel, now.level);
    SetText(ui.m_guildCurNum, row->MaxMember);
    SetText(ui.m_guildNextNum, (next ? next : row)->MaxMember);
    SetText(ui.m_needgold, GameItemUtil::FormatMoneyToString(row->Buildup, 1));
    SetText(ui.m_havegold, GameItemUtil::FormatMoneyToString(now.funds, 1));
  }

  void OnClickUpgrade() {
    if (!Guild::Exists()) return;
    if (!Guild::Leads()) return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_2");
    Send(BuildUpGuild());
  }
  void GetAward() {
    if (MainPlayer()->Get(prop::GuildDayWelfareState) != 0) return;
    Send(FetchGuildShare());
    SetGrey(ui.awartImg, true);
  }
  void OnClickApply() {
    if (Guild::Leads()) OpenPanel("FactionApplyForPanel");
  }
  void OnClickRedPacket() { OpenPanel("RedPacketPanel"); }
  void ToggleIsOnChanged(bool on) {
    const int flag = m_infoGuildBase.m_guildJoin;
    if (Guild::Leads() && ((flag == 1 && on) || (flag == 0 && !on))) Send(SwitchFreeEntry());
  }
};
REGISTER(FactionHallPanel);
