/*
 * Remembers which gear the player already knows, and for what use, and keeps that in the
 * preferences. Uses holds the settled entries, read once on first need and written whole by Keep.
 * Gear that depends on a server answer stands in wishes_ until OnUpdate settles it, and Has looks
 * at both.
 */
#include "hud/prompts/known_gear.h"

#include "hud/prompts/better_equipment.h"
#include "net/role_here.h"
#include "net/server_answers.h"
#include "net/things_in.h"
#include "platform/device/preferences.h"
#include "things/equip_check.h"

REGISTER(KnownGear);

static std::string Preference() { return OfRole("gear"); }

// Pieces that agree in all three values count as one and the same.
KnownGear::Key KnownGear::KeyOf(const Ref<NetObject>& piece) {
  return {piece->ConfigID(), piece->GetPropInt("Grade"), piece->GetPropLong("EnableTime")};
}
// Running out is tested first, so a piece that could be worn but has expired is still RunOut.
int KnownGear::UseOf(const Ref<NetObject>& piece) {
  if (EquipCheck::HasRunOut(piece)) return RunOut;
  if (BetterEquipment::TypeOf(piece) == Equip_Type::Wear) return Now;
  return EquipCheck::CanWear(piece) ? ForPoints : ForLater;
}

// A known piece becomes new again when its use now has a higher value than the one kept. A waiting
// wish counts whatever its use.
bool KnownGear::Has(const Ref<NetObject>& piece) {
  const Key key = KeyOf(piece);
  auto& uses = Instance()->Uses();
  auto known = uses.find(key);
  return (known != uses.end() && known->second >= UseOf(piece)) ||
      std::ranges::count(Instance()->wishes_, key, &Wish::key) > 0;
}
void KnownGear::Add(const Ref<NetObject>& piece) {
  if (Has(piece)) return;
  Instance()->Uses()[KeyOf(piece)] = UseOf(piece);
  Instance()->Keep();
}
// The use is worked out now, not when the answer comes, so it is the one that held at the time of
// the request.
void KnownGear::AddOnceHeard(const Ref<NetObject>& piece) {
  Instance()->wishes_.push_back({KeyOf(piece), UseOf(piece), ServerAnswers::Expect()});
}
void KnownGear::OnUpdate() {
  std::erase_if(wishes_, [this](const Wish& wish) {
    if (!ServerAnswers::HaveCome(wish.request)) return false;
    // An answer that came without the request being heard drops the wish, and the piece is as
    // unknown as before.
    if (!ServerAnswers::WasHeard(wish.request)) return true;
    Uses()[wish.key] = wish.use;
    Keep();
    return true;
  });
}
void KnownGear::AddWorn() {
  for (auto& worn : ThingsIn({VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX})) Add(worn);
}
// Goes by config alone, so each grade and end time of it is forgotten. The wishes must go too, or
// a later answer would bring the piece back. They are not stored, so only a change in Uses needs
// saving.
void KnownGear::Forget(const Ref<NetObject>& piece) {
  const auto isLike = [&](auto& known) { return known.first.config == piece->ConfigID(); };
  std::erase_if(Instance()->wishes_, [&](const Wish& wish) { return wish.key.config == piece->ConfigID(); });
  if (std::erase_if(Instance()->Uses(), isLike) > 0) Instance()->Keep();
}

// An entry such as "1001,50,0,2" becomes the key 1001, 50, 0 with the use 2. Whatever does not
// split into four parts is skipped.
std::map<KnownGear::Key, int>& KnownGear::Uses() {
  if (std::exchange(all_->isRead, true)) return all_->uses;
  const std::string kept = Preferences::GetString(Preference());
  for (std::string_view each : Split(kept, ';'))
    if (const auto parts = Split(each, ','); parts.size() == 4)
      all_->uses[{ParseInt(parts[0]), ParseInt(parts[1]), ParseLong(parts[2])}] = ParseInt(parts[3]);
  return all_->uses;
}

// What has left him long ago is forgotten, once there is much of it.
void KnownGear::Keep() {
  constexpr size_t many = 500;
  constexpr std::array his{VIEW_ID_EQUIP, VIEW_ID_EQUIP_BAG, VIEW_ID_WEAPON_BOX, VIEW_ID_STORE};
  const auto has = [&his](int config) {
    return std::ranges::any_of(his, [config](int id) {
      Ref<NetView> view = NetObjectManager::GetView(id);
      return view && view->GetViewObjectByID(config);
    });
  };
  // At 500 entries nothing is dropped; at 501 each config that none of the four views holds goes,
  // in all its grades.
  if (Uses().size() > many) std::erase_if(Uses(), [&](auto& each) { return !has(each.first.config); });
  std::string text;
  // The order of the four values must match the one in which Uses reads them back.
  for (auto& [key, use] : Uses()) text += Format("{0},{1},{2},{3};", {key.config, key.grade, key.lentUntil, use});
  Preferences::SetString(Preference(), text);
}
