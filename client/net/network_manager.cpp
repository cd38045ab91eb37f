/*
 * Owns the socket to the game server and carries messages both ways. Requests go straight to the
 * socket, while numbered commands first pass through ThingCommands, which may keep them back.
 * Incoming numbered messages are unpacked when their event fires and wait in a queue. On each
 * update, ExecuteServerCustom hands them to the callbacks registered for their number, unless
 * HeldMessages keeps them.
 */
#include "net/network_manager.h"


#include "base/log.h"
#include "base/text.h"
#include "net/cross_manager.h"
#include "net/disconnected_manager.h"
#include "net/held_messages.h"
#include "net/login.h"
#include "net/message_handlers.h"
#include "net/server_talk.h"
#include "net/thing_commands.h"
#include "net/wire/rule_reader.h"
#include "platform/device/frame_time.h"
#include "platform/device/wall_clock.h"

REGISTER(NetworkManager);

void NetworkManager::InitManager() {
  world_ = MakeFound<NetWorld>();
  account_ = MakeFound<NetAccount>();
  handlers_ = New<MessageHandlers>();
  GameEventManager::RegisterEvent(GameEventTypes::EngineServerCustom, {this, &NetworkManager::HandleServerCustom});
}

// ---- the connection

void NetworkManager::Connect(const std::string& host, int port) {
  Ref<NetworkManager> self = Instance();
  if (self->socket_) self->socket_->Disconnect();
  self->socket_ = std::make_unique<GameSocket>();
  self->loginSent_ = false;
  DisconnectedManager::RecordServiceInfo(host, port);
  self->socket_->Connect(host, port);
}

void NetworkManager::Disconnect() {
  if (auto& socket = Instance()->socket_) socket->Disconnect();
}

bool NetworkManager::Connected() {
  auto& socket = Instance()->socket_;
  return socket && socket->State() == GameSocketStates::Connected;
}

bool NetworkManager::IsOpen() {
  auto& socket = Instance()->socket_;
  return socket && socket->State() != GameSocketStates::Disconnected;
}

// loginSent_ stays set when the connection closes, so the state has to be checked too.
bool NetworkManager::LoginSent() { return Connected() && Instance()->loginSent_; }

void NetworkManager::Send(const NetSender& message) {
  // Without a socket the message is silently dropped, whereas SendCustom throws.
  if (auto& socket = Instance()->socket_) socket->Send(message);
}

// ---- sending messages

void NetworkManager::SendDefaultLoginRequest(const std::string& account, const std::string& password) {
  Ref<NetworkManager> self = Instance();
  bool crossing = CrossManager::Status() == CrossStatus::BeginTransfer;
  Send(Write(MakeLoginRequest(account, password, crossing ? self->loginStringCross : self->loginString)));
  self->loginSent_ = true;
}

void NetworkManager::CreateRole(int slot, const std::string& name, int configId, int headIndex, int startClone) {
  // The server reads these numbers as single bytes.
  auto argument = [](int value) { return CreateRoleRequest::Argument{.value = uint8_t(value)}; };
  // Only the low eight bits of the three arguments remain, so 300 would go out as 44. The slot
  // isn't cut.
  Send(Write(CreateRoleRequest{.slot = slot,
      .name = name,
      .configId = argument(configId),
      .headIndex = argument(headIndex),
      .startClone = argument(startClone)}));
}

void NetworkManager::DeleteRole(const std::string& name) { Send(Write(DeleteRoleRequest{name})); }

void NetworkManager::ChooseRole(const RoleInfo& role) {
  Ref<NetworkManager> self = Instance();
  if (!self->socket_) return;
  RoleInfo chosen = role;  // a copy, because `role` may refer to SelectRoleInfo
  self->SelectRoleInfo = chosen;
  // The exchange clears the flag in the same step, so Forget isn't repeated on later choices. It
  // has to come before the request, or it could affect messages that arrive in answer.
  if (std::exchange(HeldMessages::Instance()->hasLeftRole, false)) HeldMessages::Forget();
  Send(Write(ChooseRoleRequest{chosen.RoleName, StartLocationOf(chosen)}));
}

bool NetworkManager::AutoChooseRole() {
  std::optional<RoleInfo> role = Instance()->SelectRoleInfo;
  if (!role) return false;
  ChooseRole(*role);
  Account()->LoginVoice(*role);
  return true;
}

void NetworkManager::SendReady() { Send(Write(ReadyRequest())); }

static void SendCommand(GameSocket* socket, CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  if (!socket) throw WireError(Format("{0} is sent before there is a connection", {NameOf(command)}));
  socket->Send(WriteCommand(command, args));
}
void NetworkManager::SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, std::initializer_list<Variant> args) {
  SendCustom(command, std::span(args.begin(), args.size()));
}
void NetworkManager::SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, const QuickVarList& args) {
  SendCustom(command, args.Values());
}
void NetworkManager::SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  // The other overloads end here, so ThingCommands sees every command given to SendCustom. One
  // that it keeps isn't sent now and needs no socket yet.
  if (ThingCommands::Keeps(command, args)) return;
  SendCommand(Instance()->socket_.get(), command, args);
  // Comes after the sending, so a command that throws isn't reported as a tidy.
  if (command == CLIENT_CUSTOMMSG_ARANGEITEM && !args.empty()) ThingCommands::OnTidy(args[0].GetLong());
}

void NetworkManager::SendSwitchScene(int scene, std::optional<int> line) {
  // Nothing is sent if the scene's resources don't exist. The leading :: below is needed to reach
  // the template from the header, which the member Send hides.
  if (!World()->VerifySceneResExists(scene)) return;
  ::Send(::SwitchScene{.scene = scene, .line = line});
}

// ---- receiving numbered messages

void NetworkManager::RegisterServerCustom(SERVER_CUSTOM_MESSAGE_ENUM message, CustomMessageCallback callback) {
  // A number is accepted if it has a name or if `said` knows it. Others are logged and not
  // registered.
  if (NameOf(message).empty() && !said::IsKnown(message))
    return LogException(Format("there is no server message {0}", {int(message)}));
  Instance()->eventMap_[message].Add(std::move(callback));
}

void NetworkManager::UnregisterServerCustom(SERVER_CUSTOM_MESSAGE_ENUM message, const CustomMessageCallback& callback) {
  if (Ref<NetworkManager> self = Instance()) self->eventMap_[message].RemoveLatest(callback);
}

void NetworkManager::HandleServerCustom(GameEventTypes, QuickVarList& args) {
  auto [message] = ArgumentsAs<Ref<NetReceiver>>(args);
  if (!message) return;
  Ref<QuickVarList> list = QuickVarList::Get();
  RuleReader reader(*message);
  auto number = SERVER_CUSTOM_MESSAGE_ENUM(reader.ReadVarlistInt());
  reader.ReadVarlist(*list);
  serverCustomMsgTasks_.push_back({number, std::move(list), std::move(message)});
}

void NetworkManager::ExecuteServerCustom() {
  auto free = HeldMessages::TakeFree();
  // Freed messages go ahead of the waiting ones. Pushing them in reverse keeps their order: A and
  // B, freed while C waits, give A, B, C.
  for (auto each = free.rbegin(); each != free.rend(); ++each)
    serverCustomMsgTasks_.push_front({each->kind, std::move(each->values), nullptr});
  Stopwatch taskStopwatch;
  // The count is fixed at the start, so messages that callbacks add to the queue wait for a later
  // call.
  for (size_t count = serverCustomMsgTasks_.size(); count > 0; --count) {
    CustomMessageTask task = std::move(serverCustomMsgTasks_.front());
    serverCustomMsgTasks_.pop_front();
    // A kept message leaves before Dispose, because its list is still needed when it comes back
    // through TakeFree. It also skips the time check.
    if (HeldMessages::Keeps({task.msgType, task.varList})) continue;
    if (auto callbacks = eventMap_.find(task.msgType); callbacks != eventMap_.end()) {
      callbacks->second.CallPresent(task.msgType, *task.varList);
    }
    // Callbacks that need the values later must have copied them by now.
    task.varList->Dispose();
    // Checked after a message has run, so a slow one can exceed the limit, but the queue still
    // advances. While FrameTime::stands is set, there is no limit.
    if (!FrameTime::stands && taskStopwatch.Milliseconds() > 3) break;
  }
}
