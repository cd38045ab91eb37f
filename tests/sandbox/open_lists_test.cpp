// Players who have a list open see the changes of others.
#include "records/guild.h"
#include "records/team.h"
#include "tests/sandbox/players.h"

namespace {
using namespace sandbox;

TEST_F(PlayersTest, ListsThatAreOpenAreToldAgain) {
  constexpr int training = 19016;
  for (const char* name : {"Li", "Mei"}) {
    Connect(name);
    Say(name, "set Level 60");
  }
  const struct {
    CLIENT_CUSTOM_MESSAGE_ENUM asks;
    std::vector<Variant> wish;
    SERVER_CUSTOM_MESSAGE_ENUM list;
    const char *changes, *told;
  } cases[] = {
      {SeeGuilds::Number, ValuesOf(SeeGuilds()), SERVER_CUSTOMMSG_GUILD, "guild Herons", "Herons"},
      {SeeTeams::Number, ValuesOf(SeeTeams{training}), SERVER_CUSTOMMSG_VIRTUAL_RECORD_ADD, "team 19016", " Li "},
  };
  for (auto& [asks, wish, list, changes, told] : cases) {
    Does("Mei", asks, wish);
    Say("Li", changes);
    std::string heard;
    do heard = clients["Mei"]->Await(list);
    while (!heard.empty() && heard.find(told) == heard.npos);
    EXPECT_NE(heard, "") << changes;
  }
}
}  // namespace
