#pragma once
#include "net/wire/framing.h"
#include "net/wire/net_receiver.h"

// Turns received bytes into events. It cuts them into messages, unpacks packed ones and raises the event of each kind.
// Damaged messages are logged and skipped. Runs on the receiving thread.
class QXProtocolAdapter {
 public:
  // Takes bytes from the front of `received`. Some bytes stay if messages must wait. After a declaration of names, the
  // main thread must handle it first. If too many messages are unhandled, all bytes wait.
  void FeedData(std::span<const uint8_t>& received);

 private:
  bool MustWait() const;
  void PushReceiverNet(std::span<const uint8_t> message);

  MessageCutter cutter_;
  Weak<NetReceiver> declaration_;  // none once the main thread has handled it
};
