#pragma once  // To show a thing, or a row of prizes; a tap tells about it: ShowItem, ShowItems
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

// A slot shows a thing: its picture, its quality, how many there are, its rank and its stars. A tap opens what is to
// say about it, unless the slot is a button already, stands in one, or is "still"; "telling" ones do so in any case.
//
//   ShowItem(ui.reward, 20210001, 5);                       // for a thing by its number, see things.h; or no 5
//   ShowItem(cell, bag->GetViewObject(slot));               // this very one, with its amount above 1; none: empty
//   // a row of slots, as many as there are things
//   ShowItems(ui.rewards, {{20210001, 5}, {CapitalType::Gold, 200}});
//
// In the class: WIDGET(Rect, reward); in the sheet: "reward: slot", or a row with one slot in it for ShowItems.
// The slot is the node of the part "slot", anything around it, or a widget in it: whatever the class has declared.
void ShowItem(WidgetOf<Node> slot, int thing);
void ShowItem(WidgetOf<Node> slot, int thing, int64_t count);
void ShowItem(WidgetOf<Node> slot, const Ref<NetObject>& thing);
void ShowItem(WidgetOf<Node> slot, const ItemLook& look, const std::string& count);  // with any text for the number
void ShowItems(WidgetOf<Node> row, const Things& things);

// The slots of a row, `count` of them: more are made like the first, and those that are too many are hidden. A slot
// in place of the row is the only one.
Refs<Node> SlotsOf(const Ref<Node>& row, int count);
