/*
 * Writes and reads commands as a 16-bit count followed by tagged arguments, the first of which is
 * the command's number.
 */
#include "net/wire/client_messages.h"

NetSender WriteCommand(CLIENT_CUSTOM_MESSAGE_ENUM command, std::span<const Variant> args) {
  NetSender out(CtosCustom);
  // The count includes the command's number, so two arguments give 3. It has room for at most
  // 65534 arguments.
  out.WriteUInt16(uint16_t(args.size() + 1));
  out.WriteArg(int(command));
  for (const Variant& arg : args) out.WriteArg(arg);
  return out;
}

static Variant ReadArg(NetReceiver& message) {
  switch (int tag = message.ReadByte()) {
    case 2: return message.ReadByte();
    case 3: return message.ReadInt16();
    case 4: return message.ReadInt32();
    case 5: return message.ReadInt64();
    case 7: return message.ReadDouble();
    case 8: return message.ReadString();
    // The tag alone tells how long a value is, so an unknown one can't be skipped.
    default: throw WireError("no argument has the tag " + std::to_string(tag));
  }
}

CLIENT_CUSTOM_MESSAGE_ENUM ReadCommand(NetReceiver& message, QuickVarList& args) {
  int count = message.ReadUInt16();
  if (count == 0) throw WireError("a command without its number");
  int command = ReadArg(message).GetInt();
  for (; count > 1; --count) args.Add(ReadArg(message));
  return CLIENT_CUSTOM_MESSAGE_ENUM(command);
}
