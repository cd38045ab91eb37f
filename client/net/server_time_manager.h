#pragma once
#include "base/date_time.h"
#include "core/game_event_manager.h"
#include "net/server_talk.h"

// The clock of the game server, as well as the client knows it: asked for when the main player
// enters and every 5 seconds. Before the first answer it is the clock of this machine.
class ServerTimeManager : public ManagerTemplate<ServerTimeManager> {
 public:
  static int64_t GetServerTime();      // UTC milliseconds since 1970
  static DateTime GetCurrDateTime();   // in the server's own zone, as all that follow
  static std::string GetCurrFormatTime() { return GetCurrDateTime().ToString("HH:mm:ss"); }
  static DateTime ConvertLongToDateTime(int64_t serverTime);  // whole seconds
  static DateTime ConvertDoubleToDateTime(double days);       // since 30 December 1899, as the server writes dates

  static std::string TimeSpanToString(TimeSpan span);  // "49:00:05"

  static void QueryServerTime();
  static void RequestServerOpenTime();  // answered to whoever listens for it

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnEntityCreated(GameEventTypes, QuickVarList& args);
  void OnServerTime(const ServerTime& time);

  int64_t received_ = 0;  // when the last answer came, by the even clock: the player may set the other one at any time
  int64_t lastReceiveServerTime_ = 0;
  int lastTimeDifference_ = 0;  // seconds that the server's zone is ahead of UTC
  double checkTime_ = 0;  // of the last query
};
