#pragma once
#include "net/wire/framing.h"
#include "net/wire/net_receiver.h"

// Turns received bytes into events: cuts them into messages, opens the packed ones and puts each
// on the bus as the event of its kind. A damaged message is logged and dropped, and the next one is
// read as usual. Lives on the thread that receives.
class QXProtocolAdapter {
 public:
  // Takes bytes from the front. Some stay while messages have to wait: those after a declaration of
  // names until the main thread has handled it, and all of them while too many are unhandled.
  void FeedData(std::span<const uint8_t>& received);

 private:
  bool MustWait() const;
  void PushReceiverNet(std::span<const uint8_t> message);

  MessageCutter cutter_;
  Weak<NetReceiver> declaration_;  // handled once it is gone
};
