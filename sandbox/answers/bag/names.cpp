#include "sandbox/answers/answers.h"
#include "tables/items.h"

namespace sandbox {

// A role takes another name: the first time, up to a level, for nothing; else with a card.

static bool Pays(Player& p, int view, int slot, int kind) {
  constexpr int FreeUpTo = 150, Cards = 3400;
  if (p.Int("Level") <= FreeUpTo && !p.Int("FreeChangeName")) return p.Set("FreeChangeName", 1), true;
  Ref<Item> card = p.Bag(view).At(slot);
  auto row = card ? GameItemUtil::GetItemMainCfg(card->configId) : nullptr;
  return row && row->Type == Cards && ParseInt(row->SubType) == kind && p.Bag(view).Take(slot);
}

ANSWERS {
  // Container and place of the card, the name, and whose it is: 1 the role's, 2 its guild's.
  On(CLIENT_CUSTOMMSG_CHANGE_NAME, [](Player& p, Args a) {
    constexpr int Role = 1;
    const int kind = a.Int(3);
    const auto answer = kind == Role ? SERVER_CUSTOMMSG_MODIFY_ROLE_NAME_RES : SERVER_CUSTOMMSG_MODIFY_GUILD_NAME_RES;
    ServerError problem = kind == Role ? p.world.accounts.MayBeCalled(a.Text(2)) : NotPossibleNow;
    if (!problem && !Pays(p, a.Int(0), a.Int(1), kind)) problem = NotPossibleNow;
    if (!problem) problem = p.world.accounts.Rename(p, a.Text(2));
    if (problem) p.Error(problem);
    p.Send(answer, {problem ? 0 : 1});
  });
}

}  // namespace sandbox
