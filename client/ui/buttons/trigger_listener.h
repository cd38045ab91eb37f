#pragma once
#include <functional>
#include <map>

#include "base/variant.h"
#include "platform/widgets/event_trigger.h"
#include "platform/widgets/selectable.h"

class TriggerListenerGroup;

// The button of all panels. Listeners get the kind of event and the button's node:
//
//   Click             a tap; not after a long press
//   Submit            held for `longPressTotalTime`
//   UpdateSelected    every frame while it is held for longer than `pressdelay`
//   Select, Deselect  it is a toggle or a tab, and has become the chosen one, or no longer is
//   Down, Up, Enter, Exit, Drop, Move
//
// Several may listen to one kind: those of the sheet first, then those that code has added. One that is
// set with AddEventListener replaces all others of its kind, which suits cells that show one thing after
// another. A disabled button tells nobody of anything, not even of clicks from code.
class TriggerListener : public Selectable {
  void DisabledChanged();
  using Switch = Property<bool, &TriggerListener::DisabledChanged>;

 public:
  using Action = Callback<void(int eventType, Ref<Node> button)>;

  FIELD(std::vector<PointerAction>, triggers);  // of the sheet: "Click OnClickTake; Submit OnHold"
  FIELD(Switch, disabled, this);
  FIELD(bool, crossDisabled);     // a cross server does not offer it: a tap says so
  FIELD(Ref<Sprite>, selectSprite);
  FIELD(Ref<Node>, selectTrans);    // shown while it is selected
  FIELD(Ref<Node>, deselectTrans);  // and while it is not
  FIELD(bool, istoggle);
  FIELD(Ref<TriggerListenerGroup>, triggerListenerGroup);  // of its buttons, one is selected
  FIELD(bool, isscale);           // it shrinks while it is pressed
  FIELD(float, scaling, 0.9f);
  FIELD(float, pressdelay);
  FIELD(float, longPressTotalTime, 0.5f);     // seconds
  FIELD(float, longPressTotalTimeGuide, 3);
  FIELD(bool, enableAlphaThreshold);
  FIELD(float, eventAlphaThreshold);  // then pointers meet its picture only where it is at least so dense
  FIELD(int, custom);             // for its owner
  std::function<bool()> mayBeSelected;  // a toggle or tab whose owner has a say; none: always. Asked when it is tapped
  std::vector<Variant> triggerArg;  // for its owner; one for each SetButton

  static Ref<TriggerListener> Get(const Ref<Node>& node);  // any node becomes a button that can be tapped
  void AddListener(PointerKind kind, Action action) { listeners_[kind].AddOnce(std::move(action)); }
  void AddEventListener(PointerKind kind, Action action);  // in place of all others
  void RemoveEventListener(PointerKind kind) { single_.erase(kind); }

  bool Selected() const { return selected_; }
  void DoSelect();
  void DoDeselect();
  void DoSelectDontExcute();  // only shows it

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
  float heldTime_ = 0;  // seconds since it went down; stays until the next one
  bool longPressDue_ = false, guideDue_ = false;
};

// Tabs: of its buttons one is selected.
class TriggerListenerGroup : public Component {
 public:
  Ref<TriggerListener> selectedTrigger;
  Callback<void(const Variant& argument)> OnFinishHandler;

  void AddTrigger(const Ref<TriggerListener>& button);
  void RemoveTrigger(const Ref<TriggerListener>& button) { std::erase(buttons_, button); }
  void SelectTrigger(const Ref<TriggerListener>& button);  // the one before is deselected
  void DoFinish();  // hands every argument of every button to OnFinishHandler

 private:
  std::vector<Ref<TriggerListener>> buttons_;
};
