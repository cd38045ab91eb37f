#pragma once  // To fill widgets: SetText, SetPhoto, SetActive, SetGrey; to show texts typed by players: PlainText
#include "core/texts/language.h"
#include "platform/text/text.h"
#include "platform/widgets/slider.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/widget_of.h"

// The functions that panels and cells use most. A widget can be given in three ways, see WidgetOf. If it is missing,
// nothing happens.

void SetText(WidgetOf<Text> text, const Variant& value);
void SetText(WidgetOf<Text> text, int value, bool isNum);  // `isNum` shortens large numbers to units of ten thousand
void SetTextFormat(WidgetOf<Text> text, const std::string& format, const std::vector<Variant>& args = {});
void SetLanguageTextFormat(WidgetOf<Text> text, std::string_view key, const std::vector<Variant>& args = {});
// The colour of the key "color_1" and so on.
void SetTextForColor(WidgetOf<Text> text, const Variant& value, int colorIndex);
void SetCaption(WidgetOf<Node> button, const Variant& value);  // sets the text inside a button
// Shows an item's rank. Hides the text and its background "jie_bg" for rank 0.
void SetRankNum(WidgetOf<Text> text, int rank);  // in the colour from the sheet
void SetEquipRankNum(WidgetOf<Text> text, int rank);  // in the colour that all slots use
void SetEquipRankNum(WidgetOf<Text> text, int rank, int thing);  // the same, but only for gear
void SetTextColor(WidgetOf<Text> text, Color color);

void SetPhoto(WidgetOf<SImage> image, const std::string& spriteName);
void SetRawPhoto(WidgetOf<SRawImage> image, const std::string& textureName);
void SetSlider(WidgetOf<Slider> slider, float value);
void SetActive(WidgetOf<Node> node, bool active);

// Returns the button on the node or inside it, or makes the node a button.
Ref<TriggerListener> ButtonOn(const Ref<Node>& node);

// Adds a listener; earlier ones stay. `argument` is kept on the button for the panel. A node without a button becomes
// one.
void SetButton(WidgetOf<Node> button, PointerKind event, TriggerListener::Action action, const Variant& argument = {});
inline void SetBtnClick(WidgetOf<Node> button, TriggerListener::Action action) {
  SetButton(button, PointerKind::Click, std::move(action));
}
inline void SetBtnSelect(WidgetOf<Node> button, TriggerListener::Action action) {
  SetButton(button, PointerKind::Select, std::move(action));
}
// For tabs: calls `onChange` with the new state whenever the tab is selected or deselected.
void SetTabButton(WidgetOf<Node> button, Callback<void(bool on)> onChange, const Variant& argument = {});  // lasting

// Grey is also a state: panels make a button grey if the player can't pay, and its handler checks IsGrey.
// Changes the node's own picture and text, or those inside if it has none.
void SetGrey(WidgetOf<Node> node, bool grey);
bool IsGrey(WidgetOf<Node> node);
bool IsGrey(const Graphic& graphic);

// Use these in handlers to find out what was pressed. They work wherever the button is inside its row: each goes up from
// the pressed node to the nearest one that has an answer.
// The ID in a node's name, or the number after `before`: KeyOf(slot, "item_") is 3 in "item_3". Without one it is 0.
int KeyOf(WidgetOf<Node> node, std::string_view before = "");
// The index of the row's child that is `node` or contains it; -1 if it is elsewhere.
int PlaceInRow(WidgetOf<Node> row, Ref<Node> node);
// Where a map or list has the name of a node; its end if it has none of them.
template <class Names>
auto FindAround(Names& names, Ref<Node> node) {
  for (; node; node = node->Parent()) {
    const auto found = [&] {
      if constexpr (requires { names.find(node->name); }) return names.find(node->name);
      else return std::ranges::find(names, node->name);
    }();
    if (found != std::end(names)) return found;
  }
  return std::end(names);
}

// Escapes a text that a player has typed, so that it can't contain markup.
std::string PlainText(std::string_view typed);
