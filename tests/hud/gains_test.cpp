// Messages that float over the screen when the player gains something.
#include "platform/widgets/layout.h"
#include "tests/hud/hud.h"

namespace {
constexpr const char* gains = "ModelGetPanel";

struct GainsTest : HudTest {
  GainsTest() {
    Set({{"Prof", 1}, {"Level", 50}});
    OpenPanel(gains, UILAYER::HIGH);
  }
  // Returns all texts and pictures that are visible there within `seconds`.
  std::set<std::string> SeenFor(double seconds) {
    std::set<std::string> seen;
    for (; seconds > 0; seconds -= 0.05) {
      Run(0.05f);
      for (auto& cell : At(gains, "content")->Children()) {
        if (!cell->IsActive()) continue;
        Ref<Text> text = cell->GetBelow<Text>(false);
        Ref<SImage> photo = cell->Find("photo") ? cell->Find("photo")->Get<SImage>() : nullptr;
        if (photo) seen.insert(photo->Name());
        else if (text) seen.insert(text->Caption());
      }
    }
    return seen;
  }
  static void Gain(int64_t amount, int kind = 1) { RulesTest::Say(SERVER_CUSTOMMSG_ADD_EXP, {amount, kind}); }
};
}  // namespace

TEST_F(GainsTest, ManyAtOnceComeOneAfterTheOther) {
  for (int i = 1; i <= 17; ++i) {  // all in one frame
    PooledList message{
        New<NetReceiver>(ServerMessages(Declarations()).Custom(SERVER_CUSTOMMSG_ADD_EXP, {int64_t(i), 1}).Bytes())};
    GameEventManager::RaiseEvent(GameEventTypes::EngineServerCustom, message);
  }
  EXPECT_EQ(SeenFor(0.2).size(), 2u);
  const auto rest = SeenFor(8);
  EXPECT_TRUE(rest.contains("+ exp. 16") && !rest.contains("+ exp. 17")) << "sixteen wait, the next one is too many";
}

TEST_F(GainsTest, MonstersGiveMoreToTeams) {
  constexpr int byKilling = 3, byTask = 1;
  Gain(10, byKilling);
  EXPECT_EQ(SeenFor(0.3), (std::set<std::string>{"+ exp. 10"}));
  Set({{"MonsterExpRate", 0.01}});
  Gain(20, byKilling);
  EXPECT_TRUE(SeenFor(0.3).contains("+ exp. 20")) << "one percent is not worth a word";
  Set({{"MonsterExpRate", 0.25}});
  Gain(30, byKilling);
  Gain(40, byTask);
  const auto seen = SeenFor(0.5);
  EXPECT_TRUE(seen.contains("+ exp. 30(+25%)") && seen.contains("+ exp. 40"));
}

TEST_F(GainsTest, ThingsFlyInUnlessTheyAreForOthers) {
  struct {
    int thing, profession;
    const char* photo;
  } cases[] = {{20000011, 1, "sword"}, {20210001, 1, "health potion"}, {99, 1, ""}};
  for (auto& [thing, profession, photo] : cases) {
    SeenFor(2);
    RulesTest::Say(SERVER_CUSTOMMSG_ACTIVE_REWARD_SUCCESS, {thing});
    const auto seen = SeenFor(0.5);
    EXPECT_EQ(seen, *photo ? std::set<std::string>{photo} : std::set<std::string>()) << thing;
  }
}

TEST_F(GainsTest, NewsRunsThroughItsStripFromTheFirstWordToTheLast) {
  constexpr const char* notices = "SystemMessagePanel";
  constexpr int runs = 1;
  OpenPanel(notices, UILAYER::HIGH);
  RulesTest::Say(
      SERVER_CUSTOMMSG_SYSINFO, {runs, "Wen has found the Ring of the Whole River, and nobody knows where."});
  Run(0.05f);
  Layouts::Now(PanelManager::GetPanel(notices)->node);
  const Box2 strip = ScreenArea(*At(notices, "tipBox")->GetRect());
  auto words = [&] { return ScreenArea(*At(notices, "tip")->GetRect()); };
  ASSERT_TRUE(IsShown(notices, "tipBox"));
  EXPECT_GT(words().x, strip.x + strip.width * 0.9f) << "the first word comes in from the right";
  for (int frame = 0; frame < 200 && IsShown(notices, "tipBox"); ++frame) {
    EXPECT_GT(words().Right(), strip.x - 20) << "an empty strip stays";
    Run(0.05f);
  }
  EXPECT_FALSE(IsShown(notices, "tipBox"));
}
