#pragma once
#include "platform/widgets/selectable.h"

// One choice of several. A press opens a copy of `list` above everything, with a copy of `row` for each
// option; a press beside it closes it. Listeners hear of every change, by the player or by code, and
// may choose again.
class Dropdown : public Selectable {
  void Set(int wanted);
  void OptionsChanged();
  using Choice = Property<int, &Dropdown::Set>;
  using Options = Property<std::vector<std::string>, &Dropdown::OptionsChanged>;

 public:
  FIELD(Choice, value, this);     // number of the option
  FIELD(Options, options, this);  // their texts
  FIELD(Ref<Node>, caption);      // has a text on it or below it that shows the choice
  FIELD(Ref<Node>, list);         // the pattern of what opens, kept hidden
  FIELD(Ref<Node>, row);          // below `list`: the pattern of a row, with a text
  FIELD(Ref<Node>, chosenMark);   // below `row`, shown in the row of the choice
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<int> changed;

  void SetSilently(int wanted);
  void Open();
  void Close();
  static bool CloseOpenOne();  // for what comes over it and wants an answer, and the back key; false: there was none
  bool IsOpen() const { return bool(opened_); }
  std::string Value() const override;

  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up, PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Choose(int option);
  void PlaceAtField(Node& shown, const Node& screen);
  void LetScroll(const Ref<Node>& shown);
  Ref<Node> opened_;  // covers the screen, so that a press beside the list closes it
};
