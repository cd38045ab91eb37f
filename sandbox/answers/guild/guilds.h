#pragma once  // To know a player's guild and its members on the server: GuildOf, MembersOf
// To count what a member does for the guild: Contribute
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
// A guild. Its members are the roles whose "GuildGuid" is its ID.
struct GuildHouse {
  FIELD(std::string, name);
  FIELD(std::string, notice);
  FIELD(int, level, 1);
  FIELD(int, funds);
  FIELD(int, joinFlag, 1);  // 0: new members are accepted at once
  FIELD(std::vector<int64_t>, askers);
  FIELD(std::vector<int64_t>, invited);  // players invited by the leader or aide; they join without waiting
  FIELD(ById<KeptThing>, store);  // by place, from 1 on
  FIELD(int, lastPlace);  // each place is used only once, so that a late request never gets another piece
  FIELD(std::vector<StoreLine>, log);
  FIELD(int, food);             // what the beast has eaten
  FIELD(int, beastFlag);        // 0: asleep, 1: awake
  FIELD(int64_t, beastWeek);    // beastCount: how often it was woken in the week beastWeek
  FIELD(int, beastCount);
};
struct Guilds {
  FIELD(int, last, 18000);
  FIELD(ById<GuildHouse>, all);
};

// The player has joined a guild or left one.
inline constinit Moment<Player&> GuildChanged;

GuildHouse* GuildOf(Player& p);  // none if the player is in no guild
GuildHouse* GuildOf(World& world, int64_t guild);
std::vector<Ref<Player>> MembersOf(World& world, int64_t guild);
Ref<Player> LeaderOf(World& world, int64_t guild);  // none if the guild has no members
std::vector<int> GuildsByRank(World& world);         // all guilds, the best first
int GradeOf(World& world, int64_t guild);             // by its rank in the league; 0 before the first league
bool LeadsGuild(Player& p);  // true for the leader and the aide
bool IsGuildLeader(Player& p);
// Called before the guild ends: its last player gets the best pieces that the player's points pay for.
void EmptyStore(Player& p);
void ShowGuildNews(Player& p);  // updates the red points for requests to join and for rewards

// Counts what a member has done for the guild: for the member until Monday, and for the guild's funds.
void Contribute(Player& p, int amount);
int WeekOf(Player& p);  // the member's contribution since Monday
int64_t WeekNow(const World& world);  // number of the week

template <IsMessage Message>
void TellMembers(World& world, int64_t guild, const Message& message) {
  for (auto& who : MembersOf(world, guild)) who->Send(message);
}
// Checks whether the player leads the guild and the name is allowed.
ServerError MayRenameGuild(Player& p, std::string_view name);
void RenameGuild(Player& p, const std::string& name);

}  // namespace sandbox
