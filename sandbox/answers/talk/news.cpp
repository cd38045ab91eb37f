/*
 * Sends news to each given player in two forms with the same key, a chat line and a scrolling
 * notice. The handlers for levels and drops, and the word for typing news, pass the world to
 * TellNews, which picks the players from Playing.
 */
#include "sandbox/answers/talk/news.h"

#include "records/chat.h"
#include "records/notices.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/drops.h"
#include "tables/equipment.h"

namespace sandbox {

void TellNews(World& world, const std::string& key, const std::vector<std::string>& values) {
  TellNews(world.accounts.Playing(), key, values);
}
void TellNews(const std::vector<Ref<Player>>& whom, const std::string& key, const std::vector<std::string>& values) {
  const SystemLine chat{key, {values.begin(), values.end()}};
  SystemNotice bar{.kind = SystemNotice::Scrolls, .key = key};
  for (const std::string& value : values) {
    // The notice needs a text key for an item: 1234 becomes "name_1234", while the chat line keeps
    // the number.
    const bool isThing = ToNumber<int>(value) && key == "chat_news_found";
    bar.values.emplace_back(isThing ? "name_" + value : value);
  }
  for (const Ref<Player>& who : whom) {
    who->Send(chat);
    who->Send(bar);
  }
}

ANSWERS {
  When(LevelReached, [](Player& p, int level) {
    constexpr int worthTelling = 100;
    // Level 200 is told, level 250 isn't.
    if (level % worthTelling == 0) TellNews(p.world, "chat_news_level", {p.name, std::to_string(level)});
  });
  When(ThingsLeft, [](Player& p, SceneObject&, const Amounts& left) {
    constexpr int best = 5;  // colour
    // Returns at the first piece that is good enough, so one drop makes one piece of news at most.
    for (auto [thing, count] : left)
      if (auto piece = FindPiece(thing); piece && piece->Color >= best)
        return TellNews(p.world, "chat_news_found", {p.name, std::to_string(thing)});
  });
  Word("news KEY [WORDS...]: shows all players a message in the chat and across the top of the screen",
      [](World& w, Args a) {
    std::vector<std::string> values;
    // Starts at 1, because word 0 is the key.
    for (int i = 1; i < a.Count(); ++i) values.push_back(a.Text(i));
    TellNews(w, a.Text(0), values);
  });
}

}  // namespace sandbox
