/*
 * Ties one panel to a page name, another to an object.
 */
#pragma once
#include "core/opening.h"
#include "net/net_object.h"

struct SeeForge {
  std::string page;
  OPENS("EquipSelectPanel", page);
};

struct OfferBetterGear {
  Ref<NetObject> piece;
  OPENS("EquipShowUIPanel", piece);
};
