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

// The connection to the game server: opens and closes it, writes everything that the client says, and
// hands the server's numbered messages to whoever has registered for them.
//
// SendCustom throws a WireError before the first Connect, and for arguments that cannot travel. What
// is sent while there is no connection is dropped.
class NetworkManager : public ManagerTemplate<NetworkManager> {
 public:
  // ---- the connection; what becomes of it are events on the bus

  static float SyncInterval() { return Instance()->syncInterval_; }  // seconds between reports of movement
  static void Connect(const std::string& host, int port);            // in place of the one before
  static void Disconnect();
  static bool Connected();
  static bool IsOpen();     // connected, or on the way there
  static bool LoginSent();  // on this connection; a server may refuse anything before it

  std::string loginString;       // what the next login carries
  std::string loginStringCross;  // the same while the player moves to a cross server
  NetworkUserType userType = NetworkUserType::None;  // why the world is about to be entered
  std::optional<RoleInfo> SelectRoleInfo;            // the role chosen last

  // ---- messages

  static void SendDefaultLoginRequest(const std::string& account, const std::string& password);
  static void CreateRole(int slot, const std::string& name, int configId, int headIndex, int startClone);
  static void DeleteRole(const std::string& name);
  static void ChooseRole(const RoleInfo& role);
  static bool AutoChooseRole();  // the same role again; false when there was none
  static void ResetRoleInfo() { Instance()->SelectRoleInfo.reset(); }  // lasting
  static void SendReady();

  static void SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, std::initializer_list<Variant> args = {});
  static void SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, const QuickVarList& args);  // the caller keeps the list
  static void SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args);
  static void SendSwitchScene(int scene, std::optional<int> line = {});
  static void SendGMCommand(const std::string& text) { SendCustom(CLIENT_CUSTOMMSG_GM, {text}); }

  // ---- the server's numbered messages
  // They run in the order of their arrival, about 3 ms of them a frame. The list is emptied afterwards.

  static void RegisterServerCustom(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback);
  static void UnregisterServerCustom(SERVER_CUSTOM_MESSAGE_ENUM message, const CustomMessageCallback& callback);

  // ---- the rooms above

  static NetWorld* World() { return Instance()->world_.get(); }
  static NetAccount* Account() { return Instance()->account_.get(); }

 private:
  struct CustomMessageTask {
    SERVER_CUSTOM_MESSAGE_ENUM msgType;
    Ref<QuickVarList> varList;
    Ref<NetReceiver> message;  // counts as waiting until the task has run
  };

  void InitManager() override;
  void OnUpdate() override { ExecuteServerCustom(); }
  void OnDestroy() override { socket_.reset(); }
  void HandleServerCustom(GameEventTypes event, QuickVarList& args);
  void ExecuteServerCustom();
  static void Send(const NetSender& message);

  std::unique_ptr<GameSocket> socket_;
  OPERATION(SetSyncInterval);  // for the launcher
  void SetSyncInterval(float seconds) { syncInterval_ = seconds; }
  float syncInterval_ = 0.2f;
  bool loginSent_ = false;
  Ref<Object> handlers_;
  Ref<NetWorld> world_;
  Ref<NetAccount> account_;
  std::unordered_map<SERVER_CUSTOM_MESSAGE_ENUM, CallbackList<SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList&>> eventMap_;
  std::deque<CustomMessageTask> serverCustomMsgTasks_;
};

// Says a command of client/records: Send(MakeWish{.star = 3}).
template <IsCommand Command>
void Send(const Command& command) {
  NetworkManager::SendCustom(Command::Number, std::span<const Variant>(ValuesOf(command)));
}

// What the server has said, by its names. None: the number means something else this time.
template <IsMessage Message>
std::optional<Message> Heard(const QuickVarList& args) {
  const int first = args.GetInt(0);
  const bool isOther = Message::First ? first != *Message::First : said::IsKnown(Message::Number, first);
  if (isOther) return {};
  return ReadSaid<Message>(args.Values());
}
