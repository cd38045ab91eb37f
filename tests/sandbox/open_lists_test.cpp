// Whoever has a list open hears of what others change in it.
#include "net/wire/said.h"
#include "records/guild.h"
#include "records/team.h"
#include "tests/sandbox/players.h"

namespace {
using namespace sandbox;

TEST_F(PlayersTest, ListsThatAreOpenAreToldAgain) {
  for (const char* name : {"Li", "Mei"}) {
    Connect(name);
    Say(name, "set Level 60");
  }
  const struct {
    SERVER_CUSTOM_MESSAGE_ENUM list;
    std::vector<Variant> asks;
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    const char *changes, *told;
  } cases[] = {
      {SERVER_CUSTOMMSG_GUILD, ValuesOf(SeeGuilds()), SeeGuilds::Number, "guild Herons", "Herons"},
      {SERVER_CUSTOMMSG_VIRTUAL_RECORD_FINISH, ValuesOf(SeeTeams()), SeeTeams::Number, "team 0", "Li"},
  };
  for (auto& [list, asks, command, changes, told] : cases) {
    Does("Mei", command, asks);
    Say("Li", changes);
    std::string heard;
    do heard = clients["Mei"]->Await(list);
    while (!heard.empty() && heard.find(told) == heard.npos);
    EXPECT_NE(heard, "") << changes;
  }
}
}  // namespace
