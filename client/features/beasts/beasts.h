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

// Its pieces in the places "1" to "5"; an empty one has a mark, or says what belongs there.
void ShowGear(const Ref<Node>& places, const GreatBeast& beast);
void ShowPiece(const Ref<BackItemCell>& cell, const Ref<NetObject>& piece);  // in a list, with its level and stars
std::string PieceLevel(const Ref<NetObject>& piece);                          // "+3"

// A tap on a part of such a place tells about the worn piece, and offers to take it off.
void OfferToTakeOff(
    Object* panel, const GreatBeast& beast, const Ref<Node>& part, const std::function<bool()>& may = {});
