#include "login/platform/purchase_receipts.h"

#include "core/helpers/json_records.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_talk.h"
#include "net/subscriptions.h"
#include "platform/device/wall_clock.h"
#include "platform/device/credential_store.h"

namespace {
struct Receipt {
  FIELD(std::string, role);  // the character that has paid; empty if that is unknown: then any character sends it
  FIELD(int, command);
  FIELD(std::vector<std::string>, args);
};
constexpr const char* StoredAs = "receipts";  // one receipt per line

void Forget(const std::string& sent) {
  const std::string stored = CredentialStore::Get(StoredAs);
  std::string left;
  for (std::string_view line : Split(stored, '\n'))
    if (!line.empty() && sent.find(std::string(line) + '\n') == sent.npos) left += std::string(line) + '\n';
  CredentialStore::Set(StoredAs, left);
}
// Remembers sent receipts until the server has received them. The server's answer to a later request for its clock
// proves that. If the connection is lost before, they are sent again with the next one.
class SentReceipts : public ManagerTemplate<SentReceipts> {
 public:
  // Whether the character plays on this connection. After a lost one, it still stands in the old scene until the server
  // has let it in again. Before that, the server ignores receipts.
  bool isPlaying = false;

  static void Add(const std::string& lines) { Instance()->sent_.emplace_back(WallClock::UtcMilliseconds(), lines); }

 private:
  void InitManager() override {
    messages_.Listen<ServerTime>({this, [this](const ServerTime& time) {
      std::erase_if(sent_, [&](auto& sent) {
        if (time.asked <= sent.first) return false;
        Forget(sent.second);
        return true;
      });
    }});
    GameEventManager::RegisterEvent(GameEventTypes::DisconnectedFromServer, {this, &SentReceipts::OnDisconnected});
  }
  void OnDisconnected(GameEventTypes, QuickVarList&) {
    isPlaying = false;
    sent_.clear();
  }
  Subscriptions messages_;
  std::vector<std::pair<int64_t, std::string>> sent_;  // with the time of sending
};
REGISTER(SentReceipts);

std::string RoleId() {  // between two scenes, the character that was chosen last
  if (MainPlayer()) return std::to_string(MainPlayer()->Get(prop::RGuid));
  const auto& chosen = NetworkManager::Instance()->SelectRoleInfo;
  return chosen ? std::to_string(chosen->RoleGuid) : "";
}
}  // namespace

void PurchaseReceipts::Add(CLIENT_CUSTOM_MESSAGE_ENUM command, const std::vector<Variant>& values) {
  Receipt paid{.role = RoleId(), .command = int(command)};
  for (const Variant& value : values) paid.args.push_back(value.GetString());
  const std::string receipt = ToJson(paid);
  CredentialStore::Set(StoredAs, CredentialStore::Get(StoredAs) + receipt + '\n');
  if (SentReceipts::Instance()->isPlaying) Send();
}

void PurchaseReceipts::Send() {
  if (!MainPlayer() || !NetworkManager::Connected()) return;
  SentReceipts::Instance()->isPlaying = true;
  const std::string stored = CredentialStore::Get(StoredAs);
  std::string sent;
  const auto send = [&](std::string_view line) {
    const Receipt receipt = FromJson<Receipt>(line);
    if (!receipt.role.empty() && receipt.role != RoleId()) return;
    PooledList args;
    for (const std::string& arg : receipt.args) args->Add(arg);
    NetworkManager::SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM(receipt.command), args);
    sent += std::string(line) + '\n';
  };
  for (std::string_view line : Split(stored, '\n'))
    if (!line.empty()) Guarded([&] { send(line); });  // a receipt that can't be sent doesn't hold back the others
  if (!sent.empty()) SentReceipts::Add(sent);
}
