#pragma once
#include "platform/widgets/selectable.h"

// Lets the player choose one of several options. A press opens a copy of `list` above everything, with a copy of `row`
// for each option. A press beside the list closes it. Listeners are called for each change, by the player or by code.
// They may change the choice again.
class Dropdown : public Selectable {
  void Set(int wanted);
  void OptionsChanged();
  using Choice = Property<int, &Dropdown::Set>;
  using Options = Property<std::vector<std::string>, &Dropdown::OptionsChanged>;

 public:
  FIELD(Choice, value, this);     // the number of the chosen option
  FIELD(Options, options, this);  // the texts of the options
  FIELD(Ref<Node>, caption);      // shows the choice in the text on it or below it
  FIELD(Ref<Node>, list);         // the pattern of the list that opens; it stays hidden
  FIELD(Ref<Node>, row);          // the pattern of a row, below `list`; contains a text
  FIELD(Ref<Node>, chosenMark);   // below `row`; only shown in the chosen row
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<int> changed;

  void SetSilently(int wanted);
  void Open();
  void Close();
  static bool CloseOpenOne();  // for the back key and for questions that appear; false if no list was open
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
  Ref<Node> opened_;  // covers the screen to notice presses beside the list
};
