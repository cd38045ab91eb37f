/*
 * Hosts the guild window's tabs and, inside the main tab, a second set of pages behind buttons.
 * FactionSelectPanel decides by guild membership whether to show the guild list or the tabs, and
 * turns the VisitGuild data into a tab or into an argument for FactionMainPanel. That panel reads
 * the argument as the name of one of its buttons. A change of the player's guild or its name runs
 * the outer panel's OnStart again, or opens the window if it isn't active.
 */
#include "platform/widgets/pointer.h"
#include "properties/guild.h"
#include "services/guild.h"
#include "ui/buttons/locked_functions.h"
#include "ui/dialogs/text_panels.h"
#include "ui/openings/guild.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// Does what a tap does, even if the button is already selected.
static void Tap(const Ref<TriggerListener>& button) {
  // Selecting alone is not enough when the button is already selected, so the click is sent in
  // addition.
  button->DoSelect();
  Pointers::Click(button->node);
}

// The guild window. Players without a guild see the list of all guilds, the others a tab for each subject.
//
//   OpenPanel(VisitGuild{.place = "OnClickRedPacketBtn"});                    // opens the red packets of the main page
//   OpenPanel(VisitGuild{.place = "Warehouse", .button = "OnClickHallBtn"});  // opens the tab "Warehouse"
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

  // ChangeSelect receives these as plain numbers: member_tab is 0, league_tab 1, city_war_tab 2
  // and activty_tab 3. A new order would change what its callers open.
  enum class FactionSelect { member_tab, league_tab, city_war_tab, activty_tab };
  Manifest ui;

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    activty_tab.arguments = {"1"};
    SetBtnClick(ui.closeBtn, {this, [this] {
      // The pages are finished before the window closes. The guild list is closed by name, because
      // it isn't one of the tabs declared above.
      FinishPages();
      ::ClosePanel("FactionListPanel");
      Close();
    }});
  }
  void OnStart() override {
    const bool has = Guild::Exists();
    for (const WidgetOf<Node>& part : {WidgetOf<Node>(tabGroup.node), WidgetOf<Node>(member_tab.tab),
             WidgetOf<Node>(main_tab.tab), WidgetOf<Node>(city_war_tab.tab)})
      SetActive(part, has);
    // Returns before the VisitGuild data is read, so a wanted place has no effect for a player
    // without a guild.
    if (!has) return ShowPage("FactionListPanel");
    ::ClosePanel("FactionListPanel");
    ShowLocks(uiName);
    const auto [place, button] = Given<VisitGuild>();
    if (!place) return main_tab.tab->DoSelect();
    // Without a button, the place is the name of a button on the main page and is passed on to it
    // as an argument.
    if (!button) return ShowPage("FactionMainPanel", {*place});
    // With a button, the place names a tab below the tab group. The button's own text isn't used
    // here; what counts is that it is given. An unknown tab name ends in a null listener and
    // nothing is tapped.
    const Ref<Node> tab = tabGroup.node ? tabGroup.node->FindBelow(*place) : nullptr;
    if (auto listener = tab ? tab->GetBelow<TriggerListener>() : nullptr) Tap(listener);
  }
  void Register() override {
    Listen(MainPlayer(), prop::GuildGuid, {this, &FactionSelectPanel::OnGuildChanged});
    Listen(MainPlayer(), prop::GuildName, {this, &FactionSelectPanel::ShowAgain});
  }
  // Both branches of the conditional need the same type, hence the cast to void. The active case
  // runs OnStart directly to choose the pages anew.
  void ShowAgain() { node->IsActive() ? OnStart() : void(OpenPanel("FactionSelectPanel")); }
  void OnGuildChanged() {
    for (const char* about : {"FactionEstablishPanel", "GuildDescriptionUIPanel", "FactionJurisdictionPanel",
             "GuildAnnouncementUIPanel", "FactionDonatePanel", "RedPacketGivePanel", "RedPacketSeeUIPanel"})
      ::ClosePanel(about);  // they show the old guild, or would cover the new pages
    // Comes last, after the dialogs are closed, because it may open new pages.
    ShowAgain();
  }
  // The main page closes even for numbers that open nothing: 2 closes it and shows
  // TerritoryWarPanel, while 1 just closes it.
  void ChangeSelect(int tab) {
    ::ClosePanel("FactionMainPanel");
    if (!Guild::Exists()) return;
    if (FactionSelect(tab) == FactionSelect::member_tab) ShowPage("FactionMemberPanel");
    if (FactionSelect(tab) == FactionSelect::city_war_tab) ShowPage("TerritoryWarPanel");
    if (FactionSelect(tab) == FactionSelect::activty_tab) ShowPage("FactionActivityMainPanel");
  }
  // Changes the page of a window that already shows one. Without a guild or a shown page it does
  // nothing, and a page that is already in front isn't opened again.
  void Turn(const std::string& page, const PooledList& args = {}) {
    // The check for an empty result protects front(), which is undefined on an empty vector.
    if (Guild::Exists() && !Shown().empty() && Shown().front() != page) ShowPage(page, args);
  }
  void OnClickActivityBtn() { Turn("FactionActivityMainPanel"); }
  void OnClickActivityBtn_() { Turn("FactionActivityMainPanel", {1}); }
  void OnClickWarehouseBtn() { Turn("FactionWarehousePanel"); }
  void OnClickSkillBtn() { Turn("FactionSkillPanel"); }
  void OpenKingAllianceByFunctionIcon() {}  // does nothing, because the window is already open
};
REGISTER(FactionSelectPanel);

struct FactionMainPanelManifest {
  WIDGET(Text, m_guildName, "insignificance/Faction_name/value");
  WIDGET(Text, m_guildLevel, "insignificance/Faction_Level/value");
  WIDGET(Text, m_guildGrade, "insignificance/Faction_Fighting/value");
};

// The guild's main page: its name, level and grade, and buttons for guild matters. Each button is named after its
// handler.
class FactionMainPanel : public TabHost {
  FIELD(Ref<Image>, ButtonImage);  // the button for the daily reward
  // The field has the same name as its type, so inside this class the type must be written with
  // the leading colons.
  FIELD(Ref<::TriggerListener>, TriggerListener);  // the button of the guild hall
  FIELD(Ref<Node>, select);  // contains all buttons
  HANDLER(OnClickHallBtn);
  HANDLER(OnClickFactionMemberPanelBtn);
  HANDLER(OnClickListBtn);
  HANDLER(OnClickApplyForBtn);
  HANDLER(OnClickRedPacketBtn);
  HANDLER(OnClickStorageBtn);
  HANDLER(OnClickTechnologyBtn);
  HANDLER(OnClickBossBtn);
  HANDLER(OnClickTaskBtn);
  HANDLER(OnClickGetSalary);
  HANDLER(ShowRulePanel);

  FactionMainPanelManifest ui;

  // Shared by the button's mayBeSelected and by OnClickTaskBtn, so both follow the same limit:
  // level 159 is refused, level 160 passes.
  static bool HasTasks() {
    constexpr int fromLevel = 160;
    return MainPlayer()->Get(prop::Level) >= fromLevel;
  }
  // Returns null if the container isn't set; callers also have to expect null for an unknown name.
  Ref<::TriggerListener> ButtonOf(std::string_view name) const {
    return select ? GetComponentInChildren<::TriggerListener>(select, name) : nullptr;
  }

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    if (auto tasks = ButtonOf("OnClickTaskBtn")) tasks->mayBeSelected = HasTasks;
  }
  void OnStart() override {
    ShowWelfare();
    AskForLevel();
    // More than one argument leads straight to the hall page, without a look at a button name.
    if (Data().Count() > 1) return ShowPage("FactionHallPanel");
    const auto [wanted] = Given<std::string>();
    // A text that isn't part of this panel's own name is taken as the name of a button. An empty
    // text counts as found, so it takes the other branch and selects the hall button.
    if (uiName.find(wanted) == uiName.npos) {
      if (auto button = ButtonOf(wanted)) Tap(button);
    } else if (TriggerListener) {
      TriggerListener->DoSelect();
    }
    ShowPage(wanted == "OnClickRedPacketBtn" ? "RedPacketPanel" : "FactionHallPanel");
  }
  void Register() override {
    Ref<NetObject> player = MainPlayer();
    Listen<GuildLevel>({this, &FactionMainPanel::ShowLevel});
    Listen(player, prop::GuildGuid, {this, &FactionMainPanel::AskForLevel});
    Listen(player, prop::GuildDayWelfareState, {this, &FactionMainPanel::ShowWelfare});
  }

  void AskForLevel() {
    // Hides the old guild's values until ShowLevel gets the answer. After leaving a guild they
    // stay hidden, as no request is sent.
    for (auto& text : {ui.m_guildName, ui.m_guildLevel, ui.m_guildGrade}) SetActive(text, false);
    if (Guild::Exists()) Send(SeeGuildLevel());
  }
  void ShowLevel(const GuildLevel& guild) {
    for (auto& text : {ui.m_guildName, ui.m_guildLevel, ui.m_guildGrade}) SetActive(text, true);
    // The name comes from the player's property, while level and grade come from the message.
    SetText(ui.m_guildName, PlainText(MainPlayer()->Get(prop::GuildName)));
    SetText(ui.m_guildLevel, guild.growth.level);
    SetText(ui.m_guildGrade, Guild::GradeText(guild.growth.grade));
  }
  void ShowWelfare() { SetGrey(ButtonImage, MainPlayer()->Get(prop::GuildDayWelfareState) == 1); }
  void OnClickGetSalary() {
    // The button isn't greyed here; that happens in ShowWelfare once the property has changed to
    // 1.
    if (MainPlayer()->Get(prop::GuildDayWelfareState) == 0) Send(ClaimGuildReward());
  }
  void ShowRulePanel() { Explain(GetLanguageText("bangpai_1")); }

  void Turn(const std::string& page) {
    // Compares the whole list of shown pages, so the page is opened again if another one is shown
    // beside it, and also if none is shown yet.
    if (Guild::Exists() && Shown() != std::vector{page}) ShowPage(page);
  }
  void OnClickHallBtn() { Turn("FactionHallPanel"); }
  void OnClickFactionMemberPanelBtn() { Turn("FactionMemberPanel"); }
  void OnClickListBtn() { Turn("FactionListPanel"); }
  void OnClickApplyForBtn() { Turn("FactionApplyForPanel"); }
  void OnClickRedPacketBtn() { Turn("RedPacketPanel"); }
  void OnClickStorageBtn() { Turn("FactionWarehousePanel"); }
  void OnClickTechnologyBtn() { Turn("FactionSkillPanel"); }
  void OnClickBossBtn() { Turn("FactionBossPanel"); }
  void OnClickTaskBtn() {
    if (HasTasks()) Turn("FactionTaskBranchPanel");
    else GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_23");
  }
};
REGISTER(FactionMainPanel);
