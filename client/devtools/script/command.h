#pragma once
#include <stdexcept>
#include <string>
#include <vector>

#include "base/registry.h"
#include "base/routine.h"
#include "base/variant.h"

// What one command of a script has to say, as a line of JSON.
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

// A command of the scripted player: a class in this folder, and a line in the list of tests/play/README.md. Rooms can't have
// their own, since they stand below this one; what only the server has to do is a Word there, see sandbox/README.md.
//
//   struct DanceCommand : ScriptCommand {
//     Routine Run() override {
//       if (words.size() < 2) throw ScriptError("dance with whom?");
//       co_await NextFrame();
//       answer.Add("steps", 3);
//     }
//   };
//   REGISTER_AS(DanceCommand, "script dance");
class ScriptCommand : public Object {
 public:
  using Family = ScriptCommand;
  std::string line;                // all of it
  std::vector<std::string> words;  // the command itself is the first
  ScriptAnswer answer;
  virtual Routine Run() = 0;

 protected:
  const std::string& Word(size_t index, std::string_view what) const;  // a ScriptError when it is missing
  std::string Rest(size_t index) const;  // the line from that word on
  double Number(size_t index, double otherwise) const;
  Vec2 Place() const;  // the first two numbers; a ScriptError when they are none
  // the words from there on: numbers, texts, and things such as item:6:1
  void AddValues(size_t index, QuickVarList& values) const;
  Routine WaitFor(std::string what, double seconds, Callback<bool()> isSo);
};

Routine RunScriptLine(std::string line);  // prints the answer; throws when the command fails
