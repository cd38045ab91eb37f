#pragma once
#include <gtest/gtest.h>

#include <source_location>

#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/world.h"
#include "tests/sandbox/real_client.h"
#include "tests/until.h"

// For tests of features: the player Li on a server of its own, and what Li's client knows.
//
//   TEST_F(PlayedTest, GiftsComeIntoTheBag) {
//     Say("gift 20010001");
//     Command(TakeGift::Number, {20010001});
//     Until([&] { return Bag()->GetViewObjectByID(20010001) != nullptr; });
//     With([](sandbox::Player& p) { EXPECT_EQ(p.State<Gifts>().taken, 1); });
//   }
struct PlayedTest : testing::Test {
  sandbox::SandboxServer server{{.games = 1}};
  RealClient client{server.Port(), "Li", server.ClockPort()};
  PlayedTest() {
    Until([&] { return MainPlayer() && Say("state").starts_with("object"); });
  }

  // ---- on the server
  std::string Say(const std::string& words) { return server.Say(words); }
  void With(const std::function<void(sandbox::Player&)>& step) {
    server.With([&](sandbox::World& world) { step(*world.accounts.Role("Li")); });
  }

  // ---- at the client: these, and MainPlayer()->Get(prop::Level)
  static Ref<NetView> Bag(int view = 6) { return NetObjectManager::GetView(view); }
  // Returns once the server has handled the request.
  void Command(CLIENT_CUSTOM_MESSAGE_ENUM command, std::initializer_list<Variant> args = {}) {
    NetworkManager::SendCustom(command, args);
    client.Frame();
  }

  void Until(const std::function<bool()>& done, std::source_location from = std::source_location::current()) {
    ASSERT_TRUE(Comes(done, [&] { client.Frame(); }, 0)) << "at line " << from.line();
  }
  // Runs `step` and returns the values of the message that it causes, such as "1 20010001".
  std::string Hears(SERVER_CUSTOM_MESSAGE_ENUM message, const std::function<void()>& step) {
    struct Ear : Object {
      std::string heard;
      bool done = false;
      void Hear(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
        for (int i = 0; i < args.Count() && !done; ++i) heard += (i ? " " : "") + args.GetValueToString(i);
        done = true;
      }
    };
    Ref<Ear> ear = New<Ear>();
    NetworkManager::RegisterServerCustom(message, {ear.get(), &Ear::Hear});
    step();
    Until([&] { return ear->done; });
    NetworkManager::UnregisterServerCustom(message, {ear.get(), &Ear::Hear});
    return ear->heard;
  }
};
