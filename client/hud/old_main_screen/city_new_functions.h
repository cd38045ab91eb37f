#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "hud/new_functions/function_flight.h"
#include "net/subscriptions.h"

// Part of the old main screen. Functions that have just opened fly to their buttons one by one. A hint shows the next
// function to come. If the panel lacks a button, the functions behind it must wait.
class CityNewFunctions : public Component {
 public:
  void SetUp(const Ref<Node>& flight, const Ref<Node>& hint, Callback<void()> fold);
  void Begin();                 // to be called when a scene begins
  void ShowHint(bool isFolded);  // the hint is shown only while the functions are folded
  bool IsShowing() const { return isShowing_; }
  void OnClickFuncBtn();        // sends off the icon that waits, and folds the functions

 private:
  void OnCreate() override;
  void OnRecord(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
    ShowFunctionHint();
    UpdateFunction();
  }
  void OnMainUIReady(GameEventTypes, QuickVarList&) { UpdateFunction(); }
  void UpdateFunction();
  void OnFunctionFinished();
  void ShowFunctionHint();

  Ref<FunctionFlight> flight_;
  Ref<Node> hint_;
  Callback<void()> fold_;
  int next_ = 0, shown_ = 0;
  std::set<int> reported_;
  bool isShowing_ = false, isFolded_ = true;
  Subscriptions changes_;
};
