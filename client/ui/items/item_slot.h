#pragma once
#include "net/net_object.h"
#include "ui/widgets/shortcuts.h"

// What is known of a thing by its config id, whatever kind it is: an item, a piece of equipment, a rune, a soul.
struct ItemLook {
  std::string photo;
  int color = 0;  // how good it is
  int star = 0, rank = 0;
};
ItemLook FindLook(const Ref<NetObject>& thing);  // of this very one
ItemLook FindLook(int configId);                 // without a photo: no table has it

void OnlyShowTipsByID(int id, const PooledList& args = {});  // opens what is to say about it

// The parts of a slot; any may be missing. Without a thing the slot is empty.
//
//   ShowItem(SlotParts::In(node), thing, thing->GetPropInt("Amount"));
struct SlotParts {
  Ref<SImage> icon, frame, ground;  // the picture, and what shows the quality around and behind it
  Ref<Text> count, rank;
  Ref<Node> stars;                  // each child is one

  // By their usual names below a node: icon, frame, bj or bg, value or num, star, JieNum.
  static SlotParts In(const Ref<Node>& slot);
};
void ShowItem(const SlotParts& slot, const ItemLook& look, int64_t count);  // one thing shows no number
void ShowItem(const SlotParts& slot, const Ref<NetObject>& thing);          // with its amount; none: an empty slot
void ShowItem(const SlotParts& slot, int configId, int64_t count);
