#pragma once  // To know whether the server has dealt with a request, whatever came of it: ServerAnswers
#include <deque>

#include "core/game_event_manager.h"
#include "net/server_talk.h"

// Whether the server has dealt with a request, whatever came of it, also when it says nothing. It works off one thing
// after the other, so the answer to a question that is sent behind the request tells.
//
//   const int request = ServerAnswers::Expect();  // in the frame in which something is sent
//   if (ServerAnswers::HaveCome(request)) ...     // true as well when the connection has ended
//
// A server that has been silent for 20 seconds counts as lost. In the world its clock is asked for every 5 seconds, so
// whoever only walks and fights hears of it as well.
class ServerAnswers : public ManagerTemplate<ServerAnswers> {
 public:
  static int Expect();
  static bool HaveCome(int request) { return request == 0 || request <= Instance()->answered_; }
  // By the server, for certain, and not because the connection has ended.
  static bool WasHeard(int request) { return request > Instance()->lost_ && HaveCome(request); }
  static double Waiting();  // seconds since the oldest request that has no answer yet; 0: none
  static void TimeIsDue() { Instance()->timeIsDue_ = true; }  // the clock has been asked for

 private:
  struct Question { int64_t time; int requests; };  // the time names it

  void InitManager() override;
  void OnLateUpdate() override;
  void GiveUpSilence();
  void OnAnswer(const ServerTime& time);
  void OnDisconnected(GameEventTypes, QuickVarList&);

  std::deque<Question> questions_;
  int64_t silence_ = 0, seen_ = 0;  // milliseconds without the answer that is due; the last frame
  bool timeIsDue_ = false;
  int lost_ = 0;  // with the last connection
  int expected_ = 0, asked_ = 0, answered_ = 0;  // requests, counted
};
