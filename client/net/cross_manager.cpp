/*
 * Moves the connection between servers. Both directions set the status first, then disconnect and
 * connect again. The status settles when a connection is ready, by comparing its address with the
 * home server's.
 */
#include "net/cross_manager.h"

#include "base/text.h"
#include "net/hearing.h"
#include "net/held_messages.h"

REGISTER(CrossManager);

void CrossManager::InitManager() {
  Listen<GoToCrossServer>({this, &CrossManager::OnTransfer});
  Listen<LeaveCrossServer>({this, &CrossManager::OnTransferBack});
  GameEventManager::RegisterEvent(GameEventTypes::ConnectedToServer, {this, &CrossManager::OnConnected});
}

void CrossManager::BeginTransfer(const std::string& host, int port, const std::string& loginString) {
  if (HeldMessages::Instance()->hasLeftRole) return;  // otherwise the next role would begin on the cross server
  // Must precede Disconnect: the strategies for a lost connection read the status, and in the
  // world they ask no question unless it is None.
  Instance()->crossStatus_ = CrossStatus::BeginTransfer;
  NetworkManager::Instance()->loginStringCross = loginString;
  NetworkManager::Disconnect();
  NetworkManager::Connect(host, port);
}

void CrossManager::OnTransfer(const GoToCrossServer& server) { BeginTransfer(server.host, server.port, server.login); }

void CrossManager::OnTransferBack() {
  ChannelInfo home = NetworkManager::Account()->Info();
  crossStatus_ = CrossStatus::TransferBack;
  NetworkManager::Disconnect();
  NetworkManager::Connect(home.serverHost, ParseInt(home.serverPort));
}

void CrossManager::OnConnected(GameEventTypes, QuickVarList& args) {
  ChannelInfo home = NetworkManager::Account()->Info();
  const auto [host, port] = ArgumentsAs<std::string, int>(args);
  // Host and port must both match, so another port on the home host counts as a cross server.
  const bool isHome = host == home.serverHost && port == ParseInt(home.serverPort);
  crossStatus_ = isHome ? CrossStatus::None : CrossStatus::CrossConnectSuc;
}
