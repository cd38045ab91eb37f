#include "records/things.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/guild/guilds.h"
#include "tables/items.h"

namespace sandbox {

// A role takes another name: the first time, up to a level, for nothing; else with a card, as guilds do.

enum class Whose { Role = 1, Guild = 2 };

static bool Pays(Player& p, int view, int slot, Whose whose) {
  constexpr int FreeUpTo = 150, Cards = 3400;
  if (whose == Whose::Role && p.Int("Level") <= FreeUpTo && !p.Int("FreeChangeName")) {
    p.Set("FreeChangeName", 1);
    return true;
  }
  Ref<Item> card = p.Bag(view).At(slot);
  auto row = card ? GameItemUtil::GetItemMainCfg(card->configId) : nullptr;
  return row && row->Type == Cards && ParseInt(row->SubType) == int(whose) && p.Bag(view).Take(slot);
}

ANSWERS {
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
