#include "net/patience.h"

#include "net/server_talk.h"
#include "platform/device/wall_clock.h"

void Patience::Begin() {
  End();
  asked_ = WallClock::UtcMilliseconds();
  Send(AskServerTime{.asked = asked_});  // requests are answered in their order
  messages_.Listen<ServerTime>({this, [this](const ServerTime& time) {
    if (time.asked < asked_) return;  // an answer to a later question will do, in case the server skips one
    End();
    until_ = FrameClock::RealNow() + seconds_;
  }});
  messages_.Listen(GameEventTypes::ConnectedToServer, {this, [this](GameEventTypes, QuickVarList&) { End(); }});
}

void Patience::End() {
  messages_.EndAll();
  asked_ = 0;
  until_ = 0;
}
