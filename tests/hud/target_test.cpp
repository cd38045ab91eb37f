// The frame of the player's target.
#include "hud/fight/target_switch.h"
#include "hud/target/target_select_manager.h"
#include "tests/hud/hud.h"

static constexpr const char* targetFrame = "TargetInfoPanel";

TEST_F(HudTest, AWhisperWaitsForTheServerOnce) {
  Ref<PlayerEntity> mei =
      AddPlayer(11, player->Position() + Vec3(3, 0, 0), {{"Name", "Mei"}, {"HP", 50}, {"MaxHP", 200}});
  OpenPanel(targetFrame, UILAYER::LOW, {mei});
  EXPECT_EQ(TextOf(targetFrame, "playerNameText") + " " + TextOf(targetFrame, "hpValueText"), "Mei 50/200");
  Said();
  Click(targetFrame, "playerImgBtn");
  PointerEvent finger;
  std::vector<Ref<TriggerListener>> buttons = At(targetFrame, "function")->GetAllBelow<TriggerListener>();
  ASSERT_EQ(buttons.size(), 6u);
  for (auto& button : buttons) button->OnPointer(PointerKind::Click, finger);
  EXPECT_EQ(Said(), "OTHER_ROLE_INFO Mei; TEAM_INVITE Mei; REQ_RECENT Mei 1; FRIEND 0 Mei; FRIEND 2 Mei");
  object->AddRecordRow("blacklist_rec", 0, {"Mei"});
  buttons[3]->OnPointer(PointerKind::Click, finger);
  EXPECT_EQ(Said(), "");
}

TEST_F(HudTest, ABossShowsItsSectionsAndWhoHurtItMost) {
  Ref<BaseEntity> boss = Add(12, 6101, player->Position() + Vec3(4, 0, 0),
      {{"HP", 10000}, {"MaxHP", 10000}, {"HPSection", 100}, {"Level", 15}});
  boss->netObject->AddRecordRow("be_damage_rec", 0, {int64_t(1), "Mei", int64_t(500)});
  boss->netObject->AddRecordRow("be_damage_rec", 1, {int64_t(2), "Li", int64_t(2000)});
  OpenPanel(targetFrame, UILAYER::LOW, {boss});
  auto fill = [&](const char* image) { return float(At(targetFrame, image)->Get<Image>()->fillAmount); };
  EXPECT_EQ(TextOf(targetFrame, "countText") + " " + TextOf(targetFrame, "selfRank"), "x100 1");
  EXPECT_EQ(fill("bloodfrontImg"), 1);
  boss->netObject->SetProperty(prop::HP, 250);
  EXPECT_EQ(TextOf(targetFrame, "countText"), "x3");
  EXPECT_FLOAT_EQ(fill("bloodfrontImg"), 0.5f);
  EXPECT_GT(fill("bloodtailImg"), 0.9f) << "what the blow took goes after a moment";
  Run(1.2f);
  EXPECT_FLOAT_EQ(fill("bloodtailImg"), 0.5f);
  boss->netObject->SetProperty(prop::HP, 200);
  EXPECT_EQ(TextOf(targetFrame, "countText"), "x2");
  EXPECT_FLOAT_EQ(fill("bloodfrontImg"), 1) << "a full section";
}

TEST_F(HudTest, TheNextTargetIsTheNearest) {
  for (auto [id, distance] : {std::pair(21, 12), {22, 6}, {23, 9}}) {
    Ref<BaseEntity> enemy = Add(id, 6001, player->Position() + Vec3(distance, 0, 0), {{"HPRatio", 100}});
    Until([&] { return enemy->Ready(); });
  }
  Remove(wolf->ID());
  TargetSwitch targets;
  for (int64_t next : {22, 23, 21}) {
    Said();
    targets.Next();
    EXPECT_EQ(Said(), "SELECT_TARGET " + std::to_string(next));
  }
}

TEST_F(HudTest, TheFrameClosesWithTheOneThatWasChosenHere) {
  Ref<TargetSelectManager> targets = TargetSelectManager::Instance();
  Ref<BaseEntity> boss = Add(12, 6101, player->Position() + Vec3(4, 0, 0), {{"HP", 100}, {"MaxHP", 100}});
  Add(13, 6101, player->Position() + Vec3(400, 0, 0));
  Until([&] { return targets->Candidates().size() == 2; });
  targets->EnumerateEntityId({targets.get(), &TargetSelectManager::OnEnumerateEntityId}, 5);
  EXPECT_TRUE(GetPanel(targetFrame));
  Remove(13);
  Run(0.1f);
  EXPECT_TRUE(GetPanel(targetFrame));
  Remove(12);
  Until([&] { return !GetPanel(targetFrame); });
}
