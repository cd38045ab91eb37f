#pragma once
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "net/wire/net_sender.h"

enum class GameSocketStates { Disconnected, Connecting, Connected };

// One connection to a server: one attempt, and what follows from it. Made anew for each connection.
//
// A thread of its own looks up the host, tries its addresses in turn until one accepts, receives,
// and sends what is left over. All that the game hears are events on the bus: ConnectedToServer
// (host and port as given), DisconnectedFromServer, ConnectServerFailed and the server's messages.
// The rest is called on the main thread.
class GameSocket {
 public:
  ~GameSocket();  // disconnects

  void Connect(std::string host, int port);  // once
  void Disconnect();                         // or gives the attempt up, which then raises nothing

  // Throws a WireError for a message that is too long. Without a connection it is dropped.
  void Send(const NetSender& message);

  // For programs that try out any bytes of a server: no attempt leaves this machine, or succeeds.
  static inline bool offline = false;

  GameSocketStates State() const;
  std::string ConnectedIPAddr() const;  // lasting

 private:
  struct Address;

  void Run();
  std::vector<Address> FindAddresses();  // none after a failure
  bool ConnectTo(const Address& address, bool hasOthers);
  void OnConnectSuccess();
  void ReceiveAll();
  bool Receive(std::vector<uint8_t>& buffer, std::span<const uint8_t>& received);  // false at the end
  void SendWaiting();
  void OnDisconnected();

  // Waits for events of the connection, for Wake, or for the time to pass. What the connection reports.
  int Wait(short events, int milliseconds = -1);
  void Wake();

  std::string host_;
  int port_ = 0;
  int wake_ = -1;
  std::thread thread_;

  mutable std::recursive_mutex lock_;  // of all that follows
  GameSocketStates state_ = GameSocketStates::Disconnected;
  std::string connectedIPAddr_;
  int handle_ = -1;               // the system's, of the attempt or connection
  std::vector<uint8_t> waiting_;  // framed messages that the system has not taken yet
};
