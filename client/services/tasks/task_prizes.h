#pragma once  // To show what a task pays, in a row of slots: TaskPrizes, TaskPrizeList
#include <optional>

#include "net/subscriptions.h"
#include "ui/items/item_slot.h"
#include "ui/lists/loop_scroll_view.h"

// What a task pays, in the order in which every panel shows it.
struct ItemPrizeInfo {
  std::string itemType;   // "Capital", "Exp" or "Item"
  int itemCfg = 0;        // the thing, or the picture of the money and of the experience
  int64_t itemCount = 0;
};

// Things for one kind of character are left out for the others; `kind` is the player's property that says which he is.
// None: the task pays nothing that could be shown.
std::optional<std::vector<ItemPrizeInfo>> TaskPrizes(int task, std::string_view kind = "Prof");
int64_t TaskExperience(int formula);  // of "allocation_exp_cfg", for the player as he is

// The same panels show them with these cells:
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
  WIDGET(Rect, rankLevel, "JieNum");  // holds a text
};
class TaskReceivePrizeItemCell : public TaskPrizeCell {
  PrizeRankManifest rank_;

 public:
  void Init() override;
  void Show(const ItemPrizeInfo& prize) override;
};
// the same in the log
class TaskMainPrizeItemCell : public TaskReceivePrizeItemCell {};

class TaskPrizeList : public Object {
 public:
  // What it pays him at his level, which may rise meanwhile. False: nothing that could be shown.
  bool Show(const Ref<LoopScrollView>& list, int task, std::string_view kind = "Prof");

 private:
  void ShowAll(const Ref<LoopScrollView>& list, std::vector<ItemPrizeInfo> prizes);
  void ShowPrize(Ref<LoopViewPoolCell> cell, int index);
  std::vector<ItemPrizeInfo> prizes_;
  Subscriptions level_;
};
