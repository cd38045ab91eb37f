#pragma once  // To know how many of the parts of a recipe the player has: CompoundUtils
#include "net/net_view.h"
#include "tables/recipes.h"

// Finds items that the player can use up in recipes.
class CompoundUtils {
 public:
  // Counts the items in these containers. Equipment counts one by one, and pieces with gems don't count.
  static int FindItemCount(int config, const std::vector<int>& views);
  static int GetItemCount(int view, int config);

  // The item with the most experience, or the first of several, and the number of all items with that ID.
  struct Top {
    Ref<NetObject> thing;
    int count = 0, view = -1;
  };
  static Top FindItemTopExp(int config, const std::vector<int>& views);

  static void ErrorMessage(E_COMPOUND_FAILD_ENUM failure, int currency = -1);
};
