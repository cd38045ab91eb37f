/*
 * Lists guilds for browsing, searching and joining, takes the name for a new guild, and lets the
 * player's guild answer those who ask to join. The panels keep no data of their own beyond the
 * rows last received: a tap sends a request, and the lists change when a message comes back. In
 * the guild list, answers pass through Show, which decides whether they replace the rows, and taps
 * are checked against isAnswered_ and the rows before a request to join leaves.
 */
#include "platform/text/input_field.h"
#include "services/guild.h"
#include "tables/guild.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct FactionListCellManifest {
  WIDGET(Rect, select);
  WIDGET(Rect, bg_tra);  // the background of every second row
  WIDGET(Rect, ranking_Value);  // contains "top_three", the medal
  WIDGET(Text, name);
  WIDGET(Text, roleName);  // the leader's name
  WIDGET(Text, level);
  WIDGET(Text, quantity);
  WIDGET(Text, grade);
};
class FactionListCell : public CellOf<FactionListCellManifest> {};
REGISTER(FactionListCell);

struct FactionListPanelManifest {
  WIDGET(Rect, text);  // shown to players without a guild
  WIDGET(InputField, inputRoleName);
  WIDGET(Rect, m_guildList);
  WIDGET(LoopVerticalScrollView, m_guildListLVSV, FactionListCell);
  WIDGET(TriggerListener, m_entryButton);
  WIDGET(TriggerListener, m_onekeyButton);
  WIDGET(TriggerListener, m_foundButton);
  WIDGET(TriggerListener, m_exitButton);
};

// All guilds by rank. Here players ask to join a guild, found a new one, or leave theirs.
class FactionListPanel : public UIBase {
  HANDLER(OnClickGuildContentItem);
  HANDLER(OnClickEntry);
  HANDLER(OnClickRandomEntry);
  HANDLER(OnClickExit);
  HANDLER(OnClickCreate);
  HANDLER(OnClicFindFaction);
  HANDLER(OnInputFieldValueChanged);
  HANDLER(SeekForHelpBtnClick);

  FactionListPanelManifest ui;
  ListRows<GuildListItemInfo, &GuildListItemInfo::m_guildGUID> guilds_;
  // The guild's ID, or 0 for no choice. An ID and not an index, so the mark stays on the right
  // guild when the order of the rows changes.
  int64_t chosen_ = 0;
  // Written by Show alone: true after a list with entries, false after an empty one.
  bool isAnswered_ = false;  // the list shows the answer to the last request

  void Init() override {
    ReadManifest(ui);
    guilds_.Use(ui.m_guildListLVSV, {this, &FactionListPanel::ShowGuild});
  }
  void OnStart() override {
    chosen_ = 0;
    Begin();
  }
  void Register() override {
    Listen<NoGuilds>({this, [this] {
      // Emptying the rows matters as well as hiding them: a guild chosen earlier then fails
      // IsChosenListed and can't be asked.
      guilds_.Open({});
      SetActive(ui.m_guildList, false);
    }});
    Listen<GuildList>({this, [this](const GuildList& all) {
      // An empty list leaves the rows as they are; Show has then already blocked their use.
      if (Show(all.guilds)) guilds_.Show(all.guilds);  // also comes when another player changes the list
    }});
    Listen<GuildsFound>({this, [this](const GuildsFound& found) { OnFound(found.guilds); }});
    Listen(MainPlayer(), prop::GuildGuid, {this, &FactionListPanel::Begin});
  }
  // Runs at each start and again when the player's guild changes, so joining or leaving swaps the
  // buttons and asks for a fresh list. The choice is not cleared here but in OnStart.
  void Begin() {
    const bool has = Guild::Exists();
    // The widgets have different types, and the elements of a braced list in a loop must share
    // one, so each is converted to WidgetOf<Node>.
    for (WidgetOf<Node> widget : {WidgetOf<Node>(ui.text), WidgetOf<Node>(ui.m_entryButton),
             WidgetOf<Node>(ui.m_onekeyButton), WidgetOf<Node>(ui.m_foundButton)})
      SetActive(widget, !has);
    SetActive(ui.m_exitButton, has);
    SetActive(ui.m_guildList, false);  // until the first guilds arrive
    AskForAll();
  }
  void AskForAll() { Send(SeeGuilds()); }
  // Takes note of an answer and tells the caller whether to put it into the rows. It doesn't touch
  // the rows itself.
  bool Show(const std::vector<GuildListItemInfo>& all) {
    isAnswered_ = !all.empty();  // without guilds, the old list stays visible, but can't be used
    if (isAnswered_) SetActive(ui.m_guildList, true);
    return isAnswered_;
  }
  // A choice can outlive its row, for example when a search brings other guilds. Asking to join
  // needs the guild to be among the current rows.
  bool IsChosenListed() const {
    return isAnswered_ && std::ranges::count(guilds_.Rows(), chosen_, &GuildListItemInfo::m_guildGUID) > 0;
  }

  void OnFound(const std::vector<GuildListItemInfo>& found) {
    // The test for an empty result must come first, since front() on an empty vector is undefined.
    if (found.empty() || !found.front().m_guildGrade)  // nothing found, or an incomplete entry
      GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_12");
    // Independent of the message above: an incomplete first entry gives the message, yet the rows
    // are still opened.
    if (Show(found)) guilds_.Open(found);
  }
  void ShowGuild(Ref<LoopViewPoolCell> cell, const GuildListItemInfo& guild, int index) {
    auto& row = cell.As<FactionListCell>()->ui;
    const Ref<Node> rank = row.ranking_Value->node;
    Guild::ShowRank(rank, {rank, "top_three"}, guild.m_guildRank);
    SetText(row.name, PlainText(guild.m_guildName));
    SetText(row.roleName, PlainText(guild.m_guildCapName));
    SetText(row.level, guild.m_guildLevel);
    // Indexes start at 0, so the second, fourth and sixth rows (1, 3, 5) get the background.
    SetActive(row.bg_tra, index % 2 == 1);
    SetTextFormat(row.quantity, "{0}/{1}", {guild.m_guildCurNum, guild.m_guildMaxNum});
    // The grade can be absent from an entry; it is then shown as the unknown grade.
    SetText(row.grade, Guild::GradeText(guild.m_guildGrade.value_or(guild_grade_unknow)));
    SetActive(row.select, guild.m_guildGUID == chosen_);
  }

  void OnClickGuildContentItem(int, Ref<Node> cell) {
    if (auto guild = isAnswered_ ? guilds_.At(cell) : nullptr) {
      chosen_ = guild->m_guildGUID;
      // Draws the rows again so that the mark moves from the old choice to the new one.
      guilds_.Show();
    }
  }
  void OnClickEntry() {
    if (chosen_ == 0) return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_22");
    // A choice that is no longer listed ends here without a message; the message above is for
    // having chosen nothing.
    if (!Guild::Exists() && IsChosenListed()) Send(JoinGuild{chosen_});
  }
  void OnClickRandomEntry() {
    if (!Guild::Exists()) Send(JoinAnyGuild());
  }
  void OnClickExit() {
    if (Guild::Exists()) Send(QuitGuild());
  }
  void OnClickCreate() { OpenPanel("FactionEstablishPanel"); }
  void OnClicFindFaction() {
    const std::string name = ui.inputRoleName->text;
    if (name.empty()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000141");
    Send(SearchGuild{name});
  }
  void OnInputFieldValueChanged(const std::string& text) {
    // Clearing the search field is the way back from a search result to the full list.
    if (text.empty()) AskForAll();
  }
  void SeekForHelpBtnClick() { Explain(GetLanguageText("test_ui_activity_9")); }
};
REGISTER(FactionListPanel);

struct FactionEstablishPanelManifest {
  WIDGET(InputField, inputRoleName, "inputRoleName");
};

// Asks for the name of a new guild.
class FactionEstablishPanel : public UIBase {
  HANDLER(OnClickCreate);
  FactionEstablishPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnClickCreate() {
    const std::string name = ui.inputRoleName->text;
    if (name.empty()) return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_7");
    // A name of exactly GuildNameLength is still accepted. The length is measured by
    // GuildTextLength, so don't swap in the size of the string, which counts bytes.
    if (GuildTextLength(name) > GuildNameLength) return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_13");
    Send(CreateGuild{name});
    // Closes without waiting for an answer, so a refused name has to be typed again in a newly
    // opened panel.
    Close();
  }
};
REGISTER(FactionEstablishPanel);

struct FactionApplyForCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, Level);
};
class FactionApplyForCell : public CellOf<FactionApplyForCellManifest> {};
REGISTER(FactionApplyForCell);

struct FactionApplyForPanelManifest {
  WIDGET(LoopVerticalScrollView, m_guildApplyLVSV, FactionApplyForCell, "VerticalScrollView");
};

// Players who want to join the player's guild.
class FactionApplyForPanel : public UIBase {
  HANDLER(OnClickAccept);
  HANDLER(OnClickReject);
  HANDLER(OnClickAcceptAll);
  HANDLER(OnClickRejectAll);

  FactionApplyForPanelManifest ui;
  ListRows<GuildApplyItemInfo, &GuildApplyItemInfo::m_roleGUID> people_;

  void Init() override {
    ReadManifest(ui);
    people_.Use(ui.m_guildApplyLVSV, {this, [](Ref<LoopViewPoolCell> cell, const GuildApplyItemInfo& who) {
      auto& row = cell.As<FactionApplyForCell>()->ui;
      SetText(row.name, PlainText(who.m_roleName));
      SetText(row.Level, who.m_roleLevel);
    }});
  }
  void OnStart() override {
    // Removes the people of the last visit, who would otherwise stay visible until the answer
    // arrives.
    ShowPeople({});
    Send(SeeGuildAskers());
  }
  void Register() override {
    Listen<NoGuildAskers>({this, [this] { ShowPeople({}); }});
    Listen<GuildAskers>({this, [this](const GuildAskers& all) { ShowPeople(all.people); }});
  }
  // Takes its own copy so that the rows can be moved out of it. The check for an empty list has to
  // come before the move, because a moved-from vector no longer tells how many people there were.
  void ShowPeople(std::vector<GuildApplyItemInfo> all) {
    SetActive(ui.m_guildApplyLVSV, !all.empty());
    people_.Show(std::move(all));
  }
  void OnClickAccept(int, Ref<Node> button) {
    // The row stays after the request; it goes when a new message about the askers replaces the
    // list. The same holds for rejecting.
    if (auto who = people_.At(button)) Send(AcceptMember{who->m_roleGUID});
  }
  void OnClickReject(int, Ref<Node> button) {
    if (auto who = people_.At(button)) Send(RejectMember{who->m_roleGUID});
  }
  void OnClickAcceptAll() {
    if (people_.Count() > 0) Send(AcceptAllMembers());
  }
  void OnClickRejectAll() {
    if (people_.Count() > 0) Send(RejectAllMembers());
  }
};
REGISTER(FactionApplyForPanel);
