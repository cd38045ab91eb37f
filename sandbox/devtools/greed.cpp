#include "base/log.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/asked_for.h"
#include "tables/items.h"

namespace sandbox {

static void AskAgain(Player& p, const AskedFor::Command& asked) { Answer(p, asked.number, Args(asked.values)); }

// Repeats a request that gave something for nothing, until it gives nothing. Returns an error text if it never stops.
static std::string AskForEver(Player& p, const AskedFor::Command& asked) {
  constexpr int mostADay = 50;
  AskedFor& again = p.State<AskedFor>();
  again.gains = 0;
  for (int times = 0; times == again.gains && times <= mostADay; ++times) AskAgain(p, asked);
  if (again.gains <= mostADay) return "";
  return Format("\n  {0} gives {1} for nothing, as often as he asks", {asked.answer, asked.forNothing});
}

static void TakeAll(Player& p) {
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    if (p.Long(currency.CapitalProp) > 0) p.Set(currency.CapitalProp, 0);
  for (auto& [slot, thing] : std::map(p.Bag().Items())) p.Bag().Remove(slot);
}

// Repeats all requests with IDs that don't exist, because a client can send any number.
static void AskForWhatIsNot(Player& p) {
  constexpr int nothing = 1'000'007, rich = 1'000'000;
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData()) p.Set(currency.CapitalProp, rich);
  for (AskedFor::Command asked : std::exchange(p.State<AskedFor>().all, {}))
    for (Variant& value : asked.values) {
      if (value.type() != VariantType::INT32) continue;
      const Variant before = std::exchange(value, nothing);
      AskAgain(p, asked);
      LogInfo("for what there isn't: " + p.State<AskedFor>().latest);
      value = before;
    }
}

// Repeats all requests: at once, a day later, at level 1, and without any money or items. Returns the requests that
// give something for nothing without end. Deal logs other unfair results.
static std::string BeGreedy(Player& p) {
  const std::vector<AskedFor::Command> all = std::exchange(p.State<AskedFor>().all, {});
  const auto askAll = [&](std::string_view when) {
    for (auto& asked : all) {
      AskAgain(p, asked);
      LogInfo(Format("{0}: {1}", {std::string(when), p.State<AskedFor>().latest}));  // tests/play/does reads this line
    }
  };
  p.State<AskedFor>().isGreedy = true;
  std::string endless;
  for (auto& asked : all)
    if (!asked.forNothing.empty()) endless += AskForEver(p, asked);
  askAll("asked again");
  p.world.MoveClock(LengthOfDay);
  p.world.RunSteps();  // includes midnight
  askAll("a day later");
  const int level = p.Get(prop::Level);
  p.Set(prop::Level, 1);
  askAll("at level 1");
  p.Set(prop::Level, level);
  TakeAll(p);
  askAll("for who has nothing");
  p.State<AskedFor>().isGreedy = false;
  return endless;
}

ANSWERS {
  Word(
      "greed: repeats all requests of all players, without telling the clients; fails if one gives something again and "
      "again for nothing",
      [](World& w, Args) {
    NeedNotes(w);
    w.isMute = true;  // the player's game must not notice
    LogInfo("sandbox: greed begins");  // refusals until "greed ends" are expected, see tests/play/run
    std::string endless;
    for (const Ref<Player>& player : w.accounts.Playing()) endless += BeGreedy(*player);
    LogInfo("sandbox: greed ends");
    if (!endless.empty()) throw std::runtime_error(endless);
  });
  Word("wrong: repeats all requests of all players with IDs that don't exist", [](World& w, Args) {
    NeedNotes(w);
    w.isMute = true;
    for (const Ref<Player>& player : w.accounts.Playing()) AskForWhatIsNot(*player);
  });
}

}  // namespace sandbox
