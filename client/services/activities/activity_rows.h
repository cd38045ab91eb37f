#pragma once  // To build a page that a hub fills with the rows of an activity, a cell for each: ActivityRows
#include "core/config/config_manager.h"
#include "services/activities/activity_time.h"
#include "services/activities/followed_activity.h"
#include "tables/activity_templates.h"
#include "ui/panel.h"

// A page that lists how far the player is with each row of an activity, in the server's order. The nodes of the cells
// are called by the keys of their rows; a cell is filled anew when the server changes its row.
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
  int curActivityID = 0;
  NewActivityManage::Activities activityList;

  void UseRows(const Ref<LoopScrollView>& list);  // in Init
  void ShowRowsOf(int activity);  // from the first on
  void ShowRowsAgain();  // as the server has them now; the list stays where it is
  void ShowMenu();  // the picture "bg" and the texts "label1" ... that the menu has for the activity

  // The button of a row is grey until there is something to claim; afterwards a mark stands in its place.
  static void ShowClaim(const INewActvity& part, WidgetOf<Node> button, WidgetOf<Node> taken);
  static int KeyAt(const Ref<Node>& button) { return KeyOf(button->GetAbove<LoopViewPoolCell>()); }
  Ref<INewActvity> PartAt(const Ref<Node>& button) const;  // as it is listed, also once the activity is over
  void Claim(const Ref<Node>& button) const;  // unless it is grey

  virtual void Arrange(NewActivityManage::Activities&) const {}  // puts them in another order, or leaves some out
  virtual void OnUpdated(int index);  // a row that the server has changed; -1: one that has come since

  void UnRegister() override { followed_.Stop(); }

 private:
  virtual void FindTable(const Ref<INewActivityXmlLoader>& known) = 0;
  virtual bool Fill(const Ref<LoopViewPoolCell>& cell, const INewActvity& part) = 0;  // false: no table has the row
  void Read();

  Ref<LoopScrollView> list_;
  FollowedActivity followed_;
};

template <class Loader>
class ActivityRows : public ActivityRowsBase {
 protected:
  Ref<Loader> loader;  // none: the menu has another template for the activity

  virtual void ShowRow(
      const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const typename Loader::activity_row& row) = 0;

 private:
  void FindTable(const Ref<INewActivityXmlLoader>& known) override { loader = known.template As<Loader>(); }
  bool Fill(const Ref<LoopViewPoolCell>& cell, const INewActvity& part) override {
    const auto row = loader ? loader->GetActivityRow(part.ActivityKey) : nullptr;
    if (row) ShowRow(cell, part, *row);
    return bool(row);
  }
};
