#pragma once
#include <cstdint>
#include <span>
#include <stdexcept>
#include <vector>

// Thrown for messages that can't be read or written.
struct WireError : std::runtime_error {
  using runtime_error::runtime_error;
};

// A message consists of an ID byte and a body. When it is sent, each byte 0xEE is followed by 0x00, and 0xEE 0xEE
// marks the end. There is no length and no checksum. Both directions use the same format.

constexpr size_t MaxBody = 10240;       // the receiver drops longer messages
constexpr size_t MaxPackedBody = 8192;  // for packed messages, before unpacking
constexpr size_t MaxClientFrame = 10240;  // for a client's message with escape bytes and end mark

// Throws a WireError if the receiver would drop the message.
void AppendFramed(std::span<const uint8_t> message, std::vector<uint8_t>& out);

// Cuts received data of any size into messages:
//   while (cutter.Next(received)) Handle(cutter.Message());
class MessageCutter {
 public:
  // Takes bytes from the front of `received` until a message is complete. False if it needs more bytes.
  bool Next(std::span<const uint8_t>& received);

  // Valid until the next call. Overlong messages are cut to MaxBody + 2 bytes, so their size shows that they are too
  // long.
  std::span<const uint8_t> Message() const { return message_; }

 private:
  void Keep(std::span<const uint8_t> bytes);

  std::vector<uint8_t> message_;
  bool whole_ = false;   // `message_` has been returned
  bool escape_ = false;  // the last byte was 0xEE, and the next one decides its meaning
  bool overlong_ = false;
};
