/*
 * Shows which request first lets a chosen command give or take something. The server command
 * stores the wanted command in the world's state, and AskInHaste tries it for whichever player has
 * just asked, then judges the result by its text. The first success is logged and clears the
 * state.
 */
#include "sandbox/devtools/haste.h"

#include "base/log.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/asked_for.h"
#include "sandbox/answers/called_command.h"

namespace sandbox {

// Part of the world's state, so there is one for all players, and a new "hasty" replaces it.
struct Haste {
  using EndsWithServer = void;
  std::string command;  // "" while nobody is hasty
  std::vector<Variant> values;
};

static std::string CommandIn(std::string_view asked) { return std::string(asked.substr(0, asked.find(' '))); }
static bool HasBrought(std::string_view asked) {
  return asked.find(": takes ") != asked.npos || asked.find(": gives ") != asked.npos;
}

void AskInHaste(Player& p, const std::string& asked) {
  Haste& haste = p.world.State<Haste>();
  if (haste.command.empty()) return;
  std::string came = asked;
  // If the player has sent the command himself, it isn't sent again; his own result is judged.
  if (CommandIn(asked) != haste.command) {
    const auto& commands = AnswerTable::Instance().commands;
    const auto known = std::ranges::find_if(commands,
        [&](auto& entry) { return CalledCommand(entry.first.first, entry.first.second.value_or(0)) == haste.command; });
    if (known == commands.end()) return;
    p.world.isMute = true;  // the player's game must not notice
    Answer(p, known->first.first, Args(haste.values));
    p.world.isMute = false;
    // Emptied on reading, so that this result isn't taken for that of a later request.
    came = std::exchange(p.State<AskedFor>().latest, "");
  }
  if (!HasBrought(came)) return;
  const std::string after = came == asked ? "not before he asks" : "after " + asked.substr(0, asked.find(": "));
  LogInfo(Format("in haste: {0}: {1}", {came.substr(0, came.find(": ")), after}));
  haste = {};
}

ANSWERS {
  Word(
      "hasty COMMAND VALUES...: from now on also sends COMMAND after each request of a player, until it gives or takes "
      "something",
      [](World& w, Args a) {
    NeedNotes(w);
    Haste haste{a.Text(0), {}};
    for (const Variant& word : a.From(1)) {
      // 7 is stored as an int. 3000000000 doesn't survive the conversion to int and stays an
      // int64_t; what isn't a whole number stays text.
      const auto number = ToNumber<int64_t>(word.GetString());
      if (!number) haste.values.push_back(word);
      else if (*number == int(*number)) haste.values.emplace_back(int(*number));
      else haste.values.emplace_back(*number);
    }
    w.State<Haste>() = haste;
  });
}

}  // namespace sandbox
