#pragma once
#include "net/net_object.h"

class PlayerEntity;

// Drinks for the main player when health or strength fall below what the settings say, and buys or offers
// what is missing.
class PlayerDrugs {
 public:
  PlayerDrugs();
  void Update(PlayerEntity& player);
  static bool Has(int type);  // one that he drinks by himself

 private:
  struct Kind {
    const char* ratio;   // percent that are left
    const char* limit;   // below which one is taken
    int item;            // the type of the drug
    float interval;      // seconds between two attempts
    double last = -1000;
  };
  void Use(Kind& kind);
  static Ref<NetObject> SearchItem(int type);  // the best one
  static void Buy(int type);
  Kind health_, strength_;
};
