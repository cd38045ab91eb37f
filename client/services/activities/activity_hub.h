#pragma once  // To build a panel that lists the open activities of one place: ActivityHub
#include "services/activities/new_activity_manage.h"
#include "tables/activities.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/pages/tab_host.h"

struct OptionsButtonCellManifest {
  WIDGET(Text, MenuName);
  WIDGET(Text, SelectMenuName);  // shown while the entry is selected
};
class OptionsButtonCell : public CellOf<OptionsButtonCellManifest> {};

// A panel with a menu of the open activities of one place. It shows the page of the selected activity beside the menu.
// The activity's template decides which page that is; the tables are in the .cpp file. Each choice opens a new page
// without arguments. The hub then calls one of the page's operations with the activity's number.
//
// Derived classes fill the menu's entries, see time_limited_hubs.cpp. The nodes of entries are named after what they
// open. The sheet is a book with the menu among its tabs:
//
//   book tabs "Events"
//     activity_menu
class ActivityHub : public TabHost {
 protected:
  explicit ActivityHub(ActivityPos place) : position_(place) { left_ = Left::Destroyed; }

  const ActivityPos position_;
  std::vector<Ref<INewActivityXmlLoader>> activityXmlLoaderData_;  // one for each entry
  Ref<LoopScrollView> OptionsButtonLVSV_;

  virtual bool Lists(int /*activity*/) const { return true; }  // true if the menu lists this open activity
  virtual int Count() const { return int(activityXmlLoaderData_.size()); }  // the number of entries
  virtual int First() const { return 0; }  // the entry to scroll to when the panel opens
  virtual void OptionsButtonShow(Ref<LoopViewPoolCell> cell, int index) = 0;
  virtual bool HasNews(int activity) const;  // true if the entry has a red point; called several times a second

  Ref<INewActivityXmlLoader> At(int index) const;  // none if there is no such entry
  // Fills an entry. `name` becomes the name of its node.
  void ShowEntry(const Ref<LoopViewPoolCell>& cell, const std::string& name, const std::string& caption, bool isChosen);
  static void Choose(const Ref<Node>& entry);  // shows the entry as the only selected one

  void ShowActivity(const INewActivityXmlLoader& activity);  // opens the activity's page, if it has one
  void OpenPage(const std::string& panel);  // replaces the current page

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
