// The result of the fight of all players against one boss: the player's place and reward, and the ranking.
#include "records/challenges.h"
#include "records/scenes.h"
#include "services/team.h"
#include "tables/event_prizes.h"
#include "tables/roles.h"
#include "ui/items/drop_cell.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

class PersonalSettlementPanelCell : public BossHomeDropCell {};
REGISTER(PersonalSettlementPanelCell);

struct PersonalSettlementPanelManifest {
  WIDGET(Rect, rankNum);  // a child for each digit
  WIDGET(Text, fightPower);
  WIDGET(Text, damage);
  WIDGET(Text, exitText);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, moreBtn);
  WIDGET(LoopHorizontalScrollView, rewardLHSV, PersonalSettlementPanelCell);
};
class PersonalSettlementPanel : public UIBase {
  HANDLER(OnItemIconClick);
  PersonalSettlementPanelManifest ui;
  // The prizes for the player's place. OnStart fills it before it resumes the list, because the
  // list's cells and taps use their index to look up a prize here.
  RuleUtils::Drops dropItems_;

  void Init() override {
    ReadManifest(ui);
    ui.rewardLHSV->SetHandler({this, &PersonalSettlementPanel::ShowPrize});
    SetBtnClick(ui.exitBtn, {this, [] { Send(LeaveInstance{}); }});
    SetBtnClick(ui.moreBtn, {this, [this] {
      OpenPanel("BillingDetailsPanel");
      Close();
    }});
  }
  void OnStart() override {  // opened with the time when all players must leave
    // Stands for a player who isn't in the ranking. ShowRank also cuts higher places down to 999,
    // so place 1200 looks the same as no place.
    constexpr int unknown = 999;
    const int64_t end = Given<SeeWorldBossRank>().until;
    Ref<NetObject> scene = NetObjectManager::Scene(), player = MainPlayer();
    const auto ranks = WorldChallengeRank::Of(scene);
    // The ranking is searched by name. The row is counted from 0 and negative if nothing was
    // found, which each use below has to handle before it reads the row.
    const int row = ranks.IndexOf(&WorldChallengeRank::name, player->Get(prop::Name));
    ShowTimeLeft(ui.exitText, end, {.form = TimeForm::Seconds, .text = "stringui_71"});
    ShowRank(row < 0 ? unknown : row + 1);
    // The ranking has its own copy of the fight power, and that one is shown for a ranked player.
    // The current property is only the substitute for a player without a row, whose damage is then
    // 0.
    SetText(ui.fightPower, row < 0 ? player->Get(prop::FightPower) : ranks[row].fightPower);
    SetText(ui.damage, row < 0 ? 0 : ranks[row].damage);
    const Ref<RuleCfg> event = FindRule(scene->Get(prop::EventID));
    // Prizes are looked up by place, which starts at 1, so row 0 asks for place 1. Without an
    // event or a row the prizes are empty, and so is the list.
    dropItems_ = event && row >= 0 ? RuleUtils::GetRankPrize(*event, row + 1) : RuleUtils::Drops();
    ui.rewardLHSV->Resume(int(dropItems_.size()));
  }
  void ShowPrize(Ref<LoopViewPoolCell> cell, int index) {
    const DropItem& prize = dropItems_.at(size_t(index));
    cell->Reset();
    cell->node->name = std::to_string(prize.ItemID);
    cell.As<PersonalSettlementPanelCell>()->SetItemValue(std::to_string(prize.Count));
    // Profession 0 means that the prize is for everybody. A prize for another profession is hidden
    // but keeps its cell, so that the indexes of the cells still match dropItems_.
    SetActive(cell, prize.Prof == 0 || prize.Prof == MainPlayer()->Get(prop::Prof));
    SetDropItem(cell, prize.ItemID);
    // The stars' nodes may have any name.
    ShowStars(cell.As<PersonalSettlementPanelCell>()->ui.starGo, FindDropLook(prize.ItemID).star);
  }
  void OnItemIconClick(int, Ref<Node> prize) {
    const int index = ui.rewardLHSV->GetIndex(prize);
    // The index is checked because the node may not belong to a current prize.
    if (index >= 0 && index < int(dropItems_.size())) TipsUtil::OnlyShowTipsByID(dropItems_[size_t(index)].ItemID);
  }
  // Fills the digits from the last child to the first, taking the lowest digit of what is left
  // each time. With three children, rank 42 puts "badge_2" in the last and "badge_4" in the
  // middle, and hides the first. The test is on the remaining number and not on the digit, so the
  // zero in 105 is still drawn.
  void ShowRank(int rank) {
    for (int i = ui.rankNum->node->ChildCount() - 1, left = std::min(rank, 999); i >= 0; --i, left /= 10) {
      const Ref<Node> digit = ui.rankNum->node->Child(i);
      SetActive(digit, left > 0);
      if (left > 0) SetPhoto(digit, "badge_" + std::to_string(left % 10));
    }
  }
};
REGISTER(PersonalSettlementPanel);

struct BillingDetailsPanelCellManifest {
  WIDGET(Rect, rankNum);  // contains a text; the first three places have medals instead, "rank/1" to "rank/3"
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, fightPower);
  WIDGET(Text, damage);
};
class BillingDetailsPanelCell : public CellOf<BillingDetailsPanelCellManifest> {};
REGISTER(BillingDetailsPanelCell);

struct BillingDetailsPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, BillingDetailsPanelCell);
  WIDGET(Rect, lastAttack);  // the player who struck the last blow
  WIDGET(TriggerListener, exitBtn);
};
class BillingDetailsPanel : public UIBase {
  BillingDetailsPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    ui.m_LVSV->SetHandler({this, [](Ref<LoopViewPoolCell> cell, int index) {
      auto& its = cell.As<BillingDetailsPanelCell>()->ui;
      // The index is used as the ranking row without a check. This holds because OnStart resumes
      // the list with the number of ranked players.
      const WorldChallengeRank row = WorldChallengeRank::Of(NetObjectManager::Scene())[index];
      constexpr int medals = 3;
      // All three medals are switched for each cell, so that a reused cell loses the medal of its
      // former row. Index 0 shows "rank/1"; from index 3 on, the medals are off and the number 4
      // and higher appears instead.
      for (int place = 1; place <= medals; ++place)
        SetActive({cell->node, "rank/" + std::to_string(place)}, place == index + 1);
      SetActive(its.rankNum, index >= medals);
      SetText(Ref<Node>(its.rankNum->node), index + 1);
      SetText(its.name, PlainText(row.name));
      Team::ShowLevel(its.level, {its.level->node, "Image"}, row.level);
      SetText(its.fightPower, row.fightPower);
      SetText(its.damage, row.damage);
    }});
    SetBtnClick(ui.exitBtn, {this, [] { Send(LeaveInstance{}); }});
  }
  void OnStart() override {
    const auto ranks = WorldChallengeRank::Of(NetObjectManager::Scene());
    ui.m_LVSV->Resume(ranks.Count());
    const Ref<Node> last = ui.lastAttack->node;
    // The dashes come first and stay if no row is marked with the last blow. Otherwise the loop
    // below overwrites them from the first marked row and stops there.
    for (const char* part : {"name", "level", "fighting_capacity", "harm"}) SetText({last, part}, "-");
    // The image beside the level is hidden as well, since there is no level to show yet. ShowLevel
    // receives it together with the text when a player is found.
    SetActive({last, "level/Image"}, false);
    for (const WorldChallengeRank& each : ranks) {
      if (each.lastBlow <= 0) continue;
      SetText({last, "name"}, PlainText(each.name));
      Team::ShowLevel({last, "level"}, {last, "level/Image"}, each.level);
      SetText({last, "fighting_capacity"}, each.fightPower);
      SetText({last, "harm"}, each.damage);
      break;
    }
  }
};
REGISTER(BillingDetailsPanel);
