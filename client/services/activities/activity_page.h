#pragma once  // To build a page that shows an activity, its rows, what to claim, how long it lasts: ActivityPage, the parts activity_head and activity_row
#include "services/activities/activity_time.h"
#include "services/activities/new_activity_manage.h"
#include "ui/panel.h"

// A page that shows one activity: what it is about, how long it lasts, its rows, and what there is to claim. A page
// only says what its rows look like:
//
//   class ConsumeCell : public CellOf<ConsumeCellManifest> {};
//   REGISTER(ConsumeCell);
//
//   class ProductConsumeUIPanel : public ActivityPage<activity_template_4Loader, ConsumeCell> {
//     HANDLER(Claim);  // for the button of each row
//     void ShowRow(ConsumeCell& cell, const INewActvity& part, const ActivityRow& row) override {
//       SetText(cell.ui.desText, row.consumeDescription);
//       ShowItems(cell.ui.item, ForPlayer(row.itemInfoList));
//       ShowClaim(part, cell.ui.exchangeBtn, cell.ui.reachTrans);
//     }
//   };
//   REGISTER(ProductConsumeUIPanel);
//
// Its sheet has an "activity_head", the part of content/look/activities.txt, and a list:
//
//   book "Spending"
//     column
//       activity_head
//       list cell=ConsumeCell grow
//
// A hub opens it and then tells it the activity: call ProductConsumeUIPanel GetActivityList 10024 in scripts, or open it
// with the number. One that no hub opens finds its activity itself, see Chosen. Everything is shown anew whenever the
// server changes anything. When the activity ends while the page is open, no rows are left. Who overrides a step of the
// panel's life calls the one here, too.
class ActivityPageBase : public UIBase {
  // for the hubs, each of which calls one of them
  OPERATION(GetTimeLimitList);
  OPERATION(GetActivityList);
  OPERATION(InitData);
  void GetTimeLimitList(int activity) { GetActivityList(activity); }
  void InitData(int activity) { GetActivityList(activity); }

 protected:
  using Parts = std::vector<Ref<INewActvity>>;

  void GetActivityList(int activity) {
    told_ = activity;
    OnStart();
  }
  virtual int Chosen() { return told_ > 0 ? told_ : std::get<0>(Given<int>()); }  // the activity; 0: none
  virtual void ShowMore() {}  // what stands beside the rows
  virtual void ShowTime();  // until when it is open
  // without it, the rows stand in the server's order
  virtual bool ComesBefore(const INewActvity&, const INewActvity&) const { return false; }

  // Two orders: what can be claimed comes first, or the rows go by their numbers. What is claimed comes last.
  static bool WhatWaitsFirst(const INewActvity& a, const INewActvity& b);
  static bool WhatIsNextFirst(const INewActvity& a, const INewActvity& b);

  // Those that are listed: of the server, or all of a table, though he has said nothing of some.
  virtual Parts Listed(const Parts& told) const { return told; }
  template <class Rows>
  Parts AllOf(const Rows& rows, const Parts& told) const {
    Parts all;
    for (const auto& row : rows) {
      auto part = std::ranges::find_if(told, [&](auto& each) { return each->ActivityKey == row.activityId; });
      all.push_back(part == told.end() ? Untold(row.activityId) : *part);
    }
    return all;
  }

  bool isEndless = false;  // its list goes round and round
  bool hasList = true;  // else whatever lists there are belong to the page

  int Activity() const { return activity_; }
  const Ref<INewActivityXmlLoader>& Menu() const { return menu_; }  // none: no client knows the activity
  const Parts& Shown() const { return parts_; }  // row by row
  Ref<INewActvity> PartOf(const Ref<Node>& inCell) const;  // of the row that something stands in
  const Ref<Text>& TimeText() const { return head_.m_time; }
  void ClaimRow(const Ref<Node>& inCell) const;  // when there is something to claim in it
  // of "hyperlinkevent_cfg"; this screen closes, and the player is on his way
  void Follow(const std::string& link);

  // The button of a row is grey until there is something to claim; afterwards a mark stands in its place.
  static void ShowClaim(const INewActvity& part, WidgetOf<Node> button, WidgetOf<Node> taken);

  void Init() override;
  void OnStart() override;
  void UnRegister() override { Hear(0); }

  virtual bool HasRow(const INewActvity& part) const = 0;
  virtual void Fill(const Ref<LoopViewPoolCell>& cell, const INewActvity& part) = 0;
  void ShowRows();

 private:
  Ref<INewActvity> Untold(int key) const;
  struct Head {
    WIDGET(SImage, bg);
    WIDGET(Text, label1);
    WIDGET(Text, m_time);
  };
  void Hear(int activity);
  Ref<INewActvity> PartAt(int row) const;
  void OnActivity(ActivityUpdateType, Ref<INewActvity>, int) { ShowRows(); }

  Head head_;
  Ref<LoopScrollView> list_;
  Ref<INewActivityXmlLoader> menu_;
  int told_ = 0, activity_ = 0, heard_ = 0;
  Parts parts_;
};

// With the rows of a template, and the class of the cells that show them.
template <class Loader, class Cell>
class ActivityPage : public ActivityPageBase {
 protected:
  virtual void Claim(int, Ref<Node> button) { ClaimRow(button); }
  using ActivityRow = typename Loader::activity_row;

  virtual void ShowRow(Cell& cell, const INewActvity& part, const ActivityRow& row) = 0;
  virtual bool IsListed(const ActivityRow&) const { return true; }
  Ref<Loader> Table() const { return Menu().template As<Loader>(); }  // none when the menu has another template for it
  Row<ActivityRow> RowOf(const INewActvity& part) const {
    return Table() ? Table()->GetActivityRow(part.ActivityKey) : nullptr;
  }

 private:
  bool HasRow(const INewActvity& part) const override {
    auto row = RowOf(part);
    return row && IsListed(*row);
  }
  void Fill(const Ref<LoopViewPoolCell>& cell, const INewActvity& part) override {
    if (Ref<Cell> own = cell.As<Cell>()) ShowRow(*own, part, *RowOf(part));
  }
};
