// Voice messages: recorded, stored by a service, and downloaded by others. Some addresses are invalid.
#include "core/update/client_config.h"
#include "platform/audio/audio.h"
#include "platform/audio/audio_mixer.h"
#include "platform/scene/scene.h"
#include "platform/voice/voice_kit.h"
#include "sandbox/server/sandbox_server.h"
#include "services/chat/voice_manager.h"
#include "tests/audio/make_sound.h"
#include "tests/device/folder.h"
#include "tests/device/web_server.h"
#include "tests/until.h"

struct VoiceKitTest : FolderTest {
  Ref<VoiceKit> kit;
  VoiceRecording said;
  int answers = 0;

  VoiceKitTest() {
    kit = Scene::Add("voice")->Add<VoiceKit>();
    Files::Write(folder + "/said.ogg", MakeSound(2));
    kit->Initialise({.key = "our game",
        .secret = "hush",
        .folder = folder + "/voice",
        .sample = folder + "/said.ogg",
        .words = "hello"});
  }
  ~VoiceKitTest() override {
    kit = nullptr;
    Scene::Stop();
    Audio::Stop();
  }

  void Until(const std::function<bool()>& done) {
    ASSERT_TRUE(Comes(done, [] { Scene::Frame(0.01); }));
  }
  void Say() {
    const int before = answers;
    ASSERT_EQ(kit->StartRecord(), VoiceDone);
    kit->StopRecord({kit.get(), [this](const VoiceRecording& recording) {
      said = recording;
      ++answers;
    }});
    Until([&] { return answers > before; });
  }
  std::pair<int, std::string> Fetch(const std::string& address) {
    std::pair<int, std::string> got{-1, ""};
    kit->Fetch(address, {kit.get(), [&](int status, const std::string& path) { got = {status, path}; }});
    Until([&] { return got.first >= 0; });
    return got;
  }
};

TEST_F(VoiceKitTest, WhatIsSaidComesToOthers) {
  sandbox::SandboxServer server;
  kit->service = "http://127.0.0.1:" + std::to_string(server.VoicePort()) + "/voices";
  Say();
  EXPECT_EQ(said.status, VoiceDone);
  EXPECT_TRUE(said.seconds == 2 && said.text == "hello") << said.seconds;
  const auto [status, path] = Fetch(said.address);
  EXPECT_EQ(status, VoiceDone);
  EXPECT_TRUE(Files::Read(path) == Files::Read(folder + "/said.ogg"));

  int played = 0;
  kit->Play(path, {kit.get(), [&] { ++played; }});
  Until([&] {
    Audio::Step();
    return played == 1;
  });
  kit->Play(folder + "/nothing.ogg", {kit.get(), [&] { ++played; }});
  Until([&] { return played == 2; });
  EXPECT_EQ(Fetch(said.address + "0").first, VoiceNoService);
}

TEST_F(VoiceKitTest, StrangersAddressesAndSilence) {
  std::string asked;
  WebServer server([&](WebServer::Connection& client) {
    if (client.Asks("POST /voices ")) {
      asked = client.request;
      client.Send("HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\nx");
    }
    const std::string large(2 << 20, 'a');
    if (client.Asks("GET /large "))
      client.Send("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(large.size()) + "\r\n\r\n" + large);
  });
  kit->service = server.Address("/voices");
  EXPECT_EQ(Fetch("file://" + folder + "/said.ogg").first, VoiceNoAddress);
  EXPECT_EQ(Fetch(ReplaceAll(server.Address("/large"), "127.0.0.1", "localhost")).first, VoiceNoAddress)
      << "nobody learns where the player is";
  EXPECT_EQ(Fetch(server.Address("/large")).first, VoiceNoService);
  EXPECT_NE(Files::Inside(folder + "/voice", Fetch("http://../../../x").second), "");

  Say();
  EXPECT_NE(asked.find("Voice-Key: our game\r\nVoice-Signature: "), asked.npos) << asked.substr(0, 500);
  EXPECT_EQ(asked.find("hush"), asked.npos);

  Files::Write(folder + "/said.ogg", MakeSound(0.2));
  Say();
  EXPECT_EQ(said.status, VoiceTooShort) << "a tap on the button";
}

struct VoiceManagerTest : FolderTest {
  int heard = 0;
  ~VoiceManagerTest() override {
    Scene::Stop();
    Audio::Stop();
  }

  void Start(const std::string& voice, const std::string& sample) {
    GameInfoManager::Override("voice", voice);
    GameInfoManager::Override("voice_sample", sample);
    GameEventManager::RegisterEvent(GameEventTypes::VoiceRecognizeFinish,
        {GameEventManager::Instance().get(), [this](GameEventTypes, QuickVarList&) { ++heard; }});
    VoiceManager::CreateInstance();
  }
};

TEST_F(VoiceManagerTest, SwitchedOffItDoesNothing) {
  Start("0", "");
  VoiceManager::AudioToolsStartRecord();
  EXPECT_FALSE(VoiceManager::AudioToolsIsRecording());
  VoiceManager::AudioToolsStopRecord();
  VoiceManager::AudioToolsPlayOnlineAudio("http://127.0.0.1:1/x");
  VoiceManager::Logout();
  EXPECT_EQ(VoiceManager::Playing(), "");
  EXPECT_FALSE(Files::FolderExists(Folders::Files() + "/Windows/voice"));
}

TEST_F(VoiceManagerTest, MusicComesBackAfterWhateverHasFailed) {
  Start("", folder + "/nothing.ogg");
  const float before = AudioMixer::GetFloat("Music:Volume");
  VoiceManager::AudioToolsStartRecord();
  EXPECT_TRUE(VoiceManager::AudioToolsIsRecording());
  EXPECT_EQ(AudioMixer::GetFloat("Music:Volume"), -80);
  VoiceManager::AudioToolsStopRecord();
  EXPECT_TRUE(Comes([] { return !VoiceManager::AudioToolsIsRecording(); }, [] { Scene::Frame(0.01); }));
  EXPECT_EQ(AudioMixer::GetFloat("Music:Volume"), before);
  EXPECT_EQ(heard, 0);

  VoiceManager::AudioToolsStartRecord();
  VoiceManager::AudioToolsCancelRecord();
  EXPECT_EQ(AudioMixer::GetFloat("Music:Volume"), before);
}
