// Whoever has a list open hears of what others change in it.
#include "records/guild.h"
#include "tests/sandbox/players.h"

namespace {
using namespace sandbox;

TEST_F(PlayersTest, ListsThatAreOpenAreToldAgain) {
  for (const char* name : {"Li", "Mei"}) {
    Connect(name);
    Say(name, "set Level 60");
  }
  Does("Mei", SeeGuilds::Number, ValuesOf(SeeGuilds()));
  Say("Li", "guild Herons");
  std::string heard;
  do heard = clients["Mei"]->Await(SERVER_CUSTOMMSG_GUILD);
  while (!heard.empty() && heard.find("Herons") == heard.npos);
  EXPECT_NE(heard, "");
}
}  // namespace
