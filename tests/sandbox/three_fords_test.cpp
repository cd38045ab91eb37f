// The battle of two teams, with one player among fighters of the server.
#include "sandbox/answers/three_fords/battle.h"
#include "tests/sandbox/played.h"

using namespace sandbox;

struct ThreeFordsTest : PlayedTest {
  sandbox::Scene* scene = nullptr;
  void GoThere() {
    Say("set Level 30");
    Command(CLIENT_CUSTOMMSG_MOBA_MATCH, {0, ThreeFords});
    Until([&] { bool there = false; With([&](Player& p) { there = p.scene && p.scene->row.id == 2201 && IsBattle(*p.scene.Get()), scene = p.scene.Get().get(); }); return there; });
  }
  void Wait(double seconds) { for (int i = 0; i < int(seconds * 30); ++i) client.Frame(); }
  std::string Standing() {
    std::string text;
    server.With([&](World&) {
      Battle& battle = BattleOf(*scene);
      int towers[2] = {}, marchers[2] = {};
      for (auto& [id, unit] : battle.units) ++(unit.kind == Unit::Marcher ? marchers : towers)[unit.camp == BlueSide];
      text = Format("towers {0}:{1} marchers {2}:{3} ", {towers[0], towers[1], marchers[0], marchers[1]});
      for (auto& each : battle.warriors)
        text += Format("{0}{1}/{2}/{3} m{4} {5}%@{6},{7} ", {each.camp == RedSide ? "R" : "B", each.kills, each.deaths, each.towers, each.who->Int("MeritLevel"), each.who->Int("HPRatio"), int(each.who->at.x), int(each.who->at.z)});
    });
    return text;
  }
};

TEST_F(ThreeFordsTest, Simulated) {
  GoThere();
  for (int i = 0; i < 27; ++i) {
    Wait(30);
    bool over = false;
    With([&](Player& p) { over = !p.scene || p.scene.Get().get() != scene || IsOver(*scene); });
    if (over) { printf("over after %d s\n", i * 30 + 30); break; }
    printf("%4d %s\n", i * 30 + 30, Standing().c_str());
  }
}
