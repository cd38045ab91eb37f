#include "properties/guild.h"
#include "records/tasks.h"
#include "services/guild.h"
#include "services/tasks/task_book.h"
#include "ui/buttons/locked_functions.h"
#include "ui/dialogs/text_panels.h"
#include "ui/openings/guild.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The guild: without one, the list of all guilds to choose from; else a tab for each of its subjects.
//
//   OpenPanel(VisitGuild{.place = "OnClickRedPacketBtn"});                        // the red packets in the house
//   OpenPanel(VisitGuild{.place = "Warehouse", .button = "OnClickHallBtn"});  // on the tab of that name
class FactionSelectPanel : public TabHost {
  PAGE(main_tab, FactionMainPanel);
  PAGE(member_tab, FactionMemberPanel);
  PAGE(warehouse_tab, FactionWarehousePanel);
  PAGE(skill_tab, FactionSkillPanel);
  PAGE(activty_tab, FactionActivityMainPanel);
  PAGE(city_war_tab, TerritoryWarPanel);
  OPERATION(ChangeSelect);
  OPERATION(OnClickActivityBtn);
  OPERATION(OnClickWarehouseBtn);
  OPERATION(OpenKingAllianceByFunctionIcon);

  enum class FactionSelect { member_tab, league_tab, city_war_tab, activty_tab };

  void OnStart() override {
    const bool has = Guild::Exists();
    SetActive(node->FindBelow("Tabs"), has);
    if (!has) return ShowPage("FactionListPanel");
    ShowLocks(uiName);
    const auto [place, button] = Given<VisitGuild>();
    if (!place) return main_tab.tab->DoSelect();
    if (!button) return ShowPage("FactionMainPanel", {*place});
    const Ref<Node> tab = node->FindBelow(*place);
    if (auto listener = tab ? tab->Get<TriggerListener>() : nullptr) listener->DoSelect();
  }
  void Register() override { Listen(MainPlayer(), prop::GuildGuid, {this, &FactionSelectPanel::ChangeGuild}); }
  // What pages have opened above this screen goes with them: whoever is sent away has nothing to give any more.
  void ChangeGuild() {
    for (const char* above :
        {"FactionEstablishPanel", "FactionDonatePanel", "FactionTaskPanel", "FactionDareAwardPanel",
            "FactionJurisdictionPanel", "GuildAnnouncementUIPanel", "KingAlliancePanel", "RewardsAllocatePanel",
            "LeagueRewardShowPanel", "TerminateRulePanel", "RedPacketGivePanel", "RedPacketSeeUIPanel"})
      ::ClosePanel(above);
    Data().Clear();
    OnStart();
  }
  void ChangeSelect(int tab) {
    if (!Guild::Exists()) return;
    if (FactionSelect(tab) == FactionSelect::member_tab) ShowPage("FactionMemberPanel");
    if (FactionSelect(tab) == FactionSelect::city_war_tab) ShowPage("TerritoryWarPanel");
    if (FactionSelect(tab) == FactionSelect::activty_tab) ShowPage("FactionActivityMainPanel");
  }
  void OnClickActivityBtn() {
    if (Guild::Exists()) ShowPage("FactionActivityMainPanel");
  }
  void OpenKingAllianceByFunctionIcon() { OpenPanel("KingAlliancePanel"); }
  void OnClickWarehouseBtn() {
    if (Guild::Exists()) ShowPage("FactionWarehousePanel");
  }
};
REGISTER(FactionSelectPanel);

struct FactionMainPanelManifest {
  WIDGET(Text, m_guildName);
  WIDGET(Text, m_guildLevel);
  WIDGET(Text, m_guildGrade);
  WIDGET(TriggerListener, ButtonImage);  // fetches the day's share
};

// How the player's guild stands, and below it what the guild does with itself.
class FactionMainPanel : public TabHost {
  PAGE(hall, FactionHallPanel);
  PAGE(list, FactionListPanel);
  PAGE(applyFor, FactionApplyForPanel);
  PAGE(redPacket, RedPacketPanel);
  PAGE(task, FactionTaskBranchPanel);
  PAGE(boss, FactionBossPanel);
  HANDLER(OnClickGetSalary);
  HANDLER(ShowRulePanel);

  FactionMainPanelManifest ui;

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    constexpr int fromLevel = 160;
    task.tab->mayBeSelected = [] {
      if (MainPlayer()->Get(prop::Level) >= fromLevel) return true;
      GameItemUtil::ShowSystemMessageByLanguage("guild_tasks_level");
      return false;
    };
  }
  void OnStart() override {
    ShowPosition();
    ShowWelfare();
    ShowPurse();
    AskForLevel();
    const auto [wanted] = Given<std::string>();
    ShowPage(wanted == "OnClickRedPacketBtn" ? "RedPacketPanel" : "FactionHallPanel");
  }
  void Register() override {
    Ref<NetObject> player = MainPlayer();
    const auto show = [this](const auto& guild) { ShowLevel(guild.growth); };
    Listen<GuildLevel>({this, show});
    Listen<GuildRaised>({this, show});
    Listen(player, prop::GuildGuid, {this, &FactionMainPanel::AskForLevel});
    Listen(player, prop::GuildName,
        {this, [this] { SetText(ui.m_guildName, PlainText(MainPlayer()->Get(prop::GuildName))); }});
    Listen(player, prop::GuildPosition, {this, &FactionMainPanel::ShowPosition});
    Listen(player, prop::GuildDayWelfareState, {this, &FactionMainPanel::ShowWelfare});
    Listen<TaskLoops>(player, {this, &FactionMainPanel::ShowPurse});
  }

  void AskForLevel() {
    for (auto& text : {ui.m_guildName, ui.m_guildLevel, ui.m_guildGrade}) SetText(text, "");
    if (Guild::Exists()) Send(SeeGuildLevel());
  }
  void ShowLevel(const GuildGrowth& growth) {
    SetText(ui.m_guildName, PlainText(MainPlayer()->Get(prop::GuildName)));
    SetText(ui.m_guildLevel, growth.level);
    SetText(ui.m_guildGrade, Guild::GradeText(growth.grade));
  }
  void ShowPosition() { SetActive(applyFor.tab, Guild::Leads()); }
  void ShowPurse() { SetActive({task.tab->node, "redPoint"}, TaskBook::HasPurse(TaskLineType::TASK_LINE_GUILDLINE)); }
  void ShowWelfare() { SetGrey(ui.ButtonImage, MainPlayer()->Get(prop::GuildDayWelfareState) == 1); }
  void OnClickGetSalary() {
    if (MainPlayer()->Get(prop::GuildDayWelfareState) == 0) Send(FetchGuildShare());
  }
  void ShowRulePanel() { Explain(GetLanguageText("bangpai_1")); }
};
REGISTER(FactionMainPanel);
