#pragma once
#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "net/wire/client_messages.h"
#include "net/wire/quicklz.h"
#include "net/wire/rule_reader.h"
#include "net/wire/server_messages.h"

// A client that sends exactly what a test wants, valid or not.
class WireClient {
 public:
  explicit WireClient(int port) : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in place{
        .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    connect(socket_, reinterpret_cast<sockaddr*>(&place), sizeof place);
    const int yes = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);  // sends everything at once
  }
  ~WireClient() { close(socket_); }
  WireClient(const WireClient&) = delete;

  void SendBytes(std::span<const uint8_t> bytes) { (void)!send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  void Send(const NetSender& message) {
    std::vector<uint8_t> framed;
    AppendFramed(message.Bytes(), framed);
    SendBytes(framed);
  }
  void Command(CLIENT_CUSTOM_MESSAGE_ENUM command, std::initializer_list<Variant> args = {}) {
    Send(WriteCommand(command, std::span(args.begin(), args.size())));
  }

  size_t Drain() {  // returns how many bytes have come, and drops them; nothing can be read afterwards
    size_t all = 0;
    for (ssize_t size; (size = recv(socket_, buffer_, sizeof buffer_, MSG_DONTWAIT)) > 0;) all += size_t(size);
    return all;
  }

  // Returns the next message, unpacked. None if the server has closed the connection, or is silent for a minute.
  Ref<NetReceiver> Next() {
    while (!cutter_.Next(rest_)) {
      pollfd waiting{socket_, POLLIN, 0};
      if (poll(&waiting, 1, 60'000) < 1) return nullptr;
      const ssize_t size = recv(socket_, buffer_, sizeof buffer_, 0);
      closed_ = size <= 0;
      if (closed_) return nullptr;
      rest_ = {buffer_, size_t(size)};
    }
    std::span<const uint8_t> message = cutter_.Message();
    if (!IsPacked(message[0])) return New<NetReceiver>(message);
    std::vector<uint8_t> body;
    Unpack(message.subspan(1), 1 << 20, body);
    return New<NetReceiver>(message[0], std::move(body));
  }
  // Returns the next message of that kind and drops all before it. None if it doesn't come.
  Ref<NetReceiver> Await(Opcodes kind) {
    Ref<NetReceiver> message = Next();
    while (message && message->ID != int(kind)) message = Next();
    return message;
  }
  // Returns the values of the next message with that number, such as "1 Li ". "" if it doesn't come.
  std::string Await(SERVER_CUSTOM_MESSAGE_ENUM number) {
    while (Ref<NetReceiver> message = Next()) {
      if (message->ID != int(StocCustom) && message->ID != int(StocCpCustom)) continue;
      RuleReader reader(*message);
      if (reader.ReadVarlistInt() != int(number)) continue;
      QuickVarList list;
      reader.ReadVarlist(list);
      std::string values;
      for (int i = 0; i < list.Count(); ++i) values += list.GetValueToString(i) + " ";
      return values;
    }
    return "";
  }

  // ---- these return the answer in words: "error 1", "roles Li Mei", "closed"

  std::string Login(const std::string& account, const std::string& password, const std::string& pass = {}) {
    Send(Write(LoginRequest{.account = account, .password = password, .loginString = pass}));
    return Answer();
  }
  std::string Create(const std::string& name, int slot = -1) {
    Send(Write(
        CreateRoleRequest{.slot = slot, .name = name, .configId = {2, 1}, .headIndex = {2, 0}, .startClone = {2, 1}}));
    return Answer();
  }
  std::string Delete(const std::string& name) {
    Send(Write(DeleteRoleRequest{name}));
    return Answer();
  }
  bool Enter(const std::string& name) {  // enters the world
    Send(Write(ChooseRoleRequest{name, ""}));
    if (!Await(StocEnterScene)) return false;
    Send(Write(ReadyRequest()));
    return true;
  }
  std::string Answer() {
    while (Ref<NetReceiver> message = Next()) {
      if (message->ID == int(StocErrorCode)) return "error " + std::to_string(Read<ErrorCodeMessage>(*message).code);
      if (message->ID == int(StocLoginString)) pass = Read<LoginStringMessage>(*message).loginString;
      if (message->ID != int(StocLoginSuccess)) continue;
      std::string roles = "roles";
      for (const RoleInfo& role : ReadRoles(*message)) roles += " " + role.RoleName;
      return roles;
    }
    return closed_ ? "closed" : "silent";
  }
  std::string pass;  // sent by the server

 private:
  int socket_;
  bool closed_ = false;
  MessageCutter cutter_;
  uint8_t buffer_[65536];
  std::span<const uint8_t> rest_;
};
