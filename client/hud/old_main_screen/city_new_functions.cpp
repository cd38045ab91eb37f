/*
 * Presents newly opened functions one at a time and keeps a hint to the next one. After SetUp,
 * Begin starts with the first pending function; isShowing_ then holds back the others until the
 * flight finishes. OnFunctionFinished sends SeeNewFunction and goes on to the next. The hint has
 * its own path: ShowFunctionHint fills it, and ShowHint decides whether it is visible.
 */
#include "hud/old_main_screen/city_new_functions.h"

#include "core/panels.h"
#include "records/functions.h"
#include "services/new_functions.h"
#include "tables/functions.h"
#include "tables/scene_kind.h"
#include "tables/tasks.h"
#include "ui/openings/new_functions.h"
#include "ui/widgets/shortcuts.h"

REGISTER(CityNewFunctions);

void CityNewFunctions::OnCreate() {
  changes_.Listen<NewFunctionRows>(MainPlayer(), {this, &CityNewFunctions::OnRecord});
  changes_.Listen(GameEventTypes::MainUIReady, {this, &CityNewFunctions::OnMainUIReady});
}

void CityNewFunctions::SetUp(const Ref<Node>& flight, const Ref<Node>& hint, Callback<void()> fold) {
  if (flight) {
    flight_ = flight->GetOrAdd<FunctionFlight>();
    flight_->SetUp({flight, "Image"}, {flight, "Image"}, {flight, "Image/funcEffect"});
  }
  hint_ = hint;
  fold_ = std::move(fold);
  SetActive(flight_, false);
  if (flight_) flight_->Finished().Add({this, &CityNewFunctions::OnFunctionFinished});
  if (hint_)
    SetBtnClick(hint_, {this, [this] {
      if (next_ > 0) OpenPanel(TellOfNextFunction{.function = next_});
    }});
}

void CityNewFunctions::Begin() {
  isShowing_ = false;
  ShowFunctionHint();
  UpdateFunction();
}

void CityNewFunctions::UpdateFunction() {
  if (isShowing_ || !flight_) return;
  std::vector<int> pending = NewFunctions::Pending();
  // A function that was already reported may still be listed as pending; without this it would be
  // shown again.
  std::erase_if(pending, [this](int function) { return reported_.contains(function); });
  if (IsFBScene() || pending.empty()) return SetActive(flight_, false);
  auto function = ConfigManager::Get<FunctionHintCfgLoader>()->GetConfig(pending[0]);
  const Ref<Node> button = function ? node->Find(function->Button) : nullptr;
  // isShowing_ is still false here, so a later call can try the same function again.
  if (!button) return;
  isShowing_ = true;
  shown_ = function->ID;
  flight_->Wait(*function, button->Position());
}
void CityNewFunctions::OnClickFuncBtn() {
  if (!flight_ || !isShowing_) return;
  // The buttons fold only if the flight has really started.
  if (flight_->Fly()) fold_();
}
void CityNewFunctions::OnFunctionFinished() {
  // Ignores a finish that belongs to no shown function, and frees the place for the next one.
  if (!std::exchange(isShowing_, false)) return;
  SetActive(flight_, false);
  if (NewFunctions::Pending().empty()) return;
  reported_.insert(shown_);
  Send(SeeNewFunction{shown_});
  UpdateFunction();
}

// ---- the hint to the next function

void CityNewFunctions::ShowHint(bool isFolded) {
  isFolded_ = isFolded;
  SetActive(hint_, isFolded_ && next_ > 0);
}
void CityNewFunctions::ShowFunctionHint() {
  next_ = NewFunctions::Next();
  // Needs the new next_ and leaves the folding as it was.
  ShowHint(isFolded_);
  auto function = FindFunction(next_);
  if (!function) return;
  SetLanguageTextFormat({hint_, "name"}, function->Name);
  SetPhoto({hint_, "icon"}, function->IconName);
  int level = function->UnlockNum;
  // For type 1, UnlockNum is the level itself, otherwise a task. A task with ShowLevel 0 and
  // MinJoinLevel 12 gives 12.
  if (function->UnlockType != 1) {
    auto task = FindTask(function->UnlockNum);
    if (!task) return;
    level = task->ShowLevel >= 1 ? task->ShowLevel : task->MinJoinLevel;
  }
  SetLanguageTextFormat({hint_, "level"}, function->Target, {level});
}
