/*
 * Holds the pages around the battle: a host with three tabs, the tasks of the day, and the prizes
 * by rank. The host copies what it was opened with to its pages. The task list reads BattleTasks
 * of the main player, where the index of a cell is the index of the row, both for drawing and for
 * claiming. The prizes take a round trip: OnStart asks the server for the month, and the list is
 * filled when SeasonMonth arrives.
 */
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/team_battle.h"
#include "tables/mail.h"
#include "tables/team_battle.h"
#include "tables/team_ranks.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The battle of teams with what it leads to, for a team that sets out from elsewhere.
class MakinoBattleSelectPanel : public TabHost {
  PAGE(GodsBattle, MakinoBattleMainPanel);
  PAGE(HonorAward, HonourRewardPanel);
  PAGE(SeasonalGoals, MakinoRankAwardpanel);

  void OnStart() override {  // what it was opened with is for all of them
    for (Page* page : {&GodsBattle, &HonorAward, &SeasonalGoals})
      page->arguments.assign(Data().Values().begin(), Data().Values().end());
    // Comes after the loop, so that a page opened from here already has its arguments.
    TabHost::OnStart();
  }
};
REGISTER(MakinoBattleSelectPanel);

// ---- tasks of the day

struct MobaTaskCellManifest {
  WIDGET(Rect, reward);
  WIDGET(Text, title);
  WIDGET(Text, name);
  WIDGET(Slider, m_taskSlider);
  WIDGET(Text, m_sliderText);
  WIDGET(TriggerListener, btn);
  WIDGET(Rect, compelete);
};
class MobaTaskCell : public CellOf<MobaTaskCellManifest> {};
REGISTER(MobaTaskCell);

struct MakinoTasMainPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollview, MobaTaskCell);
};
class MakinoTasMainPanel : public UIBase {
  HANDLER(OnCompeleteTask);
  MakinoTasMainPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    ui.m_scrollview->SetHandler({this, &MakinoTasMainPanel::ShowTask});
  }
  void OnStart() override { ui.m_scrollview->Resume(BattleTasks::Of(MainPlayer()).Count()); }
  void Register() override { Listen<BattleTasks>(MainPlayer(), {this, &MakinoTasMainPanel::ShowChanged}); }
  void ShowChanged() {
    // As long as the number of tasks is the same, redrawing the cells is enough, for example when
    // progress goes from 1 to 2. A new number has to be given to the list, which OnStart does.
    if (ui.m_scrollview->totalCount == BattleTasks::Of(MainPlayer()).Count()) ui.m_scrollview->Refresh();
    else OnStart();
  }
  void ShowTask(Ref<LoopViewPoolCell> cell, int index) {
    constexpr int rungs = 20280014;
    auto& row = cell.As<MobaTaskCell>()->ui;
    const BattleTasks task = BattleTasks::Of(MainPlayer())[index];
    ShowItem(row.reward, rungs, task.reward);
    SetText(
        row.title, GameItemUtil::GetLanguageThenFormat("moba_task_des_" + std::to_string(task.kind), {task.target}));
    if (auto rule = ConfigManager::Get<MobaTaskCfgLoader>()->GetValue(task.task))
      SetText(row.name, GetLanguageText("moba_task_dif_" + std::to_string(rule->Difficulty)));
    // A target of 0 counts as reached and fills the slider, which also avoids a division by zero.
    // Progress of 3 with a target of 4 gives 0.75.
    SetSlider(row.m_taskSlider, task.target > 0 ? float(task.progress) / float(task.target) : 1);
    SetText(row.m_sliderText, Format("{0}/{1}", {task.progress, task.target}));
    const bool isDone = task.progress >= task.target;
    // The button goes only when the task is both done and claimed, and then the mark below takes
    // its place.
    SetActive(row.btn, !isDone || task.claimed == 0);
    SetActive(row.compelete, isDone && task.claimed > 0);
  }
  void OnCompeleteTask(int, Ref<Node> button) {
    // The row is found from the button's place in the list, so cells and rows have to keep the
    // same order.
    const BattleTasks task = BattleTasks::Of(MainPlayer())[ui.m_scrollview->GetIndex(button)];
    if (task.task > 0) Send(ClaimBattleTask{task.task});
  }
};
REGISTER(MakinoTasMainPanel);

// ---- what a month is worth, by rank

struct RankAwardCellManifest {
  WIDGET(Rect, m_content);
  WIDGET(Text, m_danName);
  WIDGET(SImage, m_bgPhoto);
  WIDGET(SImage, badge);
};
class RankAwardCell : public CellOf<RankAwardCellManifest> {};
REGISTER(RankAwardCell);

struct MakinoRankAwardpanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, RankAwardCell);
  WIDGET(Text, rewardDate);
};
class MakinoRankAwardpanel : public UIBase {
  MakinoRankAwardpanelManifest ui;
  // The month whose prizes are listed. It starts at -1, so that the first answer isn't taken for a
  // repeated one.
  int lastMonth = -1;
  ListRows<MobaMonthPrizeCfg> prizes;

  void Init() override {
    ReadManifest(ui);
    prizes.Use(ui.m_scrollView, {this, &MakinoRankAwardpanel::ShowPrize});
  }
  void OnStart() override {
    Send(SeeSeasonMonth());
    constexpr int64_t day = 86'400'000;
    // on the last day the prizes have come, and those of the next month are listed
    const DateTime in(ServerTimeManager::GetCurrDateTime().Milliseconds() + day);
    // The first day of the month after the one shown. December gives 12 % 12 + 1 = 1 with the year
    // raised by one.
    const DateTime next(in.Month() == 12 ? in.Year() + 1 : in.Year(), in.Month() % 12 + 1, 1);
    // A day before that first is the last day of the month shown, so the lengths of months and
    // leap years need no table. On 30 April, "in" is 1 May and next is 1 June, so the text gets
    // month 5 and day 31.
    const int last = DateTime(next.Milliseconds() - day).Day();
    SetText(
        ui.rewardDate, GameItemUtil::GetLanguageThenFormat("MakinoRankAwardpanel_3", {in.Year(), in.Month(), last}));
  }
  void Register() override {
    Listen<SeasonMonth>({this, [this](const SeasonMonth& now) {
      if (now.month == lastMonth) return;
      // The table's months are one ahead of the server's: a month of 4 asks for the prizes of 5.
      auto list = ConfigManager::Get<MobaMonthPrizeCfgLoader>()->GetCurMonthPrizeCfgList(now.month + 1);
      // Returns before lastMonth is set. The list shown so far stays, and a later message with the
      // same month tries again.
      if (list.empty()) return;
      lastMonth = now.month;
      prizes.Open(list);
    }});
  }
  void ShowPrize(Ref<LoopViewPoolCell> cell, const MobaMonthPrizeCfg& prize) {
    auto& row = cell.As<RankAwardCell>()->ui;
    // The items come from the letter that MailID names; without such a letter, an empty list is
    // shown.
    auto letter = ConfigManager::Get<MailMainCfgLoader>()->GetPrizeCfgByID(prize.MailID);
    ShowItems(row.m_content, letter ? letter->dropList : std::vector<DropItem>());
    SetText(row.m_danName, TeamRankText(prize.Dan, prize.Line));
    SetPhoto(row.badge, Format("makino_rank_0{0}", {prize.Dan}));
    // The limits belong to the lower group: a Dan of 3 still gets "makino_26", 4 and 5 get
    // "makino_25", 6 and 7 "makino_24", and from 8 on it is "makino_23".
    SetPhoto(row.m_bgPhoto,
        prize.Dan <= 3       ? "makino_26"
            : prize.Dan <= 5 ? "makino_25"
            : prize.Dan <= 7 ? "makino_24"
                             : "makino_23");
  }
};
REGISTER(MakinoRankAwardpanel);
