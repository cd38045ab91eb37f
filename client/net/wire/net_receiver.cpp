/*
 * Decodes the strings of a received message and counts the memory of the messages that still
 * exist. The constructors add to bytesWaiting and the destructor subtracts the same amount. The
 * string readers determine a length, move position_ and pass the bytes through Utf8, so their
 * results are valid UTF-8.
 */
#include "net/wire/net_receiver.h"

#include <atomic>
#include <cstring>

#include "base/text.h"
#include "base/variant.h"

namespace {
std::atomic<int64_t> bytesWaiting = 0;

// Returns the length of the valid UTF-8 character at the start, or 0.
size_t CharacterAt(std::string_view text) {
  // Places after the end count as 0, which is no continuation byte, so a cut-off character is
  // invalid.
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  uint8_t lead = byte(0);
  if (lead < 0x80) return 1;
  size_t length = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
  if (lead < 0xC2 || lead > 0xF4) return 0;
  for (size_t i = 1; i < length; ++i)
    if ((byte(i) & 0xC0) != 0x80) return 0;
  // Rejects characters that are longer than necessary, halves of surrogate pairs, and values above the last character.
  if ((lead == 0xE0 && byte(1) < 0xA0) || (lead == 0xED && byte(1) > 0x9F)) return 0;
  if ((lead == 0xF0 && byte(1) < 0x90) || (lead == 0xF4 && byte(1) > 0x8F)) return 0;
  return length;
}

// Replaces invalid UTF-8, because all other code expects valid text.
std::string Utf8(const uint8_t* bytes, size_t length) {
  std::string_view text(reinterpret_cast<const char*>(bytes), length);
  std::string clean;
  size_t good = 0;
  while (good < text.size()) {
    if (size_t character = CharacterAt(text.substr(good))) {
      good += character;
      continue;
    }
    // Replaces one byte at a time: "a" followed by a cut-off E2 82 becomes "a" and two U+FFFD.
    clean += text.substr(0, good);
    clean += "\uFFFD";
    text.remove_prefix(good + 1);
    good = 0;
  }
  return clean.empty() ? std::string(text) : clean + std::string(text);
}
}  // namespace

NetReceiver::NetReceiver(std::span<const uint8_t> message)
    : NetReceiver(
          message.empty() ? -1 : message[0], std::vector<uint8_t>(message.begin() + !message.empty(), message.end())) {}
NetReceiver::NetReceiver(int id, std::vector<uint8_t> body) : ID(id), body_(std::move(body)) {
  // The body keeps its capacity from here on, so the destructor subtracts exactly what is added.
  bytesWaiting += sizeof *this + body_.capacity();
}
NetReceiver::~NetReceiver() { bytesWaiting -= sizeof *this + body_.capacity(); }

int64_t NetReceiver::BytesWaiting() { return bytesWaiting; }

bool NetReceiver::Seek(int position) {
  if (position < 0 || position > Length()) return false;
  position_ = position;
  return true;
}

std::string NetReceiver::ReadString() {
  size_t start = position_;
  // The length includes the final 0: 4 stands for "abc" and a 0. If it is 0 or negative, only
  // these 4 bytes are consumed.
  int length = ReadInt32();
  if (length <= 0) return {};
  if (length > BytesLeft()) {
    // ReadInt32 has already moved the position, and an error must leave it before the length.
    position_ = start;
    ThrowEnd("ReadString");
  }
  return Utf8(TakeBytes(length, "ReadString"), length - 1);
}

std::string NetReceiver::ReadStringNoLen() {
  const uint8_t* from = body_.data() + position_;
  auto* end = IsEnd() ? nullptr : static_cast<const uint8_t*>(std::memchr(from, 0, BytesLeft()));
  if (!end) return {};
  position_ += end - from + 1;
  return Utf8(from, end - from);
}

std::string NetReceiver::ReadUtf8String(int length) {
  // Catches a negative length before TakeBytes would turn it into a huge size_t.
  if (length < 0 || length > BytesLeft()) ThrowEnd("ReadUtf8String", Format(" need:{0}", {length}));
  return Utf8(TakeBytes(length, "ReadUtf8String"), length);
}

void NetReceiver::ThrowEnd(const char* reader, const std::string& more) const {
  throw WireError(reader +
      Format(" message:{0} is read end:{1} length:{2} buffer:{3}", {ID, Position(), Length(), int(body_.capacity())}) +
      more);
}
