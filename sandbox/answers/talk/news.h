#pragma once  // To tell all players the news, in the chat and across the top of the screen: TellNews
#include <string>
#include <vector>

#include "base/object.h"

namespace sandbox {
class Player;
class World;

// `key` is a text of the chat. `values` are names, keys or IDs of items.
//
//   TellNews(p.world, "chat_news_level", {p.name, "100"});
void TellNews(World& world, const std::string& key, const std::vector<std::string>& values);
void TellNews(const std::vector<Ref<Player>>& whom, const std::string& key, const std::vector<std::string>& values);

}  // namespace sandbox
