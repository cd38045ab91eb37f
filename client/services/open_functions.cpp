/*
 * Compares the function table with the states in FunctionStates, to answer checks and to update
 * buttons. A panel comes in through InitBtnCtller, which remembers its name and updates its
 * buttons once; later changes of the record update single buttons through UpdateButtonControl.
 * Checks by panel and button know only remembered panels, so InitBtnCtller has to run before them.
 * The listener for the record hangs on the player object and is renewed with each scene.
 */
#include "services/open_functions.h"

#include "core/ask.h"
#include "core/texts/language.h"
#include "core/update/client_config.h"
#include "records/player_records.h"
#include "records/functions.h"
#include "tables/tasks.h"
#include "ui/buttons/locked_functions.h"
#include "ui/panels/panel_manager.h"

REGISTER(ButtonControllerManager);

namespace {
constexpr const char* IconBar = "CityFunctionIconUIPanel";

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::ranges::find(names, name) != names.end();
}
Row<ButtonControl> FindFunction(std::string_view panel, std::string_view button) {
  return ConfigManager::Get<ButtonControlCfgLoader>()->GetValueOfPanel(panel, button);
}

// Returns the states of a function, usually one.
std::vector<int> StatesOf(int function) {
  // Stays empty if the record has no row for the function. The callers differ in what that means:
  // open for CheckFunctionOpenByID, invisible for CheckBtnVisible, not locked for CheckBtnLocked.
  std::vector<int> states;
  for (const FunctionStates& state : FunctionStates::Of(MainPlayer()))
    if (state.button == function) states.push_back(state.status);
  return states;
}

// Without a level there is nothing to put into the text, so no message appears.
void TellWhatOpens(const ButtonControl& function, std::optional<int> level) {
  if (level) GameItemUtil::ShowSystemMessageByLanguage(function.LockTips, {std::to_string(*level)});
}
std::optional<int> LevelOf(const ButtonControl& function) {  // none if it opens with a quest that isn't in the tables
  if (function.UnlockType == 1) return function.UnlockNum;
  // For the other unlock types, UnlockNum is a quest. A ShowLevel of 0 with a MinJoinLevel of 30
  // gives 30; a ShowLevel of 25 gives 25.
  Row<TaskMainCfg> task = FindTask(function.UnlockNum);
  return task ? std::optional(task->ShowLevel >= 1 ? task->ShowLevel : task->MinJoinLevel) : std::nullopt;
}
}  // namespace

// ---- checks

bool ButtonControllerManager::CheckFunctionOpenByID(int id, bool tell) {
  Row<ButtonControl> function = FindFunction(id);
  const std::vector<int> states = StatesOf(id);
  // Only the first state counts here, while IsButtonUnlock accepts one open state among several.
  // The order matters: if this is false, `function` is set and can be used for the message.
  const bool open = !function || states.empty() || states[0] == int(ButtonStatus::ButtonStatus_OK);
  if (!open && tell) TellWhatOpens(*function, LevelOf(*function));
  return open;
}

bool ButtonControllerManager::IsButtonUnlock(std::string_view button, bool tell) {
  Row<ButtonControl> function = ConfigManager::Get<ButtonControlCfgLoader>()->GetValueByName(button);
  if (!function || std::ranges::count(StatesOf(function->ID), int(ButtonStatus::ButtonStatus_OK))) return true;
  // With types 2 and 3, UnlockNum is the ID of a quest, with type 1 a level. Other types rely on
  // the server's state alone.
  const bool byTask = function->UnlockType == 2 || function->UnlockType == 3;
  if (function->UnlockType == 1 && MainPlayer() && MainPlayer()->Get(prop::Level) >= function->UnlockNum) return true;
  if (byTask && GameItemUtil::TaskIsComplete(function->UnlockNum)) return true;
  // If the quest isn't in the tables, the message appears with level 0 here, while the other
  // checks stay silent.
  if (tell) TellWhatOpens(*function, LevelOf(*function).value_or(0));
  return false;
}

bool ButtonControllerManager::CheckBtnVisible(std::string_view panel, std::string_view button) {
  // A panel that hasn't gone through InitBtnCtller gives false, even if the table has the button.
  const bool isKnown = Instance()->panels_.contains(std::string(panel));
  Row<ButtonControl> function = isKnown ? FindFunction(panel, button) : nullptr;
  return function && std::ranges::any_of(StatesOf(function->ID), [](int status) {
    return status != int(ButtonStatus::ButtonStatus_Hide) && status != int(ButtonStatus::ButtonStatus_Fly);
  });
}

bool ButtonControllerManager::CheckBtnLocked(const std::string& panel, const std::string& button, bool tell) {
  Row<ButtonControl> function = panels_.contains(panel) ? FindFunction(panel, button) : nullptr;
  // An icon in flight counts as locked here and as invisible in CheckBtnVisible, because its
  // function opens only after the flight. Hidden buttons don't count as locked.
  const auto isLocked = [](int status) {
    return status == int(ButtonStatus::ButtonStatus_Lock) || status == int(ButtonStatus::ButtonStatus_Fly);
  };
  const bool locked = function && std::ranges::any_of(StatesOf(function->ID), isLocked);
  if (locked && tell) TellWhatOpens(*function, LevelOf(*function));
  return locked;
}

bool ButtonControllerManager::IsFunctionShield(int function) { return ShieldedFunctions::Has(MainPlayer(), function); }

// ---- showing the state of buttons

void ButtonControllerManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  player_.EndAll();  // each scene has a new player object
  player_.Listen<FunctionStates>(MainPlayer(), {this, &ButtonControllerManager::OnButtonControlRecordChange});
}

void ButtonControllerManager::OnButtonControlRecordChange(
    Ref<NetObject> player, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  // Added and removed rows leave the buttons alone. The whole row is read again below, so it
  // doesn't matter which of its cells changed.
  if (change != NetObjectRecordChangeTypes::SetValue) return;
  const FunctionStates state = FunctionStates::Of(player)[row];
  if (Row<ButtonControl> function = FindFunction(state.button)) UpdateButtonControl(*function, state.status);
}

void ButtonControllerManager::InitBtnCtller(const std::string& panel) {
  // The name is never taken out again, so checks for this panel keep working after it closes.
  panels_.insert(panel);
  // While the record is empty, the table's UnlockStatus stands in for the states. As soon as it
  // has one row, functions without a row of their own are left as the panel shows them.
  const bool isTold = FunctionStates::Of(MainPlayer()).Count() > 0;
  for (auto& [id, function] : ConfigManager::Get<ButtonControlCfgLoader>()->GetData()) {
    if (function.Panel != panel) continue;
    for (int status : isTold ? StatesOf(id) : std::vector{function.UnlockStatus}) UpdateButtonControl(function, status);
  }
}

static bool IsInSecondRow(const Ref<Node>& button) { return AskPanel<bool>(IconBar, "IsInSecondRow", {button->name}); }

// Returns false if the button's row in the city's icon bar is folded. Verification clients also hide some buttons
// there.
static bool MayBeShown(const Ref<UIBase>& panel, const Ref<Node>& shown) {
  const std::string& button = shown->name;
  if (panel->uiName != IconBar) return true;
  // An icon placed in "second_row" stays off unless the bar itself counts it to that row.
  if (shown->Parent()->name == "second_row" && !IsInSecondRow(shown)) return false;
  if (GameInfoManager::IsVerifyClient() &&
      IsOneOf(button, {"activity", "FashionActive", "SevenDays", "local_time_activity", "kaifuhuodong"}))
    return false;
  // The bar folds in two parts: these two icons follow the upper one, the others the lower one.
  return AskPanel<bool>(IconBar, IsOneOf(button, {"Fuwenta", "BossHome"}) ? "IsTopInfoVisible" : "IsDownInfoVisible");
}

static bool IsGreyWhenLocked(const Ref<Node>& button) {
  return button->Get<Graphic>() && button->name != "BossHome" && !IsInSecondRow(button);
}

// Returns the path of a tab's label. In these panels, locked tabs hide their label and keep their colours.
static std::string_view LabelOfTabs(std::string_view panel) {
  static const std::map<std::string_view, std::string_view> labels{{"EquipSelectPanel", "Text"},
      {"RoleSelectPanel", "Text1"}, {"SkillSelectPanel", "no/Text"}, {"CompoundSelectUIPanel", "Text2"},
      {"BossPanel", "Text"}, {"SportsHallPanel", "Text"}};
  const auto found = labels.find(panel);
  // An empty path means that the panel's buttons turn grey instead of losing a label.
  return found == labels.end() ? "" : found->second;
}

// Hide switches the button off, and states other than OK and Lock change nothing. What remains is
// a choice between the open and the locked look. A panel that isn't there, or a button that isn't
// found in it, is passed over.
void ButtonControllerManager::UpdateButtonControl(const ButtonControl& function, int status) {
  Ref<UIBase> panel = PanelManager::GetPanel(function.Panel);
  Ref<Node> button = panel && !function.Button.empty() ? panel->node->Find(function.Button) : nullptr;
  if (!button) return;
  const bool open = status == int(ButtonStatus::ButtonStatus_OK);
  if (status == int(ButtonStatus::ButtonStatus_Hide)) return button->SetActive(false);
  // An icon in flight keeps its present look until its state becomes OK.
  if (!open && status != int(ButtonStatus::ButtonStatus_Lock)) return;

  Ref<Node> lock = button->FindChild("locked");
  // Without a "locked" child the button can't show that it's locked, so it disappears until the
  // function opens.
  if (!open && !lock) return button->SetActive(false);
  // MayBeShown only keeps a button from being switched on in a folded row; one that is already
  // active stays so.
  if (!button->IsActiveSelf() && MayBeShown(panel, button)) button->SetActive(true);
  if (open && button->name == "LoveBtn") CallPanel("CityRoleUIPanel", "SetMarriageBtnState");
  const std::string_view label = LabelOfTabs(function.Panel);
  if (!label.empty()) SetActive({button, label}, open);
  // Grey is put on only where no label is hidden instead, but opening takes it off in either case.
  if (IsGreyWhenLocked(button) && (open || label.empty())) SetGrey(button, !open);
  if (!lock) return;
  lock->SetActive(!open);
  if (!open)
    TriggerListener::Get(lock)->AddEventListener(
        PointerKind::Click, {Instance().get(), &ButtonControllerManager::OnClickLockedTips});
}

// Shows why a function is locked. The lock is a child of the function's button.
void ButtonControllerManager::OnClickLockedTips(int, Ref<Node> lock) {
  Ref<UIBase> panel = lock->GetAbove<UIBase>();
  // The result isn't needed: the call is made for the message that it shows.
  if (const Ref<Node> button = lock->Above(); panel && button) IsLocked(panel->uiName, button->name);
}
