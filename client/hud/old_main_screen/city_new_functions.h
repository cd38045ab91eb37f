#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "hud/new_functions/function_flight.h"
#include "net/subscriptions.h"

// In the main screen's panel: a function that has just opened flies to its button, one after the other, and the next
// one to come is told. A button that the panel lacks keeps those behind it waiting.
class CityNewFunctions : public Component {
 public:
  void SetUp(const Ref<Node>& flight, const Ref<Node>& hint, Callback<void()> fold);
  void Begin();                 // in a scene
  void ShowHint(bool isFolded);  // it stands where the functions unfold
  bool IsShowing() const { return isShowing_; }
  void OnClickFuncBtn();        // the icon that waits is sent off; the functions fold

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
