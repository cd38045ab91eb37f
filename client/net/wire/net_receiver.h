#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "base/object.h"
#include "net/wire/framing.h"

// Reads a received message value by value. Numbers are little-endian. If the body ends too early, the reading
// functions throw a WireError and don't move the position.
//
// It is created on the receiving thread and read on the main thread.
class NetReceiver : public Object {
 public:
  explicit NetReceiver(std::span<const uint8_t> message);  // starts with the ID byte
  NetReceiver(int id, std::vector<uint8_t> body);
  ~NetReceiver() override;

  const int ID;
  int Length() const { return int(body_.size()); }
  int Position() const { return int(position_); }
  int BytesLeft() const { return int(body_.size() - position_); }
  bool IsEnd() const { return position_ >= body_.size(); }
  bool Seek(int position);  // false if `position` isn't between 0 and Length; the position then stays
  void SkipAll() { position_ = body_.size(); }
  uint8_t PeekByte() const { return body_.at(position_); }  // lasting

  int8_t ReadInt8() { return Take<int8_t>("ReadInt8"); }
  uint8_t ReadByte() { return Take<uint8_t>("ReadUInt8"); }
  char16_t ReadChar() { return ReadByte(); }  // lasting
  int16_t ReadInt16() { return Take<int16_t>("ReadInt16"); }
  uint16_t ReadUInt16() { return Take<uint16_t>("ReadUInt16"); }
  int32_t ReadInt32() { return Take<int32_t>("ReadInt32"); }
  uint32_t ReadUInt32() { return Take<uint32_t>("ReadUInt32"); }
  int64_t ReadInt64() { return Take<int64_t>("ReadInt64"); }
  uint64_t ReadUInt64() { return Take<uint64_t>("ReadUInt64"); }
  float ReadFloat() { return Take<float>("ReadFloat"); }
  double ReadDouble() { return Take<double>("ReadDouble"); }
  int64_t ReadObject() { return ReadInt64(); }

  std::string ReadString();       // format: Int32 with the number of bytes + 1, the bytes, a 0
  std::string ReadStringNoLen();  // reads up to a 0; if there is none, returns "" and doesn't move
  std::string ReadUtf8String(int length);
  void Skip(int bytes) { TakeBytes(bytes, "Skip"); }

  // The total size of unhandled messages. If it is too large, the socket stops receiving. So a slow frame or a long
  // load can't fill the memory.
  static int64_t BytesWaiting();

 private:
  template <class T>
  T Take(const char* reader);
  const uint8_t* TakeBytes(size_t count, const char* reader);
  [[noreturn]] void ThrowEnd(const char* reader, const std::string& more = {}) const;

  std::vector<uint8_t> body_;
  size_t position_ = 0;
};

template <class T>
T NetReceiver::Take(const char* reader) {
  T value;
  __builtin_memcpy(&value, TakeBytes(sizeof value, reader), sizeof value);
  return value;
}

inline const uint8_t* NetReceiver::TakeBytes(size_t count, const char* reader) {
  if (count > body_.size() - position_) ThrowEnd(reader);
  const uint8_t* from = body_.data() + position_;
  position_ += count;
  return from;
}
