/*
 * Keeps one table of request handlers and server commands, and runs the entry that fits. Entries
 * arrive while static objects are built, so clashes are only collected as text at that time. A
 * request passes through Answer, which finds the handler, turns away repeats, runs the handler
 * inside a Deal and notes what it did, so that later repeats can be compared with it. A server
 * command passes through Say, which splits the line into words and turns failures into text. Both
 * hand over their values as Args, whose readers throw when a value doesn't fit.
 */
#include "sandbox/answers/table.h"

#include <cmath>

#include "base/call_path.h"
#include "base/log.h"
#include "base/nearest.h"
#include "base/watched_step.h"
#include "net/server_talk.h"
#include "sandbox/answers/asked_for.h"
#include "sandbox/answers/called_command.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/world/client_knows.h"
#include "sandbox/world/deal.h"
#include "sandbox/world/world.h"

namespace sandbox {

// ---- values of requests and server commands

static std::runtime_error Refused(int index, const Variant& value) {
  return std::runtime_error("argument " + std::to_string(index) + " can't be " + value.ToString().substr(0, 40));
}
// A type of its own, so that Say can tell a word that reads more values than its usage names from
// a failure of the command itself.
struct WrongUsage : std::runtime_error {
  using runtime_error::runtime_error;
};
void Args::RefuseIndex(int index) const {
  throw WrongUsage(Format("its answer reads value {0}, and its usage names {1} of them, from 0 on", {index, most_}));
}
int Args::Int(int index, int otherwise) const {
  if ((*this)[index].IsEmpty()) return otherwise;
  const int64_t value = Long(index);
  // The cast drops the upper 32 bits, so a value that doesn't fit comes back changed: 5000000000
  // becomes 705032704 and is refused. A missing value reads as 0 and never gets to this throw.
  if (value != int(value)) throw Refused(index, values_[size_t(index)]);
  return int(value);
}
int64_t Args::Long(int index) const {
  const Variant& value = (*this)[index];
  // The words of a server command arrive as text, even numbers, so text is parsed here.
  return value.type() == VariantType::STRING ? ParseLong(value.GetString()) : value.GetInt64();
}
double Args::Real(int index) const {
  const double value = (*this)[index].GetDouble();
  // NaN would slip through range checks in handlers, because comparisons with < or > are false for
  // it.
  if (!std::isfinite(value)) throw Refused(index, value);
  return value;
}
std::vector<Variant> Args::First(int count) const {
  std::vector<Variant> values;
  // First(3) of the single value 7 gives 7, 0, 0. Values beyond the count are dropped.
  for (int i = 0; i < count; ++i) values.push_back(i < Count() ? values_[size_t(i)] : Variant(0));
  return values;
}

// ---- request handlers

AnswerTable& AnswerTable::Instance() {
  // Built at the first call, because other files add entries during static initialization, whose
  // order between files isn't fixed.
  static AnswerTable table;
  return table;
}

// An exception before main would end the program at the first clash. The text gathers all of them,
// one on each line.
static void AddDouble(const std::string& what, Here place, Here other) {
  std::string& doubles = AnswerTable::Instance().doubles;
  doubles += (doubles.empty() ? "two answers to " : "\ntwo answers to ") + what + ", at " + PlaceIn(other) +
      " and at " + PlaceIn(place);
}

void Add(CLIENT_CUSTOM_MESSAGE_ENUM command, std::optional<int64_t> first, AnswerTable::Command answer) {
  // The entry that came first stays in the table, and the new one is only reported.
  auto [known, isNew] = AnswerTable::Instance().commands.try_emplace({command, first}, answer);
  if (isNew) return;
  const std::string name(NameOf(command)), called = name.empty() ? std::to_string(int(command)) : name;
  AddDouble(called + (first ? " " + std::to_string(*first) : ""), answer.place, known->second.place);
}

void AddWord(std::string_view usage, AnswerTable::WordAnswer answer, Here place) {
  const std::string name(usage.substr(0, usage.find_first_of(" :")));
  AnswerTable::WordEntry word{std::string(usage), std::move(answer), place};
  auto [known, isNew] = AnswerTable::Instance().words.try_emplace(name, std::move(word));
  if (!isNew) AddDouble("the word " + name, place, known->second.place);
}

Player& NeedPlayer(Player* player) { return player ? *player : throw std::runtime_error("nobody is playing"); }

static const AnswerTable::Command* Find(CLIENT_CUSTOM_MESSAGE_ENUM command, int64_t first) {
  auto& commands = AnswerTable::Instance().commands;
  // An exact first value wins: with one handler for 502104 and one for any value, 502104 goes to
  // the former and 7 to the latter.
  auto found = commands.find({command, first});
  if (found == commands.end()) found = commands.find({command, {}});
  return found == commands.end() ? nullptr : &found->second;
}
std::string CalledCommand(CLIENT_CUSTOM_MESSAGE_ENUM command, int64_t first) {
  const AnswerTable::Command* known = Find(command, first);
  return std::string(known && !known->reads.empty() ? known->reads : NameOf(command));
}

// The requests that have taken something from a player, or changed something for nothing, until the player's client
// hears of it. On a slow line people tap again because nothing seems to happen. The second tap must not take anything. If
// there is nothing more to do, it must not tell the player that this is impossible, or that somebody else was faster.
struct DoneUnheard {
  using EndsWithServer = void;
  struct Request {
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    // A copy, because Args only points to values that it doesn't own.
    std::vector<Variant> values;
    int64_t since;  // by RealNow
    // Decides what a repeat meets: if true, it is dropped; if false, it still runs, with its deal
    // marked as a second tap.
    bool hasTaken;
  };
  std::vector<Request> all;
};
static bool IsSecondTap(Player& player, CLIENT_CUSTOM_MESSAGE_ENUM command, Args args, bool hasTaken) {
  auto& unheard = player.State<DoneUnheard>().all;
  // Games that repeat a step by themselves ask for the next one at once, often faster than the average.
  if (player.client && player.client->HasAnswer()) unheard.clear();
  // Once the client has heard of a request's outcome, an equal request counts as a new wish.
  std::erase_if(unheard, [known = KnownUntil(player)](auto& each) { return each.since <= known; });
  return std::ranges::any_of(unheard, [&](auto& each) {
    return each.hasTaken == hasTaken && each.command == command && std::ranges::equal(each.values, args);
  });
}

void Answer(Player& player, CLIENT_CUSTOM_MESSAGE_ENUM command, Args args) {
  const std::string called = CalledCommand(command, args.Long(0));
  std::string name(NameOf(command).empty() ? called : NameOf(command));
  if (name.empty()) name = std::to_string(int(command));
  const AnswerTable::Command* found = Find(command, args.Long(0));
  if (!found) {
    player.Notice("error_unanswered", {name});
    if (MayLog(player))
      LogInfo(Format("sandbox: nobody answers {0} {1} of client/records; On<...> in sandbox/answers does",
          {name, args[0].ToString()}));
    return;
  }
  const std::string answer = called + " (" + PlaceIn(found->place) + ")";
  const WatchedStep step(answer);
  // A failure in here travels up to the catch of the outer request and fails its whole deal.
  if (player.deal) return found->answer(player, args);  // part of another request of the player
  if (IsSecondTap(player, command, args, true)) return;
  Deal deal(player);
  deal.isSecondTap = IsSecondTap(player, command, args, false);
  try {
    found->answer(player, args);
    const bool isNoted = player.world.notesRequests && command != RunServerCommand::Number;
    const std::string forNothing = isNoted ? player.ledger.GainedForNothing() : "";
    // Stands inside the try, so that a failure while ending leads to Fail as well.
    deal.End(answer);
    if (isNoted)
      player.State<AskedFor>().Note({command, {args.begin(), args.end()}, answer, forNothing}, player.ledger.InWords());
  } catch (const std::exception& error) {
    if (MayLog(player)) {
      LogError(Format("sandbox: {0} {1}: {2}", {int(command), answer, error.what()}));
      CallPath::TellOf(error);
    }
    deal.Fail(answer);
  }
  // Reached after a failure too, so what the ledger holds by now decides whether the request is
  // noted.
  const bool hasTaken = !player.ledger.Lost().empty();
  // The same server command can be meant twice.
  if (command != RunServerCommand::Number && (hasTaken || player.ledger.HasGained() || !player.ledger.others.empty()))
    player.State<DoneUnheard>().all.push_back({command, {args.begin(), args.end()}, RealNow(), hasTaken});
  LookForMore(player);
}

static std::vector<Variant> Words(std::string_view line) {
  std::vector<Variant> words;
  for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos;) {
    const bool quoted = line[at] == '"';
    if (quoted) ++at;
    // The line: give "two words" 5 becomes three words: give, two words, 5. Without a closing
    // quote the word goes on to the end of the line.
    const size_t end = std::min(line.find_first_of(quoted ? "\"" : " \t\r", at), line.size());
    words.emplace_back(line.substr(at, end - at));
    at = end + quoted;
  }
  return words;
}

// Returns how many values a usage such as "item CONFIG [COUNT]: what it does" allows.
static int ValuesIn(std::string_view usage) {
  const std::string_view named = usage.substr(0, usage.find(':'));
  // Counts the blanks before the colon, so a usage needs exactly one blank before each value:
  // "item CONFIG [COUNT]" allows 2.
  return named.find("...") == named.npos ? int(std::ranges::count(named, ' ')) : INT_MAX;
}

std::string Say(World& world, Player* player, std::string_view line) {
  const std::vector<Variant> words = Words(line);
  if (words.empty()) return "";
  auto& known = AnswerTable::Instance().words;
  auto found = known.find(words[0].GetString());
  if (found == known.end()) {
    std::vector<std::string> names;
    for (auto& [name, word] : known) names.push_back(name);
    const std::string said = words[0].GetString();
    return "failed: the server has no word \"" + said + "\"" + OrNearest(said, names) + "; see help";
  }
  const WatchedStep step(line);
  try {
    return found->second.answer(world, player, Args(std::span(words).subspan(1), ValuesIn(found->second.usage)));
  } catch (const WrongUsage& error) {
    // This catch must stand before the one for std::exception, which would take this type too. It
    // names the place of the word, because the mistake is there and not in the line.
    return "failed: " + PlaceIn(found->second.place) + ": " + error.what();
  } catch (const std::exception& error) {
    CallPath::TellOf(error, CallPath::Told::Now);  // the failure ends the script that has sent the command
    return std::string("failed: ") + error.what();
  }
}

}  // namespace sandbox
