#pragma once  // To build a screen with an entry for each activity that is open at a place: ActivityHub
#include "services/activities/new_activity_manage.h"
#include "tables/activities.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/pages/tab_host.h"

struct OptionsButtonCellManifest {
  WIDGET(Text, MenuName);
  WIDGET(Text, SelectMenuName);  // while the entry is the chosen one
};
class OptionsButtonCell : public CellOf<OptionsButtonCellManifest> {};

// A screen with a menu of the activities that are open at one place, and the page of the chosen one beside it. Which
// page that is depends on the activity's template. It opens without arguments; then the hub calls one of its operations
// with the activity's number. Both stand in the tables of the .cpp file. Each choice opens a new page.
//
// The nodes of entries are called by what they open. Who derives from it fills them, see time_limited_hubs.cpp. Its
// sheet is a book with the menu among its tabs:
//
//   book tabs "Festival"
//     activity_menu
class ActivityHub : public TabHost {
 protected:
  explicit ActivityHub(ActivityPos place) : place(place) { left = Left::Destroyed; }

  const ActivityPos place;
  std::vector<Ref<INewActivityXmlLoader>> activityXmlLoaderData;  // entry by entry
  Ref<LoopScrollView> OptionsButtonLVSV;

  virtual bool Lists(int /*activity*/) const { return true; }  // of those that are open
  virtual int Count() const { return int(activityXmlLoaderData.size()); }  // of entries
  virtual int First() const { return 0; }  // the entry that has to be seen when it opens
  virtual void OptionsButtonShow(Ref<LoopViewPoolCell> cell, int index) = 0;
  virtual bool HasNews(int activity) const;  // its entry has a red point: looked up several times a second

  Ref<INewActivityXmlLoader> At(int index) const;  // none: there is no such entry
  // What an entry says, and opens.
  void ShowEntry(const Ref<LoopViewPoolCell>& cell, const std::string& name, const std::string& caption, bool isChosen);
  static void Choose(const Ref<Node>& entry);  // shows it as the only one

  void ShowActivity(const INewActivityXmlLoader& activity);  // its page, if there is one
  void OpenPage(const std::string& panel);  // another one in its place

  void Init() override;
  void OnStart() override;
  void Register() override;
  void UnRegister() override;
  void OnUpdate() override;
  void OnCloseEvent() override { OnDestroyEvent(); }

 private:
  void ShowRedPoints();
  void UpdateCallBack(ActivityUpdateType change, Ref<INewActvity>, int activity);

  std::vector<int> followed_;
  double updateRedPointTime_ = 0;
};
