#include "net/disconnected_manager.h"

#include <algorithm>

#include "net/cross_manager.h"
#include "net/disconnect_strategies.h"
#include "net/network_manager.h"

REGISTER(DisconnectedManager);

void DisconnectedManager::InitManager() {
  stages = MakeFound<GameStages>();
  disconnectedList_ = MakeDisconnectStrategies();
  std::ranges::stable_sort(disconnectedList_, std::greater(), [](auto& strategy) { return strategy->Priority; });
  GameEventManager::RegisterEvent(GameEventTypes::DisconnectedFromServer, {this, &DisconnectedManager::OnDisconnected});
}

void DisconnectedManager::RecordServiceInfo(const std::string& host, int port) {
  Instance()->serviceIP_ = host;
  Instance()->serviceProt_ = port;
}

void DisconnectedManager::ReConnect() {
  const std::string host = Instance()->serviceIP_;
  const int port = Instance()->serviceProt_;
  const Ref<NetworkManager> network = NetworkManager::Instance();
  // each login there has brought a new string; the one of the transfer counts until the first
  if (CrossManager::Status() == CrossStatus::BeginTransfer)
    CrossManager::BeginTransfer(host, port, network->loginStringCross);
  else if (CrossManager::isCross()) CrossManager::BeginTransfer(host, port, network->loginString);
  else NetworkManager::Connect(host, port);
}

void DisconnectedManager::ServerSays(const std::string& text) {
  Instance()->reason_ = text;
  Instance()->reasonTime_ = FrameClock::RealNow();
}

void DisconnectedManager::OnDisconnected(GameEventTypes, QuickVarList&) {
  constexpr double moment = 0.3;  // what was said earlier was about something else
  if (FrameClock::RealNow() - reasonTime_ > moment) reason_.clear();
  if (Ref<IDisconnected> running = current_) return running->LostAgain();
  DisconnectedTime = FrameClock::RealNow();
  auto fit = std::ranges::find_if(disconnectedList_, [](auto& strategy) { return strategy->Check(); });
  if (fit == disconnectedList_.end()) return;
  current_ = *fit;
  Ref(current_)->Entry();  // may end it
}

void DisconnectedManager::LeaveCurDisconnected() {
  if (Ref<IDisconnected> ended = std::exchange(Instance()->current_, nullptr)) ended->Leave();
}

void DisconnectedManager::OnUpdate() {
  if (Ref<IDisconnected> running = current_) running->Update();
}
