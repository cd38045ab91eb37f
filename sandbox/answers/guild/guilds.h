#pragma once  // To know the guild of a player and who is in it, on the server: GuildOf, MembersOf, Contribute
#include "records/guild.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/kept.h"

namespace sandbox {

struct StoreLine {
  FIELD(std::string, name);
  FIELD(int64_t, role);
  FIELD(std::string, date);
  FIELD(int, config);
  FIELD(int, worth);
  FIELD(int, kind);  // 1: given, 2: taken
  FIELD(int, position);
};
// Its members are the roles whose "GuildGuid" is its number.
struct GuildHouse {
  FIELD(std::string, name);
  FIELD(std::string, notice);
  FIELD(int, level, 1);
  FIELD(int, funds);
  FIELD(int, joinFlag, 1);  // 0: whoever asks is taken in at once
  FIELD(std::vector<int64_t>, askers);
  FIELD(std::vector<int64_t>, invited);  // by its leader or aide: they come in without waiting
  FIELD(ById<KeptThing>, store);  // by place, from 1 on
  FIELD(int, lastPlace);  // each is used once: whoever asks for a piece that has gone gets no other one
  FIELD(std::vector<StoreLine>, log);
  FIELD(int, food);             // what the beast has eaten
  FIELD(int, beastFlag);        // 0: it sleeps, 1: it is awake
  FIELD(int64_t, beastWeek);    // in which it was woken so often
  FIELD(int, beastCount);
};
struct Guilds {
  FIELD(int, last, 18000);
  FIELD(ById<GuildHouse>, all);
};

// He has joined one, or is in none any more.
inline constinit Moment<Player&> GuildChanged;

GuildHouse* GuildOf(Player& p);  // none: he is in no guild
GuildHouse* GuildOf(World& world, int64_t guild);
std::vector<Ref<Player>> MembersOf(World& world, int64_t guild);
Ref<Player> LeaderOf(World& world, int64_t guild);  // none: nobody is in it any more
std::vector<int> GuildsByRank(World& world);         // all guilds, the best first
int GradeOf(World& world, int64_t guild);             // by its place in the league, once that has met
bool LeadsGuild(Player& p);  // as its leader or aide
bool IsGuildLeader(Player& p);
void EmptyStore(Player& p);  // before it ends with its guild: he has what his points pay, the best first
void ShowGuildNews(Player& p);  // by red points: who asks to join, and what waits for him

// What a member has done for his guild: it counts for him until Monday, and fills the funds.
void Contribute(Player& p, int amount);
int WeekOf(Player& p);  // what he has done since Monday
int64_t WeekNow(const World& world);  // its number

template <IsMessage Message>
void TellMembers(World& world, int64_t guild, const Message& message) {
  for (auto& who : MembersOf(world, guild)) who->Send(message);
}
ServerError MayRenameGuild(Player& p, std::string_view name);  // its leader may, when it can be called so
void RenameGuild(Player& p, const std::string& name);

}  // namespace sandbox
