#include "net/cross_manager.h"

#include "base/text.h"
#include "net/network_manager.h"

REGISTER(CrossManager);

void CrossManager::InitManager() {
  NetworkManager::RegisterServerCustom(SERVER_CUSTOMMSG_CROSS_TRANSFER, {this, &CrossManager::OnTransfer});
  NetworkManager::RegisterServerCustom(SERVER_CUSTOMMSG_CROSS_TRANSFER_BACK, {this, &CrossManager::OnTransferBack});
  GameEventManager::RegisterEvent(GameEventTypes::ConnectedToServer, {this, &CrossManager::ConnectSunccess});
}

void CrossManager::BeginTransfer(const std::string& host, int port, const std::string& loginString) {
  Instance()->crossStatus_ = CrossStatus::BeginTransfer;
  NetworkManager::Instance()->loginStringCross = loginString;
  NetworkManager::Disconnect();
  NetworkManager::Connect(host, port);
}

void CrossManager::OnTransfer(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
  BeginTransfer(args.GetString(0), args.GetInt(1), args.GetString(2));
}

void CrossManager::OnTransferBack(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList&) {
  ChannelInfo home = NetworkManager::Account()->Info();
  crossStatus_ = CrossStatus::TransferBack;
  NetworkManager::Disconnect();
  NetworkManager::Connect(home.serverHost, ParseInt(home.serverPort));
}

void CrossManager::ConnectSunccess(GameEventTypes, QuickVarList& args) {
  ChannelInfo home = NetworkManager::Account()->Info();
  bool isHome = args.GetString(0) == home.serverHost && args.GetInt(1) == ParseInt(home.serverPort);
  crossStatus_ = isHome ? CrossStatus::None : CrossStatus::CrossConnectSuc;
}
