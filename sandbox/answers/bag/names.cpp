/*
 * Renames roles and guilds for a card or, for roles, once for free. TakeNewName checks the name
 * first, then has Pays use up the free change or take the card, and renames after that; the client
 * gets an answer whether it worked or not. ThingOffered applies the same rules to hold back cards
 * that the player can't use or doesn't need yet.
 */
#include "properties/bag.h"
#include "records/things.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/world/needs.h"
#include "tables/items.h"

namespace sandbox {

// Renaming a role. It is free once, up to a certain level. Otherwise it takes a card, as for guilds.

enum class Whose { Role = 1, Guild = 2 };

// SubType tells the two cards apart by the numbers in Whose: 1 for roles, 2 for guilds.
static bool IsCardFor(Whose whose, int thing) {
  constexpr int Cards = 3400;
  auto row = GameItemUtil::GetItemMainCfg(thing);
  return row && row->Type == Cards && ParseInt(row->SubType) == int(whose);
}
static bool IsFree(Player& p) {  // for roles
  constexpr int upTo = 150;
  return p.Get(prop::Level) <= upTo && !p.Get(prop::FreeChangeName);
}
// A true result has already cost the free change or a card, so this must run once, and after the
// name is checked.
static bool Pays(Player& p, int view, int slot, Whose whose) {
  if (whose == Whose::Role && IsFree(p)) {
    p.Set(prop::FreeChangeName, 1);
    return true;
  }
  Ref<Item> card = p.Bag(view).At(slot);
  return card && IsCardFor(whose, card->configId) && p.Bag(view).Take(slot);
}

ANSWERS {
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    if (IsCardFor(Whose::Guild, thing) && !IsGuildLeader(p)) need.notYet = "rename_guild_leader";
    if (IsCardFor(Whose::Role, thing) && IsFree(p)) need.notYet = "rename_is_free";
  });
  On<TakeNewName>([](Player& p, const TakeNewName& wish) {
    const Whose whose{wish.whose};
    const bool isRole = whose == Whose::Role;
    ServerError problem = isRole ? p.world.accounts.MayBeCalled(wish.name, p.account) : MayRenameGuild(p, wish.name);
    if (!problem && !Pays(p, wish.bag, wish.card, whose)) problem = TooFewThings;
    if (!problem && isRole) problem = p.world.accounts.Rename(p, wish.name);
    if (!problem && !isRole) RenameGuild(p, wish.name);
    if (problem) p.Error(problem);
    else Gets(p, "another name");
    if (isRole) p.Send(RoleRenamed{!problem});
    else p.Send(GuildRenamed{!problem});
  });
}

}  // namespace sandbox
