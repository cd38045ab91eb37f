#pragma once  // To know the current wedding and who may come: CurrentWedding, IsInvited
#include "base/members.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

constexpr int Garden = 1006;  // the place where weddings begin

struct Booking {
  FIELD(int, place);      // row of "marry_opentime_cfg", from 1 on
  FIELD(int64_t, man);
  FIELD(int64_t, woman);
  FIELD(int64_t, start);  // by the server's clock
};
struct PaidCards {
  FIELD(int64_t, buyer);
  FIELD(int, count);
};
struct Wedding {
  FIELD(Booking, couple);  // start 0: there is no wedding now
  FIELD(int, cards, 10);   // invitations that are left
  FIELD(std::vector<PaidCards>, paid);  // all cards that were bought
  FIELD(std::vector<int64_t>, invited);
  FIELD(std::vector<int64_t>, askers);
  Wedding() {}  // needed by the compiler, because a field has fields itself
  bool Has(int64_t guid) const { return couple.start != 0 && (guid == couple.man || guid == couple.woman); }
};
Wedding& CurrentWedding(World& world);
void EndCards(World& world, const Wedding& wedding);  // pays back the gold for unused invitations
bool IsInvited(Player& p);  // also true for the couple
// Tells a player that a couple has divorced. At a feast the player reads it after the way home.
void TellOfDivorce(Player& p, const char* key);
void CancelWedding(Player& p);  // cancels the player's own wedding, so that others can book the hour

}  // namespace sandbox
