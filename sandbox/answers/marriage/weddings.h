#pragma once  // To know whose wedding it is now, and who may come: CurrentWedding, IsInvited
#include "base/members.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

constexpr int Garden = 1006;  // the scene where they begin

struct Booking {
  FIELD(int, place);      // of "marry_opentime_cfg", from 1 on
  FIELD(int64_t, man);
  FIELD(int64_t, woman);
  FIELD(int64_t, start);  // by the server's clock
};
struct PaidCards {
  FIELD(int64_t, buyer);
  FIELD(int, count);
};
struct Wedding {
  FIELD(Booking, couple);  // of start 0: nobody marries now
  FIELD(int, cards, 10);   // for guests
  FIELD(std::vector<PaidCards>, paid);  // of all that there have been
  FIELD(std::vector<int64_t>, invited);
  FIELD(std::vector<int64_t>, askers);
  Wedding() {}  // with a field that has fields itself, the compiler wants one
  bool Has(int64_t guid) const { return couple.start != 0 && (guid == couple.man || guid == couple.woman); }
};
Wedding& CurrentWedding(World& world);
void EndCards(World& world, const Wedding& wedding);  // for those that nobody has used their gold comes back
bool IsInvited(Player& p);  // or one of the two
void CancelWedding(Player& p);  // his own: the hour is free again

}  // namespace sandbox
