#pragma once
#include <tuple>

#include "net/wire/net_sender.h"

// A message is a struct that lists its fields in the order of transmission. Messages with variable content use a struct
// for their fixed beginning. Client and server read and write it through the same list:
//
//   struct RemoveSceneObject {
//     static constexpr Opcodes Id = StocRemoveSceneObject;
//     int64_t object = 0;
//     WIRE(object);
//   };
//   NetSender out = Write(RemoveSceneObject{7});
//   auto removed = Read<RemoveSceneObject>(message);
#define WIRE(...) \
  auto WireFields() { return std::tie(__VA_ARGS__); }

// Bytes without a meaning. They are written as 0 and ignored when read.
template <int Bytes>
struct Unused {};

inline void ReadField(NetReceiver& in, int8_t& field) { field = in.ReadInt8(); }
inline void ReadField(NetReceiver& in, uint8_t& field) { field = in.ReadByte(); }
inline void ReadField(NetReceiver& in, uint16_t& field) { field = in.ReadUInt16(); }
inline void ReadField(NetReceiver& in, int32_t& field) { field = in.ReadInt32(); }
inline void ReadField(NetReceiver& in, int64_t& field) { field = in.ReadInt64(); }
inline void ReadField(NetReceiver& in, float& field) { field = in.ReadFloat(); }
inline void ReadField(NetReceiver& in, double& field) { field = in.ReadDouble(); }
inline void ReadField(NetReceiver& in, std::string& field) { field = in.ReadString(); }
template <int Bytes>
void ReadField(NetReceiver& in, Unused<Bytes>&) {
  in.Skip(Bytes);
}

inline void WriteField(NetSender& out, int8_t field) { out.WriteInt8(uint8_t(field)); }
inline void WriteField(NetSender& out, uint8_t field) { out.WriteInt8(field); }
inline void WriteField(NetSender& out, uint16_t field) { out.WriteUInt16(field); }
inline void WriteField(NetSender& out, int32_t field) { out.WriteInt32(field); }
inline void WriteField(NetSender& out, int64_t field) { out.WriteInt64(field); }
inline void WriteField(NetSender& out, float field) { out.WriteFloat(field); }
inline void WriteField(NetSender& out, double field) { out.WriteDouble(field); }
inline void WriteField(NetSender& out, const std::string& field) { out.WriteString(field); }
template <int Bytes>
void WriteField(NetSender& out, Unused<Bytes>) {
  for (int i = 0; i < Bytes; ++i) out.WriteInt8(0);
}

template <class Group>
  requires requires(Group group) { group.WireFields(); }
void ReadField(NetReceiver& in, Group& group) {
  std::apply([&](auto&... field) { (ReadField(in, field), ...); }, group.WireFields());
}
template <class Group>
  requires requires(Group group) { group.WireFields(); }
void WriteField(NetSender& out, Group group) {
  std::apply([&](auto&... field) { (WriteField(out, field), ...); }, group.WireFields());
}

template <class Message>
Message Read(NetReceiver& in) {
  Message message;
  ReadField(in, message);
  return message;
}
template <class Message>
NetSender Write(const Message& message) {
  NetSender out(Message::Id);
  WriteField(out, message);
  return out;
}
