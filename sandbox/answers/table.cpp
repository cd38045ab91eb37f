#include "sandbox/answers/table.h"

#include "base/log.h"
#include "sandbox/world/world.h"

namespace sandbox {

AnswerTable& AnswerTable::Instance() {
  static AnswerTable table;
  return table;
}

void On(CLIENT_CUSTOM_MESSAGE_ENUM command, void (*answer)(Player&, Args)) {
  if (!AnswerTable::Instance().commands.emplace(command, answer).second)
    LogError("two answers to " + std::string(NameOf(command)));
}

void AddWord(std::string_view usage, AnswerTable::WordAnswer answer) {
  const std::string name(usage.substr(0, usage.find_first_of(" :")));
  if (!AnswerTable::Instance().words.emplace(name, AnswerTable::WordEntry{std::string(usage), std::move(answer)}).second)
    LogError("two meanings of the word " + name);
}

Player& NeedPlayer(Player* player) {
  return player ? *player : throw std::runtime_error("nobody is playing");
}

void Answer(Player& player, CLIENT_CUSTOM_MESSAGE_ENUM command, Args args) {
  auto& commands = AnswerTable::Instance().commands;
  auto found = commands.find(command);
  if (found == commands.end()) return LogInfo(Format("sandbox: no answer to {0} {1}", {int(command), NameOf(command)}));
  try {
    found->second(player, args);
  } catch (const std::exception& error) {
    LogError(Format("sandbox: {0}: {1}", {NameOf(command), error.what()}));
  }
}

static std::vector<Variant> Words(std::string_view line) {
  std::vector<Variant> words;
  for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos;) {
    const bool quoted = line[at] == '"';
    if (quoted) ++at;
    const size_t end = std::min(line.find_first_of(quoted ? "\"" : " \t\r", at), line.size());
    words.emplace_back(line.substr(at, end - at));
    at = end + quoted;
  }
  return words;
}

std::string Say(World& world, Player* player, std::string_view line) {
  const std::vector<Variant> words = Words(line);
  if (words.empty()) return "";
  auto& known = AnswerTable::Instance().words;
  auto found = known.find(words[0].GetString());
  if (found == known.end()) return "failed: no word " + words[0].GetString() + "; see help";
  try {
    return found->second.answer(world, player, Args(words).From(1));
  } catch (const std::exception& error) {
    return std::string("failed: ") + error.what();
  }
}

}  // namespace sandbox
