#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "base/object.h"
#include "net/wire/framing.h"

// One received message, read value by value. Numbers are little-endian. Every reader throws a
// WireError when the body ends too early, and then leaves the cursor alone.
//
// Made on the thread that receives, read on the main thread; it goes with its last Ref.
class NetReceiver : public Object {
 public:
  explicit NetReceiver(std::span<const uint8_t> message);  // the id byte first
  NetReceiver(int id, std::vector<uint8_t> body);
  ~NetReceiver() override;

  const int ID;
  int Length() const { return int(body_.size()); }
  int Position() const { return int(position_); }
  int BytesLeft() const { return int(body_.size() - position_); }
  bool IsEnd() const { return position_ >= body_.size(); }
  bool Seek(int position);  // false, and nothing moves, outside 0 to Length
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

  std::string ReadString();         // Int32 bytes + 1, the bytes, a 0
  std::string ReadStringNoLen();    // up to a 0; without one "", and the cursor stays
  std::string ReadUtf8String(int length);
  void Skip(int bytes) { TakeBytes(bytes, "Skip"); }

  // The bytes of all messages that wait to be handled. The socket stops receiving while there are
  // too many, so that a slow frame or a long level load does not fill the memory.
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
