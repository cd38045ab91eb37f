// server set Level 30: sends a command to the local game server, for this player; server help: lists the commands.
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/log.h"
#include "base/text.h"
#include "core/helpers/json_records.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "login/servers/server_list.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/shared_clock.h"
#include "net/subscriptions.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/widgets/pointer.h"

// Returns the port for server commands, which is the login port plus two. Reads the list of servers itself, because the
// game's own loader must wait until the update has written the file.
static int PortOfWords() {
  const std::string file = Folders::Files() + "/server_list.json";
  if (!Files::Exists(file)) return 7702;
  const std::vector<ServerListCfg> servers = ListFromJson<ServerListCfg>(Files::Read(file));
  if (servers.empty()) throw ScriptError("server_list.json has no server");
  return ParseInt(servers.front().s_port) + 2;
}

// Sends a command and returns the reply, which ends with an empty line.
static std::string Ask(int port, const std::string& words) {
  struct Connection {
    const int handle = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    ~Connection() { close(handle); }
  } connection;
  const timeval patience{.tv_sec = 60, .tv_usec = 0};  // a busy computer may need long
  setsockopt(connection.handle, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
  const sockaddr_in place{
      .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
  if (connect(connection.handle, reinterpret_cast<const sockaddr*>(&place), sizeof place) < 0)
    throw ScriptError("no local game server takes commands at port " + std::to_string(port));

  const std::string line = words + "\n";
  send(connection.handle, line.data(), line.size(), MSG_NOSIGNAL);
  std::string answer;
  while (answer != "\n" && !answer.ends_with("\n\n")) {
    char buffer[65536];
    const ssize_t size = recv(connection.handle, buffer, sizeof buffer, 0);
    if (size <= 0) throw ScriptError("the local game server does not answer");
    answer.append(buffer, size);
  }
  return std::string(Trim(answer));
}

static std::string Speaker() {
  Ref<NetworkManager> network = NetworkManager::Existing();
  return network && network->SelectRoleInfo ? "as \"" + network->SelectRoleInfo->RoleName + "\" " : "";
}

static std::string Tell(const std::string& words) {
  const std::string said = Ask(PortOfWords(), Speaker() + words);
  if (said.starts_with("failed: ")) throw ScriptError(said.substr(8));
  SharedClock::EndSilence();
  return said;
}

struct ServerCommand : ScriptCommand {
  Routine Run() override {
    const std::string said = Tell(Rest(1));
    if (!said.empty()) answer.Add("said", said);
    co_await NextFrame();  // the frame in which the game receives the result
  }
};
REGISTER_AS(ServerCommand, "script server");

// log: returns the numbers of warnings and errors in the game's log with the last of each, and the server's log.
struct LogCommand : ScriptCommand {
  Routine Run() override {
    const LogCounts counts = CountedLogs();
    answer.Add("warnings", counts.warnings);
    answer.Add("errors", counts.errors);
    answer.Add("lastWarning", counts.lastWarning);
    answer.Add("lastError", counts.lastError);
    answer.Add("server", Ask(PortOfWords(), "log"));
    co_return;
  }
};
REGISTER_AS(LogCommand, "script log");

// away [WORDS...]: loses the connection, runs the server command WORDS, and reconnects.
struct AwayCommand : ScriptCommand {
  Routine Run() override {
    constexpr const char* question = "CommonMessagePanel";
    Tell("drop");
    // another question may be open
    Callback<bool()> isAsked{this, [] { return !NetworkManager::Connected() && IsShown(question); }};
    co_await WaitFor("the question whether to reconnect has not appeared", 20, isAsked);
    if (words.size() > 1) Tell(Rest(1));
    Subscriptions events;
    bool isBack = false;
    events.Listen(GameEventTypes::MainUIReady, {this, [&isBack](GameEventTypes, QuickVarList&) { isBack = true; }});
    Callback<bool()> isAnswered{this, [] {  // a new question ignores taps at first if it has replaced another
      if (IsShown(question)) Pointers::Click(FindPanel(question)->FindBelow("yes"));
      return !IsShown(question);
    }};
    co_await WaitFor("the question whether to reconnect has not closed", 5, isAnswered);
    Callback<bool()> hasCome{this, [&isBack] { return isBack; }};
    co_await WaitFor("the player has not returned to the world", 60, hasCome);
  }
};
REGISTER_AS(AwayCommand, "script away");

// bags: waits until the client has the same player properties and items as the server. Also logs items that the server
// has taken for nothing.
struct BagsCommand : ScriptCommand {
  Routine Run() override {
    const std::string losses = Ask(PortOfWords(), "losses");
    for (std::string_view loss : Split(losses, '\n'))
      if (!loss.empty()) LogWarning("the server: " + std::string(loss));
    std::string wrong;
    const Callback<bool()> isSo{this, [this, &wrong] { return (wrong = Difference()).empty(); }};
    try {
      co_await WaitFor("", 10, isSo);
    } catch (const ScriptError&) { throw ScriptError("the server has other data than the game: " + wrong); }
  }

  // Compares with the server's lines: "object 7 Level=5", "view 6/12 20210001", "view 6/12 Amount=5" and "view 6/12
  // wash_rec 0: ...".
  static std::string Difference() {
    const std::string state = Ask(PortOfWords(), Speaker() + "state"),
                      self = std::to_string(NetObjectManager::MainPlayerID());
    int things = 0;
    for (std::string_view line : Split(state, '\n')) {
      const auto words = Split(line, ' ');
      if (words.size() < 3) continue;
      const auto place = Split(words[1], '/');
      const bool isSelf = words[0] == "object" && words[1] == self;
      if (!isSelf && (words[0] != "view" || place.size() < 2)) continue;
      Ref<NetView> view = isSelf ? nullptr : NetObjectManager::GetView(ParseInt(place[0]));
      Ref<NetObject> thing = isSelf ? MainPlayer() : view ? view->GetViewObject(ParseInt(place[1])) : nullptr;
      const size_t equals = words[2].find('=');
      const bool isProperty = equals != words[2].npos;
      if (!isProperty && (isSelf || ParseInt(words[2]) == 0)) continue;  // a row of a record
      things += !isProperty;
      const std::string known = !thing ? "nothing"
          : isProperty                 ? thing->GetPropToString(words[2].substr(0, equals))
                                       : std::to_string(thing->ConfigID());
      if (known != (isProperty ? line.substr(line.find('=') + 1) : words[2]))
        return std::string(line) + ", not " + known;
    }
    for (int id = 1; id < VIEW_ID_MAX; ++id)
      if (Ref<NetView> view = NetObjectManager::GetView(id)) things -= view->ChildCount();
    return things == 0 ? "" : "the bags have " + std::to_string(-things) + " more things";
  }
};
REGISTER_AS(BagsCommand, "script bags");
