/*
 * Manages the great beasts, the gear they wear and the strength both give to the player.
 * TellBeasts fills the bag with the beasts of the table, each with a gear record that maps places
 * to slots in the bag of worn pieces. Requests load a beast and its gear as a Dressed, change that
 * copy and save it with Keep. Only beasts marked as helping add to the player's gains, so changes
 * to them, and to fed pieces, end with Grow.
 */
#include "properties/beasts.h"
#include "records/great_beasts.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/bag_moments.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/great_beasts.h"
#include "tables/skills.h"

namespace sandbox {

// Beasts help the player once they wear five pieces of gear. They add their own strength and that of their gear.

namespace {
constexpr int beastsOpen = 34;
Row<BeastMainCfg> KindOf(const Item& beast) {
  return ConfigManager::Get<BeastMainCfgLoader>()->GetConfig(beast.configId);
}

struct Dressed {  // a beast by its position, with its gear
  Player& p;
  Ref<Item> self;
  BeastGear gear;
  // The gear is a copy of the record. Changes to it are lost without Keep, and another Dressed of
  // the same beast doesn't see them before.
  Dressed(Player& p, int position) : p(p), self(p.Bag(GreatBeasts).At(position)), gear(*BeastGear::Find(p, position)) {}
  // Places count from 0 here, and a slot of 0 marks a bare place.
  Ref<Item> At(size_t place) const { return p.Bag(WornByBeasts).At(gear.slot[place]); }
  bool Helps() const { return self && self->Get(prop::IsHelpFight); }
  bool IsFull() const {
    for (size_t place = 0; place < gear.slot.size(); ++place)
      if (!At(place)) return false;
    return true;
  }
  // Places count from 1 here, as in the tables, hence the - 1 for At. A piece with the same score
  // as the worn one isn't wanted, only a higher one.
  bool Wants(int place, const EquipMainCfg& piece) const {  // true if the beast can wear the piece and has none as good
    const auto kind = self ? KindOf(*self) : nullptr;
    const Ref<Item> worn = At(size_t(place - 1));
    const auto its = worn ? FindPiece(worn->configId) : nullptr;
    return kind && piece.Color >= kind->LeastColor(place) && (!its || its->EquipScore < piece.EquipScore);
  }
  void Keep() {  // saves changes to the gear
    BeastGear::Of(p).Put(gear);
    // A beast that doesn't help has no part in the player's strength. One that helps but has lost
    // a piece must stop before Grow, or its gains would still be counted.
    if (!Helps()) return;
    if (!IsFull()) self->Set(prop::IsHelpFight, 0);
    Grow(p);
  }
  // Also true if the place was bare already. The slot is cleared only in this copy, so callers
  // have to call Keep afterwards.
  bool TakeOff(size_t place) {  // false if the bag has no room
    View& bag = p.Bag(OfBeasts);
    if (!At(place)) return true;
    const int free = bag.FreeSlot();
    if (free) p.Bag(WornByBeasts).Exchange(std::exchange(gear.slot[place], 0), bag, free);
    return free != 0;
  }
};
std::vector<Dressed> AllBeasts(Player& p) {
  std::vector<Dressed> beasts;
  for (auto& [position, beast] : p.Bag(GreatBeasts).Items()) beasts.emplace_back(p, position);
  return beasts;
}

// Returns beasts without a piece of gear that lies in the bag.
Parts BeastsToDress(Player& p) {
  Parts positions;
  for (const Dressed& beast : AllBeasts(p)) {
    auto isMissing = [&](auto& entry) {
      const int place = GetEquipPos<BeastEquipType>(entry.second->configId);
      // Food has no place and is left out. Only bare places count, so a better piece for a place
      // in use gives no red point.
      return place > 0 && !beast.At(size_t(place - 1)) && beast.Wants(place, *FindPiece(entry.second->configId));
    };
    if (std::ranges::any_of(p.Bag(OfBeasts).Items(), isMissing)) positions.push_back(beast.self->slot);
  }
  return positions;
}

void TellStrength(Item& piece, const BeastPiece& kind) {
  auto gains = Unpack({kind.row->AddProp0, kind.row->AddProp1, kind.row->AddProp2});
  // Measured before the bonus goes in, so that the difference below is what the piece's level
  // adds. With a score of 1000 and a power of 200 that the bonus raises to 260, the piece is worth
  // 1060. The bonus goes to the first property alone.
  const int plain = GameItemUtil::GetFightPowerByPropList(gains);
  if (!gains.empty()) gains[0].propValue += float(kind.Bonus(piece.Get(prop::GodBeastEquipmentLevel)));
  SetGains(piece, gains);
  const int worth = kind.row->EquipScore + GameItemUtil::GetFightPowerByPropList(gains) - plain;
  piece.Set({{"Grade", worth}, {"FightPower", int64_t(worth)}});
}

void LeaveBeasts(Player& p) {  // those that an update has removed; the player gets their gear
  for (Dressed& beast : AllBeasts(p)) {
    if (KindOf(*beast.self)) continue;
    bool isBare = true;
    // &= doesn't stop at the first failure, so each piece that fits into the bag comes off.
    for (size_t place = 0; place < beast.gear.slot.size(); ++place) isBare &= beast.TakeOff(place);
    beast.self->Set(prop::IsHelpFight, 0);
    beast.Keep();
    if (isBare) p.Bag(GreatBeasts).Remove(beast.self->slot);  // otherwise it waits until the bag has room
  }
}

// Can run any number of times: beasts that the player has are skipped, and so are those that found
// no free slot.
void TellBeasts(Player& p) {  // all beasts are shown from the start
  if (p.Get(prop::Level) < beastsOpen) return;
  if (p.Get(prop::CanCallGodBeastNum) < 1) p.Set(prop::CanCallGodBeastNum, 1);
  LeaveBeasts(p);
  View& beasts = p.Bag(GreatBeasts);
  for (auto& [id, row] : ConfigManager::Get<BeastMainCfgLoader>()->GetData()) {
    Ref<Item> beast = beasts.Find(id) ? nullptr : beasts.PutAt(beasts.FreeSlot(), id);
    if (!beast) continue;
    SetGains(*beast, Unpack(row.baseProp));
    BeastGear::Of(p).Put({.position = beast->slot});
  }
  // Works out the strength of all pieces again, so that stored values follow the tables.
  for (int view : {WornByBeasts, OfBeasts})
    for (auto& [slot, piece] : p.Bag(view).Items())
      if (const BeastPiece kind(piece->configId); kind) TellStrength(*piece, kind);
}

// Returns the food that a piece has eaten, as the cheapest kind.
void GiveFoodBack(Player& p, Item& piece) {
  const EquipMainCfg* plainest = nullptr;
  if (piece.Get(prop::GodBeastEquipmentTotalExp) < 1) return;
  for (auto& [id, row] : ConfigManager::Get<EquipMainCfgLoader>()->GetData())
    if (row.EquipType == "BeastMaterial" && row.BeastExp > 0 && (!plainest || row.BeastExp < plainest->BeastExp))
      plainest = &row;
  // Division drops the rest: a piece with 250 points gives back two foods if the cheapest is worth
  // 100.
  if (plainest) Give(p, {{plainest->ID, piece.Get(prop::GodBeastEquipmentTotalExp) / plainest->BeastExp}});
}

void Feed(Player& p, const FeedBeastPiece& wish) {
  Ref<Item> piece = p.Bag(WornByBeasts).SeenAt(wish.piece);
  const BeastPiece kind(piece ? piece->configId : 0);
  if (!kind) return p.Error(NotPossibleNow);
  // The loop works on this copy and on sums. Until the price is paid nothing is changed, so an
  // error on the way leaves piece, food and gold as they were.
  BeastPiece::Level now{piece->Get(prop::GodBeastEquipmentLevel), piece->Get(prop::GodBeastEquipmentExp)};
  int learned = 0, price = 0;
  std::vector<int> eaten;
  for (int place : wish.things) {
    Ref<Item> food = p.Bag(OfBeasts).SeenAt(place);
    auto row = food ? FindPiece(food->configId) : nullptr;
    // The same place twice is refused, as one food would otherwise count two times.
    if (!row || std::ranges::count(eaten, place)) return p.Error(NotPossibleNow);
    if (kind.Need(now.level) < 1) break;  // the rest stays in the bag
    // A piece that has been fed itself passes on all it has eaten besides its own worth, but is
    // never doubled. With a worth of 100, plain food gives 100, or 200 for the extra price, and a
    // piece that had eaten 300 gives 400.
    const int before = food->Get(prop::GodBeastEquipmentTotalExp),
              twice = wish.isDouble && before < 1 && kind.TakesTwice(now, row->BeastExp);
    const int more = before + row->BeastExp * (1 + twice);
    now = kind.Fed(now, more);
    learned += more;
    price += row->DoubleMoney * twice;
    eaten.push_back(place);
  }
  if (eaten.empty() || (price > 0 && !Pay(p, {{Gold, price}}))) return p.Error(NotPossibleNow);
  for (int place : eaten) p.Bag(OfBeasts).Remove(place);
  // The total keeps growing over all levels, because GiveFoodBack and later feedings count from
  // it.
  piece->Set({{"GodBeastEquipmentLevel", now.level}, {"GodBeastEquipmentExp", now.exp},
      {"GodBeastEquipmentTotalExp", piece->Get(prop::GodBeastEquipmentTotalExp) + learned}});
  // Must follow the new level, which it reads from the piece.
  TellStrength(*piece, kind);
  Grow(p);
}
}  // namespace

ANSWERS {
  constexpr int onPage = 17008, onMenu = 17018, function = 17;
  LightFor({onPage, onMenu}, function, BeastsToDress);
  When(LevelReached, [](Player& p, int level) {
    if (level != beastsOpen) return;
    TellBeasts(p);
    Give(p, {{20296113, 1}, {20296123, 1}, {20296133, 1}});  // the first horn, eye and fang
  });
  When(SceneEntered, TellBeasts);
  When(ThingOffered, [](Player& p, int thing, Need& need) {  // the first beast needs no such item
    const int all = int(ConfigManager::Get<BeastMainCfgLoader>()->GetData().size());
    for (auto [each, count] : AmountsOf(PriceNamed("GodBeast", "AddBeastCost")))
      if (each == thing) {
        // The need covers all beasts that can't help yet: with 5 beasts, 2 of them allowed and a
        // price of 3, it is 9. As long as no more beasts are fully dressed than may help, another
        // place would be of no use.
        const int may = std::max(1, p.Get(prop::CanCallGodBeastNum));
        need.Takes(function, count * std::max(0, all - may));
        if (may < all && std::ranges::count_if(AllBeasts(p), &Dressed::IsFull) <= may) need.notYet = "beast_no_other";
      }
  });
  When(ThingOffered, [](Player& p, int thing, Need& need) {  // gear of beasts, and its food
    auto piece = FindPiece(thing);
    const int place = piece ? GetEquipPos<BeastEquipType>(thing) : 0;
    if (place || (piece && piece->EquipType == "BeastMaterial")) need.Takes(function, Need::Always);
    if (place && std::ranges::none_of(AllBeasts(p), [&](auto& beast) { return beast.Wants(place, *piece); }))
      need.notYet = "needs_no_more";  // pieces that the player finds can still be food
  });
  When(ThingEnded, GiveFoodBack);
  When(ThingMade, [](Player&, Item& thing) {
    if (const BeastPiece kind(thing.configId); kind) TellStrength(thing, kind);
  });
  When(Growing, [](Player& p, Gains& gains) {
    for (const Dressed& beast : AllBeasts(p)) {
      auto row = beast.Helps() ? KindOf(*beast.self) : nullptr;
      if (!row) continue;
      gains.Add(GainsOf(*beast.self));
      // The worn pieces count one by one, and the skills of the beast at their first level.
      for (size_t place = 0; place < beast.gear.slot.size(); ++place)
        if (Ref<Item> piece = beast.At(place)) gains.Add(GainsOf(*piece));
      for (int skill : row->skillList)
        if (auto gives = ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(skill, 1))
          gains.Add(gives->SkillProperty1, gives->SkillValue1);
    }
  });

  On<CallBeast>([](Player& p, const CallBeast& wish) {
    const Dressed beast(p, wish.beast);
    if (!beast.self || beast.Helps()) return p.Error(NotPossibleNow);
    if (!beast.IsFull()) return p.Notice("beast_needs_all");
    // Beasts that help already count against the number that the player may call, so this one
    // needs a free place.
    if (std::ranges::count_if(AllBeasts(p), &Dressed::Helps) >= p.Get(prop::CanCallGodBeastNum))
      return p.Notice("beast_no_room");
    beast.self->Set(prop::IsHelpFight, 1);
    Grow(p);
  });
  On<SendBeastHome>([](Player& p, const SendBeastHome& wish) {
    const Dressed beast(p, wish.beast);
    if (!beast.Helps()) return p.Error(NotPossibleNow);
    beast.self->Set(prop::IsHelpFight, 0);
    Grow(p);
  });
  On<LetMoreBeastsHelp>([](Player& p) {
    // The number can't exceed the beasts that the player has. Pay comes last in the condition, so
    // nothing is taken if another part fails.
    const int now = p.Get(prop::CanCallGodBeastNum);
    if (now < 1 || now >= int(p.Bag(GreatBeasts).Items().size()) ||
        !Pay(p, AmountsOf(PriceNamed("GodBeast", "AddBeastCost"))))
      return p.Error(NotPossibleNow);
    p.Set(prop::CanCallGodBeastNum, now + 1);
  });

  On<DressBeast>([](Player& p, const DressBeast& wish) {
    Dressed beast(p, wish.beast);
    Ref<Item> piece = p.Bag(OfBeasts).SeenAt(wish.piece);
    auto kind = beast.self ? KindOf(*beast.self) : nullptr;
    const int place = piece ? GetEquipPos<BeastEquipType>(piece->configId) : 0;
    if (!kind || place < 1) return p.Error(NotPossibleNow);
    if (const int least = kind->LeastColor(place); BeastPiece(piece->configId).row->Color < least)
      return p.Notice("beast_wants_better", {"equip_color_" + std::to_string(least)});
    // A reference into the gear, so a slot that is assigned here is saved by Keep.
    int& slot = beast.gear.slot[size_t(place - 1)];
    // A bare place gets a free slot among the worn pieces. Otherwise the exchange uses the old
    // piece's slot and puts that piece into the bag where the new one lay.
    if (!beast.At(size_t(place - 1))) slot = p.Bag(WornByBeasts).FreeSlot();
    if (!slot) return p.Error(NotPossibleNow);
    p.Bag(OfBeasts).Exchange(piece->slot, p.Bag(WornByBeasts), slot);
    beast.Keep();
  });
  On<UndressBeast>([](Player& p, const UndressBeast& wish) {
    Dressed beast(p, wish.beast);
    const auto place = size_t(std::ranges::find(beast.gear.slot, int(wish.piece)) - beast.gear.slot.begin());
    // Zero has to be refused, because it would match the first bare place.
    if (wish.piece < 1 || place >= beast.gear.slot.size()) return p.Error(NotPossibleNow);
    if (!beast.TakeOff(place)) return p.Notice("beast_bag_full");
    beast.Keep();
  });
  On<TakeAllFromBeast>([](Player& p, const TakeAllFromBeast& wish) {
    Dressed beast(p, wish.beast);
    bool hasRoom = true;
    for (size_t place = 0; place < beast.gear.slot.size(); ++place) hasRoom &= beast.TakeOff(place);
    if (!beast.self) return p.Error(NotPossibleNow);
    // Saves also if only some pieces came off, since those are in the bag already.
    beast.Keep();
    if (!hasRoom) p.Notice("beast_bag_full");
  });
  On<FeedBeastPiece>(Feed);
  Word("beastgear POSITION: gives a beast all its gear, and lets it help the player", [](Player& p, Args a) {
    Dressed beast(p, a.Int(0));
    if (!beast.self) throw std::runtime_error("there is no such beast");
    for (size_t place = 0; place < beast.gear.slot.size(); ++place) {
      // The ID is built from place and color: the first place with a least color of 3 gives
      // 20296113.
      const int kind = int(place) + 1, piece = 20296100 + kind * 10 + KindOf(*beast.self)->LeastColor(kind);
      if (beast.At(place)) continue;
      beast.gear.slot[place] = p.Bag(WornByBeasts).FreeSlot();
      p.Bag(WornByBeasts).Put(piece);
    }
    // Set before Keep, which then calls Grow, or takes the mark away if a place is still bare. The
    // number of beasts that may help isn't checked.
    beast.self->Set(prop::IsHelpFight, 1);
    beast.Keep();
  });
}

}  // namespace sandbox
