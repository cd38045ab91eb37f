#pragma once  // To check whether a function is open, by number or name: CheckFunctionOpenByID, IsButtonUnlock
#include <set>

#include "net/subscriptions.h"
#include "tables/functions.h"

class UIBase;

// Tells which functions are open to the player. The server decides: FunctionStates lists the open ones, and
// ShieldedFunctions those that are turned off. Buttons in open panels are updated at once.
//
// Panels call IsLocked in ui/buttons/locked_functions.h, which uses this class. Code without a button calls these
// functions. With `tell`, the player reads how to open the function:
//
//   if (!ButtonControllerManager::IsButtonUnlock("BossHome", true)) return;
class ButtonControllerManager : public ManagerTemplate<ButtonControllerManager> {
 public:
  static bool CheckFunctionOpenByID(int function, bool tell = false);  // also true for unknown functions
  // Finds the function by a part of its button's path. Also true if the player has reached the level or finished the
  // quest, even if the server hasn't reported it yet.
  static bool IsButtonUnlock(std::string_view button, bool tell = false);
  static bool CheckBtnVisible(std::string_view panel, std::string_view button);

  static bool IsFunctionShield(int function);

 private:
  OPERATION(CheckBtnLocked);
  OPERATION(InitBtnCtller);
  bool CheckBtnLocked(const std::string& panel, const std::string& button, bool tell);
  void InitBtnCtller(const std::string& panel);  // updates the buttons of the panel

  void InitManager() override {
    scenes_.Listen(GameEventTypes::EnterScene, {this, &ButtonControllerManager::OnEnterScene});
  }
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnButtonControlRecordChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column, const Variant&);
  static void UpdateButtonControl(const ButtonControl& function, int status);
  HANDLER(OnClickLockedTips);
  void OnClickLockedTips(int, Ref<Node> lock);

  Subscriptions scenes_, player_;
  std::set<std::string> panels_;  // panels whose buttons are checked; in other panels nothing is locked
};
