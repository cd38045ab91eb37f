#pragma once
#include <functional>
#include <map>

#include "base/variant.h"
#include "platform/widgets/event_trigger.h"
#include "platform/widgets/selectable.h"

class TriggerListenerGroup;

// The button that all panels use. Listeners get the kind of event and the button's node:
//
//   Click             a tap that wasn't a long press
//   Submit            held for `longPressTotalTime`
//   UpdateSelected    every frame while it is held for longer than `pressdelay`
//   Select, Deselect  this toggle or tab has been selected or deselected
//   Down, Up, Enter, Exit, Drop, Move
//
// A kind of event may have several listeners: first those of the sheet, then those that code has added.
// AddEventListener replaces all listeners of its kind; use it for cells that are filled again and again. A disabled
// button calls no listeners, not even for clicks from code.
class TriggerListener : public Selectable {
  void DisabledChanged();
  using Switch = Property<bool, &TriggerListener::DisabledChanged>;

 public:
  using Action = Callback<void(int eventType, Ref<Node> button)>;

  FIELD(std::vector<PointerAction>, triggers);  // set in the sheet: "Click OnClickTake; Submit OnHold"
  FIELD(Switch, disabled, this);
  FIELD(bool, crossDisabled);     // not available on cross servers; a tap says so
  FIELD(Ref<Sprite>, selectSprite);
  FIELD(Ref<Node>, selectTrans);    // shown while the button is selected
  FIELD(Ref<Node>, deselectTrans);  // shown while it isn't
  FIELD(bool, istoggle);
  FIELD(Ref<TriggerListenerGroup>, triggerListenerGroup);  // selects one of its buttons at a time
  FIELD(bool, isscale);           // shrinks while it is pressed
  FIELD(float, scaling, 0.9f);
  FIELD(float, pressdelay);
  FIELD(float, longPressTotalTime, 0.5f);     // in seconds
  FIELD(float, longPressTotalTimeGuide, 3);
  FIELD(bool, enableAlphaThreshold);
  // With enableAlphaThreshold, pointers ignore parts of the picture that are more transparent.
  FIELD(float, eventAlphaThreshold);
  FIELD(int, custom);             // free for the panel's own use
  // Asked when the player taps a toggle or tab; returning false prevents the selection. Without it, every tap selects.
  std::function<bool()> mayBeSelected;
  std::vector<Variant> triggerArg;  // free for the panel's own use; one value per SetButton

  static Ref<TriggerListener> Get(const Ref<Node>& node);  // makes any node a button
  void AddListener(PointerKind kind, Action action) { listeners_[kind].AddOnce(std::move(action)); }
  void AddEventListener(PointerKind kind, Action action);  // replaces all other listeners
  void RemoveEventListener(PointerKind kind) { single_.erase(kind); }

  bool Selected() const { return selected_; }
  void DoSelect();
  void DoDeselect();
  void DoSelectDontExcute();  // changes the look only, calls no listeners

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void Show(Look look) override;

 private:
  void Execute(PointerKind kind);
  void Click();
  void Release();
  void ShowSelection();

  std::map<PointerKind, CallbackList<int, Ref<Node>>> listeners_;
  std::map<PointerKind, Action> single_;
  bool selected_ = false, held_ = false;
  float heldTime_ = 0;  // seconds since it was pressed; keeps its value until the next press
  bool longPressDue_ = false, guideDue_ = false;
};

// A group of tabs, of which one is selected.
class TriggerListenerGroup : public Component {
 public:
  Ref<TriggerListener> selectedTrigger;
  Callback<void(const Variant& argument)> OnFinishHandler;

  void AddTrigger(const Ref<TriggerListener>& button);
  void RemoveTrigger(const Ref<TriggerListener>& button) { std::erase(buttons_, button); }
  void SelectTrigger(const Ref<TriggerListener>& button);  // deselects the tab before
  void DoFinish();  // calls OnFinishHandler with every argument of every button

 private:
  std::vector<Ref<TriggerListener>> buttons_;
};
