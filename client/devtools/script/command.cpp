/*
 * Turns a line of text into a command object, runs it and prints its answer as one line of JSON.
 * RunScriptLine finds the class by the first word and fills in the line, the words and the answer
 * before Run starts, because the helpers for reading arguments depend on them. The answer grows as
 * text while Run works and is printed only when Run has finished; a ScriptError passes through to
 * the caller instead.
 */
#include "devtools/script/command.h"

#include <chrono>
#include <iostream>
#include <nlohmann/json.hpp>

#include "base/clock.h"
#include "base/nearest.h"
#include "base/text.h"
#include "net/net_object_manager.h"
#include "platform/device/frame_time.h"

// Bytes that aren't valid UTF-8 are replaced, since dump would otherwise throw on them.
static std::string Quoted(std::string_view text) {
  return nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}
static std::string ValueText(const Variant& value) {
  switch (value.type()) {
    case VariantType::NONE: return "null";
    case VariantType::BOOL: return value.GetBool() ? "true" : "false";
    case VariantType::FLOAT:
    case VariantType::DOUBLE: return nlohmann::json(value.GetDouble()).dump();
    case VariantType::STRING: return Quoted(value.GetString());
    case VariantType::OBJECT:
    case VariantType::POINT: return Quoted(value.ToString());
    default: return std::to_string(value.GetInt64());
  }
}

void ScriptAnswer::Print() const {
  std::cout.clear();  // a full disk may have room again
  // The flush hands the line to a reading program at once, even through a pipe.
  std::cout << Json() << std::endl;
}
// Writes the comma and the name, so the caller must append exactly one value straight away. Adding
// "steps" after "ok" gives "ok":true,"steps":3. Repeated names are not merged.
std::string& ScriptAnswer::Member(std::string_view name) {
  if (!members_.empty()) members_ += ',';
  return members_ += Quoted(name) + ":";
}
void ScriptAnswer::Add(std::string_view name, const Variant& value) { Member(name) += ValueText(value); }

template <class List, class Show>
static std::string Joined(const List& list, Show show) {
  std::string text;
  // An empty text marks the first entry. This works because no entry is shown as an empty string:
  // even an empty one gives {} or a pair of quotes.
  for (auto& entry : list) text += (text.empty() ? "" : ",") + show(entry);
  return "[" + text + "]";
}
void ScriptAnswer::AddList(std::string_view name, const std::vector<ScriptAnswer>& entries) {
  Member(name) += Joined(entries, [](const ScriptAnswer& entry) { return entry.Json(); });
}
void ScriptAnswer::AddTexts(std::string_view name, const std::vector<std::string>& texts) {
  Member(name) += Joined(texts, [](const std::string& text) { return Quoted(text); });
}
void ScriptAnswer::AddNumbers(std::string_view name, const std::vector<double>& numbers) {
  // Keeps two decimals: 3.14159 becomes 314 and then 3.14.
  Member(name) += Joined(numbers, [](double number) { return nlohmann::json(std::round(number * 100) / 100).dump(); });
}

const std::string& ScriptCommand::Word(size_t index, std::string_view what) const {
  if (index >= words.size()) throw ScriptError(words[0] + ": " + std::string(what) + " is missing");
  return words[index];
}

std::string ScriptCommand::Rest(size_t index) const {
  size_t at = 0;
  // Each round skips one word and the spaces after it, so index 1 of "run startai 100001" gives
  // "startai 100001". Spaces further on stay as they were written.
  for (size_t word = 0; word < index && at != line.npos; ++word) at = line.find_first_not_of(' ', line.find(' ', at));
  return at == line.npos ? "" : line.substr(at);
}

double ScriptCommand::Number(size_t index, double otherwise) const {
  // Only a missing word gives `otherwise`; Place therefore tests its words with ToNumber before it
  // calls this.
  return index < words.size() ? ParseDouble(words[index]) : otherwise;
}

Vec2 ScriptCommand::Place() const {
  if (words.size() < 3 || !ToNumber<double>(words[1]) || !ToNumber<double>(words[2]))
    throw ScriptError(words[0] + ": write x and z, as in " + words[0] + " 40 55");
  return {Number(1, 0), Number(2, 0)};
}

// Returns an item: "item:17:1" is the one in slot 1 of container 17, "item:6:20210001" the first of that kind in
// container 6.
static Ref<NetObject> ThingNamed(std::string_view word) {
  const auto parts = Split(word, ':');
  // Null means that the word isn't written as an item, so AddValues goes on to try it as a number
  // or text. An item that can't be found throws instead.
  if (parts.size() != 3 || parts[0] != "item") return nullptr;
  constexpr int places = 10'000;
  const int place = ParseInt(parts[2]);
  Ref<NetView> view = NetObjectManager::GetView(E_VIEW_ID_DEF(ParseInt(parts[1])));
  Ref<NetObject> thing = !view ? nullptr : place > places ? view->GetViewObjectByID(place) : view->GetViewObject(place);
  if (!thing) throw ScriptError("there is no item at " + std::string(word));
  return thing;
}
void ScriptCommand::AddValues(size_t index, QuickVarList& values) const {
  for (size_t i = index; i < words.size(); ++i) {
    std::string word = words[i];
    if (word.starts_with('"')) {  // a value in quotes may have spaces
      while (!word.ends_with('"') && i + 1 < words.size()) word += " " + words[++i];
      // Cuts off the opening quote, and the closing one if there is one: "Iron Sword" has 12
      // characters with its quotes and keeps 10. A quoted "40" stays a text, while a bare 40
      // becomes a number.
      values.AddString(word.substr(1, word.size() - 1 - word.ends_with('"')));
    } else if (Ref<NetObject> thing = ThingNamed(word)) values.AddObject(thing);
    else if (std::optional<int64_t> number = ToNumber<int64_t>(word)) values.AddLong(*number);
    else values.AddString(word);
  }
}

// Waits for both clocks. Frames may run faster than real time, but the server and other processes don't, unless all
// share one clock.
Routine ScriptCommand::WaitFor(std::string what, double seconds, Callback<bool()> isSo) {
  double endOfFrames = FrameClock::RealNow() + seconds;
  auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  while (!isSo()) {
    // While FrameTime::stands is set, the frame clock alone decides. The condition is tested
    // before the time, so one that comes true in the last frame still counts.
    if (FrameClock::RealNow() > endOfFrames && (FrameTime::stands || std::chrono::steady_clock::now() > end))
      throw ScriptError(Format("{0} within {1} s", {what, seconds}));
    co_await NextFrame();
  }
}

Routine RunScriptLine(std::string line) {
  std::vector<std::string> words;
  for (std::string_view word : Split(line, ' '))
    if (!word.empty()) words.emplace_back(word);
  Ref<ScriptCommand> command = words.empty() ? nullptr : MakeByName<ScriptCommand>("script " + words[0]);
  if (!command) {
    std::vector<std::string> known;
    // The names lose their prefix here so that they compare with the word as it was typed.
    for (const ClassInfo* info : ClassesOf(typeid(ScriptCommand)))
      known.emplace_back(info->name.substr(std::string_view("script ").size()));
    throw ScriptError("there is no command " + line + (words.empty() ? "" : OrNearest(words[0], known)));
  }
  command->line = line;
  command->words = std::move(words);
  // Added before Run, so it comes first in the line; a command that throws never gets as far as
  // printing it.
  command->answer.Add("ok", true);
  co_await command->Run();
  command->answer.Print();
}
