#include "properties/marriage.h"
#include "records/weddings.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/teams/teams.h"
#include "tables/named.h"
#include "tables/roles.h"

// The bridge, a trial for a woman and a man. One entry a day is free. One more costs gold, and either of them can pay.
// Paid entries stay until they are used.
namespace sandbox {
namespace {
// Milliseconds; after that the question is sent again, because the other player may have missed it.
constexpr int64_t AskAgain = 5'000;

struct Request {
  int64_t from = 0, since = 0;
};
struct Requests {
  using EndsWithServer = void;
  std::map<int64_t, Request> all;
};  // by the guid of the player who was asked
struct BoughtEntries {
  FIELD(int, left);
};  // part of "clone_total"; free entries are used first
struct OnBridge {  // the entry of a trial that isn't over
  FIELD(bool, is);
  FIELD(bool, isBought);
  bool isStillOpen = false;  // false once the server has ended
};

void Buy(Player& payer, Player& p) {
  Ref<Player> partner = PartnerOrWord(p);
  if (!partner) return;
  if (p.Get(prop::clone_self) != 0) return payer.Notice("marriage_has_entry");
  if (!Pay(payer, {{Gold, BuyTrialEntry::price}})) {
    if (&payer != &p) p.Notice("marriage_unpaid", {payer.name});
    return payer.Notice(CannotPay);
  }
  std::erase_if(p.world.State<Requests>().all, [&](auto& each) { return each.second.from == p.guid; });
  for (Player* one : {&p, partner.get()}) {
    ++one->State<BoughtEntries>().left;
    one->Set({{"clone_self", 1}, {"clone_total", one->Get(prop::clone_total) + 1}});
  }
}
void AskPartner(Player& p) {
  Ref<Player> partner = PartnerOrWord(p);
  if (!partner) return;
  if (p.Get(prop::clone_self) != 0) return p.Notice("marriage_has_entry");
  if (!IsThere(*partner)) return p.Notice("team_away", {partner->name});
  if (IsOfVillage(*partner)) {
    Give(*partner, {{Gold, BuyTrialEntry::price}});
    return Buy(*partner, p);
  }
  Request& last = p.world.State<Requests>().all[partner->guid];
  if (last.from == p.guid && p.world.Now() - last.since < AskAgain) return;  // a second tap
  last = {p.guid, p.world.Now()};
  partner->Send(PartnerWantsTrial());
  p.Notice("team_asked", {partner->name});
}
void AnswerPartner(Player& p, int64_t who, bool agrees) {
  Ref<Player> partner = PartnerOf(p);
  auto& all = p.world.State<Requests>().all;
  if (!partner || partner->guid != who || !all.erase(p.guid)) {
    if (agrees && PartnerOrWord(p)) p.Notice("marriage_question_over", {partner->name});
    return;
  }
  if (agrees) {
    Buy(p, *partner);
  } else {
    partner->Notice("marriage_no_entry", {p.name});
  }
}

bool IsAsked(Player& p) {  // by the current partner
  auto& all = p.world.State<Requests>().all;
  auto request = all.find(p.guid);
  if (request == all.end()) return false;
  Ref<Player> partner = PartnerOf(p);
  if (partner && partner->guid == request->second.from) return true;
  all.erase(request);
  return false;
}

bool IsPair(Player& p) {
  Team* team = FindTeam(p);
  if (!team || team->mates.size() != 2) return false;
  auto sex = [&](const Mate& mate) {
    Ref<Player> who = RoleOf(p.world, mate);
    return ConfigManager::Get<RoleKeyCfgLoader>()->GetSexByRoleKey(who ? who->Get(prop::RoleKey) : mate.roleKey);
  };
  return sex(team->mates[0]) != sex(team->mates[1]);
}
}  // namespace

ANSWERS {
  On<BuyTrialEntry>([](Player& p, const BuyTrialEntry& wish) {
    if (wish.byPartner) {
      AskPartner(p);
    } else {
      Buy(p, p);
    }
  });
  On<AnswerTrialRequest>([](Player& p, const AnswerTrialRequest& his) { AnswerPartner(p, his.partner, his.agrees); });
  Event(Named::BridgeForTwo, {.mayCome = [](Player& p, const RuleCfg&) {
    if (!IsPair(p)) {
      p.Notice("matchmakerPanel_12");
      return false;
    }
    return p.Get(prop::clone_total) > 0 || No(p, "system_91000082");
  }, .entered = [](Player& p, const RuleCfg&) {
    p.Add(prop::clone_total, -1);
    int& bought = p.State<BoughtEntries>().left;
    const int before = std::exchange(bought, std::min(bought, p.Get(prop::clone_total)));
    OnBridge& trial = p.State<OnBridge>();
    trial.is = trial.isStillOpen = true;
    trial.isBought = bought < before;
    p.Set(prop::HasPaidEntry, 1);
  }, .ended = [](Scene& bridge, Player& p, const RuleCfg&, bool) {
    if (p.IsAway() && !IsOver(bridge)) p.State<OnBridge>().isStillOpen = false;  // it has waited long enough
    else p.State<OnBridge>() = {};
  }});
  // Gives the entry back if the server has ended during the trial, or the player was offline for too long.
  When(SceneEntered, [](Player& p) {
    OnBridge& trial = p.State<OnBridge>();
    if (!trial.is || trial.isStillOpen) return;
    p.State<BoughtEntries>().left += trial.isBought;
    p.Add(prop::clone_total, 1);
    trial = {};
  });
  When(SceneEntered, [](Player& p) {
    constexpr double looksAround = 2;
    if (IsAsked(p))
      p.scene->After(looksAround, {&p, [&p](Scene& here) {
        if (p.scene.Get().get() == &here && IsAsked(p)) p.Send(PartnerWantsTrial());
      }});
  });
  When(StayedAway, [](Player& p) {
    auto request = p.world.State<Requests>().all.extract(p.guid);
    Ref<Player> partner = request.empty() ? nullptr : p.world.accounts.WithGuid(request.mapped().from);
    if (partner) partner->Notice("team_away", {p.name});
  });
  When(NewRole, [](Player& p) { p.Set(prop::clone_total, 1); });
  When(NewDay, [](Player& p) {
    p.Set({{"clone_total", 1 + p.State<BoughtEntries>().left}, {"clone_self", 0}});
    if (!p.State<OnBridge>().isBought) p.State<OnBridge>() = {};  // another free entry has come
  });
}

}  // namespace sandbox
