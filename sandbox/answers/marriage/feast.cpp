/*
 * Runs a wedding feast, from a guest's request for an invitation to the refund for cards that
 * nobody used. Guest lists, the stock of cards and their buyers are kept in CurrentWedding, while
 * the mood is a property of the feast's scene. Flowers and blessings raise the mood through Cheer,
 * which brings in a girl with sweets at each full hundred. Coming up to an object leads to
 * SitDown, which passes such girls on to TakeSweet and counts other objects as tables. A girl
 * leaves through GiveRest, so that the payer gets what the guests left. EndCards settles the
 * purchases and needs the stock and the list of buyers as the feast left them.
 */
#include "records/weddings.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/marriage/weddings.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/endless.h"
#include "tables/named.h"
#include "tables/properties.h"
#include "tables/marriage.h"

// The wedding feast: who may come, the tables, good wishes, and flowers for the mood.
namespace sandbox {
namespace {
constexpr int SweetsGirl = 3003924, Skewer = 20220013;
constexpr int MostTables = 10, Merry = 100;  // Merry: the mood between two rounds of sweets

// ---- guests

template <IsMessage Message>
void TellCouple(World& world, const Message& message) {
  const Wedding& wedding = CurrentWedding(world);
  for (int64_t guid : {wedding.couple.man, wedding.couple.woman})
    if (Ref<Player> who = world.accounts.WithGuid(guid)) who->Send(message);
}
void Invite(World& world, Player& guest) {
  Wedding& wedding = CurrentWedding(world);
  // Someone who had asked leaves the list of askers here, or ListGuests would show the name twice.
  // A guest who never asked isn't in it, and then this does nothing.
  std::erase(wedding.askers, guest.guid);
  wedding.invited.push_back(guest.guid);
  --wedding.cards;
  guest.Send(InvitedToWedding());
  TellCouple(world, GuestInvited{{.cards = wedding.cards, .isNew = true, .role = guest.guid, .name = guest.name}});
}
// False as well if either of the two has no role, so a wedding without a couple never counts as
// one of villagers.
bool AreOfVillage(World& world, const Wedding& wedding) {
  Ref<Player> man = world.accounts.WithGuid(wedding.couple.man), woman = world.accounts.WithGuid(wedding.couple.woman);
  return man && woman && IsOfVillage(*man) && IsOfVillage(*woman);
}
void Ask(Player& p) {
  Wedding& wedding = CurrentWedding(p.world);
  if (wedding.couple.start == 0) return p.Notice("wedding_over");  // it has just ended
  if (IsInvited(p)) return p.Notice("wedding_invited");
  if (std::ranges::count(wedding.askers, p.guid)) return p.Notice("wedding_asked");
  // Nobody plays this couple and could answer the request, so it is granted at once and never
  // joins the askers.
  if (AreOfVillage(p.world, wedding)) return Invite(p.world, p);
  wedding.askers.push_back(p.guid);
  p.Notice("wedding_asked");
  TellCouple(p.world, GuestAsks{{.cards = wedding.cards, .isNew = true, .role = p.guid, .name = p.name}});
}
// Serves both to invite someone unasked and to grant a request, because Invite also clears the
// guest from the askers. Only the couple may do it, and the guest must be connected.
void InviteByName(Player& p, const std::string& name) {
  Wedding& wedding = CurrentWedding(p.world);
  if (!wedding.Has(p.guid)) return p.Notice("wedding_over");
  Ref<Player> guest = RoleOrWord(p, name);
  if (!guest) return;
  if (IsInvited(*guest)) return p.Notice("wedding_has_card", {guest->name});
  if (!guest->client) return p.Notice("team_away", {guest->name});
  if (wedding.cards > 0) {
    Invite(p.world, *guest);
  } else {
    p.Notice("wedding_no_cards");
  }
}
// A purchase stores its count but not its price, so EndCards works out refunds with the price that
// the table holds at that time.
int64_t PriceOfCard() { return ParseInt(PriceNamed("MarryClone", "InvitationPrice")); }
void BuyCards(Player& p, int count) {
  Wedding& wedding = CurrentWedding(p.world);
  constexpr int most = 99'999;
  const int64_t price = PriceOfCard();
  if (!wedding.Has(p.guid)) return p.Notice("wedding_over");
  // Checked before anything is multiplied, so a count from the client can't make the product below
  // huge. A price under 1 means that the table has no usable one, and cards would be free.
  if (count > most || price < 1) return p.Error(NotPossibleNow);
  // The client may send 0 for "as many as I can pay for".
  if (!CanPay(p, {{Gold, price * std::max(1, count)}})) return p.Notice(CannotPay);
  // Comes after the check of the money: a count of 0 from a player who can't pay for one card gets
  // the notice about money, and from a richer one this error. It also stops negative counts, which
  // would add gold in the next line.
  if (count < 1) return p.Error(NotPossibleNow);
  p.Add(prop::GoldCoin, -price * count);  // only cards that guests have used will count as spent
  // EndCards goes through these entries in the order of purchase to find who gets money back.
  wedding.paid.push_back({p.guid, count});
  Gets(p, "cards to invite guests with");
  // The stock grows inside this expression, so the message can't be dropped without losing the
  // cards.
  TellCouple(p.world, InvitationsBought{wedding.cards += count});
}
void ListGuests(Player& p) {
  const Wedding& wedding = CurrentWedding(p.world);
  if (!wedding.Has(p.guid)) return p.Notice("wedding_over");
  GuestList all;
  // Guests with an invitation come first, then those who still wait for an answer. A guid without
  // a role is left out.
  for (auto [list, isInvited] : {std::pair(&wedding.invited, true), {&wedding.askers, false}})
    for (int64_t guid : *list)
      if (Ref<Player> who = p.world.accounts.WithGuid(guid)) all.guests.push_back({who->name, isInvited});
  p.Send(FirstOf(p.world.write, all));
  p.Send(InvitationsBought{wedding.cards});
}

// ---- the mood

Ref<Scene> FeastOf(const Player& p) {
  // Gives none if the player is in no scene, in a scene without an event or at another event.
  // Callers use that as their test for being at the feast.
  Ref<Scene> here = p.scene.Get();
  Ref<RuleCfg> event = here ? EventOf(*here) : nullptr;
  return event && event->ID == Named::WeddingFeast ? here : nullptr;
}
struct Sweets {
  using EndsWithServer = void;
  int64_t payer = 0;
};  // of the girl who brings them
constexpr int Skewers = 3;  // one for each guest who comes to her; the player who has paid gets the rest
// Counts the touches on the girl to find what is left: after two guests have taken one each, 3 - 2
// = 1 goes to the payer. She is removed even if the payer can't be found or nothing is left.
void GiveRest(Scene& feast, SceneObject& girl) {
  const int left = Skewers - OwnTouches::Of(girl).Count();
  Ref<Player> payer = feast.world.accounts.WithGuid(girl.State<Sweets>().payer);
  if (payer && left > 0) Reward(*payer, {{Skewer, left}});
  feast.Remove(&girl);
}
void BringSweets(Scene& feast, const Player& payer, Vec3 at) {
  constexpr double patience = 60;
  Ref<SceneObject> girl = feast.Add(SweetsGirl, at, 0, {{"MoveSpeed", 1.4f}});
  girl->State<Sweets>().payer = payer.guid;
  feast.After(patience, {girl.get(), [&girl = *girl](Scene& later) {
    // TakeSweet may have sent her away within the minute. She then has no scene, and without this
    // test the payer would get the rest twice.
    if (girl.scene) GiveRest(later, girl);
  }});
}
// Brings one girl for each multiple of Merry that the mood passes, at most three for one call.
// From 95 with a heat of 10 the mood becomes 105, so time runs from 0 to below 1 and one girl
// comes. From 102 to 112 both divisions give 1 and none comes. The remainder of time by 3 sets her
// place, so three girls of one round stand 4 apart.
void Cheer(Scene& feast, const Player& who, int heat) {
  const int before = feast.Get(prop::Sceneheat);
  feast.Set(prop::Sceneheat, before + heat);
  for (int time = before / Merry; time < (before + heat) / Merry && time < before / Merry + 3; ++time)
    BringSweets(feast, who, feast.place.OnGround(60 + 4 * float(time % 3), 48));
}
void Throw(Player& p, int flower) {
  Ref<Scene> feast = FeastOf(p);
  if (!feast) {
    // The bouquet has been used by the time this runs, so away from a feast the player gets it
    // back.
    Give(p, {{flower, 1}});
    return p.Notice("wedding_flowers");
  }
  Gets(p, "a merrier feast");
  Cheer(*feast, p, flower == Named::GreatBouquet ? 99 : 10);
}
void Bless(Player& p, int type, int64_t whom, int position) {
  Ref<Scene> feast = FeastOf(p);
  const Wedding& wedding = CurrentWedding(p.world);
  Ref<Player> partner = wedding.Has(whom) ? p.world.accounts.WithGuid(whom) : nullptr;
  // Positions count from 1 in the message, but from 0 in this table.
  auto gift = ConfigManager::Get<MarryWishesCfgLoader>()->GetCfg(type, position - 1);
  if (!feast || !partner) return p.Notice("wedding_over");
  if (partner.get() == &p) return p.Notice("wedding_wish_other");
  // Must stand before the price, which reads the gift's row.
  if (!gift) return p.Error(NotPossibleNow);
  const Amounts price{type == MarryWishesCfg::Gold ? ThingCount(Gold, gift->GoldCoin) : ThingCount(gift->Rose, 1)};
  // The price is a present: what the player hands over goes to the blessed spouse in the next
  // line. It is taken after all other checks, so a refused blessing costs nothing.
  if (!HandOver(p, price)) return p.Notice(type == MarryWishesCfg::Gold ? CannotPay : "BeautyPanel_7");
  Give(*partner, price);
  Gets(p, "a blessing in the book");
  Blessings::Of(feast).Add(
      {.gift = type, .position = position, .name = p.name, .otherName = partner->name, .time = p.world.LocalDate()});
  Cheer(*feast, p, 10);
}
void TellOfCouple(Player& p) {
  const Booking& couple = CurrentWedding(p.world).couple;
  const auto cardOf = [](const Player& who) { return WeddingCouple::Spouse{who.guid, who.Get(prop::Sex), who.name}; };
  Ref<Player> man = p.world.accounts.WithGuid(couple.man), woman = p.world.accounts.WithGuid(couple.woman);
  // Nothing is sent unless both are found, as the message needs a card for each.
  if (man && woman) p.Send(WeddingCouple{cardOf(*man), cardOf(*woman)});
}

// ---- tables

void TakeSweet(Player& p, SceneObject& girl, Scene& feast) {
  // Decides who still has a claim to a skewer: anyone who isn't led and hasn't touched this girl
  // yet.
  const auto waits = [&girl](const Player& who) { return !who.IsLed() && !OwnTouches::Has(girl, who.name); };
  if (!waits(p)) return;
  const Ref<Player> payer = feast.world.accounts.WithGuid(girl.State<Sweets>().payer);
  const bool isLast = OwnTouches::Of(girl).Count() + 1 >= Skewers;
  // The last skewer is kept for the payer, who would otherwise go without if three guests were
  // quicker. It is free for others once the payer has had one.
  if (isLast && payer && payer.get() != &p && waits(*payer)) return p.Notice("wedding_last_sweet", {payer->name});
  Reward(p, {{Skewer, 1}});
  // Has to be noted before the test below, or this player would still seem to wait, and GiveRest
  // would count one skewer too many.
  OwnTouches::Of(girl).Put({.role = p.name});
  // She also leaves early when no connected player at the feast still waits. With the payer and
  // one guest there, each takes one, and the payer then gets the third as well.
  if (isLast || std::ranges::none_of(feast.Players(), [&](auto& who) { return who->client && waits(*who); }))
    GiveRest(feast, girl);
}
struct TablesToday {  // tables that gave the player experience today, at all feasts
  FIELD(int, count);
};
void SitDown(Player& p, SceneObject& who) {
  // This runs for objects in any scene that a player comes up to, so those away from a feast are
  // sorted out here.
  Ref<Scene> feast = FeastOf(p);
  if (!feast) return;
  if (who.configId == SweetsGirl) return TakeSweet(p, who, *feast);
  int tables = 0, row = -1, index = 0;
  // One pass finds two things: the player's touches at this feast over all tables, and the row for
  // this table. Sitting down twice at the same table counts as two.
  for (const FeastTouches& touched : FeastTouches::Of(feast)) {
    if (touched.role == p.name) tables += touched.touches;
    if (touched.role == p.name && touched.npc == who.configId) row = index;
    ++index;
  }
  if (tables >= MostTables) return p.Notice("wedding_full");
  if (row < 0) FeastTouches::Of(feast).Add({.role = p.name, .npc = who.configId, .touches = 1});
  else FeastTouches::Of(feast).Set(row, &FeastTouches::touches, FeastTouches::Of(feast)[row].touches + 1);
  // The limit above holds for one feast, this one for the day. At a second feast the player can
  // still sit down, but the eleventh table of the day gives no experience. Each counted table is
  // worth a hundredth of what the level needs.
  if (p.State<TablesToday>().count++ < MostTables)
    GainExperience(p, int64_t(ConfigManager::Get<LevelExpUpgradeLoader>()->GetUpgradeExp(p.Get(prop::Level)) / 100));
  OwnTouches::Of(who).Add({.role = p.name});  // always a new row, because the client waits for one
}
}  // namespace

// Counts unused cards against the earliest purchases first. With purchases of 5 and 3 and a stock
// of 6, the first buyer gets 5 cards refunded, the second gets 1 refunded and has spent the price
// of 2.
void EndCards(World& world, const Wedding& wedding) {
  int left = wedding.cards;
  for (const PaidCards& paid : wedding.paid) {
    const int unused = std::min(left, paid.count);
    left -= unused;
    Ref<Player> buyer = world.accounts.WithGuid(paid.buyer);
    // The share of a missing buyer has already been taken off, so it doesn't pass to the next one.
    if (!buyer) continue;
    if (unused < paid.count) MoneySpent(*buyer, Gold, PriceOfCard() * (paid.count - unused));
    int64_t back = PriceOfCard() * unused;
    SendEarned(*buyer, "wedding_cards", [&] {
      // The exchange empties the amount as it is given, so running this twice couldn't pay twice.
      if (back > 0) Give(*buyer, {{Gold, std::exchange(back, 0)}});
    });
  }
}

ANSWERS {
  On<AskForInvitation>([](Player& p) { Ask(p); });
  On<EnterWedding>([](Player& p) {
    if (IsInvited(p)) {
      EnterEvent(p, Named::WeddingFeast);
    } else {
      p.Notice("wedding_not_invited");
    }
  });
  On<InviteGuest>([](Player& p, const InviteGuest& guest) { InviteByName(p, guest.name); });
  On<BuyInvitations>([](Player& p, const BuyInvitations& wish) { BuyCards(p, wish.count); });
  On<SeeGuests>(ListGuests);
  On<SeeWeddingCouple>(TellOfCouple);
  On<BlessSpouse>([](Player& p, const BlessSpouse& wish) { Bless(p, wish.gift, wish.role, wish.position); });
  Event(Named::WeddingFeast,
      {.way = Way::Shared,
          .mayCome = [](Player& p, const RuleCfg&) { return IsInvited(p) || No(p, "wedding_not_invited"); },
          // Villagers who marry are there from the start.
          .began = [](Scene& feast, const RuleCfg&) {
    feast.goesOn = true;
    const Wedding& wedding = CurrentWedding(feast.world);
    for (auto [guid, spot] : {std::pair(wedding.couple.man, "couple_1"), {wedding.couple.woman, "couple_2"}})
      if (Ref<Player> who = feast.world.accounts.WithGuid(guid); who && IsOfVillage(*who)) {
        // Only villagers are placed here. Spouses with a player behind them come in by themselves.
        who->Enter(feast, feast.place.Spawn(spot).at, ToOrient(feast.place.Spawn(spot).turn));
        who->Ready();
      }
  }});
  When(ThingUsed, [](Player& p, int thing, int) {
    if (thing == Named::SmallBouquet || thing == Named::GreatBouquet) Throw(p, thing);
  });
  When(CameUpTo, SitDown);
  When(SceneEnded, [](Scene& scene) {  // the feast is over before all sweets were taken
    // Goes through a copy of the list, because GiveRest removes objects from the scene.
    for (const Ref<SceneObject>& who : std::vector(scene.Objects()))
      if (who->configId == SweetsGirl) GiveRest(scene, *who);
  });
  When(StillUnderWay, [](World& world, bool& is) {  // guests have paid for its mood, and may come back
    // Only ever turns the answer to true, so that what another handler has found stays.
    for (auto& feast : world.Scenes()) is |= feast->Get(prop::Sceneheat) > 0 && !IsOver(*feast);
  });
  When(NewDay, [](Player& p) { p.State<TablesToday>().count = 0; });
}

}  // namespace sandbox
