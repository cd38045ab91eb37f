// What single screens tell the server and the device.
#include "effects/sounds/audio_manager.h"
#include "entity/relations/rule_utils.h"
#include "platform/audio/audio_mixer.h"
#include "platform/device/preferences.h"
#include "properties/quiz.h"
#include "services/chat/chat_module_manager.h"
#include "tests/hud/hud.h"
#include "ui/openings/marriage.h"

TEST_F(HudTest, AProposalThatIsNotAnsweredIsRefused) {
  constexpr int tenMinutes = 600;
  OpenPanel(HearProposal{.name = "Mei", .role = 11, .grade = 2});
  std::string said;
  for (int second = 0; second <= tenMinutes; ++second) {
    Frame(1);
    said += Said();
  }
  EXPECT_EQ(said, "REQ_MARRIAGE_RET 11 2 0");
}

// After a lost connection, the server sends unread private messages again.
TEST_F(HudTest, APrivateMessageIsShownOnce) {
  ChatModuleManager::CreateInstance();
  const auto lines = [] { return ChatModuleManager::GetSecretChatData("Mei").size(); };
  for (const char* text : {"Hello", "Hello", "Are you there?"}) {
    peer.Send(write.Custom(SERVER_CUSTOMMSG_CHAT,
        {int(CHAT_CHANNEL::Secret), "Mei", 0, text, text[0] == 'H' ? 5e12 : 6e12, 0, 1, 0, 20, "Li"}));
    Until([&] { return lines() > 0; });
  }
  Until([&] { return lines() > 1; });
  EXPECT_EQ(lines(), 2u);
}

TEST_F(HudTest, AfterATapOnSomebodyThePlayerFightsOnByHimself) {
  OpenPanel("DualTouchPanel");
  RuleUtils::StartSmart();
  ASSERT_TRUE(player->HasSmart());
  CallPanel("DualTouchPanel", "ChangeAutoToTemporary");
  EXPECT_FALSE(player->HasSmart());
  Run(3.2f);
  EXPECT_TRUE(player->HasSmart());
}

TEST_F(HudTest, WhoeverStandsBesideAnAnswerGivesIt) {
  constexpr int question = 24001, first = 1, second = 2;
  Set({{"RGuid", int64_t(7)}});
  scene->SetProperty(prop::QuestionType, 1);
  scene->SetProperty(prop::QuestionID, question);
  scene->SetProperty(prop::QuestionIndex, 1);
  scene->SetProperty(prop::QuestionAnswers, second * 10 + first);  // the second answer stands on the left
  scene->SetProperty(prop::QuesStartTime, ServerTimeManager::GetServerTime());
  OpenPanel("QuestionPanel");
  CallPanel("QuestionPanel", "MiddleEnter");
  Frame();
  Said();
  for (auto [x, answer] : {std::pair(42, second), {54, first}}) {
    player->node->SetPosition({x, player->Position().y, 48});
    Frame();
    EXPECT_EQ(Said(), Format("QUESTION_ANSWERED {0} {1}", {question, answer}));
  }
}

TEST_F(HudTest, SoundsHaveTheirOwnSwitchAndSlider) {
  AudioManager::CreateInstance();
  Preferences::SetInt("MusicOn", 0);
  Preferences::SetInt("AudioOn", 1);
  OpenPanel("SystemSettingPanel");
  At("SystemSettingPanel", "audioVolumeSlider")->GetBelow<Slider>()->value = 0.5f;
  EXPECT_EQ(AudioMixer::GetFloat("Fight:Volume"), -40);
  Preferences::SetInt("MusicOn", 1);
}
