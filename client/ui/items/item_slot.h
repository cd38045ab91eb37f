#pragma once  // To show an item, or a row of rewards; a tap opens their tips: ShowItem, ShowItems
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

// Shows an item in a slot: its picture, quality, amount, rank and stars. A tap opens its tips, unless the slot is a
// button, is inside one, or is marked "still" in the sheet. Slots marked "telling" always open them.
//
//   ShowItem(ui.reward, 20210001, 5);                       // by the item's ID, see things.h; the 5 is optional
//   ShowItem(cell, bag->GetViewObject(slot));               // a certain item, with its amount above 1; none: empty
//   // a row with one slot per item
//   ShowItems(ui.rewards, {{20210001, 5}, {CapitalType::Gold, 200}});
//
// In the class, write WIDGET(Rect, reward); in the sheet "reward: slot", or for ShowItems a row with one slot in it.
// The widget may be the node of the part "slot", a node around it, or a widget inside.
void ShowItem(WidgetOf<Node> slot, int thing);
void ShowItem(WidgetOf<Node> slot, int thing, int64_t count);
void ShowItem(WidgetOf<Node> slot, const Ref<NetObject>& thing);
void ShowItem(WidgetOf<Node> slot, const ItemLook& look, const std::string& count);  // `count` may be any text
void ShowItems(WidgetOf<Node> row, const Things& things);

// Returns `count` slots of a row. New ones are copies of the first; surplus ones are hidden. If `row` is itself a slot,
// it is the only one.
Refs<Node> SlotsOf(const Ref<Node>& row, int count);
