/*
 * Puts messages into a byte stream and finds them again in received pieces that may start and end
 * anywhere. AppendFramed escapes one message and appends its end mark. MessageCutter::Next undoes
 * this and keeps its state between calls, so a message or an escape pair may be split across
 * pieces.
 */
#include "net/wire/framing.h"

#include <algorithm>
#include <cstring>
#include <string>

namespace {
constexpr uint8_t Escape = 0xEE;  // MESSAGE_ESCAPE; twice in a row it is MESSAGE_END

size_t BytesToEscape(std::span<const uint8_t> bytes) {
  auto* found = static_cast<const uint8_t*>(std::memchr(bytes.data(), Escape, bytes.size()));
  return found ? found - bytes.data() : bytes.size();
}
}  // namespace

void AppendFramed(std::span<const uint8_t> message, std::vector<uint8_t>& out) {
  if (message.empty() || message.size() > MaxBody + 1) {
    throw WireError("message " + std::to_string(message.empty() ? -1 : message[0]) + " cannot be sent with " +
        std::to_string(message.size()) + " bytes");
  }
  // Each round copies up to the next 0xEE and escapes it: 07 EE 05 becomes 07 EE 00 05 EE EE.
  while (!message.empty()) {
    size_t run = BytesToEscape(message);
    out.insert(out.end(), message.begin(), message.begin() + run);
    message = message.subspan(run);
    if (message.empty()) break;
    out.insert(out.end(), {Escape, 0});
    message = message.subspan(1);
  }
  out.insert(out.end(), {Escape, Escape});
}

bool MessageCutter::Next(std::span<const uint8_t>& received) {
  if (whole_) {
    message_.clear();
    whole_ = overlong_ = false;
  }
  while (!received.empty()) {
    if (escape_) {
      escape_ = false;
      uint8_t meaning = received.front();
      if (meaning == Escape) {  // the end of the message; removes the first of the two bytes
        // In an overlong message the last kept byte needn't be that 0xEE, and the size must stay
        // at MaxBody + 2.
        if (!overlong_) message_.pop_back();
        received = received.subspan(1);
        return whole_ = true;
      }
      if (meaning == 0) received = received.subspan(1);
      continue;  // other bytes are normal data, and so is the 0xEE before them
    }
    size_t run = BytesToEscape(received);
    escape_ = run < received.size();
    Keep(received.first(run + escape_));
    received = received.subspan(run + escape_);
  }
  return false;
}

void MessageCutter::Keep(std::span<const uint8_t> bytes) {
  // Room for the ID, the longest body and the first byte of the end mark, which Next removes.
  size_t room = MaxBody + 2 - message_.size();
  overlong_ |= bytes.size() > room;
  message_.insert(message_.end(), bytes.begin(), bytes.begin() + std::min(bytes.size(), room));
}
