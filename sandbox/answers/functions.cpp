/*
 * Keeps for each player the state of the functions in the button table: hidden, locked, announced
 * or open. AddFunctions brings the rows up to date for new roles and at each scene, and the
 * handlers for levels and finished tasks open what becomes due in between. A function with an
 * announcement first goes through Announce and is open once the client sends SeeNewFunction. The
 * words at the end change states, shields and red points by hand.
 */
#include <algorithm>
#include <climits>

#include "records/functions.h"
#include "records/tasks.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/red_points.h"
#include "tables/functions.h"
#include "tables/red_points.h"

namespace sandbox {

// Which functions are open to a player.

constexpr int Open = int(ButtonStatus::ButtonStatus_OK), Hidden = int(ButtonStatus::ButtonStatus_Hide),
              Locked = int(ButtonStatus::ButtonStatus_Lock);

// Adds missing rows before it sets their value, because open panels only notice values that change.
static void SetState(Player& p, const ButtonControl& function, int state) {
  auto states = FunctionStates::Of(p);
  if (!states.Has(function.ID)) states.Put({.button = function.ID, .status = -1});
  states.Put({.button = function.ID, .status = state});
}

static bool IsDue(Player& p, const ButtonControl& function) {
  // UnlockNum is a level for type 1 and a task ID for every other type, so the handlers below must
  // look at the type before they compare it.
  return function.UnlockType == 1 ? p.Get(prop::Level) >= function.UnlockNum
                                  : CompletedTasks::Has(p, function.UnlockNum);
}
// Sorts functions by the order in which they open, because clients announce the first closed one. Old roles also get
// functions that are new in the table or open earlier now.
static void AddFunctions(Player& p) {
  std::vector<const ButtonControl*> all;
  for (auto& [id, function] : ConfigManager::Get<ButtonControlCfgLoader>()->GetData()) all.push_back(&function);
  // Functions that wait for a task count as INT_MAX and so come last, in the order of the table:
  // level 5, task 300 and level 2 become level 2, level 5, task 300.
  std::ranges::stable_sort(
      all, {}, [](const ButtonControl* each) { return each->UnlockType == 1 ? each->UnlockNum : INT_MAX; });

  auto states = FunctionStates::Of(p);
  std::vector<FunctionStates> wanted;
  for (const ButtonControl* function : all) {
    const auto known = states.Find(function->ID);
    FunctionStates row = *known;
    if (!known) row.status = function->UnlockStatus == Hidden ? Hidden : Locked;
    // Only locked and hidden rows are opened. An announced function that the client hasn't
    // reported yet keeps its state, and what the word "lock" has locked or hidden opens again here
    // if it is due.
    if (IsDue(p, *function) && (row.status == Locked || row.status == Hidden)) row.status = Open;
    wanted.push_back(row);
  }
  // Rows can be rewritten in place only if the same buttons stand in the same places. One new
  // function, or a level that changes the order, is enough to rebuild them all.
  bool isInOrder = states.Count() == int(wanted.size());
  for (int i = 0; isInOrder && i < states.Count(); ++i) isInOrder = states[i].button == wanted[size_t(i)].button;
  if (!isInOrder) states.Clear();
  for (int i = 0; i < int(wanted.size()); ++i) {
    // After Clear each row is first put back with -1, for the same reason as in SetState. The rows
    // return in the wanted order, so row i is the one that Set writes next.
    if (!isInOrder) states.Put({.button = wanted[size_t(i)].button, .status = -1});
    states.Set(i, wanted[size_t(i)]);
  }
}

// Calls `step` for the function with this ID or button name, or for "all".
static void ForFunctions(Args a, const std::function<void(const ButtonControl&)>& step) {
  auto functions = ConfigManager::Get<ButtonControlCfgLoader>();
  const std::string what = a.Text(0);
  if (what == "all") {
    for (auto& [id, function] : functions->GetData()) step(function);
    return;
  }
  Row<ButtonControl> function = functions->GetValue(ParseInt(what));
  if (!function && !what.empty()) function = functions->GetValueByName(what);
  if (!function) throw std::runtime_error("there is no function " + what);
  step(*function);
}

// The client shows the new function. It counts as open once the client reports that.
static void Announce(Player& p, const ButtonControl& function) {
  SetState(p, function, int(ButtonStatus::ButtonStatus_Fly));
  auto announced = NewFunctionRows::Of(p);
  // The row starts with -1 so that the Put below changes a value even for the first announcement,
  // as in SetState.
  if (!announced.Has(function.ID)) announced.Put({.function = function.ID, .shown = -1});
  announced.Put({.function = function.ID});
}
// When a player gains several levels at once, their functions open without an announcement.
struct LevelsAtOnce {
  using EndsWithServer = void;
  bool passes = false;
};

ANSWERS {
  When(NewRole, AddFunctions);
  When(SceneEntered, AddFunctions);
  When(LevelReached, [](Player& p, int level) {
    // If a player goes from level 10 to 12 and already has level 12 when 11 is reported, passes is
    // true for 11. For 12 it is false, but passed is still true from the call before. Both levels
    // open their functions without an announcement, and the flag is false again for the next
    // single level.
    const bool passes = level != p.Get(prop::Level), passed = std::exchange(p.State<LevelsAtOnce>().passes, passes);
    for (auto& [id, function] : ConfigManager::Get<ButtonControlCfgLoader>()->GetData())
      if (function.UnlockType == 1 && function.UnlockNum == level) {
        if (!passes && !passed && function.NewFunID != 0) {
          Announce(p, function);
        } else {
          SetState(p, function, Open);
          MeetFirst(p, function.NewFunID);
        }
      }
  });
  On<SeeNewFunction>([](Player& p, const SeeNewFunction& seen) {
    // A report about a function without a row in NewFunctionRows is ignored; otherwise a client
    // could open any function by naming it.
    if (!NewFunctionRows::Has(p, seen.function)) return;
    NewFunctionRows::Of(p).Put({.function = seen.function, .shown = 1});
    if (auto function = FindFunction(seen.function)) SetState(p, *function, Open);
  });
  Word("announce FUNCTION: opens a function with its announcement",
      [](Player& p, Args a) { ForFunctions(a, [&](const ButtonControl& function) { Announce(p, function); }); });
  When(TaskFinished, [](Player& p, int task) {
    for (auto& [id, function] : ConfigManager::Get<ButtonControlCfgLoader>()->GetData())
      if (function.UnlockType != 1 && function.UnlockNum == task) SetState(p, function, Open);
  });

  Word("open FUNCTION|all: opens a function, by its ID or its button",
      [](Player& p, Args a) { ForFunctions(a, [&](const ButtonControl& function) { SetState(p, function, Open); }); });
  Word(
      "lock FUNCTION|all [STATE]: closes a function until the next scene, or until its level is reached; 2 locks its "
      "button, 1 hides it",
      [](Player& p, Args a) {
    ForFunctions(a, [&](const ButtonControl& function) { SetState(p, function, a.Int(1, Locked)); });
  });
  Word("shield FUNCTION|all [ON]: switches a function off; 0 switches it on again", [](Player& p, Args a) {
    ForFunctions(a, [&](const ButtonControl& function) {
      if (a.Int(1, 1) == 0) ShieldedFunctions::Of(p).RemoveOf(function.ID);
      else ShieldedFunctions::Of(p).Put({.button = function.ID});
    });
  });
  Word(
      "redpoint POINT [LIT] [PARTS]: lights a red point (1) or puts it out (0); PARTS such as \"3,7\" are the entries "
      "of its list to mark",
      [](Player& p, Args a) {
    if (!ConfigManager::Get<RedPointCfgLoader>()->GetValue(a.Int(0)))
      throw std::runtime_error("there is no red point " + a.Text(0));
    Light(p, a.Int(0), a.Int(1, 1) > 0, a.Count() > 2 ? a.Text(2) : "");
  });
}

}  // namespace sandbox
