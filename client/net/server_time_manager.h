#pragma once
#include "base/date_time.h"
#include "core/game_event_manager.h"
#include "net/server_talk.h"

// Keeps the game server's time. Requests it once the main player has entered the world, and every 5 seconds after
// that. Before the first answer, the device's time is used.
class ServerTimeManager : public ManagerTemplate<ServerTimeManager> {
 public:
  static int64_t GetServerTime();     // in UTC milliseconds since 1970
  static DateTime GetCurrDateTime();  // in the server's time zone, like the following functions
  static std::string GetCurrFormatTime() { return GetCurrDateTime().ToString("HH:mm:ss"); }
  static DateTime ConvertLongToDateTime(int64_t serverTime);  // whole seconds only
  // `days` since 30 December 1899, the server's format for dates.
  static DateTime ConvertDoubleToDateTime(double days);

  static std::string TimeSpanToString(TimeSpan span);  // such as "49:00:05"

  static void QueryServerTime();
  static void RequestServerOpenTime();  // listeners of OpeningDay get the answer

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnEntityCreated(GameEventTypes, QuickVarList& args);
  void OnServerTime(const ServerTime& time);

  // When the last answer came, by WallClock::EvenMilliseconds, because the player may change the device's time.
  int64_t received_ = 0;
  int64_t lastReceiveServerTime_ = 0;
  int lastTimeDifference_ = 0;  // the server's time zone in seconds ahead of UTC
  double checkTime_ = 0;  // when the server was asked last
};
