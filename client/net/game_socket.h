#pragma once
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "net/wire/net_sender.h"

enum class GameSocketStates { Disconnected, Connecting, Connected };

// A connection to a server, from the attempt to connect up to its end. Each connection needs a new object.
//
// Its own thread looks up the host, tries the addresses in turn until one accepts, and receives messages. It also
// sends data that the system couldn't take at once. The game gets only events: ConnectedToServer (with host and port
// as given), DisconnectedFromServer, ConnectServerFailed and the server's messages. Call all functions on the main
// thread.
class GameSocket {
 public:
  ~GameSocket();  // disconnects first

  void Connect(std::string host, int port);  // may only be called once
  void Disconnect();  // also cancels an attempt to connect, which then raises no event

  // Throws a WireError if the message is too long. Drops it if there is no connection.
  void Send(const NetSender& message);

  // For programs that test random server data: no connection is ever tried.
  static inline bool offline = false;

  GameSocketStates State() const;
  std::string ConnectedIPAddr() const;  // lasting

 private:
  struct Address;

  void Run();
  std::vector<Address> FindAddresses();  // empty after a failure
  bool ConnectTo(const Address& address, bool hasOthers);
  void OnConnectSuccess();
  void ReceiveAll();
  // False when the connection has ended.
  bool Receive(std::vector<uint8_t>& buffer, std::span<const uint8_t>& received);
  void SendWaiting();
  void OnDisconnected();

  // Waits for events of the connection, for Wake, or for the time to pass. Returns the events of the connection.
  int Wait(short events, int milliseconds = -1);
  void Wake();

  std::string host_;
  int port_ = 0;
  int wake_ = -1;
  std::thread thread_;

  mutable std::recursive_mutex lock_;  // guards everything below
  GameSocketStates state_ = GameSocketStates::Disconnected;
  std::string connectedIPAddr_;
  int handle_ = -1;               // the system's number for the attempt or connection
  std::vector<uint8_t> waiting_;  // framed messages that the system hasn't accepted yet
};
