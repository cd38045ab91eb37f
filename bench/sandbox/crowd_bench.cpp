// A server with many accounts: 3,000 developed roles and 10,000 former names. Twenty players walk around, and others
// try passwords. Goal: every request is answered within 50 ms, right from the start.
#include <benchmark/benchmark.h>
#include <pthread.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "base/text.h"
#include "bench/clock.h"
#include "platform/device/files.h"
#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/world.h"
#include "tests/sandbox/wire_client.h"

namespace {
using namespace sandbox;
// The measured client is role 0, the walkers are roles 10 to 29 and the strangers try 100 to 103.
// The ranges must stay apart when these numbers grow.
constexpr int Roles = 3000, FormerNames = 10'000, Walkers = 20, Strangers = 4;

std::string Folder() { return (std::filesystem::temp_directory_path() / "crowd").string(); }
// For 3,000 roles the names run from Role1000 to Role3999. As they are equally long, no name is a
// part of another, which the text replacement in Fill relies on.
std::string NameOf(int role) { return "Role" + std::to_string(1000 + role); }

// Makes one role and copies its file for all others.
void Fill() {
  // Starts from an empty folder, because the first role's file is expected under FirstGuid + 1
  // below.
  std::filesystem::remove_all(Folder());
  {
    // Lives in this block only, so that the server is gone before its files are read and
    // rewritten.
    SandboxServer server({.games = 1, .data = Folder()});
    WireClient client(server.Port());
    client.Login(NameOf(0), "1");
    client.Create(NameOf(0));
    client.Enter(NameOf(0));
    server.With([](World& world) {
      Player& p = *world.accounts.Role(NameOf(0));
      p.Set(prop::Level, 60);
      for (int slot = 1; slot <= 100; ++slot) {
        Ref<Item> thing = p.Bag().PutAt(slot, 20210001, 5);
        for (int line = 0; line < 5; ++line) thing->Record("wash_rec").Add({line, 2, 3, 4});
      }
      p.Record("friend_rec").Add({"Friend", 0, 3});
      for (int i = 0; i < 50; ++i)
        p.Record("RecvLetterRec").Add({i, "system", 0, 0, 0, "letter_welcome", "letter_welcome_text#" + NameOf(0)});
      // Even steps give a new name, Was0, Was2 and so on, and odd steps give the old one back. The
      // last step, 19,999, is odd, so the role ends with the name that is searched for in its
      // file.
      for (int i = 0; i < 2 * FormerNames; ++i)  // every second name is the role's own again
        world.accounts.Rename(p, i % 2 ? NameOf(0) : "Was" + std::to_string(i));
    });
  }
  const std::string roles = Folder() + "/roles/", first = Files::Read(roles + std::to_string(FirstGuid + 1) + ".json"),
                    accounts = Files::Read(Folder() + "/accounts.json");
  // Finds the brackets around the friend's name. In [["Friend",0,3]] the search back from the name
  // stops at the inner bracket, and the row is ["Friend",0,3]. This works as long as a row has no
  // brackets inside.
  const size_t from = first.rfind('[', first.find("\"Friend\"")), to = first.find(']', from) + 1;
  const std::string row = first.substr(from, to - from);  // the row of its only friend
  std::string all = "{";
  for (int i = 0; i < Roles; ++i) {
    std::string friends, guid = std::to_string(FirstGuid + 1 + i);
    // The friends are the next fifty roles, in a circle: role 2990 gets 2991 to 2999 and then 0 to
    // 40.
    for (int away = 1; away <= 50; ++away)
      friends += (away > 1 ? "," : "") + ReplaceAll(row, "Friend", NameOf((i + away) % Roles));
    // The friends go in last. Otherwise the replacement of the first role's name would hit them,
    // too: role 2990 has Role1000 as a friend, who would turn into Role3990 itself.
    const std::string role =
        ReplaceAll(ReplaceAll(first.substr(0, from) + "FRIENDS" + first.substr(to), NameOf(0), NameOf(i)),
            std::to_string(FirstGuid + 1), guid);
    Files::Write(roles + guid + ".json", ReplaceAll(role, "FRIENDS", friends));
    const std::string account = ReplaceAll(accounts, NameOf(0), NameOf(i));
    // Takes off the outer braces, so that the accounts can be joined into one object: {"a":1}
    // becomes "a":1.
    all += (i ? "," : "") + account.substr(1, account.rfind('}') - 1);
  }
  Files::Write(Folder() + "/accounts.json", all + "}");
}

void AskInACrowd(benchmark::State& state) {
  Fill();
  const double before = NowOfAll();
  SandboxServer server({.data = Folder()});
  state.counters["start, ms"] = NowOfAll() - before;
  // Counts only the server's own work until the answer, because other programs may use the machine, too.
  clockid_t serversTime;
  // The clock is fetched inside the callback because pthread_self means the calling thread.
  server.With([&](World&) { pthread_getcpuclockid(pthread_self(), &serversTime); });

  std::atomic<bool> isOver = false;
  std::vector<std::thread> others;
  // Each attempt opens a new connection, with another password than the one that Fill logged in
  // with.
  for (int i = 0; i < Strangers; ++i)
    others.emplace_back([&, i] {
      while (!isOver) WireClient(server.Port()).Login(NameOf(100 + i), "2");
    });
  others.emplace_back([&] {
    std::vector<std::unique_ptr<WireClient>> walkers;
    for (int i = 0; i < Walkers; ++i) {
      walkers.push_back(std::make_unique<WireClient>(server.Port()));
      walkers.back()->Login(NameOf(10 + i), "1");
      walkers.back()->Enter(NameOf(10 + i));
    }
    // Walks from 60 to about 70 in steps of 0.1 and then starts at 60 again, so each command
    // brings a new position.
    for (double x = 60; !isOver; x = x < 70 ? x + 0.1 : 60) {
      for (auto& walker : walkers) {
        walker->Command(CLIENT_CUSTOMMSG_REQUEST_MOVE, {0, x, 0.0, 40.0, 0.0, false, 0.0});
        walker->Drain();
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
  });

  WireClient client(server.Port());
  client.Login(NameOf(0), "1");
  client.Enter(NameOf(0));
  double longest = 0;
  for (auto _ : state) {
    // Whatever this thread does for the others before the answer arrives is counted as well.
    const double begun = Milliseconds(serversTime);
    client.Command(CLIENT_CUSTOMMSG_REQ_LOOK_REDBAG, {1});
    client.Await(SERVER_CUSTOMMSG_LOOK_REDBAG);
    const double time = Milliseconds(serversTime) - begun;
    longest = std::max(longest, time);
    // The library takes seconds.
    state.SetIterationTime(time / 1000);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  state.counters["longest, ms"] = longest;
  isOver = true;
  // The threads use the server and the flag by reference, so they have to end before these go out
  // of scope.
  for (std::thread& other : others) other.join();
}
BENCHMARK(AskInACrowd)->Iterations(3000)->UseManualTime()->Unit(benchmark::kMillisecond);
}  // namespace
