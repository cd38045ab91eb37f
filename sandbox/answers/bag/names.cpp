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
  // Container and place of the card, the name, and whose it is: 1 the role's, 2 its guild's.
  On(CLIENT_CUSTOMMSG_CHANGE_NAME, [](Player& p, Args a) {
    const Whose whose{a.Int(3)};
    const bool isRole = whose == Whose::Role;
    ServerError problem = isRole ? p.world.accounts.MayBeCalled(a.Text(2), p.account) : MayRenameGuild(p, a.Text(2));
    if (!problem && !Pays(p, a.Int(0), a.Int(1), whose)) problem = NotPossibleNow;
    if (!problem && isRole) problem = p.world.accounts.Rename(p, a.Text(2));
    if (!problem && !isRole) RenameGuild(p, a.Text(2));
    if (problem) p.Error(problem);
    else Gets(p, "another name");
    p.Send(isRole ? SERVER_CUSTOMMSG_MODIFY_ROLE_NAME_RES : SERVER_CUSTOMMSG_MODIFY_GUILD_NAME_RES, {problem ? 0 : 1});
  });
}

}  // namespace sandbox
