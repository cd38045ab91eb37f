#pragma once  // To build a screen with a tab for each activity that is open at a place: ActivityHub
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
// itself opens with the number of the activity to begin with, or on the first that is open to the player; opened again
// without one, it stays where it is. Tabs come and go with their activities. Who overrides a step of the panel's life
// calls the one here, too.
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
  bool isNamedAfterPage = false;  // its title is the name of the chosen activity

  virtual bool Lists(const INewActivityXmlLoader&) const { return true; }  // of those that are open
  virtual std::vector<Tab> MoreTabs() const { return {}; }                 // after the activities
  virtual bool HasNews(int activity) const;                                // a red point
  // at each tap on a tab that is open to the player, and for the first one
  virtual void OnLook(const Tab&) {}

  void Init() override;
  void OnStart() override;
  void OnClose() override;
  void Register() override;
  void OnUpdate() override;

 private:
  struct Manifest {
    WIDGET(TriggerListener, activityTab);
    WIDGET(Text, nothing);  // instead of a page, while there is no tab
  };
  std::vector<Tab> Tabs() const;
  void ShowTabs();
  void ShowNews();
  void Choose(const std::string& name);
  void OnSelect(int, Ref<Node> button);
  void OnChange(GameEventTypes, QuickVarList&);

  const ActivityPos place_;
  Manifest ui_;
  std::vector<Tab> tabs_;
  std::vector<Ref<Node>> buttons_;
  std::string chosen_, shown_;  // the tab that is wanted, and whose page is open
  double nextNews_ = 0;
};
