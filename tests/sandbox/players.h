#pragma once
#include <gtest/gtest.h>

#include "sandbox/answers/answers.h"
#include "sandbox/server/sandbox_server.h"
#include "tests/sandbox/wire_client.h"
#include "tests/until.h"

namespace sandbox {

// For tests with several players on one server. Their clients sign in and load nothing. The clock stands still; only
// the server command "clock" moves it.
struct PlayersTest : testing::Test {
  SandboxServer server{{.games = 1}};
  std::map<std::string, std::unique_ptr<WireClient>> clients;

  void With(const std::string& name, const std::function<void(Player&)>& step) {
    server.With([&](World& world) { step(*world.accounts.Role(name)); });
  }
  std::string Say(const std::string& name, const std::string& words) { return server.Say("as " + name + " " + words); }
  void Does(const std::string& name, CLIENT_CUSTOM_MESSAGE_ENUM command, const std::vector<Variant>& args = {}) {
    With(name, [&](Player& p) {
      // A client leaves a place only after it has loaded it.
      if (command == CLIENT_CUSTOMMSG_CLONE_QUIT && p.scene && !p.IsShown()) p.Ready();
      Answer(p, command, Args(args));
    });
  }

  // Orders a product of the shop for real money. Returns the number under which the payment is credited.
  std::string Order(const std::string& name, int type, int product) {
    Does(name, CLIENT_CUSTOMMSG_GET_RECHARGE_BILL, {type, product});
    return std::string(Trim(clients.at(name)->Await(SERVER_CUSTOMMSG_SEND_RECHARGE_BILL)));
  }

  template <class Question>
  auto Ask(const std::string& name, const Question& question) {
    std::invoke_result_t<Question, Player&> answer{};
    With(name, [&](Player& p) { answer = question(p); });
    return answer;
  }
  int Value(const std::string& name, const char* property) {
    return Ask(name, [=](Player& p) { return p.Int(property); });
  }
  int Rows(const std::string& name, const char* record) {
    return Ask(name, [=](Player& p) { return p.Record(record).Count(); });
  }
  int SceneOf(const std::string& name) {
    return Ask(name, [](Player& p) { return p.scene ? p.scene->row.id : 0; });
  }

  void Connect(const std::string& name) {  // into the village, or to where the player was
    auto& client = clients[name] = std::make_unique<WireClient>(server.Port());
    if (client->Login(name, "1") == "roles") client->Create(name);
    client->Enter(name);
    WaitFor(name, [](Player& p) { return p.IsShown(); });
  }
  void Lose(const std::string& name) {  // closes the connection
    clients.erase(name);
    WaitFor(name, [](Player& p) { return !p.client; });
  }
  void Arrives(const std::string& name, int scene) {
    WaitFor(name, [=](Player& p) {
      if (!p.scene || p.scene->row.id != scene) return false;
      if (!p.IsShown()) p.Ready();
      return true;
    });
  }
  void WaitFor(const std::string& name, const std::function<bool(Player&)>& isSo) {
    if (!Comes([&] { return Ask(name, isSo); })) throw std::runtime_error(name + " waits in vain");
  }
};

}  // namespace sandbox
