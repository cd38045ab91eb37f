#pragma once  // To know whether the server has dealt with a request, whatever came of it: ServerAnswers
#include <deque>

#include "core/game_event_manager.h"
#include "net/wire/messages.h"

// Whether the server has dealt with a request, whatever came of it, also when it says nothing. It works off one thing
// after the other, so the answer to a question that is sent behind the request tells.
//
//   const int request = ServerAnswers::Expect();  // in the frame in which something is sent
//   if (ServerAnswers::HaveCome(request)) ...     // true as well when the connection has ended
class ServerAnswers : public ManagerTemplate<ServerAnswers> {
 public:
  static int Expect();
  static bool HaveCome(int request) { return request == 0 || request <= Instance()->answered_; }
  static double Waiting();  // seconds since the oldest request that has no answer yet; 0: none

 private:
  struct Question { int64_t time; int requests; };  // the time names it

  void InitManager() override;
  void OnLateUpdate() override;
  void OnAnswer(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args);
  void OnDisconnected(GameEventTypes, QuickVarList&);

  std::deque<Question> questions_;
  int expected_ = 0, asked_ = 0, answered_ = 0;  // requests, counted
};
