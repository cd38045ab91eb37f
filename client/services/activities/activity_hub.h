#pragma once  // To build a screen with a tab for each activity that is open at a place: ActivityHub
#include "services/activities/new_activity_manage.h"
#include "tables/activities.h"
#include "ui/pages/tab_host.h"

// A screen with a tab for each activity that is open at one place, and the page of the chosen one beside them:
//
//   class TimeLimitactivityPanel : public ActivityHub {
//    public:
//     TimeLimitactivityPanel() : ActivityHub(ActivityPos::TimeLimteTool) { locked = Locked::Grey; }
//   };
//   REGISTER(TimeLimitactivityPanel);
//
// Its sheet is a book with one tab, after which all are made, and what it says without any:
//
//   book tabs "Festival"
//     activityTab: tab plain
//     nothing: text soft center "There is no festival now."
//
// Which page shows an activity stands in the .cpp file: it opens with the activity's number, see ActivityPage. The hub
// itself opens with the number of the activity to begin with, or on the first; when that is locked, the player reads
// why. Activities that were open then come and go with their tabs, whose nodes are called by the activities' numbers.
// Who overrides a step of the panel's life calls the one here, too.
class ActivityHub : public TabHost {
 protected:
  struct Tab {
    std::string name;      // the activity's number; functions are locked by it
    std::string caption;   // as it stands
    std::string panel;
    int activity = 0;
  };
  enum class Locked { Hidden, Grey, Plain };  // how the tab of a locked activity looks; a tap says what opens it

  explicit ActivityHub(ActivityPos place) : place_(place) { left = Left::Destroyed; }
  Locked locked = Locked::Hidden;
  bool keepsPlace = false;  // when others come or go, the tab at the place of the chosen one is chosen; else the first
  bool isNamedAfterPage = false;  // its title is the name of the chosen activity

  virtual bool Lists(int /*activity*/) const { return true; }  // of those that are open
  virtual std::vector<Tab> MoreTabs() const { return {}; }  // after the activities
  virtual bool HasNews(int activity) const;  // a red point
  virtual void OnLook(const Tab&) {}  // a tab has been chosen, its page comes now
  virtual void OnPage(const Tab&) {}  // it is there
  virtual void OnLookAgain(const Tab&) {}  // a tap on the chosen one

  void Init() override;
  void OnStart() override;
  void OnClose() override;
  void OnCloseEvent() override { OnDestroyEvent(); }
  void Register() override;
  void OnUpdate() override;

 private:
  struct Manifest {
    WIDGET(TriggerListener, activityTab);
    WIDGET(Text, nothing);  // instead of a page, while there is no tab
  };
  void Add(const INewActivityXmlLoader& activity);
  void OnActivity(ActivityUpdateType change, Ref<INewActvity>, int activity);
  void Unfollow();
  void ShowTabs(std::ptrdiff_t place = -1);
  void ShowNews();
  bool IsShown(const Tab& tab) const;
  void OnSelect(int, Ref<Node> button);
  void OnClick(int, Ref<Node> button);

  const ActivityPos place_;
  Manifest ui_;
  std::vector<Tab> listed_, tabs_;  // the activities; with what comes after them
  std::vector<int> followed_;
  std::vector<Ref<Node>> buttons_;
  int wanted_ = 0;  // the activity that it was opened with
  std::string shown_;  // the tab whose page is open
  bool isFresh_ = false;  // since the tap that is under way
  double nextNews_ = 0;
};
