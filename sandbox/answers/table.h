#pragma once
#include <climits>
#include <functional>
#include <map>
#include <optional>
#include <source_location>
#include <span>
#include <string>

#include "base/text.h"
#include "base/variant.h"
#include "net/wire/said.h"

namespace sandbox {
class Player;
class World;

// The arguments of a command, or the words after a text command, from 0 on: nobody takes them out of their list
// himself.
// What is missing reads as 0 or "". A number that can't be what is asked for refuses the command: read all before
// anything changes. A word has no more of them than its usage names.
class Args {
 public:
  explicit Args(std::span<const Variant> values, int most = INT_MAX) : values_(values), most_(most) {}
  int Count() const { return int(values_.size()); }
  const Variant& operator[](int index) const {
    if (index >= most_) RefuseIndex(index);
    return index >= 0 && index < Count() ? values_[size_t(index)] : Variant::None;
  }
  bool Bool(int index) const { return (*this)[index].GetBool(); }
  int Int(int index, int otherwise = 0) const;        // refuses what is no whole number of 32 bits
  int64_t Long(int index) const;
  double Real(int index) const;                       // refuses what is no number
  const std::string& Text(int index) const { return (*this)[index].GetString(); }

  Args From(int index) const { return Args(values_.subspan(std::min(size_t(std::max(index, 0)), values_.size()))); }
  std::vector<Variant> First(int count) const;  // as many as that, whatever was sent
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }

 private:
  [[noreturn]] void RefuseIndex(int index) const;
  std::span<const Variant> values_;
  int most_;
};

// All that the server answers, filled by the files in this folder before the program begins.
struct AnswerTable {
  using CommandAnswer = std::function<void(Player&, Args)>;
  using WordAnswer = std::function<std::string(World&, Player*, Args)>;  // the player who says it, if any
  struct Command {
    CommandAnswer answer;
    std::source_location place;
    std::string_view reads = {};  // the struct that it takes, if any: "MakeWish"
  };
  struct WordEntry {
    std::string usage;
    WordAnswer answer;
    std::source_location place;
  };
  // By the message and its first argument, or without one for any.
  std::map<std::pair<CLIENT_CUSTOM_MESSAGE_ENUM, std::optional<int64_t>>, Command> commands;
  std::map<std::string, WordEntry, std::less<>> words;
  std::string doubles;  // what two places answer; a server does not start with any
  static AnswerTable& Instance();
};

using Here = std::source_location;
void Add(CLIENT_CUSTOM_MESSAGE_ENUM command, std::optional<int64_t> first, AnswerTable::Command answer);
inline void On(CLIENT_CUSTOM_MESSAGE_ENUM command, AnswerTable::CommandAnswer answer, Here place = Here::current()) {
  Add(command, {}, {std::move(answer), place});
}
inline void On(CLIENT_CUSTOM_MESSAGE_ENUM command, int64_t first, AnswerTable::CommandAnswer answer,
    Here place = Here::current()) {
  Add(command, first, {std::move(answer), place});
}

// To a command of client/records: On<MakeWish>([](Player& p, const MakeWish& wish) { ... }), or [](Player& p) where it
// says no more. On<RaiseEvent>(502104, ...) answers the one whose first value is that: an item's id, a rule's id. It
// goes before the answer to any other.
template <IsCommand Command, class Answer>
AnswerTable::CommandAnswer Reading(Answer answer) {
  return [answer](Player& player, Args args) {
    const Command command = ReadSaid<Command>({args.begin(), args.end()});  // also where the answer doesn't look at it
    if constexpr (std::is_invocable_v<Answer, Player&>) answer(player);
    else answer(player, command);
  };
}
template <IsCommand Command, class Answer>
void On(Answer answer, Here place = Here::current()) {
  Add(Command::Number, Command::First, {Reading<Command>(answer), place, said::NameOfType<Command>()});
}
template <IsCommand Command, class Answer>
void On(int64_t first, Answer answer, Here place = Here::current()) {
  static_assert(!Command::First);
  Add(Command::Number, first, {Reading<Command>(answer), place, said::NameOfType<Command>()});
}

// "item CONFIG [COUNT]: what it does". The answer takes (Player&, Args), or (World&, Args) when nobody
// has to be playing, and may return a text to show.
void AddWord(std::string_view usage, AnswerTable::WordAnswer answer, Here place);
Player& NeedPlayer(Player* player);

template <class Answer>
void Word(std::string_view usage, Answer answer, Here place = Here::current()) {
  AddWord(usage, [answer](World& world, Player* player, Args args) -> std::string {
    auto run = [&](auto& who) -> std::string {
      if constexpr (std::is_void_v<decltype(answer(who, args))>) return answer(who, args), "";
      else return answer(who, args);
    };
    if constexpr (std::is_invocable_v<Answer, Player&, Args>) return run(NeedPlayer(player));
    else return run(world);
  }, place);
}

// Runs a command of a player's client. One that nobody answers is logged.
void Answer(Player& player, CLIENT_CUSTOM_MESSAGE_ENUM command, Args args);

// Runs a text command: words between blanks, or between quotes. What it has to say; a mistake begins
// with "failed: ".
std::string Say(World& world, Player* player, std::string_view line);

}  // namespace sandbox
