#pragma once
#include <stdexcept>
#include <string>
#include <vector>

#include "base/registry.h"
#include "base/routine.h"
#include "base/variant.h"

// The result of a script command, as a line of JSON.
class ScriptAnswer {
 public:
  void Add(std::string_view name, const Variant& value);
  void AddList(std::string_view name, const std::vector<ScriptAnswer>& entries);
  void AddTexts(std::string_view name, const std::vector<std::string>& texts);
  void AddNumbers(std::string_view name, const std::vector<double>& numbers);
  std::string Json() const { return "{" + members_ + "}"; }
  void Print() const;

 private:
  std::string& Member(std::string_view name);
  std::string members_;
};

struct ScriptError : std::runtime_error {
  using runtime_error::runtime_error;
};

// A command for scripts that play the game. To add one, write a class in this folder, and describe it in the list of
// tests/play/README.md. Other folders can't have their own, because they must not depend on this one. For things that
// only the server does, add a server command, see sandbox/README.md.
//
//   struct DanceCommand : ScriptCommand {
//     Routine Run() override {
//       if (words.size() < 2) throw ScriptError("name a partner");
//       co_await NextFrame();
//       answer.Add("steps", 3);
//     }
//   };
//   REGISTER_AS(DanceCommand, "script dance");
class ScriptCommand : public Object {
 public:
  using Family = ScriptCommand;
  std::string line;                // the whole line
  std::vector<std::string> words;  // the first word is the command
  ScriptAnswer answer;
  virtual Routine Run() = 0;

 protected:
  // Throws a ScriptError if the word is missing; `what` describes it.
  const std::string& Word(size_t index, std::string_view what) const;
  std::string Rest(size_t index) const;  // returns the line from that word on
  double Number(size_t index, double otherwise) const;
  Vec2 Place() const;  // returns the first two numbers; throws a ScriptError if they are missing
  // Adds the words from `index` on: numbers, texts, and items such as item:6:1.
  void AddValues(size_t index, QuickVarList& values) const;
  Routine WaitFor(std::string what, double seconds, Callback<bool()> isSo);
};

Routine RunScriptLine(std::string line);  // prints the result; throws if the command fails
