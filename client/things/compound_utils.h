#pragma once  // To know how many of the parts of a recipe the player has: CompoundUtils
#include "net/net_view.h"
#include "tables/recipes.h"

// What a player can use up when things are made of others.
class CompoundUtils {
 public:
  // How many he has in these containers. Equipment counts by the piece, and not with a gem in it.
  static int FindItemCount(int config, const std::vector<int>& views);
  static int GetItemCount(int view, int config);

  // The one with the most experience, the first of several; and how many there are.
  struct Top {
    Ref<NetObject> thing;
    int count = 0, view = -1;
  };
  static Top FindItemTopExp(int config, const std::vector<int>& views);

  static void ErrorMessage(E_COMPOUND_FAILD_ENUM failure, int currency = -1);
};
