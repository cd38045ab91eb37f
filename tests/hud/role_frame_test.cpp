// The player's frame, with stats, buffs and PK mode.
#include "hud/role/boss_bar.h"
#include "hud/role/pk_modes.h"
#include "hud/role/vitals.h"
#include "platform/device/preferences.h"
#include "tests/hud/hud.h"

static constexpr const char* frame = "CityRoleUIPanel";

TEST_F(HudTest, HealthAndStrengthCountWhatAddsToThem) {
  Set({{"HP", 500}, {"MaxHP", 1000}, {"MaxHPMul", 0.4}, {"MP", 500}, {"MaxMP", 1000}, {"MaxMPMul", 0.5},
      {"MaxMPAdd", 200}});
  EXPECT_EQ(MaxHealth(*object), 1400);
  EXPECT_EQ(MaxStrength(*object), 1700);
  Set({{"MaxHPAdd", 200}, {"TotalMaxHPAdd", 100}, {"TotalMaxHPMul", 1.0}, {"TotalMaxMPAdd", 100},
      {"TotalMaxMPMul", 1.0}});
  EXPECT_EQ(MaxHealth(*object), 3560);
  EXPECT_EQ(MaxStrength(*object), 3500);

  OpenPanel(frame, UILAYER::LOW);
  EXPECT_EQ(TextOf(frame, "hpValueText") + " " + TextOf(frame, "mpValueText"), "500/3560 500/3500");
  Set({{"HP", 1780}});
  EXPECT_FLOAT_EQ(ShareOf(frame, "hpSlider"), 0.5f);
  Set({{"MaxHP", 0}, {"MaxHPAdd", 0}, {"TotalMaxHPAdd", 0}});  // as long as the server hasn't sent them
  EXPECT_EQ(ShareOf(frame, "hpSlider"), 0);
}

TEST_F(HudTest, LevelsBeyondTheHighestBeginAnew) {
  struct Case {
    int level, stage;
    std::string text;
    bool isMarked;
  } cases[] = {{369, 4, "369", false}, {370, 3, "370", false}, {370, 4, "0", true}, {382, 4, "12", true}};
  OpenPanel(frame, UILAYER::LOW);
  for (auto& [level, stage, text, isMarked] : cases) {
    Set({{"Level", level}, {"TransferProfessionLevel", stage}});
    EXPECT_EQ(TextOf(frame, "levelText"), text);
    EXPECT_EQ(IsShown(frame, "topLevelImage"), isMarked) << level << " " << stage;
  }
}

TEST_F(HudTest, ThePlaceSaysWhomHeMayAttack) {
  using enum PK_MODE;
  EXPECT_EQ(PkModes::Allowed(6), (std::vector{PK_MODE_PEACE, PK_MODE_FRIEND}));
  EXPECT_TRUE(PkModes::Allowed(1).empty());
  scene->SetProperty(prop::PKMode, 66);
  OpenPanel(frame, UILAYER::LOW);
  Said();
  Click(frame, "m_relation");
  for (int i = 0; i < 3; ++i) {
    Frame();
    Canvases::LayOut();
  }
  EXPECT_TRUE(IsShown(frame, "m_modeSelect"));
  PointerEvent finger;
  At(frame, "m_modeSelectScrollView")
      ->GetBelow<LoopScrollView>()
      ->GetRect(1)
      ->Get<TriggerListener>()
      ->OnPointer(PointerKind::Click, finger);
  EXPECT_EQ(Said(), "CHANGE_PK_MODE 5");
  EXPECT_FALSE(IsShown(frame, "m_modeSelect"));
}

TEST_F(HudTest, EachBuffHasItsIcon) {
  RulesTest::AddRules(
      R"(<rule_buff ID="911" BufferIcon="star" Category="2"><flow_time time="3000"/></rule_buff><rule_buff ID="912" Invisible="1"/>
    <rule_buff ID="913" Category="1"><flow_time time="9000"/></rule_buff>)");
  Ref<NetView> passives = AddView(VIEW_ID_PASSIVE_CONTAINER, 5);
  Put(passives, 5, 110101);
  OpenPanel(frame, UILAYER::LOW);
  const int64_t now = ServerTimeManager::GetServerTime();
  auto add = [&](int row, int buff, const char* name) {
    object->AddRecordRow("buffer_rec", row, {row, buff, int64_t(5000), 0, now - 2500, 0, name});
  };
  auto icons = [&] { return At(frame, "m_bufferParent")->IsActive() ? At(frame, "m_bufferParent")->ChildCount() : 0; };
  EXPECT_EQ(icons(), 0);
  add(0, 911, "a");
  add(1, 912, "");
  add(2, 911, "b");
  EXPECT_EQ(icons(), 2);
  EXPECT_EQ(TextOf(frame, "passiveText"), "3");
  EXPECT_TRUE(IsShown(frame, "harm") && At(frame, "harm")->FindChild("2")->IsActive());
  Run(0.1f);
  EXPECT_NEAR(At(frame, "m_bufferParent")->GetBelow<Image>()->node->Find("cd")->Get<Image>()->fillAmount, 0.5f, 0.05f);
  add(3, 913, "");  // only the newest harmful buff has a large icon
  EXPECT_TRUE(At(frame, "harm")->FindChild("1")->IsActive() && !At(frame, "harm")->FindChild("2")->IsActive());
  object->RemoveRecordRow("buffer_rec", 3);
  EXPECT_FALSE(At(frame, "harm")->FindChild("1")->IsActive());
  object->RemoveRecordRow("buffer_rec", 0);
  EXPECT_EQ(icons(), 1);
}

TEST_F(HudTest, WhoeverWalksOnRides) {
  OpenPanel(frame, UILAYER::LOW);
  Set({{"MoveSpeed", 1.0}});  // slow, so that the player doesn't reach an obstacle too soon
  Said();
  const double begin = FrameClock::Now();
  std::string said;
  Until([&] {
    player->MoveTo(player->Position() + Vec3(0, 0, 5));
    said += Said();
    return !said.empty();
  });
  EXPECT_TRUE(said.starts_with("RIDE_MOUNT 1")) << said;  // other requests may follow
  EXPECT_GE(FrameClock::Now() - begin, 2);
  EXPECT_TRUE(SaidWithin(0.2f).starts_with("RIDE_MOUNT 1")) << "he asks until he rides";
  player->StopMove();
  Said();
  EXPECT_EQ(SaidWithin(3), "");
}

TEST(BossSectionsTest, HealthIsCutIntoSections) {
  struct Case {
    int64_t most;
    int sections;
    int64_t health;
    int left;
    float share;
  } cases[] = {{10000, 0, 250, 3, 0.5f}, {10000, 0, 200, 2, 0}, {10000, 0, 10000, 100, 0}, {1000, 10, 0, 0, 0},
      {1009, 10, 1009, 10, 0.09f}, {50, 100, 50, 0, 0}};
  for (auto& [most, count, health, left, share] : cases) {
    const BossSections sections(most, count);
    EXPECT_EQ(sections.Left(health), left) << most << " " << health;
    EXPECT_FLOAT_EQ(sections.Share(health), share) << most << " " << health;
  }
  EXPECT_EQ(BossBar::ColorOf(5).r, 139 / 255.0f);
  EXPECT_EQ(BossBar::ColorOf(0).a, 0);
}

TEST_F(HudTest, NoWordIsCutWhenTheScreenGetsAnotherSize) {
  Set({{"Name", "Li"}, {"Level", 34}});
  OpenPanel(frame, UILAYER::LOW);
  for (auto [width, height] : {std::pair{1280, 720}, {2436, 1125}, {1024, 768}, {1920, 1080}}) {
    GraphicsDevice::Current().SetSize(width, height);
    for (int i = 0; i < 3; ++i) {
      Frame();
      Canvases::LayOut();
    }
    for (auto& text : PanelManager::GetPanel(frame)->node->GetAllBelow<Text>(false))
      EXPECT_FALSE(text->Arranged().IsCut()) << text->Caption() << " at " << width;
  }
}

TEST_F(HudTest, AGreatSkillIsAnnouncedPartByPart) {
  constexpr int great = 110114;
  OpenPanel(frame, UILAYER::LOW);
  auto shown = [&] {  // returns the visible parts: the band, the signs, and the number of parts of the name
    int parts = 0;
    for (auto& part : At(frame, "banner")->FindChild("110114")->Children()) parts += part->IsActive();
    return std::string(IsShown(frame, "band") ? "band" : "") +
        (At(frame, "banner")->FindChild("left")->IsActive() ? " signs" : "") +
        (parts ? " " + std::to_string(parts) : "");
  };
  auto begin = [&] {
    PooledList skill{great};
    GameEventManager::RaiseEvent(GameEventTypes::BeginSkill, skill);
    Frame();
  };
  Preferences::SetInt("FinalSkill", 0);
  begin();
  EXPECT_EQ(shown(), "") << "switched off in the settings";
  Preferences::SetInt("FinalSkill", 1);
  begin();
  EXPECT_EQ(shown(), "band");
  Run(0.55f);
  EXPECT_EQ(shown(), "band signs 1");
  Run(0.25f);
  EXPECT_EQ(shown(), "band signs 2");
  Run(4.3f);
  EXPECT_EQ(shown(), "");
}
