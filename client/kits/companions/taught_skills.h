#pragma once
#include "ui/items/item_slot.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panels/ui_base.h"

// A skill that can be taught, and raised level by level. What the player has of it lies in the container of taught
// skills.
struct TaughtSkill {
  int line = 0;        // its number, from 1 on
  int skill = 0;       // as he has it; where he has none, its first level
  int next = 0;        // 0: it is the highest
  int level = 0, highest = 0;
  std::string needs;   // who has to have come how far
  bool isClosed = false;
  Things price;        // of the next level
  bool hasNews = false;
};

struct TaughtSkillCellManifest {
  WIDGET(SImage, skill_icon);  // grey while nobody has learned it
  WIDGET(Text, skill_name);
  WIDGET(Text, describe);
  WIDGET(Rect, bg_light);
  WIDGET(Rect, skill_lock);
  WIDGET(Rect, redPoint);
};
class TaughtSkillCell : public CellOf<TaughtSkillCellManifest> {};

struct TaughtSkillsManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, TaughtSkillCell);
  WIDGET(Text, skill_Count);
  WIDGET(SImage, skill_icon);
  WIDGET(Text, skill_name);
  WIDGET(Text, skillLevel);
  WIDGET(Rect, once);             // it is learned: then that is what it does
  WIDGET(Text, curSkillDesText);
  WIDGET(Text, nextSkillDesText);
  WIDGET(Rect, itemTrans);
  WIDGET(TriggerListener, learnBtn);
};

// Base of the screens about what mounts and allies can be taught: all of it at the left, the chosen skill at the
// right. The sheet is the part "taught_skills".
class TaughtSkillsPanel : public UIBase {
 protected:
  virtual std::vector<TaughtSkill> Skills() const = 0;
  virtual void Learn(const TaughtSkill& skill) const = 0;
  virtual bool HasLock(const TaughtSkill& skill) const { return skill.isClosed; }  // in the list
  static bool IsLearned(int skill);

  void Init() override;
  void OnStart() override { Show(); }
  void Register() override;
  void Show();
  void ShowFirst() {
    chosen_ = 0;
    Show();
  }

 private:
  HANDLER(OnClickSkill);
  void OnClickSkill(int, Ref<Node> cell);
  void ShowInList(Ref<LoopViewPoolCell> cell, int index);
  void ShowChosen();
  TaughtSkillsManifest ui;
  std::vector<TaughtSkill> skills_;
  int chosen_ = 0;  // its place in the list
};
