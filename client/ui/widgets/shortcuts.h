#pragma once  // To fill widgets: SetText, SetPhoto, SetActive, SetGrey; what players have typed goes through PlainText
#include "core/texts/language.h"
#include "platform/text/text.h"
#include "platform/widgets/slider.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/widget_of.h"

// What panels and cells do with widgets all the time. A widget can be named in three ways, see WidgetOf;
// where it is missing, nothing happens.

void SetText(WidgetOf<Text> text, const Variant& value);
void SetText(WidgetOf<Text> text, int value, bool isNum);  // long numbers in units of ten thousand
void SetTextFormat(WidgetOf<Text> text, const std::string& format, const std::vector<Variant>& args = {});
void SetLanguageTextFormat(WidgetOf<Text> text, std::string_view key, const std::vector<Variant>& args = {});
void SetTextForColor(WidgetOf<Text> text, const Variant& value, int colorIndex);  // of the keys "color_1" ...
void SetCaption(WidgetOf<Node> button, const Variant& value);  // of a button: the text in it
// Hidden, with its ground "jie_bg" beside it, for no rank.
void SetRankNum(WidgetOf<Text> text, int rank);  // in the colour of the sheet
void SetEquipRankNum(WidgetOf<Text> text, int rank);  // in that of all slots
void SetEquipRankNum(WidgetOf<Text> text, int rank, int thing);  // the same, only for what players wear
void SetTextColor(WidgetOf<Text> text, Color color);

void SetPhoto(WidgetOf<SImage> image, const std::string& spriteName);
void SetRawPhoto(WidgetOf<SRawImage> image, const std::string& textureName);
void SetSlider(WidgetOf<Slider> slider, float value);
void SetActive(WidgetOf<Node> node, bool active);

Ref<TriggerListener> ButtonOn(const Ref<Node>& node);  // its own or the one in it; without any it becomes one

// Listeners add up. The argument is kept on the button, for its owner. A node without a button becomes one.
void SetButton(WidgetOf<Node> button, PointerKind event, TriggerListener::Action action, const Variant& argument = {});
inline void SetBtnClick(WidgetOf<Node> button, TriggerListener::Action action) {
  SetButton(button, PointerKind::Click, std::move(action));
}
inline void SetBtnSelect(WidgetOf<Node> button, TriggerListener::Action action) {
  SetButton(button, PointerKind::Select, std::move(action));
}
// A tab: told with true when it is selected, with false when it no longer is.
void SetTabButton(WidgetOf<Node> button, Callback<void(bool on)> onChange, const Variant& argument = {});  // lasting

// Grey is also state: who cannot afford something finds its button grey, and its handler asks.
void SetGrey(WidgetOf<Node> node, bool grey);  // its own picture and text; without any, those in it
bool IsGrey(WidgetOf<Node> node);
bool IsGrey(const Graphic& graphic);

// Of what was pressed. It may stand anywhere in its row, so handlers ask these, and not for its own place or parent.
int KeyOf(WidgetOf<Node> node);  // the number that it, or else the nearest node around it, is called by; or 0
int PlaceInRow(
    WidgetOf<Node> row, Ref<Node> node);  // which child of the row it is or stands in; -1 when it is elsewhere

// Texts that players have typed, made harmless within marked-up ones.
std::string PlainText(std::string_view typed);
