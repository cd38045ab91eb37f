/*
 * Creates a crowd of roles once and uses the same roles for every list: they ask for friendship,
 * join the guild, appear in its log and are named in the letters. Much of it goes through Say and
 * Answer, as if the players had asked themselves.
 */
#include "records/friends.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/kept.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/talk/letters.h"
#include "tables/guild.h"

namespace sandbox {

// Fills the world up to its limits, to test screens and messages with the longest lists.

static constexpr int members = 50, friends = 100, given = 50, goods = 500, letters = 1200;

// Roles that exist already are used again, so a second call doesn't create more. Adding 100 gives
// each number three digits, from 100 to 199, so all names are equally long.
static std::vector<Ref<Player>> Crowd(World& world) {
  std::vector<Ref<Player>> crowd;
  for (int i = 0; i < friends; ++i) {
    const std::string name = Format("Wanyanmin{0}", {i + 100});  // the longest name that is allowed
    if (!world.accounts.Role(name)) world.accounts.Create(name, 0, name, 1, 0);
    crowd.push_back(world.accounts.Role(name));
    crowd.back()->Set({{"VIPLevel", 12}, {"FightPower", 99'999'999}});
  }
  return crowd;
}

ANSWERS {
  Word(
      "plenty PIECE: gives the player 100 friends, 1200 mails and a guild of 50 whose storage is full of it, and "
      "puts 500 more on the market",
      [](Player& p, Args a) {
    const std::vector<Ref<Player>> crowd = Crowd(p.world);
    for (auto& who : crowd) FriendRequests::Of(p).Put({.name = who->name, .fightPower = who->Int(prop::FightPower)});
    Answer(p, CLIENT_CUSTOMMSG_FRIEND, Args(std::vector<Variant>{5, "", 1}));

    const std::string join = "guild TheWideMarsh";
    Say(p.world, &p, join);
    // The player must have joined by now, because the guild is used without a check.
    GuildHouse& guild = *GuildOf(p);
    // Each pass overwrites the level, which leaves that of the table's last row.
    for (auto& [level, row] : ConfigManager::Get<GuildLevelCfgLoader>()->GetData()) guild.level = level;
    // One fewer than the limit, as the player is a member too: 49 and he make 50.
    for (int i = 0; i + 1 < members; ++i) Say(p.world, crowd[size_t(i)].get(), join);
    for (int place = 1; place <= GuildStorePlaces; ++place) guild.store[place] = KeepNew(p, a.Int(0));
    guild.lastPlace = GuildStorePlaces;
    for (int i = 0; i < given; ++i) {
      StoreLine& line = guild.log.emplace_back();
      line.name = crowd[size_t(i)]->name;
      line.date = "31.12. 23:59";
      line.config = a.Int(0);
      line.kind = 1;
      line.position = guild_pos_member;
    }

    Say(p.world, &p, Format("listings {0} {1} 100", {a.Int(0), goods}));
    // More letters than people, so the names repeat: letter 100 names the first again, and each of
    // the 100 comes up 12 times.
    for (int i = 0; i < letters; ++i)
      SendLetter(p, "letter_gone", "letter_gone_text#" + crowd[size_t(i) % friends]->name);
  });
}

}  // namespace sandbox
