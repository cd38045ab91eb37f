/*
 * Shows a message at once if the client is ready for it. Otherwise the key and its values are
 * joined with "#" and kept, or sent as a letter if the player doesn't count as online. Entering a
 * scene starts a wait of two seconds before kept texts are shown, and StayedAway turns them into
 * letters.
 */
#include "sandbox/answers/talk/inform.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/talk/letters.h"

namespace sandbox {

// Messages that the client can't show yet, because the connection is lost or its screens aren't ready.
struct UnreadAnswers {
  FIELD(std::vector<std::string>, texts);  // such as "guild_joined#Herons"
  // Before this time, in milliseconds, messages are kept even if the screen is shown.
  int64_t readsFrom = 0;
};

void Inform(Player& p, const std::string& key, const std::vector<Variant>& values) {
  UnreadAnswers& unread = p.State<UnreadAnswers>();
  if (p.client && p.IsShown() && p.world.Now() >= unread.readsFrom) return p.Notice(key, values);
  std::string text = key;
  for (const Variant& value : values) text += "#" + value.ToString();
  if (p.CountsAsOnline()) unread.texts.push_back(text);
  else SendLetter(p, "letter_meanwhile", text);
}

static void TellAnswers(Player& p) {
  for (const std::string& text : std::exchange(p.State<UnreadAnswers>().texts, {})) {
    // The reverse of the joining in Inform: part 0 is the key, the others are its values.
    const auto parts = Split(text, '#');
    std::vector<Variant> values;
    for (size_t i = 1; i < parts.size(); ++i) values.push_back(std::string(parts[i]));
    p.Notice(std::string(parts[0]), values);
  }
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    constexpr double looksAround = 2;
    const int64_t from = p.State<UnreadAnswers>().readsFrom = p.world.Now() + int64_t(looksAround * 1000);
    p.world.After(looksAround, {&p, [&p, from] {
      // Entering another scene meanwhile sets a new time, so the older timer does nothing and
      // leaves the texts to the newer one.
      if (p.client && p.IsShown() && p.State<UnreadAnswers>().readsFrom == from) TellAnswers(p);
    }});
  });
  When(StayedAway, [](Player& p) {
    for (const std::string& text : std::exchange(p.State<UnreadAnswers>().texts, {}))
      SendLetter(p, "letter_meanwhile", text);
  });
}

}  // namespace sandbox
