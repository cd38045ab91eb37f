/*
 * Speaks the game's protocol with one client, from login to play. OnReceived cuts the bytes into
 * messages and Handle passes them on: to SignIn, which leads through Prove or directly to Welcome,
 * to Choose, which starts a role, and to Command for requests during play. account_ stays empty
 * until Welcome, and player_ is null unless a role was chosen here. Answers go out through Send. A
 * message of an unknown kind, or one that comes before the login it needs, ends the connection.
 */
#include "sandbox/server/session.h"

#include "base/log.h"
#include "base/text.h"
#include "net/server_talk.h"
#include "platform/device/hash.h"
#include "records/activities.h"
#include "sandbox/answers/asked_for.h"
#include "sandbox/devtools/haste.h"
#include "sandbox/world/client_knows.h"
#include "tables/roles.h"

namespace sandbox {

Session::Session(int handle, World& world, Traffic& traffic, Beside& beside, bool isOnCross)
    : Line(handle),
      world_(world),
      traffic_(traffic),
      beside_(beside),
      isOnCross_(isOnCross) {
  world_.clients.push_back(this);
  world_.isMute = false;
}

Session::~Session() {
  LeaveWorld();
  std::erase(world_.clients, this);
}

void Session::LeaveWorld() {
  // Another connection may have taken the role over in Choose. Then it is no longer this one's to
  // end.
  if (player_ && player_->client == this) player_->End();
  player_ = nullptr;
}

void Session::Send(const NetSender& message) {
  if (world_.isMute) return;
  Guarded([&] {
    traffic_.ToClient(*this, message.Bytes());
    const NetSender travels = ServerMessages::Shortest(message);
    if (!ServerMessages::CanTravel(travels))  // played scripts fail if the log has these words
      return LogError(Format("sandbox: {0} bytes are too long to be told: {1} ...",
          {int(travels.Bytes().size()), SubText(Describe(world_.tables.names, message.Bytes()), 0, 80)}));
    std::vector<uint8_t> framed;
    AppendFramed(travels.Bytes(), framed);
    SendBytes(std::move(framed), RealNow() + world_.delay);
  });
}

void Session::OnReceived(std::span<const uint8_t> bytes) {
  constexpr size_t MostUnheard = 1 << 16;
  try {
    // While the password is checked, no further message is taken, because it may need the account
    // that isn't known yet. The rest of the bytes waits in unheard_ until Prove has finished.
    while (!HasEnded() && !isProving_ && cutter_.Next(bytes)) {
      if (cutter_.Message().empty()) continue;
      traffic_.ToServer(*this, cutter_.Message());
      NetReceiver message(cutter_.Message());
      Handle(message);
    }
    if (isProving_) unheard_.insert(unheard_.end(), bytes.begin(), bytes.end());
    if (unheard_.size() > MostUnheard) throw WireError("it doesn't wait until it has signed in");
  } catch (const std::exception& error) {
    LogWarning(std::string("sandbox: a client is dropped: ") + error.what());
    Disconnect();
  }
}

void Session::Handle(NetReceiver& message) {
  if (message.ID == int(CtosLogin)) return SignIn(Read<LoginRequest>(message));
  // Custom messages pass without a login, because Command answers the question for the time even
  // then.
  if (account_.empty() && message.ID != int(CtosCustom)) throw WireError("it says something before its login");
  switch (Opcodes(message.ID)) {
    case CtosCreateRole: {
      auto request = Read<CreateRoleRequest>(message);
      const auto kind = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(request.configId.value);
      if (!kind || kind->IsBaseSkill == 0) return Refuse(NotPossibleNow);  // this fighting style is learned later
      Refuse(world_.accounts.Create(
          account_, request.slot, request.name, request.configId.value, request.headIndex.value));
      return;
    }
    case CtosDeleteRole: return Refuse(world_.accounts.Delete(account_, Read<DeleteRoleRequest>(message).name));
    case CtosChooseRole: return Choose(Read<ChooseRoleRequest>(message));
    case CtosReady:
      if (player_ && player_->client == this) player_->Ready();
      return;
    case CtosCustom: return Command(message);
    default: throw WireError("it sends message " + std::to_string(message.ID));
  }
}

// Sends the error, or the new list of roles if there is none.
void Session::Refuse(ServerError error) {
  if (error) {
    Send(world_.write.ErrorCode(error));
  } else {
    SendRoles();
  }
}

// Each realm in the server list has its own accounts, but their players meet in the same scenes.
static std::string AccountOf(const LoginRequest& request, const std::string& player) {
  // The player ann is ann with server ID 1 or none, and ann@2 with server ID 2, which is a
  // separate account.
  const bool isFirst = request.serverId.empty() || request.serverId == "1";
  return isFirst || player.empty() ? player : player + "@" + request.serverId;
}
// On the channel "tarn" all accounts are called "tarn", so the login token tells the players apart.
static std::string AccountOf(const LoginRequest& request, const Accounts& known) {
  if (request.platformId != "tarn") return AccountOf(request, request.account);
  // If the accounts have a salt for the name made with std::hash, that name stays in use, so that
  // its roles are still found. Otherwise HashOf makes the name.
  const std::string older =
      AccountOf(request, request.account + "-" + std::to_string(std::hash<std::string>()(request.password)));
  return known.SaltOf(older).empty() ? AccountOf(request, request.account + "-" + HashOf(request.password)) : older;
}

void Session::SignIn(const LoginRequest& request) {
  // First, so that a refused login leaves the connection without a role and an account.
  LeaveWorld();
  account_.clear();
  // Below zero the client isn't answered at all; above zero the number is sent to it as the error.
  if (world_.refuse < 0) return;
  if (world_.refuse) return Refuse(ServerError(world_.refuse));
  const std::string account = AccountOf(request, world_.accounts);
  if (world_.accounts.Knows(account, request.loginString)) return Welcome(account);
  if (isOnCross_) return Refuse(WrongPassword);  // players only come here from the home server, with a pass
  Prove(account, request.password);
}

void Session::Prove(const std::string& account, const std::string& password) {
  isProving_ = true;
  auto digest = std::make_shared<std::string>();
  // The salt is read here, on the server's thread. The work has its own copies and shares just the
  // digest, which is read after it has finished.
  auto work = [=, salt = world_.accounts.SaltOf(account)] { *digest = Accounts::DigestOf(password, salt); };
  beside_.Run(work, {self_.get(), [=, this] {
    const std::optional<ServerError> error = world_.accounts.SignIn(account, *digest);
    // Without a verdict from SignIn the digest is made again with a freshly read salt.
    if (!error) return Prove(account, password);
    isProving_ = false;
    if (*error) Refuse(*error);
    else Welcome(account);
    // exchange empties unheard_ first, because OnReceived may fill it again if another login
    // follows.
    if (!unheard_.empty()) OnReceived(std::exchange(unheard_, {}));
  }});
}

void Session::Welcome(const std::string& account) {
  // Set first, because the calls below look up the roles by it.
  account_ = account;
  SendOthersAway();
  Send(world_.write.PropertyTable());
  Send(world_.write.RecordTable());
  Send(world_.write.LoginString(world_.accounts.NewPass(account_)));
  SendRoles();
}

void Session::SendOthersAway() {
  for (const Ref<Player>& role : world_.accounts.Roles(account_)) {
    if (!role->client || role->client == this) continue;
    role->Error(SignedInElsewhere);
    // The error can still arrive, because Disconnect lets waiting bytes go out first.
    role->client->Disconnect();
  }
}

void Session::SendRoles() {
  std::vector<RoleInfo> roles;
  for (const Ref<Player>& role : world_.accounts.Roles(account_)) roles.push_back(role->Info());
  Send(world_.write.LoginSuccess(roles));
}

void Session::Choose(const ChooseRoleRequest& request) {
  Ref<Player> role = world_.accounts.Role(request.name);
  if (!role || role->account != account_) return Refuse(NoSuchRole);
  const auto playing = world_.accounts.Playing();
  // The role itself doesn't count, so a player can come back to a full server: with a capacity of
  // 10 and 10 playing, this one among them, 9 is less than 10.
  if (int(playing.size() - size_t(std::ranges::count(playing, role))) >= world_.capacity) return Refuse(ServerFull);
  LeaveWorld();
  SendOthersAway();  // two connections may show the list of roles at the same time
  if (role->client) role->End();  // its old connection hasn't ended yet
  player_ = role;
  // startLocation is like "1001,61,1.3,39.5,-1.5"; only the scene counts.
  player_->Begin(*this, {.scene = ParseInt(Split(request.startLocation, ',').front())});
}

void Session::Command(NetReceiver& message) {
  QuickVarList list;
  const CLIENT_CUSTOM_MESSAGE_ENUM command = ReadCommand(message, list);
  std::vector<Variant> values;
  for (int i = 0; i < list.Count(); ++i) values.push_back(list.GetVariant(i));
  const Args args(values);
  switch (command) {  // requests that need no player; clients also ask for the time before they sign in
    case AskServerTime::Number: {
      const auto asks = ReadSaid<AskServerTime>(values);
      return Send(ServerTime{.asked = asks.asked, .now = world_.Now(), .zone = world_.zone});
    }
    case AskOpeningDay::Number:
      return Send(OpeningDay{.date = DaysOf(world_.firstDay * LengthOfDay), .days = world_.DaysOpen()});
    case EndPlay::Number:
      LeaveWorld();
      if (!account_.empty()) SendRoles();
      return;
    default:
      if (!player_ || player_->client != this) return;
      player_->State<RoundTrip>().milliseconds = RoundTripTime();
      Answer(*player_, command, args);
      // Includes bytes that still wait, so it marks where in the stream this answer ends.
      answered_ = Queued();
      // Answer may have ended the role, so player_ is checked again.
      if (!player_ || !world_.notesRequests) return;
      // Emptied, so that the next command doesn't report the same request again.
      const std::string asked = std::exchange(player_->State<AskedFor>().latest, "");
      traffic_.Did(*this, asked);
      if (!asked.empty()) AskInHaste(*player_, asked);
  }
}

}  // namespace sandbox
