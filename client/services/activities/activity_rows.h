#pragma once  // To build a page of an activity hub with a cell for each row of the activity: ActivityRows
#include "core/config/config_manager.h"
#include "services/activities/activity_time.h"
#include "services/activities/followed_activity.h"
#include "tables/activity_templates.h"
#include "ui/panel.h"

// A page that shows the player's progress in each row of an activity, in the server's order. The nodes of the cells are
// named after the keys of their rows. When the server changes a row, its cell is updated.
//
//   class ProductConsumeUIPanel : public ActivityRows<activity_template_4Loader> {
//     OPERATION(GetActivityList);
//     void Init() override { ReadManifest(ui); UseRows(ui.m_loopVertical); }
//     void GetActivityList(int activity) { ShowRowsOf(activity); }
//     void ShowRow(Ref<LoopViewPoolCell> cell, const INewActvity& part, const ConsumeReward& row) override { ... }
//     void OnClickExchange(int, Ref<Node> button) { Claim(button); }
//   };
class ActivityRowsBase : public UIBase {
 protected:
  int shownActivity_ = 0;
  NewActivityManage::Activities activityList_;

  void UseRows(const Ref<LoopScrollView>& list);  // to be called in Init
  void ShowRowsOf(int activity);  // starts at the first row
  void ShowRowsAgain();  // reads the rows again without scrolling
  void ShowMenu();  // shows the activity's picture in "bg" and its texts in "label1" and so on

  // Shows the button to claim a row's reward. It is grey until there is something to claim. Afterwards, a mark replaces
  // it.
  static void ShowClaim(const INewActvity& part, WidgetOf<Node> button, WidgetOf<Node> taken);
  static int KeyAt(const Ref<Node>& button) { return KeyOf(button->GetAbove<LoopViewPoolCell>()); }
  // The row of the button; also works after the activity has ended.
  Ref<INewActvity> PartAt(const Ref<Node>& button) const;
  void Claim(const Ref<Node>& button) const;  // does nothing if the button is grey

  virtual void Arrange(NewActivityManage::Activities&) const {}  // may sort or remove rows
  // Called when the server has changed a row; -1: a row added since the list was read.
  virtual void OnUpdated(int index);

  void UnRegister() override { followed_.Stop(); }

 private:
  virtual void FindTable(const Ref<INewActivityXmlLoader>& known) = 0;
  // False if the row isn't in the tables.
  virtual bool Fill(const Ref<LoopViewPoolCell>& cell, const INewActvity& part) = 0;
  void Read();

  Ref<LoopScrollView> list_;
  FollowedActivity followed_;
};

template <class Loader>
class ActivityRows : public ActivityRowsBase {
 protected:
  Ref<Loader> loader_;  // none if the activity has another template

  virtual void ShowRow(
      const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const typename Loader::activity_row& row) = 0;

 private:
  void FindTable(const Ref<INewActivityXmlLoader>& known) override { loader_ = known.template As<Loader>(); }
  bool Fill(const Ref<LoopViewPoolCell>& cell, const INewActvity& part) override {
    const auto row = loader_ ? loader_->GetActivityRow(part.ActivityKey) : nullptr;
    if (row) ShowRow(cell, part, *row);
    return bool(row);
  }
};
