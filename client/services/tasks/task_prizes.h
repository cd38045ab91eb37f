#pragma once  // To show the rewards of a quest in a row of slots: TaskPrizes, TaskPrizeList
#include <optional>

#include "net/subscriptions.h"
#include "ui/items/item_slot.h"
#include "ui/lists/loop_scroll_view.h"

// A reward of a quest. All panels show rewards in the same order.
struct ItemPrizeInfo {
  std::string itemType;  // "Capital" (money), "Exp" or "Item"
  int itemCfg = 0;       // the item, or the picture for money and experience
  int64_t itemCount = 0;
};

// Returns the rewards of a quest, without items for other kinds of characters. `kind` names the player's property to
// compare. None if there is no reward to show.
std::optional<std::vector<ItemPrizeInfo>> TaskPrizes(int task, std::string_view kind = "Prof");
// The experience by a formula of "allocation_exp_cfg", for the player's current state.
int64_t TaskExperience(int formula);

// Panels show rewards with these cells:
//
//   WIDGET(LoopHorizontalScrollView, award, TaskReceivePrizeItemCell);
//   prizes.Show(ui.award, task);
struct TaskPrizeCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, number, "num");
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
};
class TaskPrizeCell : public LoopViewPoolCell {
 public:
  TaskPrizeCellManifest ui;
  void Init() override { ReadManifest(ui); }
  virtual void Show(const ItemPrizeInfo& prize);
};

struct PrizeRankManifest {
  WIDGET(Rect, rankLevel, "JieNum");  // contains a text
};
class TaskReceivePrizeItemCell : public TaskPrizeCell {
  PrizeRankManifest rank_;

 public:
  void Init() override;
  void Show(const ItemPrizeInfo& prize) override;
};
// The same for the quest log.
class TaskMainPrizeItemCell : public TaskReceivePrizeItemCell {};

class TaskPrizeList : public Object {
 public:
  // Shows the rewards for the player's level, and updates them when it rises. False if there is nothing to show.
  bool Show(const Ref<LoopScrollView>& list, int task, std::string_view kind = "Prof");

 private:
  void ShowAll(const Ref<LoopScrollView>& list, std::vector<ItemPrizeInfo> prizes);
  void ShowPrize(Ref<LoopViewPoolCell> cell, int index);
  std::vector<ItemPrizeInfo> prizes_;
  Subscriptions level_;
};
