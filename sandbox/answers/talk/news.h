#pragma once  // To tell everybody who plays, or only some, what has happened, in the chat and across the top of the screen: TellNews
#include <string>
#include <vector>

#include "base/object.h"

namespace sandbox {
class Player;
class World;

// A text of the chat with its values: names, keys, or numbers of things.
//
//   TellNews(p.world, "chat_news_level", {p.name, "100"});
void TellNews(World& world, const std::string& key, const std::vector<std::string>& values);
void TellNews(const std::vector<Ref<Player>>& whom, const std::string& key, const std::vector<std::string>& values);

}  // namespace sandbox
