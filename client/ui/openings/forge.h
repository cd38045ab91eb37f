#pragma once
#include "core/opening.h"
#include "net/net_object.h"

struct SeeForge {
  std::string page;
  std::optional<int> slot;  // of the piece that is chosen on the first page, whichever is named then
  int weaponType = 0;
  OPENS("EquipSelectPanel", page, slot, weaponType);
};

struct OfferBetterGear {
  Ref<NetObject> piece;
  OPENS("EquipShowUIPanel", piece);
};
