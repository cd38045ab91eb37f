#include "properties/guild.h"
#include "services/guild.h"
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
  struct Manifest {
    WIDGET(TriggerListener, closeBtn);
  };
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(main_tab, FactionMainPanel);
  PAGE(member_tab, FactionMemberPanel);
  PAGE(warehouse_tab, FactionWarehousePanel);
  PAGE(skill_tab, FactionSkillPanel);
  PAGE(activty_tab, FactionActivityMainPanel);
  PAGE(city_war_tab, TerritoryWarPanel);
  OPERATION(ChangeSelect);
  OPERATION(OnClickActivityBtn);
  OPERATION(OnClickActivityBtn_);
  OPERATION(OnClickSkillBtn);
  OPERATION(OnClickWarehouseBtn);
  OPERATION(OpenKingAllianceByFunctionIcon);

  enum class FactionSelect { member_tab, league_tab, city_war_tab, activty_tab };
  Manifest ui;

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    SetBtnClick(ui.closeBtn, {this, [this](int, Ref<Node>) {
      FinishPages();
      ::ClosePanel("FactionListPanel");
      Close();
    }});
  }
  void OnStart() override {
    const bool has = Guild::Exists();
    SetActive(tabGroup.node, has);
    if (!has) return ShowPage("FactionListPanel");
    ShowLocks(uiName);
    const auto [place, button] = Given<VisitGuild>();
    if (!place) return main_tab.tab->DoSelect();
    if (!button) return ShowPage("FactionMainPanel", {*place});
    const Ref<Node> tab = tabGroup.node ? tabGroup.node->FindBelow(*place) : nullptr;
    if (auto listener = tab ? tab->Get<TriggerListener>() : nullptr) listener->DoSelect();
  }
  void Register() override {
    for (const char* changed : {"GuildGuid", "GuildName"})
      Listen(MainPlayer(), changed, {this, &FactionSelectPanel::OnStart});
  }
  void ChangeSelect(int tab) {
    ::ClosePanel("FactionMainPanel");
    if (!Guild::Exists()) return;
    if (FactionSelect(tab) == FactionSelect::member_tab) ShowPage("FactionMemberPanel");
    if (FactionSelect(tab) == FactionSelect::city_war_tab) ShowPage("TerritoryWarPanel");
    if (FactionSelect(tab) == FactionSelect::activty_tab) ShowPage("FactionActivityMainPanel");
  }
  // The tabs stay as they are.
  void Turn(const std::string& page, const PooledList& args = {}) {
    if (!Shown().empty() && Shown().front() != page) ExchangeFor(Shown().front(), page, args);
  }
  void OnClickActivityBtn() { Turn("FactionActivityMainPanel"); }
  void OnClickActivityBtn_() { Turn("FactionActivityMainPanel", {1}); }
  void OnClickWarehouseBtn() { Turn("FactionWarehousePanel"); }
  void OnClickSkillBtn() { Turn("FactionSkillPanel"); }
  void OpenKingAllianceByFunctionIcon() {}  // the screen is open by then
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
  PAGE(member, FactionMemberPanel);
  PAGE(storage, FactionWarehousePanel);
  PAGE(technology, FactionSkillPanel);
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
      GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_23");
      return false;
    };
  }
  void OnStart() override {
    ShowWelfare();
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
    Listen(player, prop::GuildDayWelfareState, {this, &FactionMainPanel::ShowWelfare});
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
  void ShowWelfare() { SetGrey(ui.ButtonImage, MainPlayer()->Get(prop::GuildDayWelfareState) == 1); }
  void OnClickGetSalary() {
    if (MainPlayer()->Get(prop::GuildDayWelfareState) == 0) Send(FetchGuildShare());
  }
  void ShowRulePanel() { Explain(GetLanguageText("bangpai_1")); }
};
REGISTER(FactionMainPanel);
