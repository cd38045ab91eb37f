#include "sandbox/answers/answers.h"
#include "tables/vip.h"

namespace sandbox {

// A player's VIP level: how long it is valid, and what it lets him do.

static double Today(const World& world) { return double(world.Now() + world.zone * 1000) / LengthOfDay + 25569; }  // since 30 December 1899

// Privileges that are counted have the number of an ActionType. What was done already stays done.
static void Allow(Player& p) {
  const int level = p.Real("VIPEndDate") > Today(p.world) ? p.Int("VIPLevel") : 0;
  Records limits = p.Record("VIPLimitRec");
  for (const VipPrivilegeCfg& privilege : ConfigManager::Get<VipCfgLoader>()->GetAllPrivileges()) {
    if (privilege.ID == 0 || NameOf(ActionType(privilege.ID)).empty()) continue;
    auto value = privilege.Privileges.find(level);
    const int allowed = value == privilege.Privileges.end() ? 0 : ParseInt(value->second);
    const int row = limits.Find(0, privilege.ID);
    row < 0 ? void(limits.Add({privilege.ID, 0, allowed})) : limits.Set(row, 2, allowed);
  }
}

ANSWERS {
  When(NewRole, [](Player& p) {
    constexpr int taken = 2;  // nobody has cards to give to newcomers
    p.Set({{"FirstGiveVipCard", taken}, {"GiveVipCard", taken}, {"SecondGiveVipCard", taken}});
    Allow(p);
  });
  When(SceneEntered, Allow);
  When(NewDay, Allow);

  Word("vip LEVEL [DAYS]: for 30 days, or so many from now on; 0 ends it", [](Player& p, Args a) {
    const int level = a.Int(0);
    if (level < 0 || level > 9) throw std::runtime_error("levels are 0 to 9");
    p.Set({{"VIPLevel", level}, {"VIPEndDate", level > 0 ? Today(p.world) + a.Int(1, 30) : 0.0}});
    Allow(p);
  });
}

}  // namespace sandbox
