#pragma once  // To know whether a function is open where there is no button, by its number or name: CheckFunctionOpenByID, IsButtonUnlock
#include <set>

#include "net/subscriptions.h"
#include "tables/functions.h"

class UIBase;

// Which functions are open to the player. The server decides: his FunctionStates have them,
// ShieldedFunctions those that it has switched off. The buttons of open panels follow at once.
//
// Panels ask IsLocked, in ui/buttons/locked_functions.h, which ends here. Whoever knows no button of a panel asks
// these; with `tell` the player reads what will open it:
//
//   if (!ButtonControllerManager::IsButtonUnlock("BossHome", true)) return;
class ButtonControllerManager : public ManagerTemplate<ButtonControllerManager> {
 public:
  static bool CheckFunctionOpenByID(int function, bool tell = false);  // open as well when nobody knows it
  // By a part of the button's path. A player who has reached the level or done the task is let in before the server
  // says so.
  static bool IsButtonUnlock(std::string_view button, bool tell = false);
  static bool CheckBtnVisible(std::string_view panel, std::string_view button);

  static bool IsFunctionShield(int function);

 private:
  OPERATION(CheckBtnLocked);
  OPERATION(InitBtnCtller);
  bool CheckBtnLocked(const std::string& panel, const std::string& button, bool tell);
  void InitBtnCtller(const std::string& panel);  // its buttons get their states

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
  std::set<std::string> panels_;  // that have asked for their buttons; in others nothing is locked
};
