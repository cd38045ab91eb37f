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

// The values of a request, or the words after a server command, counted from 0. Missing values read as 0 or "". A value
// of the wrong type refuses the request, so read all of them before you change anything. A server command gets at most
// as many values as its usage names.
class Args {
 public:
  explicit Args(std::span<const Variant> values, int most = INT_MAX) : values_(values), most_(most) {}
  int Count() const { return int(values_.size()); }
  const Variant& operator[](int index) const {
    if (index >= most_) RefuseIndex(index);
    return index >= 0 && index < Count() ? values_[size_t(index)] : Variant::None;
  }
  bool Bool(int index) const { return (*this)[index].GetBool(); }
  int Int(int index, int otherwise = 0) const;  // refuses anything but a whole number of 32 bits
  int64_t Long(int index) const;
  double Real(int index) const;  // refuses anything but a number
  const std::string& Text(int index) const { return (*this)[index].GetString(); }

  Args From(int index) const { return Args(values_.subspan(std::min(size_t(std::max(index, 0)), values_.size()))); }
  std::vector<Variant> First(int count) const;  // always `count` values, however many were sent
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }

 private:
  [[noreturn]] void RefuseIndex(int index) const;
  std::span<const Variant> values_;
  int most_;
};

// All request handlers and server commands. The files in this folder add theirs before main begins.
struct AnswerTable {
  using CommandAnswer = std::function<void(Player&, Args)>;
  using WordAnswer = std::function<std::string(World&, Player*, Args)>;  // the player that the command acts on, or none
  struct Command {
    CommandAnswer answer;
    std::source_location place;
    std::string_view reads = {};  // the struct that the handler takes, such as "MakeWish", or ""
  };
  struct WordEntry {
    std::string usage;
    WordAnswer answer;
    std::source_location place;
  };
  // By the message and its first value. Handlers for any first value have none.
  std::map<std::pair<CLIENT_CUSTOM_MESSAGE_ENUM, std::optional<int64_t>>, Command> commands;
  std::map<std::string, WordEntry, std::less<>> words;
  std::string doubles;  // requests with two handlers; the server then doesn't start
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

// Handles a request of client/records: On<MakeWish>([](Player& p, const MakeWish& wish) { ... }), or [](Player& p) if
// its values don't matter. On<RaiseEvent>(502104, ...) handles only requests with that first value, such as an item's
// or a rule's ID. It goes before a handler for all values.
template <IsCommand Command, class Answer>
AnswerTable::CommandAnswer Reading(Answer answer) {
  return [answer](Player& player, Args args) {
    // Also checks the values if the handler doesn't use them.
    const Command command = ReadSaid<Command>({args.begin(), args.end()});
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

// `usage` is like "item CONFIG [COUNT]: what it does". The answer takes (Player&, Args), or (World&, Args) if no player
// needs to be online. It may return a text to show.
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

// Runs the handler of a client's request. Requests without a handler are logged.
void Answer(Player& player, CLIENT_CUSTOM_MESSAGE_ENUM command, Args args);

// Runs a server command. Its words stand between blanks or quotes. Returns its answer; after a mistake this begins with
// "failed: ".
std::string Say(World& world, Player* player, std::string_view line);

}  // namespace sandbox
