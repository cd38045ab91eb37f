#pragma once
#include <deque>
#include <memory>

#include "core/game_event_manager.h"
#include "net/game_socket.h"
#include "net/surroundings.h"
#include "net/wire/client_messages.h"
#include "net/wire/said.h"
#include "platform/scene/manager.h"

enum class NetworkUserType { None, CreateRole, EnterGame };

using CustomMessageCallback = Callback<void(SERVER_CUSTOM_MESSAGE_ENUM message, QuickVarList& args)>;

// The connection to the game server. Opens and closes it, sends the client's messages, and passes the server's
// numbered messages to registered callbacks.
//
// SendCustom throws a WireError before the first Connect, and for arguments that can't be sent. Messages sent while
// the connection is closed are dropped.
class NetworkManager : public ManagerTemplate<NetworkManager> {
 public:
  // ---- the connection; its results are events, see GameEventManager

  static float SyncInterval() { return Instance()->syncInterval_; }  // seconds between reports of movement
  static void Connect(const std::string& host, int port);            // replaces the previous connection
  static void Disconnect();
  static bool Connected();
  static bool IsOpen();     // true if connected or connecting
  static bool LoginSent();  // on this connection; the server may refuse all messages before the login

  std::string loginString;       // sent with the next login
  std::string loginStringCross;  // the same while the player moves to a cross server
  NetworkUserType userType = NetworkUserType::None;  // why the player will enter the world
  std::optional<RoleInfo> SelectRoleInfo;            // the role chosen last

  // ---- sending messages

  static void SendDefaultLoginRequest(const std::string& account, const std::string& password);
  static void CreateRole(int slot, const std::string& name, int configId, int headIndex, int startClone);
  static void DeleteRole(const std::string& name);
  static void ChooseRole(const RoleInfo& role);
  static bool AutoChooseRole();  // chooses the same role again; false if there was none
  static void ResetRoleInfo() { Instance()->SelectRoleInfo.reset(); }  // lasting
  static void SendReady();

  static void SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, std::initializer_list<Variant> args = {});
  static void SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, const QuickVarList& args);  // the caller keeps `args`
  static void SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);
  static void SendSwitchScene(int scene, std::optional<int> line = {});
  static void SendGMCommand(const std::string& text) { SendCustom(CLIENT_CUSTOMMSG_GM, {text}); }

  // ---- receiving numbered messages. They are handled in order, for about 3 ms per frame. Each list is cleared
  // after its callbacks.

  static void RegisterServerCustom(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback);
  static void UnregisterServerCustom(SERVER_CUSTOM_MESSAGE_ENUM message, const CustomMessageCallback& callback);

  // ---- classes of other folders, see net/surroundings.h

  static NetWorld* World() { return Instance()->world_.get(); }
  static NetAccount* Account() { return Instance()->account_.get(); }

 private:
  struct CustomMessageTask {
    SERVER_CUSTOM_MESSAGE_ENUM msgType;
    Ref<QuickVarList> varList;
    Ref<NetReceiver> message;  // keeps the message counted as waiting until the task has run
  };

  void InitManager() override;
  void OnUpdate() override { ExecuteServerCustom(); }
  void OnDestroy() override { socket_.reset(); }
  void HandleServerCustom(GameEventTypes event, QuickVarList& args);
  void ExecuteServerCustom();
  static void Send(const NetSender& message);

  std::unique_ptr<GameSocket> socket_;
  OPERATION(SetSyncInterval);  // called by the launcher
  void SetSyncInterval(float seconds) { syncInterval_ = seconds; }
  float syncInterval_ = 0.2f;
  bool loginSent_ = false;
  Ref<Object> handlers_;
  Ref<NetWorld> world_;
  Ref<NetAccount> account_;
  std::unordered_map<SERVER_CUSTOM_MESSAGE_ENUM, CallbackList<SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList&>> eventMap_;
  std::deque<CustomMessageTask> serverCustomMsgTasks_;
};

// Sends a command of client/records: Send(MakeWish{.star = 3}).
template <IsCommand Command>
void Send(const Command& command) {
  NetworkManager::SendCustom(Command::Number, std::span<const Variant>(ValuesOf(command)));
}

// Converts a message to its struct. None if the number has another meaning this time.
template <IsMessage Message>
std::optional<Message> Heard(const QuickVarList& args) {
  const int first = args.GetInt(0);
  const bool isOther = Message::First ? first != *Message::First : said::IsKnown(Message::Number, first);
  if (isOther) return {};
  return ReadSaid<Message>(args.Values());
}
