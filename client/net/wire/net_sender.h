#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "net/wire/net_receiver.h"
#include "net/wire/opcodes.h"

class Variant;

// Writes a message value by value, in the format of NetReceiver.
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
  void WriteString(std::string_view text);       // format: Int32 with the number of bytes + 1, the bytes, a 0
  void WriteStringNoLen(std::string_view text);  // format: the bytes and a 0
  void WriteBytes(std::span<const uint8_t> bytes) { bytes_.insert(bytes_.end(), bytes.begin(), bytes.end()); }

  // Writes an argument of a client's numbered message: a type byte, then the value. For objects, points and empty
  // values it throws a WireError and writes nothing.
  void WriteArg(const Variant& value);

  // Starts with the ID byte and isn't framed yet, see AppendFramed.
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
