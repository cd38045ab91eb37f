#pragma once
#include <cstdint>
#include <span>
#include <stdexcept>
#include <vector>

// A message that cannot be read or written as it should be.
struct WireError : std::runtime_error {
  using runtime_error::runtime_error;
};

// A message is its id byte and its body. On the wire every byte 0xEE of it is followed by 0x00, and
// 0xEE 0xEE ends it; there is no length and no checksum. Both directions are the same.

constexpr size_t MaxBody = 10240;        // larger ones are dropped by whoever receives them
constexpr size_t MaxPackedBody = 8192;   // of a compressed kind, as it travels
constexpr size_t MaxClientFrame = 10240;  // of a message from the client, escaped and with its end

// Throws a WireError for a message that would be dropped at the other end.
void AppendFramed(std::span<const uint8_t> message, std::vector<uint8_t>& out);

// Cuts what a connection receives, in pieces of any size, into messages:
//   while (cutter.Next(received)) Handle(cutter.Message());
class MessageCutter {
 public:
  // Takes bytes from the front of `received` until a message is complete; false when more are needed.
  bool Next(std::span<const uint8_t>& received);

  // Valid until the next call. Of an overlong message only MaxBody + 2 bytes are kept, which tells it.
  std::span<const uint8_t> Message() const { return message_; }

 private:
  void Keep(std::span<const uint8_t> bytes);

  std::vector<uint8_t> message_;
  bool whole_ = false;   // it has been handed out
  bool escape_ = false;  // the last byte was 0xEE and the next one says what it meant
  bool overlong_ = false;
};
