/*
 * Marries and divorces players, with a question and an answer for each. Open proposals and
 * requests to part lie in the world's Proposals and Partings, keyed by the player who asks, and
 * end with an answer, a timer or the absence of a player. Propose leads through ShowToBoth and Ask
 * to Answer, which checks the conditions again, takes the price and calls Marry. AskToPart leads
 * through AnswerParting to Divorce, which clears both sides with EndMarriage. lover_id holds the
 * partner's guid on both sides, and PartnerOf builds on it.
 */
#include "properties/marriage.h"
#include "sandbox/answers/marriage/couples.h"

#include <ranges>

#include "records/friends.h"
#include "records/weddings.h"
#include "sandbox/answers/marriage/weddings.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/today.h"
#include "tables/marriage.h"
#include "tables/roles.h"

// Marrying and divorcing. A player has ten minutes to answer a proposal. After a lost connection the question comes
// again.
namespace sandbox {
namespace {
// In seconds, as After() takes it; the times from Now() are in milliseconds.
constexpr double Patience = 600;

// since also tells one asking from the next: the timer in Ask compares it.
struct Question {
  int64_t to = 0;
  int grade = 0;
  int64_t since = 0;  // when the other player was asked last
  int64_t shownAt = 0;  // when the proposer's window was opened last
  ThingCount price;  // the price at the time of the question, so that it never takes gold instead of bound gold
};
struct Proposals {
  using EndsWithServer = void;
  std::map<int64_t, Question> all;
};  // by the proposer's guid
struct Vows {
  using EndsWithServer = void;
  bool isUnheard = false;
};  // the player was offline when the proposal was accepted
struct Partings {
  using EndsWithServer = void;
  std::map<int64_t, int> asked;
  int last = 0;
};  // asked: number of the question, by guid; last: the latest number

// Tells the proposer only if there was a question, so it can be called without checking.
void End(Player& proposer) {
  if (proposer.world.State<Proposals>().all.erase(proposer.guid)) proposer.Send(ProposalEnds());
}

void EndQuestionsTo(Player& p, const char* why) {
  // Collected first, because End erases from the map that the loop walks through.
  std::vector<Ref<Player>> proposers;
  for (auto& [proposer, question] : p.world.State<Proposals>().all)
    if (question.to == p.guid) proposers.push_back(p.world.accounts.WithGuid(proposer));
  for (auto& proposer : proposers)
    if (proposer) {
      Inform(*proposer, why, {p.name});
      End(*proposer);
    }
}

bool IsFree(const Player& p) { return p.Get(prop::lover_id) < 1; }
// The intimacy is read from p's own list of friends, so the order of the players matters: the
// proposer comes first.
bool MayMarry(Player& p, Player& who, const MarryMainCfg& grade) {
  const auto known = Friends::Find(p, &Friends::role, who.guid);
  return &who != &p && IsFree(p) && IsFree(who) && IsThere(who) && known && known->intimacy >= grade.Intimacy &&
      p.Get(prop::Sex) != who.Get(prop::Sex) && std::min(p.Get(prop::Level), who.Get(prop::Level)) >= grade.Level;
}
// Only for a pair that MayMarry has refused: the last branch names the intimacy without comparing
// it.
void SayWhyNot(Player& p, const Player& who, const MarryMainCfg& grade) {
  const auto known = Friends::Find(p, &Friends::role, who.guid);
  if (!IsFree(p)) p.Notice("marriage_you_are");
  else if (!IsFree(who)) p.Notice("marriage_is_married", {who.name});
  else if (!IsThere(who)) p.Notice("team_away", {who.name});
  else if (p.Get(prop::Sex) == who.Get(prop::Sex)) p.Notice("marriage_same_sex", {who.name});
  else if (p.Get(prop::Level) < grade.Level) p.Notice("marriage_own_level", {grade.Level});
  else if (who.Get(prop::Level) < grade.Level) p.Notice("marriage_level", {who.name, grade.Level});
  else if (!known) p.Notice("marriage_no_friend", {who.name});
  else p.Notice("marriage_points", {who.name, known->intimacy, grade.Intimacy});
}
ThingCount PriceOf(Player& p, const MarryMainCfg& grade) {  // players without enough bound gold can pay with gold
  const ThingCount price = grade.Price();
  return price.thing == ThingOf(BoundGold) ? GoldFor(p, price.count) : price;
}

void Answer(Player& p, Player& proposer, int grade, bool agrees) {
  auto& all = p.world.State<Proposals>().all;
  auto found = all.find(proposer.guid);
  // there is no such question, or no longer
  if (found == all.end() || found->second.to != p.guid || found->second.grade != grade) {
    if (agrees) p.Notice("marriage_question_over", {proposer.name});
    return;
  }
  auto row = ConfigManager::Get<MarryMainCfgLoader>()->GetItemInfoByID(grade);
  if (!agrees) {
    Inform(proposer, "marriage_refused", {p.name});
    return End(proposer);
  }
  // Ten minutes can change a lot, for example the proposer may be away by now, so the conditions
  // are checked again.
  if (!row || !MayMarry(proposer, p, *row)) {  // both players wait for an answer
    if (row) {
      SayWhyNot(proposer, p, *row);
      SayWhyNot(p, proposer, *row);
    }
    return End(proposer);
  }
  // Paid before anything else changes, so a proposer who can't pay loses only the question.
  if (!Pay(proposer, {found->second.price})) {
    proposer.Notice(CannotPay);
    p.Notice("marriage_unpaid", {proposer.name});
    return End(proposer);
  }
  // Erased here and not by End, so that no ProposalEnds goes out before ProposalAccepted. Marry
  // calls End too, but then finds nothing.
  all.erase(found);
  // if both have asked, one answer is enough
  if (auto own = all.find(p.guid); own != all.end() && own->second.to == proposer.guid) all.erase(own);
  for (Player* one : {&proposer, &p}) Give(*one, row->Gifts());
  Marry(proposer, p, grade);
  Inform(proposer, "marriage_agreed", {p.name});
  for (Player* one : {&proposer, &p}) {
    one->Send(ProposalAccepted());
    // A player without a connection hears of it from RemindOfOwnQuestion after coming back.
    one->State<Vows>().isUnheard = !one->client;
  }
}

// Sends the question to the other player, whose window then shows ten minutes. They begin now.
void Ask(Player& who, Player& proposer, Question& question) {
  // Always later than the last time, even within the same millisecond: asked twice at 5000, it is
  // 5000 and then 5001. The first timer then finds another number and does nothing, so only the
  // latest asking can run out.
  const int64_t since = question.since = std::max(proposer.world.Now(), question.since + 1);
  who.Send(ProposalComes{proposer.name, proposer.guid, question.grade});
  proposer.world.After(Patience, {&proposer, [&proposer, name = who.name, since] {
    auto& all = proposer.world.State<Proposals>().all;
    auto mine = all.find(proposer.guid);
    if (mine == all.end() || mine->second.since != since) return;
    proposer.Notice("marriage_silence", {name});
    End(proposer);
  }});
}
void ShowToBoth(Player& proposer, Question& question) {
  Ref<Player> who = proposer.world.accounts.WithGuid(question.to);
  if (!who) return;
  Ask(*who, proposer, question);
  // Taken from since, which Ask has just set. Only this function changes shownAt; a mere
  // repetition for the other player doesn't.
  question.shownAt = question.since;
  proposer.Send(ProposalWaits{who->name, question.grade});
}

void Propose(Player& p, int64_t to, int grade) {
  auto row = ConfigManager::Get<MarryMainCfgLoader>()->GetItemInfoByID(grade);
  Ref<Player> who = p.world.accounts.WithGuid(to);
  if (who && !IsThere(*who)) return p.Notice("team_away", {who->name});
  if (!row || !who) return p.Error(NotPossibleNow);
  if (!MayMarry(p, *who, *row)) return SayWhyNot(p, *who, *row);
  auto& all = p.world.State<Proposals>().all;
  if (auto before = all.find(p.guid); before != all.end() && before->second.to == to && before->second.grade == grade) {
    // Milliseconds; after that the question comes again, because the other player may have closed it.
    constexpr int64_t moment = 10'000;
    // Within 10 seconds a second tap only gets a notice and doesn't restart the ten minutes.
    const bool isThere = p.world.Now() - before->second.since < moment;
    return isThere ? p.Notice("marriage_thinks", {who->name}) : ShowToBoth(p, before->second);
  }
  if (std::ranges::any_of(all, [&](auto& each) { return each.second.to == to && each.first != p.guid; }))
    return p.Notice("marriage_asked", {who->name});
  ShowToBoth(p, all[p.guid] = {.to = to, .grade = grade, .price = PriceOf(p, *row)});  // replaces an earlier question
  // A villager says yes without being tapped. If the question has gone by then, Answer changes
  // nothing.
  if (IsOfVillage(*who)) p.world.After(UntilYes, {&p, [&p, who, grade] { Answer(*who, p, grade, true); }});
}

// ---- divorce

// Players who didn't agree to the divorce keep their child and the days that are left of their gift box.
void EndMarriage(Player& p, bool agreed) {
  SendGifts(p);
  GivesAway(p);
  for (const char* property : {"marri_type", "marri_day", "lover_lol", "lover_wp", "lover_head", "lover_lb_day",
           "lbox_now", "lbox_self", "lbox_get", "marri_state"})
    p.Set(property, 0);
  if (agreed)
    for (const char* property : {"baby_step", "baby_level", "baby_exp", "lovebox_day"}) p.Set(property, 0);
  p.Set(prop::lover_id, int64_t(0));
  ShowGifts(p);
  Grow(p);
}
// agrees and partnerAgrees decide for each side alone whether EndMarriage also clears the child
// and the gift box.
void Divorce(Player& p, bool agrees, bool partnerAgrees, const char* letter = "letter_parted_text") {
  // Looked up first, because EndMarriage sets lover_id to 0.
  Ref<Player> partner = PartnerOf(p);
  auto& asked = p.world.State<Partings>().asked;
  asked.erase(p.guid);
  // Both directions: requests from this player and from the partner are void now.
  asked.erase(p.Get(prop::lover_id));
  CancelWedding(p);
  if (IsThere(p)) TellOfDivorce(p, "marriage_over");
  EndMarriage(p, agrees);
  if (!partner) return;
  if (IsThere(*partner)) {
    TellOfDivorce(*partner, "marriage_over");
  } else {
    SendLetter(*partner, "letter_parted", std::string(letter) + "#" + p.name);
  }
  EndMarriage(*partner, partnerAgrees);
}
void AskToPart(Player& p) {
  Ref<Player> partner = PartnerOrWord(p);
  if (!partner) return;
  if (!IsThere(*partner)) return p.Notice("team_away", {partner->name});
  if (IsOfVillage(*partner))
    return p.world.After(UntilYes, {&p, [&p] {
      if (PartnerOf(p)) Divorce(p, true, true);
    }});
  Partings& partings = p.world.State<Partings>();
  // Asked again while a request is open, the partner gets the same number once more, and the first
  // ten minutes keep running.
  p.Notice("team_asked", {partner->name});
  // The other player may have missed the question.
  if (auto asked = partings.asked.find(p.guid); asked != partings.asked.end())
    return partner->Send(PartnerWantsToPart{asked->second});
  const int number = partings.asked[p.guid] = ++partings.last;
  partner->Send(PartnerWantsToPart{number});
  p.world.After(Patience, {&p, [&p, partner, number] {
    auto& asked = p.world.State<Partings>().asked;
    // Looks for the number and not the guid: an answered request is gone, and a newer one of the
    // same player has another number, so the timer leaves both alone.
    if (std::erase_if(asked, [&](auto& each) { return each.second == number; }) > 0)
      p.Notice("marriage_silence", {partner->name});
  }});
}
void AnswerParting(Player& p, bool agrees, int number) {
  Ref<Player> partner = PartnerOf(p);
  auto& asked = p.world.State<Partings>().asked;
  auto found = partner ? asked.find(partner->guid) : asked.end();
  if (found == asked.end() || found->second != number) {
    // PartnerOrWord itself speaks up if there is no partner, so just one of the two notices comes.
    if (agrees && PartnerOrWord(p)) p.Notice("marriage_question_over", {partner->name});
    return;
  }
  asked.erase(found);
  if (agrees) {
    Divorce(p, true, true);
  } else {
    Inform(*partner, "marriage_stays", {p.name});
  }
}

void RemindOfOwnQuestion(Player& p) {
  // Cleared while it is read, so the news comes only once.
  if (std::exchange(p.State<Vows>().isUnheard, false)) p.Send(ProposalAccepted());
  auto& all = p.world.State<Proposals>().all;
  // Opens both windows anew and so gives the other player ten full minutes again.
  if (const auto own = all.find(p.guid); own != all.end()) ShowToBoth(p, own->second);
}
void RemindOfQuestions(Player& p) {
  for (auto& [guid, question] : p.world.State<Proposals>().all) {  // the proposer isn't disturbed again
    // Once the proposer's window has closed, the question isn't repeated. Otherwise it would come at each place.
    const bool isAwaited = p.world.Now() - question.shownAt < int64_t(Patience * 1000);
    // Ask renews since but not shownAt. If the player changes scenes at minute 9, the answer is
    // awaited until minute 19, but from minute 10 on a new scene doesn't bring the question again.
    if (Ref<Player> proposer = p.world.accounts.WithGuid(guid); proposer && question.to == p.guid && isAwaited)
      Ask(p, *proposer, question);
  }
  auto& partings = p.world.State<Partings>().asked;
  if (auto asked = partings.find(p.Get(prop::lover_id)); asked != partings.end())
    p.Send(PartnerWantsToPart{asked->second});
}

// Updates what a player can see of the partner.
void ShowTo(Player& p, Player& partner) {
  // Pairs of a property of p and the partner's own property that it mirrors. Equal values aren't
  // set again.
  for (auto [shown, own] : {std::pair("lover_lol", "love_lock"), {"lover_wp", "Weapon"}, {"lover_head", "Head"},
           {"lover_lb_day", "lovebox_day"}})
    if (p.Int(shown) != partner.Int(own)) p.Set(shown, partner.Int(own));
}

// ---- villagers as partners

void MeetVillager(Player& p, int state) {
  constexpr int closeEnough = 520;
  Ref<Player> who = Villager(p.world, 1 - p.Get(prop::Sex), p.Get(prop::Level));
  for (auto [one, other] : {std::pair(&p, who.get()), std::pair(who.get(), &p)})
    Friends::Of(*one).Put({.name = other->name,
        .role = other->guid,
        .level = other->Get(prop::Level),
        .online = 1,
        .roleKey = other->Get(prop::RoleKey),
        .profession = other->Get(prop::Prof),
        .intimacy = closeEnough});
  // Below Married they only become friends. If they're already a couple, nothing is left to do.
  if (state < Married || PartnerOf(p) == who) return;
  // The villager is shared by the whole world and may be married to another player, who then loses
  // that marriage, child included.
  for (Player* one : {&p, who.get()})
    if (!IsFree(*one)) Divorce(*one, true, true);
  // Straight to Marry, without price, gifts from the grade or the checks of MayMarry.
  Marry(p, *who, 2);
}
}  // namespace

Ref<Player> PartnerOf(Player& p) {
  // None also if lover_id is set but its account no longer exists; a handler for SceneEntered then
  // divorces the player.
  return p.Get(prop::lover_id) > 0 ? p.world.accounts.WithGuid(p.Get(prop::lover_id)) : nullptr;
}

Ref<Player> PartnerOrWord(Player& p) {
  Ref<Player> partner = PartnerOf(p);
  if (!partner) p.Notice("marriage_over");
  return partner;
}

Ref<Player> Villager(World& world, int sex, int level) {
  const bool isMan = sex == 1;
  const std::string name = isMan ? "Shu An" : "Mei Lan";
  // The name may belong to a real player, who mustn't be taken for a villager: that throws.
  if (Ref<Player> known = world.accounts.Role(name))
    return IsOfVillage(*known) ? known : throw std::runtime_error("somebody else is called " + name);
  const int roleKey = isMan ? 2 : 6;
  Ref<Player> who = New<Player>(world, "", name, 0, ++world.lastGuid, roleKey);
  auto kind = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(roleKey);
  // For a player of level 95 that is 105, for one of level 30 it is 90. A villager who exists
  // already keeps the old level.
  who->Set({{"Level", std::max(80, level) + 10}, {"Weapon", kind->ShowWeapon}, {"Faction", kind->TricksID}});
  world.accounts.Restore(who);
  return who;
}

// Checks nothing and takes no price; that is up to the callers. Both players' own questions and
// those of others to them end here.
void Marry(Player& one, Player& other, int grade) {
  for (auto [p, partner] : {std::pair(&one, &other), std::pair(&other, &one)}) {
    End(*p);
    EndQuestionsTo(*p, "marriage_is_married");
    p->Set({{"marri_type", grade}, {"marri_day", p->world.Today()}, {"marri_state", int(Married)}});
    ShowTo(*p, *partner);
    p->Set(prop::lover_id, partner->guid);  // set last, because screens react to it
  }
  ShareChild(one, other);
  for (Player* p : {&one, &other}) ShowGifts(*p);
  Grow(one);
  Grow(other);
}

ANSWERS {
  On<ProposeMarriage>([](Player& p, const ProposeMarriage& wish) { Propose(p, wish.role, wish.grade); });
  On<AnswerProposal>([](Player& p, const AnswerProposal& his) {
    if (Ref<Player> proposer = p.world.accounts.WithGuid(his.role)) Answer(p, *proposer, his.grade, his.agrees);
  });
  On<PartFromPartner>([](Player& p, const PartFromPartner& wish) {
    if (!wish.atOnce.value_or(false)) return AskToPart(p);
    if (!PartnerOrWord(p)) return;
    // Accepting the partner's question is free.
    const bool isAsked = p.world.State<Partings>().asked.contains(p.Get(prop::lover_id));
    if (isAsked || Pay(p, {{Gold, PartFromPartner::price}})) {
      Divorce(p, true, isAsked);
    } else {
      p.Notice(CannotPay);
    }
  });
  On<ReplyToParting>([](Player& p, const ReplyToParting& his) { AnswerParting(p, his.agrees, his.question); });
  On<SeeCouples>([](Player& p) {
    constexpr size_t shown = 99;
    std::vector<std::tuple<int, Ref<Player>, Ref<Player>>> couples;
    for (auto& [name, one] : p.world.accounts.AllRoles()) {
      Ref<Player> other = PartnerOf(*one);
      if (!other || one->guid > other->guid) continue;  // each couple only once
      const auto known = Friends::Find(*one, &Friends::role, other->guid);
      couples.emplace_back(known ? known->intimacy : 0, one, other);
    }
    std::ranges::stable_sort(couples, std::greater(), [](auto& couple) { return std::get<int>(couple); });
    CoupleList told;
    for (auto& [intimacy, one, other] : couples | std::views::take(shown))
      told.couples.push_back({one->name, other->name, intimacy, one->Get(prop::love_lock), other->Get(prop::love_lock),
          one->Get(prop::marri_day)});
    p.Send(told);
  });
  When(Deleted, [](Player& p) {
    // The deleted player counts as agreeing and the partner as not, so the partner keeps the
    // child.
    if (PartnerOf(p)) Divorce(p, true, false, "letter_widowed_text");
  });
  // Divorces players whose partner no longer exists. Older versions didn't.
  When(SceneEntered, [](Player& p) {
    // Nobody agreed, so the child and the days of the gift box stay.
    if (p.Get(prop::lover_id) > 0 && !PartnerOf(p)) Divorce(p, false, false);
  });
  When(SceneEntered, StayInTable<MarryHeartLockCfgLoader, prop::love_lock>);
  When(SceneEntered, [](Player& p) {
    if (Ref<Player> partner = PartnerOf(p)) {
      ShowTo(p, *partner);
      ShowTo(*partner, p);
    }
  });
  When(CameBack, RemindOfOwnQuestion);
  When(SceneEntered, [](Player& p) {  // a change of the place closes the screens with questions
    constexpr double looksAround = 2;
    p.scene->After(looksAround, {&p, [&p](Scene& here) {
      // A player who has moved on within the 2 seconds gets the questions from the timer of the
      // new scene.
      if (p.scene.Get().get() == &here) RemindOfQuestions(p);
    }});
  });
  When(ClockSetBack, [](Player& p) { NotLater(p, {"marri_day", "lovebox_day", "lover_lb_day"}); });
  When(StayedAway, [](Player& p) {  // questions from and to this player end
    End(p);
    if (Ref<Player> partner = PartnerOf(p); partner && p.world.State<Partings>().asked.erase(partner->guid))
      partner->Notice("team_away", {p.name});
    EndQuestionsTo(p, "team_away");
  });

  Word("partner [STATE]: makes a villager a friend who agrees to everything; with 1, the player's husband or wife",
      [](Player& p, Args a) { MeetVillager(p, a.Int(0)); });
}

}  // namespace sandbox
