/*
 * Panels for what a guild does together: the page with the tabs for league and beast, the beast
 * itself, and two lists of rewards. The beast's panel combines three sources: limits from the
 * table row that Beast returns, counts and state from the server's GuildBeast message, and the
 * player's own food from the bag. Its buttons only send requests, and the display changes when a
 * message or a change in the bag arrives. Both reward lists are filled once on opening, and a tap
 * on an entry shows the item's tips.
 */
#include "figures/ui_model.h"
#include "kits/instances/cart_prizes.h"
#include "services/guild.h"
#include "tables/drops.h"
#include "tables/guild.h"
#include "tables/named.h"
#include "ui/buttons/locked_functions.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/items/tips_util.h"
#include "ui/items/quality.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/instances.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The beast's settings are in row 1 of the table. The row may be absent, so callers test it before
// they use it.
static Row<GuildBossCfg> Beast() { return ConfigManager::Get<GuildBossCfgLoader>()->GetValue(1); }

// Guild activities: the league and the guild's beast.
class FactionActivityMainPanel : public TabHost {
  TABS(TriggerListenerGroup, group);
  PAGE(leauge, GuildLeaguePanel);
  PAGE(boss, FactionBossPanel);
  void OnStart() override {
    ShowLocks(uiName);
    (boss.tab->Selected() ? boss : leauge).tab->DoSelect();  // selects the tab that was open last
    if (Data().Count() > 0) ChooseTab(leauge.tab->node);     // selects the league if another panel asks for it
  }
  HANDLER(OnClickGuildBtn);
  HANDLER(OnClickFacBossBtn);
  void OnClickGuildBtn(int, Ref<Node> tab) { Turn(tab, "GuildLeaguePanel"); }
  void OnClickFacBossBtn(int, Ref<Node> tab) { Turn(tab, "FactionBossPanel"); }
  // ChooseTab comes first, and the page is opened separately only if it still isn't there, so a
  // normal change of tabs doesn't open it twice.
  void Turn(const Ref<Node>& tab, const std::string& page) {
    ChooseTab(tab);
    if (!PanelManager::IsOpen(page)) ShowPage(page);  // the page was closed, but its tab is still selected
  }
};
REGISTER(FactionActivityMainPanel);

struct FactionBossPanelManifest {
  WIDGET(UIModel, model);
  WIDGET(Text, npc_name, "insignificance/npc_name");
  WIDGET(Text, week, "insignificance/week/value");       // how often the beast was woken this week
  WIDGET(Text, food, "insignificance/food/value");       // the food that the beast has eaten
  WIDGET(Text, challenge, "insignificance/challenge/value");
  WIDGET(Text, hand_in, "insignificance/hand_in/value");    // the food that the player has
  WIDGET(Rect, open_button, "insignificance/challenge/open_button");
  WIDGET(Rect, entrance_button, "insignificance/entrance_button");
};

// The guild's beast. Members feed it, the leader or a deputy wakes it, and then all members can fight it.
class FactionBossPanel : public UIBase {
  HANDLER(OnClickBossOpen);
  HANDLER(OnClickBossFood);
  HANDLER(OnClickBossAward);
  HANDLER(OnClickClose);

  // The state stays Unknown until the first GuildBeast message, and a press on the button for
  // waking or fighting then sends nothing. The values 0 and 1 match `isAwake`, which is assigned
  // directly.
  enum Flag { Unknown = -1, Sleeps = 0, Awake = 1 };
  FactionBossPanelManifest ui;
  int curBossCount_ = 0, curBossFoodCount_ = 0, curBossFlag_ = Unknown;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (!Beast()) return;
    SetText(ui.npc_name, GetLanguageText("name_" + std::to_string(Beast()->BOSSID)));
    SetActive(ui.model, true);
    ui.model->ChangeNetObjModel(NetObjectManager::CreateClientObject(Beast()->BOSSID), false);
    ui.model->cameraOrthographicSize(3);
    // Shows the limits and the player's own food right away; the guild's numbers follow with the
    // answer to the request below, which is sent only for members of a guild.
    ShowState();
    if (Guild::Exists()) Send(SeeGuildBeast());
  }
  void Register() override {
    Listen<GuildBeast>({this, [this](const GuildBeast& beast) {
      curBossCount_ = beast.wakings;
      curBossFoodCount_ = beast.food;
      curBossFlag_ = beast.isAwake;
      ShowState();
      // Exactly one of the two buttons is visible after each message: the one for waking while the
      // beast sleeps, the entrance otherwise.
      SetActive(ui.open_button, curBossFlag_ == Sleeps);
      SetActive(ui.entrance_button, curBossFlag_ != Sleeps);
    }});
    // Feeding or finding ham changes the bag, and the number in `hand_in` has to follow without a
    // message about the beast.
    Listen(VIEW_ID_EQUIP_BAG, Named::BeastHam, {this, &FactionBossPanel::ShowState});
  }
  void ShowState() {
    if (!Beast()) return;
    // One waking with a limit of three is shown as "1/3".
    SetTextFormat(ui.week, "{0}/{1}", {curBossCount_, Beast()->JoinCntLimit});
    SetText(ui.food, curBossFoodCount_);
    SetText(ui.challenge, Beast()->NeedBOSSFood);
    SetText(ui.hand_in, CountOf(Named::BeastHam));
  }

  // The same handler wakes the beast or joins the fight, depending on the last state received. The
  // rank in the guild matters only for waking; once the beast is awake, each member may send the
  // request to fight.
  void OnClickBossOpen() {
    if (!Guild::Exists()) return;
    if (curBossFlag_ == Sleeps && !Guild::Leads()) return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_3");
    if (curBossFlag_ == Awake) Send(FightGuildBeast());
    else if (curBossFlag_ == Sleeps) Send(WakeGuildBeast());
  }
  void OnClickBossFood() {
    // Without ham nothing is sent. A dialog offers the way to the daily activities instead, and
    // OpenPanel's result is tested because it may be empty.
    if (CountOf(Named::BeastHam) < 1) {
      if (auto dialog = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel"))
        dialog->InitSetBtnName({this, [] { OpenPanel("DailyActiveSelectPanel"); }},
            GetLanguageText("FactionBossPanel_10"), GetLanguageText("FactionBossPanel_11"));
      return;
    }
    if (Guild::Exists()) Send(FeedGuildBeast());
  }
  void OnClickBossAward() { OpenPanel("FactionDareAwardPanel"); }
  void OnClickClose() { Close(); }
};
REGISTER(FactionBossPanel);

struct FactionDareAwardCellManifest {
  WIDGET(SImage, equip_icon);
  WIDGET(SImage, equip_bg);
  WIDGET(SImage, equip_bg1);  // the frame
  WIDGET(Text, rankText);
  WIDGET(Rect, star);
};
class FactionDareAwardCell : public CellOf<FactionDareAwardCellManifest> {};
REGISTER(FactionDareAwardCell);

struct FactionDareAwardPanelManifest {
  WIDGET(LoopVerticalScrollView, list, FactionDareAwardCell, "DropShow/VerticalScrollView");
};
// Possible rewards for the fight with the beast, by the level of the players.
class FactionDareAwardPanel : public UIBase {
  HANDLER(OnClickEquip);
  HANDLER(OnClickClose);
  FactionDareAwardPanelManifest ui;
  // The rows are plain item IDs, so a row can be passed to FillSlot and to the tips as it is.
  ListRows<int> things_;

  void Init() override {
    ReadManifest(ui);
    things_.Use(ui.list, {this, [](Ref<LoopViewPoolCell> cell, int thing) {
      auto& its = cell.As<FactionDareAwardCell>()->ui;
      // The empty fourth entry holds the place of a widget that this cell doesn't have, so that
      // the text and the star stay in their positions.
      FillSlot({its.equip_icon, its.equip_bg, its.equip_bg1, {}, its.rankText, its.star}, thing);
    }});
  }
  void OnStart() override {
    // The rewards depend on the WorldAverageLevel property, not on the player's own level. Without
    // a row for the beast the list stays empty.
    things_.Open(Beast() ? Beast()->AwardsAt(MainPlayer()->Get(prop::WorldAverageLevel)) : std::vector<int>());
  }
  void OnClickEquip(int, Ref<Node> cell) {
    if (const int* thing = things_.At(cell)) TipsUtil::OnlyShowTipsByID(*thing);
  }
  void OnClickClose() { Close(); }
};
REGISTER(FactionDareAwardPanel);

struct FactionEscortRawardPreviewPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, EscortRawardCell);
};
// The guild's reward for a cart that arrives. Opened with its row of "common_eventdrop_cfg".
class FactionEscortRawardPreviewPanel : public UIBase {
  HANDLER(OnItemClick);
  HANDLER(OnClosePanle);
  FactionEscortRawardPreviewPanelManifest ui;
  ListRows<DropItem> prizes_;

  void Init() override {
    ReadManifest(ui);
    prizes_.Use(ui.m_scrollView, {this, [](Ref<LoopViewPoolCell> cell, const DropItem& prize) {
      ShowCartPrize(cell.As<EscortRawardCell>()->ui, prize);
    }});
  }
  void OnStart() override {
    // The panel needs exactly one argument, the SeeGuildCartPrizes that names the row; otherwise
    // the list is not filled.
    if (Data().Count() != 1) return;
    const int drop = Given<SeeGuildCartPrizes>().drop;
    // An unknown row counts as an empty list, and the panel then closes at once instead of showing
    // nothing.
    prizes_.Open(ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(drop).value_or(std::vector<DropItem>()));
    if (prizes_.Count() == 0) Close();
  }
  void OnItemClick(int, Ref<Node> cell) {
    if (const DropItem* prize = prizes_.At(cell)) TipsUtil::OnlyShowTipsByID(prize->ItemID);
  }
  void OnClosePanle() { Close(); }
};
REGISTER(FactionEscortRawardPreviewPanel);
