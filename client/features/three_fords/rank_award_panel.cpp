/*
 * Lists the rewards by rank for the current season month, and shows the last day of the server's
 * current month as the date. OnStart only requests the month; the list is opened when the
 * SeasonMonth message arrives. ShowPrize then takes the items of each row from the mail that
 * delivers them.
 */
#include <chrono>

#include "features/three_fords/prize_slots.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/team_battle.h"
#include "tables/mail.h"
#include "tables/team_battle.h"
#include "tables/team_ranks.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct RankAwardCellManifest {
  WIDGET(Rect, m_content);
  WIDGET(Text, m_danName);
  WIDGET(SImage, m_bgPhoto);
};
class RankAwardCell : public CellOf<RankAwardCellManifest> {};
REGISTER(RankAwardCell);

struct MakinoRankAwardpanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, RankAwardCell);
  WIDGET(Text, rewardDate);
  WIDGET(TriggerListener, m_exit);
};

// The monthly rewards for team battles by rank, and when players get them.
class MakinoRankAwardpanel : public UIBase {
  HANDLER(OnClick);
  MakinoRankAwardpanelManifest ui;
  // The month whose list is shown, as the server counts it; -1 before the first one.
  int lastMonth_ = -1;
  ListRows<MobaMonthPrizeCfg> prizes_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [this] { Close(); }});
    prizes_.Use(ui.m_scrollView, {this, &MakinoRankAwardpanel::ShowPrize});
  }
  void OnStart() override {
    Send(SeeSeasonMonth());
    const DateTime now = ServerTimeManager::GetCurrDateTime();
    // The calendar finds the last day, leap years included: February 2024 gives 29.
    const auto last = std::chrono::year(now.Year()) / now.Month() / std::chrono::last;
    SetText(ui.rewardDate,
        GameItemUtil::GetLanguageThenFormat(
            "MakinoRankAwardpanel_3", {now.Year(), now.Month(), int(unsigned(last.day()))}));
  }
  void Register() override {
    Listen<SeasonMonth>({this, [this](const SeasonMonth& now) {
      if (!node->IsActive() || now.month == lastMonth_) return;
      // The message counts months from one lower than the table: month 0 reads the list of month
      // 1.
      auto list = ConfigManager::Get<MobaMonthPrizeCfgLoader>()->GetCurMonthPrizeCfgList(now.month + 1);
      if (list.empty()) return;
      // Set only after a list was found, so that another message with the same month can try again
      // after an empty result.
      lastMonth_ = now.month;
      prizes_.Open(list);
    }});
  }
  void ShowPrize(Ref<LoopViewPoolCell> cell, const MobaMonthPrizeCfg& prize) {
    static const char* const grounds[] = {
        "", "makino_26", "makino_26", "makino_26", "makino_25", "makino_25", "makino_24", "makino_24", "makino_23"};
    auto& row = cell.As<RankAwardCell>()->ui;
    auto letter = ConfigManager::Get<MailMainCfgLoader>()->GetPrizeCfgByID(prize.MailID);
    ShowDropItems(cell->node, row.m_content->node, letter ? letter->dropList : std::vector<DropItem>(), "bg", "num");
    SetText(row.m_danName, TeamRankText(prize.Dan, prize.Line));
    // Dan is an index into the nine entries: 4 gives makino_25, while 9 would lie past the end.
    SetPhoto(row.m_bgPhoto, prize.Dan > 0 && prize.Dan < int(std::size(grounds)) ? grounds[prize.Dan] : "");
  }
  void OnClick(int, Ref<Node> slot) { ShowTipsOfSlot(0, slot); }
};
REGISTER(MakinoRankAwardpanel);
