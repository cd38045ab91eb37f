/*
 * Turns pointer events into the clicks, holds and selections that panels listen to. OnPointer
 * notes when a press begins and ends, OnUpdate measures it and reports long presses, and Click
 * uses the measured time to drop the tap that ends one. Listeners are called through Execute,
 * which keeps disabled buttons silent. For tabs, DoSelect tells the group, and the group deselects
 * the tab before.
 */
#include "ui/buttons/trigger_listener.h"

#include "core/game_event_manager.h"
#include "core/texts/language.h"

REGISTER(TriggerListener);
REGISTER(TriggerListenerGroup);

Ref<TriggerListener> TriggerListener::Get(const Ref<Node>& node) {
  if (Ref<TriggerListener> button = node->Get<TriggerListener>()) return button;
  node->GetOrAdd<TouchArea>();  // its pictures may ignore pointers
  return node->Add<TriggerListener>();
}

// ---- creation and frames

void TriggerListener::OnCreate() {
  if (targetGraphic) look = SelectableLook::Sprites;
  if (Ref<Image> image = node->Get<Image>(); image && enableAlphaThreshold) image->hitAlpha = eventAlphaThreshold;
  interactable.SetSilently(!disabled);
  if (triggerListenerGroup) triggerListenerGroup->AddTrigger(this);
}
void TriggerListener::OnEnable() {
  Selectable::OnEnable();
  ShowSelection();
}
void TriggerListener::OnDisable() {
  // A button that is hidden under the finger may get no Up, so the press ends here; otherwise it
  // would come back shrunk and still held.
  Release();
  Selectable::OnDisable();
}
void TriggerListener::OnDestroy() {
  if (triggerListenerGroup) triggerListenerGroup->RemoveTrigger(this);
}

void TriggerListener::DisabledChanged() {
  interactable = !disabled;
  if (disabled) Release();
}


void TriggerListener::AddEventListener(PointerKind kind, Action action) {
  // An empty action is ignored and leaves the present listener in place; RemoveEventListener takes
  // it away.
  if (action) single_[kind] = std::move(action);
}

// A replacing listener runs alone; without one, those of the sheet run before the added ones. The
// action and the sheet's list are copied first, because a listener may replace or remove them
// while it runs.
void TriggerListener::Execute(PointerKind kind) {
  if (disabled) return;
  if (auto single = single_.find(kind); single != single_.end())
    return Action(single->second).CallGuarded(int(kind), node);
  for (const PointerAction& action : std::vector(triggers))
    if (action.kind == kind) action.listener.CallGuarded(int(kind), Ref<Node>(node));
  if (auto listeners = listeners_.find(kind); listeners != listeners_.end())
    listeners->second.CallEach(int(kind), node);
}

// ---- pointer events

PointerKinds TriggerListener::Receives() const {
  using enum PointerKind;
  return {Enter, Exit, Down, Up, Click, Drop, Move, Submit};
}

void TriggerListener::OnPointer(PointerKind kind, PointerEvent& event) {
  if (kind == PointerKind::Click) {
    if (event.finger < 0) heldTime_ = 0;  // a click from code; an earlier press must not count
    return Click();
  }
  // Must come before the base class handles the Up, because Release restores the size only while
  // IsPressed still holds.
  if (kind == PointerKind::Up) Release();
  // It may have been disabled while a finger held it.
  if (!disabled || kind == PointerKind::Up) Selectable::OnPointer(kind, event);
  if (disabled) return;
  if (kind == PointerKind::Down) {
    if (isscale) node->SetLocalScale(Vec3(scaling));
    held_ = longPressDue_ = guideDue_ = true;
    heldTime_ = 0;
  } else if (kind == PointerKind::Exit) {  // it stays shrunk until the finger is lifted
    held_ = longPressDue_ = guideDue_ = false;
    heldTime_ = 0;
  }
  Execute(kind);
}

void TriggerListener::Release() {
  if (IsPressed() && isscale) node->SetLocalScale(Vec3(1));
  held_ = longPressDue_ = guideDue_ = false;
}

static void Raise(GameEventTypes event, const std::string& name) {
  PooledList args{name};
  GameEventManager::RaiseEvent(event, args);
}

// The flags make Submit and the guide event fire once per press, while UpdateSelected repeats. A
// listener that disables the button clears them through Release, so the later steps stay quiet in
// that frame.
void TriggerListener::OnUpdate() {
  Selectable::OnUpdate();
  if (!held_) return;
  if (heldTime_ >= pressdelay) Execute(PointerKind::UpdateSelected);
  if (heldTime_ > longPressTotalTime && std::exchange(longPressDue_, false)) Execute(PointerKind::Submit);
  if (heldTime_ > longPressTotalTimeGuide && std::exchange(guideDue_, false))
    Raise(GameEventTypes::LongPressGuide, node->name);
  heldTime_ += FrameClock::FrameTime();
}

void TriggerListener::Click() {
  if (crossDisabled) return GameItemUtil::ShowSystemMessageByLanguage("system_91000276");
  if (disabled) return;
  // The time outlives the Up for this test: with the default limit of 0.5, a press of 0.7 seconds
  // has already raised Submit and ends here, while one of 0.2 goes on as a click.
  if (std::exchange(heldTime_, 0) > longPressTotalTime) return;  // that was a long press
  // A selected tab of a group stays selected when it is tapped again. If mayBeSelected refuses,
  // only the selection is skipped; the Click listeners still run.
  if (istoggle && selected_ && !triggerListenerGroup) DoDeselect();
  else if (istoggle && !selected_ && (!mayBeSelected || mayBeSelected())) DoSelect();
  Raise(GameEventTypes::ClickWidget, node->name);
  Execute(PointerKind::Click);
}

// ---- toggles and tabs

void TriggerListener::DoSelect() {
  // Set before the listeners run, so that they already see the button as selected. The tab before
  // is deselected only after them.
  selected_ = true;
  Show(LookNow());
  Execute(PointerKind::Select);
  if (Ref<TriggerListenerGroup> group = triggerListenerGroup) group->SelectTrigger(this);
  ShowSelection();
}

void TriggerListener::DoDeselect() {
  selected_ = false;
  Show(LookNow());
  Execute(PointerKind::Deselect);
  ShowSelection();
}

// The group isn't told either, so its selectedTrigger and the other tabs stay as they are.
void TriggerListener::DoSelectDontExcute() {
  selected_ = true;
  Show(LookNow());
  ShowSelection();
}

void TriggerListener::ShowSelection() {
  if (selectTrans) selectTrans->SetActive(selected_);
  if (deselectTrans) deselectTrans->SetActive(!selected_);
}

void TriggerListener::Show(Look look) {
  Selectable::Show(look);
  Ref<Image> image = Target().As<Image>();
  // Runs after the base class, so that the selected picture wins over the one for the current
  // look, except while the button is disabled.
  if (this->look == SelectableLook::Sprites && image && selected_ && selectSprite && look != Look::Disabled)
    image->overrideSprite = selectSprite;
}

void TriggerListenerGroup::AddTrigger(const Ref<TriggerListener>& button) {
  if (std::ranges::find(buttons_, button) == buttons_.end()) buttons_.push_back(button);
}

void TriggerListenerGroup::SelectTrigger(const Ref<TriggerListener>& button) {
  // The new tab is stored first, so Deselect listeners of the old one already find it in
  // selectedTrigger. Selecting the same tab again deselects nothing.
  Ref<TriggerListener> before = std::exchange(selectedTrigger, button);
  if (before && before != button) before->DoDeselect();
}

void TriggerListenerGroup::DoFinish() {
  // Works on copies, since the handler may change the group or a button's arguments.
  for (auto& button : std::vector(buttons_))
    if (button)
      for (const Variant& argument : std::vector(button->triggerArg)) OnFinishHandler(argument);
}
