#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "net/wire/net_receiver.h"
#include "net/wire/opcodes.h"

class Variant;

// Builds one message value by value, as NetReceiver reads them.
class NetSender {
 public:
  explicit NetSender(Opcodes id) { WriteInt8(uint8_t(id)); }

  void WriteBool(bool value) { Put(uint8_t(value)); }  // lasting
  void WriteInt8(uint8_t value) { Put(value); }
  void WriteInt16(int16_t value) { Put(value); }
  void WriteUInt16(uint16_t value) { Put(value); }
  void WriteInt32(int32_t value) { Put(value); }
  void WriteUInt32(uint32_t value) { Put(value); }
  void WriteInt64(int64_t value) { Put(value); }
  void WriteUInt64(uint64_t value) { Put(value); }
  void WriteFloat(float value) { Put(value); }
  void WriteDouble(double value) { Put(value); }
  void WriteString(std::string_view text);       // Int32 bytes + 1, the bytes, a 0
  void WriteStringNoLen(std::string_view text);  // the bytes and a 0
  void WriteBytes(std::span<const uint8_t> bytes) { bytes_.insert(bytes_.end(), bytes.begin(), bytes.end()); }

  // One argument of a client's numbered message: a tag for its width, then the value. Objects,
  // points and the empty value throw a WireError, and nothing is written.
  void WriteArg(const Variant& value);

  // Unframed: the id byte first. See AppendFramed.
  std::span<const uint8_t> Bytes() const { return bytes_; }
  void OverwriteUInt16(size_t place, uint16_t value) { __builtin_memcpy(&bytes_.at(place), &value, 2); }

 private:
  template <class T>
  void Put(T value) {
    size_t size = bytes_.size();
    bytes_.resize(size + sizeof value);
    __builtin_memcpy(&bytes_[size], &value, sizeof value);
  }
  std::vector<uint8_t> bytes_;
};
