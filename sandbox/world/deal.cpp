#include "sandbox/world/deal.h"

#include <set>

#include "base/log.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/world.h"

namespace sandbox {

static const std::set<std::string>& SpentProperties() {
  static const std::set<std::string> all = [] {
    std::set<std::string> names{"Practice", "PlayerExp", "GeniusPoint", "PropPoint", "CardHammer", "GrandPoint",
        "ShieldExp", "SingleBossCount", "TestBossCount", "BossDefeatBuyDay"};
    for (auto& [id, row] : ConfigManager::Get<CapitalCfgLoader>()->GetData()) names.insert(row.CapitalProp);
    return names;
  }();
  return all;
}
bool Holdings::IsSpent(std::string_view property) { return SpentProperties().contains(std::string(property)); }

static bool IsOwned(const View& view) {  // others hold what he can, and what works on him
  constexpr int buffs = 3, skills = 4, attacks = 5, passiveSkills = 9, companionSkills = 20;
  return view.id != buffs && view.id != skills && view.id != attacks && view.id != passiveSkills &&
      view.id != companionSkills;
}

Holdings::Holdings(const Player& player) {
  for (const std::string& purse : SpentProperties()) purses[purse] = player.Long(purse);
  for (auto& [id, view] : player.Views())
    if (IsOwned(*view)) for (auto& [slot, item] : view->Items()) things[item->configId] += item->Amount();
}

template <class Key> static int64_t CountIn(const std::map<Key, int64_t>& counts, const Key& what) {
  auto found = counts.find(what);
  return found == counts.end() ? 0 : found->second;
}
static void List(std::string& list, int64_t count, const std::string& what) {
  if (count > 0) list += Format("{0}{1} of {2}", {list.empty() ? "" : ", ", count, what});
}
std::string Holdings::LostSince(const Holdings& before) const {
  std::string lost;
  for (auto& [purse, had] : before.purses) List(lost, had - CountIn(purses, purse), std::string(purse));
  for (auto& [thing, had] : before.things) List(lost, had - CountIn(things, thing), std::to_string(thing));
  return lost;
}
bool Holdings::HasMoreThan(const Holdings& before) const {
  auto isMore = [](auto& had) { return [&had](auto& entry) { return entry.second > CountIn(had, entry.first); }; };
  return std::ranges::any_of(purses, isMore(before.purses)) || std::ranges::any_of(things, isMore(before.things));
}

static void Complain(const Player& player, std::string_view what, const std::string& lost) {
  player.world.takenForNothing.push_back(
      Format("{0} has taken {1} from {2} for nothing", {std::string(what), lost, player.name}));
  LogWarning("sandbox: " + player.world.takenForNothing.back());
}

// ---- what a player asks for

Deal::Deal(Player& player)
    : player_(player), outer_(std::exchange(player.deal, this)), had_(player), today_(player.State<TimesToday>()),
      refusals_(player.refusals), gifts_(player.gifts), changes_(player.world.changes), states_(States()) {
  for (auto& [id, view] : player.Views())
    if (IsOwned(*view)) for (auto& [slot, item] : view->Items()) stacks_.push_back({*view, slot, item, item->Amount()});
}
Deal::~Deal() { if (player_.deal == this) player_.deal = outer_; }

HasState::Marks Deal::States() const {
  HasState::Marks marks = player_.MarkStates();
  marks.erase("TimesToday");
  marks.merge(player_.world.MarkStates());
  return marks;
}
bool Deal::HasGained(const Holdings& now) const {
  return player_.gifts != gifts_ || player_.world.changes != changes_ || now.HasMoreThan(had_) || States() != states_;
}
std::string Deal::EntriesUsed() const {
  std::string used;
  for (const TimesOf& entry : player_.State<TimesToday>().all) {
    auto before = std::ranges::find(today_.all, entry.what, &TimesOf::what);
    List(used, entry.times - (before == today_.all.end() ? 0 : before->times), "today's " + entry.what);
  }
  return used;
}

void Deal::End(std::string_view what) {
  const Holdings now(player_);
  std::string lost = now.LostSince(had_);
  if (lost.empty()) lost = EntriesUsed();
  if (!lost.empty() && !HasGained(now)) {
    if (player_.refusals > refusals_) return TakeBack();
    Complain(player_, what, lost);
  }
  Close();
}

void Deal::TakeBack() {
  const Holdings now(player_);
  for (auto& [purse, had] : had_.purses) if (CountIn(now.purses, purse) < had) player_.Set(purse, had);
  for (auto& [thing, had] : had_.things) {
    int64_t missing = had - CountIn(now.things, thing);
    for (const Stack& stack : stacks_) {
      const int left = stack.thing->view ? stack.thing->Amount() : 0,
                back = int(std::min<int64_t>(missing, stack.amount - left));
      if (stack.thing->configId != thing || back < 1) continue;
      missing -= back;
      stack.thing->Set("Amount", left + back);
      if (left == 0) stack.bag.PutBack(stack.thing, stack.slot);
    }
  }
  player_.State<TimesToday>() = today_;
  spent_.clear();
  Close();
}

void Deal::Close() {
  player_.deal = outer_;
  for (auto [currency, amount] : std::exchange(spent_, {})) MoneySpent(player_, currency, amount);
}

// ---- what happens by itself

void WatchOver(const std::vector<Ref<Player>>& players, std::string_view what, const std::function<void()>& step) {
  struct Before { Player& player; Holdings had; int gifts, letters; };
  auto lettersOf = [](Player& p) { return p.Record("RecvLetterRec").Count(); };
  std::vector<Before> all;
  for (auto& p : players) all.push_back({*p, Holdings(*p), p->gifts, lettersOf(*p)});
  step();
  for (auto& [player, had, gifts, letters] : all) {
    const Holdings now(player);
    const std::string lost = now.LostSince(had);
    if (!lost.empty() && !now.HasMoreThan(had) && player.gifts == gifts && lettersOf(player) <= letters)
      Complain(player, what, lost);
  }
}

}  // namespace sandbox
