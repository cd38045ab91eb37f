// Players know each other by name. A renamed player stays in all lists, and a deleted role disappears from them.
#include "records/friends.h"
#include "records/team.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/marriage/couples.h"
#include "tests/sandbox/players.h"

namespace {
using namespace sandbox;

struct NamesTest : PlayersTest {
  NamesTest() {
    for (const char* name : {"Bo", "Li", "Mei"}) {
      Connect(name);
      Say(name, "set Level 80");
    }
    for (const char* name : {"Li", "Mei"})
      Does(name, CLIENT_CUSTOMMSG_FRIEND, {0, name == std::string("Li") ? "Mei" : "Li"});
    Does("Mei", CLIENT_CUSTOMMSG_CHAT, {3, 0, "Are you there?", "Li"});
    Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {0});
    Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {"Bo"});
    Does("Mei", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
    Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {"Mei"});
    Does("Bo", CLIENT_CUSTOMMSG_FRIEND, {2, "Li"});  // Bo blocks Li
    With("Li", [](Player& p) { Marry(p, *p.world.accounts.Role("Mei"), 2); });
  }
  // Returns the lists of the two others that have this name.
  std::string Known(const std::string& name) {
    std::string lists;
    auto note = [&](const char* list, bool isThere) {
      if (isThere) lists += (lists.empty() ? "" : ", ") + std::string(list);
    };
    With("Mei", [&](Player& p) {
      note("friend", Friends::Has(p, name));
      note("talks", RecentContacts::Has(p, name));
      note("team", TeamMembers::Has(p, &TeamMembers::name, name));
    });
    With("Bo", [&](Player& p) {
      note("blocked", Blacklist::Has(p, name));
      note("invites", TeamInvitations::Has(p, &TeamInvitations::name, name));
    });
    return lists;
  }
  static constexpr const char* Everywhere = "friend, talks, team, blocked, invites";
};

TEST_F(NamesTest, ListsFollowWhoTakesAnotherName) {
  ASSERT_EQ(Known("Li"), Everywhere);
  Does("Li", CLIENT_CUSTOMMSG_CHANGE_NAME, {0, 0, "Lan", 1});
  Does("Lan", CLIENT_CUSTOMMSG_CHANGE_NAME, {0, 0, "Lu", 1});  // the second change of the name needs a card
  EXPECT_EQ(Known("Lan"), Everywhere);
  EXPECT_EQ(Known("Li"), "");
  With("Li", [](Player& p) { EXPECT_EQ(p.name, "Lan") << "who reads what he has said before means him"; });

  WireClient thief(server.Port());
  thief.Login("thief", "1");
  EXPECT_EQ(thief.Create("Li"), "error 11") << "others still whisper to that name";
  With("Lan", [](Player& p) {
    EXPECT_EQ(p.world.accounts.Rename(p, "Li"), NoError) << "he may have it back";
    EXPECT_EQ(p.world.accounts.Rename(*p.world.accounts.Role("Bo"), "Lan"), NameTaken);
  });
  EXPECT_EQ(Known("Li"), Everywhere);
}

TEST_F(NamesTest, WhoGoesWithHimStaysHis) {
  With("Li", [](Player& p) {
    Ref<SceneObject> carriage = p.scene->Add("wedding_carriage", p.at, 0, {{"Master", p.name}});
    EXPECT_EQ(p.world.accounts.Rename(p, "Lan"), NoError);
    EXPECT_EQ(&MasterOf(*carriage), &p);
    p.scene->Remove(carriage);
  });
}

TEST_F(NamesTest, WhoHasBlockedSomebodyIsNotMadeHisFriend) {
  Does("Bo", CLIENT_CUSTOMMSG_FRIEND, {0, "Mei"});
  Does("Bo", CLIENT_CUSTOMMSG_FRIEND, {2, "Mei"});
  Does("Mei", CLIENT_CUSTOMMSG_FRIEND, {5, "Bo", 1});
  Does("Mei", CLIENT_CUSTOMMSG_CHAT, {3, 0, "Bo?", "Bo"});
  Does("Mei", CLIENT_CUSTOMMSG_FRIEND, {0, "Bo"});
  With("Bo", [](Player& p) {
    EXPECT_FALSE(RecentContacts::Has(p, "Mei")) << "he hears nothing of her";
    EXPECT_TRUE(Blacklist::Has(p, "Mei"));
    EXPECT_FALSE(Friends::Has(p, "Mei"));
    EXPECT_FALSE(FriendRequests::Has(p, "Mei"));
  });
}

TEST_F(NamesTest, WhoGivesUpHisRoleLeavesNobodyBehind) {
  const int letters = Rows("Mei", "RecvLetterRec");
  clients["Li"]->Command(CLIENT_CUSTOMMSG_LOGOUT);
  WaitFor("Li", [](Player& p) { return !p.client; });
  WireClient again(server.Port());
  again.Login("Li", "1");
  EXPECT_EQ(again.Delete("Li"), "roles");
  EXPECT_EQ(Known("Li"), "");
  EXPECT_EQ(Value("Mei", "lover_id"), 0);
  EXPECT_EQ(Value("Mei", "marri_state"), int(Single));
  EXPECT_GT(Rows("Mei", "RecvLetterRec"), letters) << "she reads why";
  With("Mei", [](Player& p) { EXPECT_EQ(p.Record("team_rec").Get(0, 0).GetInt64(), p.guid) << "she leads now"; });
}

TEST_F(NamesTest, NamesAreSeenAsTheyAre) {
  With("Li", [](Player& p) {
    struct Case {
      const char* name;
      bool isRefused;
    } cases[] = {{"L\u200Bi", true}, {"L\u00ADi", true}, {"\u202EiL", true}, {"L\u00A0i", true}, {"\uFEFFLi", true},
        {"L\u3164i", true}, {"\xFFLi", true}, {"李白", false}, {"Éloïse", false}, {"Лю", false}, {"name_5004", true},
        {"5004", true}, {"5004a", false}, {"name_of_Li", false}};
    for (auto& [name, isRefused] : cases) EXPECT_EQ(p.world.accounts.IsRefused(name), isRefused) << name;
  });
}
}  // namespace
