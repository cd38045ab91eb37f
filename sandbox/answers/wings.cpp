#include "properties/wings.h"
#include "records/equipment.h"
#include "records/wings.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/client_knows.h"
#include "sandbox/world/errors.h"
#include "tables/equipment.h"
#include "tables/wing_making.h"

namespace sandbox {

// Wings that a player wears can be refined up to their full talent. Grown wings level up with the player, and can be
// shown instead.

namespace {
constexpr int back = 11;  // the place of worn wings
struct GrownWings {
  FIELD(int, shown);
  // The worn wings at that time. If the player puts on others, those are shown, and the grown ones still help.
  FIELD(int, insteadOf);
  // The latest request, and when it came, by RealNow.
  int asked = 0;
  int64_t askedAt = 0;
};

void RefineWings(Player& p) {
  Ref<Item> wings = p.Bag(Worn).SeenAt(back);
  auto piece = wings ? FindPiece(wings->configId) : nullptr;
  auto row =
      piece && piece->IsAddTime != 1 ? ConfigManager::Get<WingRefineCfgLoader>()->GetConfig(piece->Refine) : nullptr;
  const double talent = wings ? wings->Real(prop::WingTalent) : 1;
  if (!row || talent >= 1 || !Pay(p, AmountsOf(row->NeedItem))) return p.Error(NotPossibleNow);
  auto rolls = WingLuck::Of(wings);
  for (int roll = 0; roll < rolls.Count(); ++roll)
    if (auto range = row->RangeOf(rolls[roll].property))
      rolls.Set(roll, &WingLuck::value, rolls[roll].value + Roll(range->first, range->second));
  wings->Set(prop::WingTalent, std::min(1.0, std::round((talent + TalentStep) * 10) / 10));
  Gets(p, "stronger wings");
  Grow(p);
  p.Send(WingsRefined());
}
}  // namespace

int ShownWings(Player& p) {
  GrownWings& grown = p.State<GrownWings>();
  const Ref<Item> own = p.Bag(Worn).At(back);
  const int worn = own ? own->configId : 0;
  if (worn > 0 && grown.insteadOf != worn) grown.insteadOf = 0;
  return grown.shown > 0 && (worn == 0 || grown.insteadOf == worn) ? grown.shown : worn;
}
int GrownWingsOf(Player& p) { return p.State<GrownWings>().shown; }
void WearGrownWings(Player& p, int wings) {
  GrownWings& grown = p.State<GrownWings>();
  if (grown.asked == wings && grown.askedAt > KnownUntil(p)) return;  // a second tap
  const bool wearsThem = ShownWings(p) == wings;
  const Ref<Item> own = p.Bag(Worn).At(back);
  grown = {wearsThem ? 0 : wings, own ? own->configId : 0, wings, RealNow()};
  Grow(p);
}

ANSWERS { On<RefineWornWings>(RefineWings); }

}  // namespace sandbox
