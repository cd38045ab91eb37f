#pragma once
#include <functional>
#include <map>
#include <span>
#include <string>

#include "base/text.h"
#include "base/variant.h"
#include "net/wire/messages.h"

namespace sandbox {
class Player;
class World;

// The arguments of a command, or the words after a text command, from 0 on. What is missing reads as
// 0 or "".
class Args {
 public:
  explicit Args(std::span<const Variant> values) : values_(values) {}
  int Count() const { return int(values_.size()); }
  const Variant& operator[](int index) const { return index >= 0 && index < Count() ? values_[index] : Variant::None; }
  bool Bool(int index) const { return (*this)[index].GetBool(); }
  int Int(int index, int otherwise = 0) const { return index < Count() ? int(Long(index)) : otherwise; }
  int64_t Long(int index) const {
    const Variant& value = (*this)[index];
    return value.type() == VariantType::STRING ? ParseLong(value.GetString()) : value.GetInt64();
  }
  double Real(int index) const { return (*this)[index].GetDouble(); }
  const std::string& Text(int index) const { return (*this)[index].GetString(); }
  Args From(int index) const { return Args(values_.subspan(std::min(size_t(index), values_.size()))); }
  std::span<const Variant> All() const { return values_; }

 private:
  std::span<const Variant> values_;
};

// All that the server answers, filled by the files in this folder before the program begins.
struct AnswerTable {
  using WordAnswer = std::function<std::string(World&, Player*, Args)>;  // the player who says it, if any
  struct WordEntry { std::string usage; WordAnswer answer; };
  std::map<CLIENT_CUSTOM_MESSAGE_ENUM, void (*)(Player&, Args)> commands;
  std::map<std::string, WordEntry, std::less<>> words;
  static AnswerTable& Instance();
};

void On(CLIENT_CUSTOM_MESSAGE_ENUM command, void (*answer)(Player&, Args));

// "item CONFIG [COUNT]: what it does". The answer takes (Player&, Args), or (World&, Args) when nobody
// has to be playing, and may return a text to show.
void AddWord(std::string_view usage, AnswerTable::WordAnswer answer);
Player& NeedPlayer(Player* player);

template <class Answer>
void Word(std::string_view usage, Answer answer) {
  AddWord(usage, [answer](World& world, Player* player, Args args) -> std::string {
    auto run = [&](auto& who) -> std::string {
      if constexpr (std::is_void_v<decltype(answer(who, args))>) return answer(who, args), "";
      else return answer(who, args);
    };
    if constexpr (std::is_invocable_v<Answer, Player&, Args>) return run(NeedPlayer(player));
    else return run(world);
  });
}

// Runs a command of a player's client. One that nobody answers is logged.
void Answer(Player& player, CLIENT_CUSTOM_MESSAGE_ENUM command, Args args);

// Runs a text command: words between blanks, or between quotes. What it has to say; a mistake begins
// with "failed: ".
std::string Say(World& world, Player* player, std::string_view line);

}  // namespace sandbox
