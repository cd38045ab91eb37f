#pragma once
#include "net/net_object.h"

class PlayerEntity;

// Drinks a potion for the main player when health or energy is below the limit in the settings. Buys missing potions,
// or offers to.
class PlayerDrugs {
 public:
  PlayerDrugs();
  void Update(PlayerEntity& player);
  static bool Has(int type);  // returns true if the player has one for automatic use

 private:
  struct Kind {
    const char* ratio;   // the property with the remaining percent
    const char* limit;   // the setting with the percent below which a potion is used
    int item;            // the type of potion
    float interval;      // seconds between attempts
    double last = -1000;
  };
  void Use(Kind& kind);
  static Ref<NetObject> SearchItem(int type);  // returns the best one
  static void Buy(int type);
  Kind health_, strength_;
};
