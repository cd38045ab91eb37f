/*
 * Picks the first fitting strategy when the connection is lost and updates it until it calls
 * LeaveCurDisconnected. While current_ is set, further disconnections start nothing new.
 */
#include "net/disconnected_manager.h"

#include <algorithm>

#include "net/disconnect_strategies.h"
#include "net/network_manager.h"

REGISTER(DisconnectedManager);

void DisconnectedManager::InitManager() {
  stages = MakeFound<GameStages>();
  disconnectedList_ = MakeDisconnectStrategies();
  // Higher priorities move to the front, and equal ones keep their order: loading (100), account
  // change (100), then login, world and version (0 each).
  std::ranges::stable_sort(disconnectedList_, std::greater(), [](auto& strategy) { return strategy->Priority; });
  GameEventManager::RegisterEvent(GameEventTypes::DisconnectedFromServer, {this, &DisconnectedManager::OnDisconnected});
}

void DisconnectedManager::RecordServiceInfo(const std::string& host, int port) {
  Instance()->serviceIP_ = host;
  Instance()->serviceProt_ = port;
}

void DisconnectedManager::ReConnect() { NetworkManager::Connect(Instance()->serviceIP_, Instance()->serviceProt_); }

void DisconnectedManager::OnDisconnected(GameEventTypes, QuickVarList&) {
  if (current_) return;  // the running strategy handles this disconnection, too
  DisconnectedTime = FrameClock::RealNow();
  auto fit = std::ranges::find_if(disconnectedList_, [](auto& strategy) { return strategy->Check(); });
  if (fit == disconnectedList_.end()) return;
  current_ = *fit;
  Ref(current_)->Entry();  // Entry may end the strategy at once
}

void DisconnectedManager::LeaveCurDisconnected() {
  // Clears current_ before Leave runs, so a nested call finds nothing to end.
  if (Ref<IDisconnected> ended = std::exchange(Instance()->current_, nullptr)) ended->Leave();
}

void DisconnectedManager::OnUpdate() {
  if (Ref<IDisconnected> running = current_) running->Update();
}
