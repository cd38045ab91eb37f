#include "sandbox/answers/greed.h"

#include "base/log.h"
#include "sandbox/answers/answers.h"
#include "tables/items.h"

namespace sandbox {

void AskedFor::Note(Command asked) {
  constexpr size_t most = 500;
  if (isGreedy) {
    gains += !asked.forNothing.empty();
    came = std::move(asked.came);
  } else if (auto known = std::ranges::find(all, asked); known != all.end()) {
    known->forNothing += asked.forNothing;
    if (known->came.find(asked.came) == known->came.npos) known->came += "; later it " + asked.came;
  } else if (all.size() < most) {
    all.push_back(std::move(asked));
  }
}

static std::string AskAgain(Player& p, const AskedFor::Command& asked) {
  p.State<AskedFor>().came = "fails";
  Answer(p, asked.number, Args(asked.values));
  return p.State<AskedFor>().came;
}

// What he was given for nothing, until nothing comes, or more often than any day allows.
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

// One line for each, which tests/play/does reads.
static void Tell(const AskedFor::Command& asked, std::string_view when, const std::string& came) {
  std::string values;
  for (const Variant& value : asked.values) values += " " + value.ToString();
  std::string line = Format("does\t{0}\t{1}\t{2}{3}", {asked.answer, values, std::string(when), came});
  std::ranges::replace(line, '\n', ' ');
  LogInfo(line);
}

// As he is, on another day, as a newcomer and as a beggar: what he pays for nothing then, or gets and can't pay, is told
// as ever, see Deal.
static std::string BeGreedy(Player& p) {
  const std::vector<AskedFor::Command> all = std::exchange(p.State<AskedFor>().all, {});
  const auto askAll = [&](std::string_view when) { for (auto& asked : all) Tell(asked, when, AskAgain(p, asked)); };
  for (auto& asked : all) Tell(asked, "", asked.came);
  p.State<AskedFor>().isGreedy = true;
  std::string endless;
  for (auto& asked : all) if (!asked.forNothing.empty()) endless += AskForEver(p, asked);
  askAll("asked again: ");
  p.world.MoveClock(LengthOfDay);
  askAll("a day later: ");
  const int level = p.Int("Level");
  p.Set("Level", 1);
  askAll("at level 1: ");
  p.Set("Level", level);
  TakeAll(p);
  askAll("for who has nothing: ");
  p.State<AskedFor>().isGreedy = false;
  return endless;
}

ANSWERS {
  Word("greed: all ask again for what they have asked for, and hear no more; fails where something comes for ever",
      [](World& w, Args) {
    w.isMute = true;  // this is between him and the server
    LogInfo("sandbox: greed begins");  // what is refused until it ends is meant, see tests/play/run
    std::string endless;
    for (const Ref<Player>& player : w.accounts.Playing()) endless += BeGreedy(*player);
    LogInfo("sandbox: greed ends");
    if (!endless.empty()) throw std::runtime_error(endless);
  });
}

}  // namespace sandbox
