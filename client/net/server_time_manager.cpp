/*
 * Works out the server's time as the time in its last answer plus what has passed since on the
 * device's steady clock. The device's own time and zone stand in until an answer comes. OnUpdate
 * and OnEntityCreated both ask through QueryServerTime, so either question restarts the 5 seconds.
 */
#include "net/server_time_manager.h"

#include "base/log.h"
#include "net/net_object_manager.h"
#include "net/hearing.h"
#include "platform/device/wall_clock.h"

REGISTER(ServerTimeManager);

void ServerTimeManager::InitManager() {
  // This and the next value must belong to the same moment, because GetServerTime adds the time
  // passed since the one to the other. OnServerTime replaces them together, too.
  received_ = WallClock::EvenMilliseconds();
  lastReceiveServerTime_ = WallClock::UtcMilliseconds();
  lastTimeDifference_ = WallClock::OffsetSeconds();
  Listen<ServerTime>({this, &ServerTimeManager::OnServerTime});
  GameEventManager::RegisterEvent(GameEventTypes::EntityCreated, {this, &ServerTimeManager::OnEntityCreated});
}

int64_t ServerTimeManager::GetServerTime() {
  Ref<ServerTimeManager> self = Instance();
  // If the answer said 50,000 when the steady clock showed 1,000, then at 1,700 the result is
  // 50,700.
  return self->lastReceiveServerTime_ + WallClock::EvenMilliseconds() - self->received_;
}
DateTime ServerTimeManager::GetCurrDateTime() {
  return DateTime(GetServerTime()) + TimeSpan{Instance()->lastTimeDifference_ * int64_t(1000)};
}
DateTime ServerTimeManager::ConvertLongToDateTime(int64_t serverTime) {
  // The integer division drops the milliseconds: 1,999 becomes 1,000.
  return DateTime(serverTime / 1000 * 1000) + TimeSpan{Instance()->lastTimeDifference_ * int64_t(1000)};
}
DateTime ServerTimeManager::ConvertDoubleToDateTime(double days) {
  constexpr double farAway = 1e7;  // in days: 27,000 years
  // Present dates are some 45,000 days, while the same dates in milliseconds are above 1e12, so
  // the limit tells them apart. The value is still converted after the error is logged.
  if (days > farAway) LogErrorOnce(Format("{0} days are milliseconds: ConvertLongToDateTime reads them", {days}));
  return DateTime(1899, 12, 30) + TimeSpan::FromDays(days);
}

std::string ServerTimeManager::TimeSpanToString(TimeSpan span) {
  auto twoDigits = [](int number) { return (number <= 9 ? "0" : "") + std::to_string(number); };
  // Days are turned into hours: 2 days and 1 hour give 49. Hours above 99 keep all their digits.
  return twoDigits(span.Days() * 24 + span.Hours()) + ":" + twoDigits(span.Minutes()) + ":" + twoDigits(span.Seconds());
}

void ServerTimeManager::QueryServerTime() {
  Instance()->checkTime_ = FrameClock::RealNow();
  Send(AskServerTime{.asked = WallClock::UtcMilliseconds()});
}
void ServerTimeManager::RequestServerOpenTime() { Send(AskOpeningDay{}); }

void ServerTimeManager::OnUpdate() {
  constexpr double CHECK_TIME = 5;
  if (!NetworkManager::LoginSent() || FrameClock::RealNow() - checkTime_ <= CHECK_TIME) return;
  QueryServerTime();
  RequestServerOpenTime();
}

void ServerTimeManager::OnEntityCreated(GameEventTypes, QuickVarList& args) {
  const auto [entity] = ArgumentsAs<Ref<Object>>(args);
  const int64_t object = NetworkManager::World()->GetObjectId(entity);
  // An id of 0 leads to a question as well. Entities with an id other than the main player's
  // don't.
  if (NetworkManager::LoginSent() && (object == 0 || object == NetObjectManager::MainPlayerID())) QueryServerTime();
}

// Ignores an answer if the device's clock has been set back since the question.
void ServerTimeManager::OnServerTime(const ServerTime& time) {
  if (WallClock::UtcMilliseconds() < time.asked) return;
  received_ = WallClock::EvenMilliseconds();
  lastReceiveServerTime_ = time.now;
  lastTimeDifference_ = time.zone;
}
