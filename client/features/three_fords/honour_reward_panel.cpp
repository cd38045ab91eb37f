/*
 * Fills a scrolling list of achievements and lets the player claim their rewards. OnStart opens
 * the list with IDs, and ShowHonour fills a row from the achievement table and the player's
 * ReachedDeeds. A claim only sends a message: the row changes when ReachedDeeds changes and the
 * listener redraws the list.
 */
#include "features/three_fords/prize_slots.h"
#include "net/network_manager.h"
#include "records/achievements.h"
#include "tables/achievements.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct MobaPrizeCellManifest {
  WIDGET(Text, condition);
  WIDGET(Rect, no_reach);
  WIDGET(TriggerListener, button);
  WIDGET(Rect, receive);
  WIDGET(Rect, m_contnet);
};
class MobaPrizeCell : public CellOf<MobaPrizeCellManifest> {
  HANDLER(OnClick);  // a tap on an item

 public:
  void ShowPrizeItem(const std::vector<DropItem>& items) {
    ShowDropItems(node, ui.m_contnet->node, items, "bj", "count");
  }
  void ShowStatus(int status) {  // 0: not reached, 1: can be claimed, 2: claimed
    SetActive(ui.no_reach, status == 0);
    SetActive(ui.button, status == 1);
    SetActive(ui.receive, status == 2);
  }

 private:
  // The slot itself tells which item it holds, so the achievement of the row isn't needed here.
  void OnClick(int, Ref<Node> slot) { ShowTipsOfSlot(0, slot); }
};
REGISTER(MobaPrizeCell);

struct HonourRewardPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, MobaPrizeCell);
  WIDGET(TriggerListener, m_exit);
};

// Achievements for team battles, with a reward for each.
class HonourRewardPanel : public UIBase {
  HANDLER(OnClick);
  HonourRewardPanelManifest ui;
  ListRows<int> honours_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [this] { Close(); }});
    honours_.Use(ui.m_scrollView, {this, &HonourRewardPanel::ShowHonour});
  }
  void OnStart() override {
    honours_.Open(ConfigManager::Get<AchievementMainCfgLoader>()->GetLargeClassList(AchievementMainCfg::Untold));
  }
  void Register() override {
    Listen<ReachedDeeds>(MainPlayer(), {this, [this] { honours_.Show(); }});
  }
  void ShowHonour(Ref<LoopViewPoolCell> cell, const int& id) {
    auto row = cell.As<MobaPrizeCell>();
    auto honour = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(id);
    const auto reached = ReachedDeeds::Find(MainPlayer(), id);
    row->ShowPrizeItem(honour->AwardItems);
    // No record gives 0, a record with claimed at 0 gives 1, and one with claimed at 1 gives 2.
    row->ShowStatus(!reached ? 0 : reached->claimed < 1 ? 1 : 2);
    SetText(row->ui.condition, GetLanguageText(honour->content));
  }
  void OnClick(int, Ref<Node> button) {
    // If the button belongs to no row of the list, the pointer is null and nothing is sent.
    if (const int* id = honours_.At(button)) Send(ClaimAchievement{*id});
  }
};
REGISTER(HonourRewardPanel);
