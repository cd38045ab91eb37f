#pragma once
#include <array>
#include <functional>

#include "net/net_object_manager.h"
#include "properties/beasts.h"
#include "records/great_beasts.h"
#include "tables/great_beasts.h"
#include "ui/items/back_item_cell.h"

// A great beast of the player by its position, from 1 on, and what it wears.
struct GreatBeast {
  explicit GreatBeast(int position);
  explicit operator bool() const { return self && row; }

  const int position;
  Ref<NetObject> self;  // none: nobody is there
  Row<BeastMainCfg> row;
  std::array<Ref<NetObject>, 5> gear;

  bool IsFull() const {
    return std::ranges::all_of(gear, [](auto& piece) { return bool(piece); });
  }
  bool Helps() const { return self && self->Get(prop::IsHelpFight) > 0; }
  int Power() const;
};
std::vector<GreatBeast> GreatBeasts();  // all that he has, in their order

// Its pieces in slots that are named by their places; an empty one says what belongs there, or has a mark alone.
void ShowGear(const Ref<Node>& places, const GreatBeast& beast, bool says);
void ShowPiece(const Ref<BackItemCell>& cell, const Ref<NetObject>& piece);  // in a list, with its level and stars
std::string PieceLevel(const Ref<NetObject>& piece);                          // "+3"

// A tap on a worn piece tells about it, and offers to take it off.
void OfferToTakeOff(
    Object* panel, const GreatBeast& beast, const Ref<Node>& place, const std::function<bool()>& may = {});
