/*
 * Shows the guild's level data on top of the member page it extends, and sends the leader's
 * requests to raise the level or change the entry rule. The level values are hidden until a
 * GuildLevel answer arrives, then ShowGrowth fills them from the message and the level table; a
 * GuildRaised message takes the same path and also opens an animation. The state of the entry
 * switch lives in infoGuildBase_, which both the display and the tap handler read.
 */
#include "features/guild/member_page.h"
#include "platform/widgets/toggle.h"
#include "tables/guild.h"

struct FactionHallPanelManifest {
  WIDGET(Text, m_guildLevel, "insignificance/level/value");
  // The maximum number of members now, and at the next level.
  WIDGET(Text, m_guildCurNum, "insignificance/now/value");
  WIDGET(Text, m_guildNextNum, "insignificance/subordinate/value");
  WIDGET(Rect, m_upgradeBtn, "insignificance/Level_Button");
  WIDGET(Text, m_needgold, "Image/Info/gold1/num");
  WIDGET(Text, m_havegold, "Image/Info/gold2/num");
  WIDGET(Rect, m_applyBtn, "Image/btn/application");
  WIDGET(Rect, m_moneyBtn, "Image/btn/money");
  WIDGET(Rect, m_joinFlag, "Image/Toggle");  // a switch: new players can join without being accepted
};

// The guild hall: the guild's data, the price of its next level, and its members.
class FactionHallPanel : public GuildMemberPage {
  FIELD(Ref<Image>, awartImg);  // the button for the daily reward
  HANDLER(OnClickUpgrade);
  HANDLER(GetAward);
  HANDLER(OnClickApply);
  HANDLER(OnClickPosition);
  HANDLER(OnClickRedPacket);
  HANDLER(ToggleIsOnChanged);

  FactionHallPanelManifest ui;

  void Init() override {
    GuildMemberPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    GuildMemberPage::OnStart();
    SetGrey(awartImg, MainPlayer()->Get(prop::GuildDayWelfareState) == 1);
    AskForLevel();
  }
  // Also runs when the player's guild changes. After leaving a guild it just hides the old values,
  // because there is nothing to ask for.
  void AskForLevel() {
    ShowGrowth(false);
    if (Guild::Exists()) Send(SeeGuildLevel());
  }
  void Register() override {
    GuildMemberPage::Register();
    Listen(MainPlayer(), prop::GuildGuid, {this, &FactionHallPanel::AskForLevel});
    Listen<GuildEntryChanged>({this, [this](const GuildEntryChanged& now) {
      // The stored flag must change before the switch is drawn from it; ToggleIsOnChanged compares
      // against the same field later.
      infoGuildBase_.m_guildJoin = now.join;
      ShowJoinFlag();
    }});
    Listen<GuildLevel>({this, [this](const GuildLevel& guild) { ShowGrowth(guild.growth); }});
    whileOpen_.Listen<GuildRaised>({this, [this](const GuildRaised& guild) {
      ShowGrowth(guild.growth);
      OpenPanel("FactionAnimationPanel", UILAYER::HIGH);
    }});
  }
  void ShowRights() override {
    GuildMemberPage::ShowRights();
    for (auto& ofLeaders : {ui.m_upgradeBtn, ui.m_applyBtn}) SetActive(ofLeaders, Guild::Leads());
    SetActive(ui.m_joinFlag, Guild::Leads());
    SetActive(ui.m_moneyBtn, Guild::Exists());
  }
  void ShowCard() override { ShowJoinFlag(); }
  void ShowJoinFlag() {
    // The switch is on when the flag is 0, so the number runs opposite to what the player sees.
    if (auto toggle = WidgetOn<Toggle>(ui.m_joinFlag->node)) toggle->SetSilently(infoGuildBase_.m_guildJoin == 0);
  }

  void ShowGrowth(bool isKnown) {
    for (auto& value : {ui.m_guildLevel, ui.m_guildCurNum, ui.m_guildNextNum}) SetActive(value, isKnown);
  }
  void ShowGrowth(const GuildGrowth& now) {
    auto levels = ConfigManager::Get<GuildLevelCfgLoader>();
    auto row = levels->GetValue(now.level), next = levels->GetValue(now.level + 1);
    // For a level missing from the table this leaves before showing anything, so values hidden by
    // AskForLevel stay hidden.
    if (!row) return;
    ShowGrowth(true);
    SetText(ui.m_guildLevel, now.level);
    SetText(ui.m_guildCurNum, row->MaxMember);
    // The highest level has no following row. If the table ends at level 5, a guild of level 5
    // shows the maximum of row 5 in both places.
    SetText(ui.m_guildNextNum, (next ? next : row)->MaxMember);
    // The price of the next level is stored in the row of the current one.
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
    Send(ClaimGuildReward());
    // Greys the button at once, without waiting for the property to change; apart from this, the
    // class sets the grey in OnStart.
    SetGrey(awartImg, true);
  }
  void OnClickApply() {
    if (Guild::Leads()) OpenPanel("FactionApplyForPanel");
  }
  void OnClickPosition() {}  // does nothing; only the page of members has a menu
  void OnClickRedPacket() { OpenPanel("RedPacketPanel"); }
  void ToggleIsOnChanged(bool on) {
    const int flag = infoGuildBase_.m_guildJoin;
    // The request carries no wanted state, it just flips the flag, so it is sent only if the
    // switch now differs from the flag. With flag 0 the switch was on, so turning it off sends; a
    // call with on would match the flag and sends nothing.
    if (Guild::Leads() && ((flag == 1 && on) || (flag == 0 && !on))) Send(ToggleAutoAccept());
  }
};
REGISTER(FactionHallPanel);
