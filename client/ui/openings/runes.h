/*
 * Ties the panels for runes and souls to a page, a place or an object, with a default bag where
 * one is needed.
 */
#pragma once
#include "core/opening.h"
#include "net/net_object.h"
#include "net/net_view.h"

struct SeeRunes {
  std::string page;
  OPENS("RunestonesSelectPanel", page);
};

struct ChooseRune {
  int place = 0;
  E_VIEW_ID_DEF bag = VIEW_ID_STAMP_BAG;
  std::optional<Ref<NetObject>> rune;  // the rune in that place now
  OPENS("SelectPublicPanel", place, bag, rune);
};

struct SeeTowerRunes {
  enum { All, Reached };
  // Holds All (0) or Reached (1); unset is a third state.
  std::optional<int> kind;
  OPENS("SoulAttributePanel", kind);
};

struct ChooseSoul {
  int place = 0;
  OPENS("SoulWearSelectPanel", place);
};

struct RaiseWornSoul {
  E_VIEW_ID_DEF bag = VIEW_ID_SOUL_BOX;
  Ref<NetObject> soul;
  OPENS("SoulUpdatesPanel", bag, soul);
};
