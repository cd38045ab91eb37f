#pragma once
#include <array>
#include <functional>

#include "net/net_object_manager.h"
#include "properties/beasts.h"
#include "records/great_beasts.h"
#include "tables/great_beasts.h"
#include "ui/items/back_item_cell.h"

// A beast of the player with its equipment, by its position from 1 on.
struct GreatBeast {
  explicit GreatBeast(int position);
  explicit operator bool() const { return self && row; }

  const int position;
  Ref<NetObject> self;  // none: there is no beast at this position
  Row<BeastMainCfg> row;
  std::array<Ref<NetObject>, 5> gear;

  bool IsFull() const {
    return std::ranges::all_of(gear, [](auto& piece) { return bool(piece); });
  }
  bool Helps() const { return self && self->Get(prop::IsHelpFight) > 0; }
  int Power() const;
};
std::vector<GreatBeast> GreatBeasts();  // all beasts of the player, in order

// Shows the beast's equipment in the slots "1" to "5". An empty slot shows a mark, or the kind of piece that belongs
// there.
void ShowGear(const Ref<Node>& places, const GreatBeast& beast);
// A piece in a list, with its level and stars.
void ShowPiece(const Ref<BackItemCell>& cell, const Ref<NetObject>& piece);
std::string PieceLevel(const Ref<NetObject>& piece);                          // "+3"

// To be called when the player taps a part of such a slot. Opens the piece's tips, which offer to take it off.
void OfferToTakeOff(
    Object* panel, const GreatBeast& beast, const Ref<Node>& part, const std::function<bool()>& may = {});
