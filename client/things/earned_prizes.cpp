/*
 * Gathers the waiting prizes of all registered EarnedPrizes classes into one shared list, and
 * builds it anew only after 15 updates have counted framesLeft down to 0.
 */
#include "things/earned_prizes.h"

#include "base/registry.h"
#include "platform/scene/manager.h"

// Buttons ask each frame whether something is within reach.
class LatestPrizes : public ManagerTemplate<LatestPrizes> {
 public:
  std::vector<EarnedPrizes::Prize> all;
  int framesLeft = 0;

 private:
  void OnUpdate() override { framesLeft = std::max(0, framesLeft - 1); }
};
REGISTER(LatestPrizes);

// The reference leads to the shared list, which the next refill clears, so callers must not keep
// it or its elements.
const std::vector<EarnedPrizes::Prize>& EarnedPrizes::OfHim() {
  constexpr int halfASecond = 15;
  static const std::vector<const ClassInfo*> kinds = ClassesOf(typeid(EarnedPrizes));
  LatestPrizes& latest = *LatestPrizes::Instance();
  if (latest.framesLeft > 0) return latest.all;
  latest.framesLeft = halfASecond;
  latest.all.clear();
  for (const ClassInfo* kind : kinds)
    for (Prize& prize : kind->Make().As<EarnedPrizes>()->Waiting()) latest.all.push_back(std::move(prize));
  return latest.all;
}
