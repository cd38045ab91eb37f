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
  WIDGET(Rect, joining);
  WIDGET(Toggle, m_joinFlag);    // whoever asks is taken in at once
};

// The home of the guild: its card, what its next level takes, and all members.
class FactionHallPanel : public GuildMemberPage {
  HANDLER(OnClickUpgrade);
  HANDLER(ToggleIsOnChanged);

  FactionHallPanelManifest ui;
  OneRequest upgrading;

  void Init() override {
    GuildMemberPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    GuildMemberPage::OnStart();
    SetActive(ui.growth, false);
    if (Guild::Exists()) Guild::Ask(SUB_CUSTOMMSG_REQUEST_LEGION_LEVEL);
  }
  void ShowRights() override {
    GuildMemberPage::ShowRights();
    SetActive(ui.joining, Guild::Leads());
    SetActive(ui.m_upgradeBtn, Guild::Leads());
  }
  void ShowCard() override { ShowJoinFlag(); }
  void ShowJoinFlag() { ui.m_joinFlag->SetSilently(m_infoGuildBase.m_guildJoin == 0); }

  void OnReply(const QuickVarList& args) override {
    const int what = args.GetInt(0);
    if (what == SUB_SERVERMSG_CHANGE_AUTO_AGREE_ACK) {
      m_infoGuildBase.m_guildJoin = args.GetInt(1);
      ShowJoinFlag();
    }
    if (what == SUB_SERVERMSG_ACK_LEGION_LEVEL || what == SUB_SERVERMSG_ACK_GUILD_UPGRADE_SUCCESS)
      ShowGrowth(args.GetInt(1), args.GetInt(2));
    if (what == SUB_SERVERMSG_ACK_GUILD_UPGRADE_SUCCESS) OpenPanel("FactionAnimationPanel", UILAYER::HIGH);
  }
  void ShowGrowth(int level, int funds) {
    auto levels = ConfigManager::Get<GuildLevelCfgLoader>();
    auto row = levels->GetValue(level), next = levels->GetValue(level + 1);
    SetActive(ui.growth, bool(row));
    if (!row) return;
    SetText(ui.m_guildLevel, level);
    SetText(ui.m_guildCurNum, row->MaxMember);
    SetText(ui.m_guildNextNum, (next ? next : row)->MaxMember);
    SetText(ui.m_needgold, GameItemUtil::FormatMoneyToString(row->Buildup, 0));
    SetText(ui.m_havegold, GameItemUtil::FormatMoneyToString(funds, 0));
    SetGrey(ui.m_upgradeBtn, !next || funds < row->Buildup);  // the server says why
  }

  void OnClickUpgrade() {
    if (!Guild::Exists()) return;
    if (!Guild::Leads()) return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_2");
    if (upgrading.Begin()) Guild::Ask(SUB_CUSTOMMSG_REQUEST_UPGRADE_LEGION);
  }
  void ToggleIsOnChanged(bool on) {
    const int flag = m_infoGuildBase.m_guildJoin;
    if (Guild::Leads() && ((flag == 1 && on) || (flag == 0 && !on)))
      Guild::Ask(SUB_CUSTOMMSG_REQUEST_CHANGE_AUTO_AGREE);
  }
};
REGISTER(FactionHallPanel);
