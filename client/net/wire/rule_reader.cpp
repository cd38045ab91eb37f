/*
 * Turns the compact typed values of a message into a flat QuickVarList. The range of a type byte
 * selects the reader: below 64 a number, below 128 an object, below 192 a string, otherwise a
 * block. ReadVarlist loops over these bytes, and blocks come back to it through ReadNested.
 * Nothing separates the values in the message, so each method must consume exactly its own bytes.
 */
#include "net/wire/rule_reader.h"

#include <algorithm>

namespace {
// The groups of type bytes.
constexpr uint8_t MSG_BASE_OBJ_VALUE = 64, MSG_BASE_STR_VALUE = 128, MSG_BASE_USE_VALUE = 192;
// Blocks contain lists that can contain blocks again, so this limit bounds the recursion.
constexpr int DeepestList = 32;

std::string Name(MSG_NUMBER_TYPE kind) {
  std::string_view name = NameOf(kind);
  return name.empty() ? std::to_string(int(kind)) : std::string(name);
}
}  // namespace

int RuleReader::ReadVarlistInt() {
  if (message_.IsEnd()) throw WireError("read varlist int position end");
  uint8_t type = message_.ReadByte();
  if (type >= MSG_BASE_OBJ_VALUE) throw WireError("read varlist int type error");
  return ReadInt(MSG_NUMBER_TYPE(type & 0x1F), "read unkown type: ");
}

// Ends after a value without AnotherFollows or at the end of the message. Values added before an
// error stay in the list.
void RuleReader::ReadVarlist(QuickVarList& list) {
  bool more = true;
  while (more && !message_.IsEnd()) {
    uint8_t type = message_.ReadByte();
    more = type & AnotherFollows;
    if (type >= MSG_BASE_USE_VALUE) more = ReadBlock(type, list);
    else ReadValue(type, list);
  }
}

void RuleReader::ReadValue(uint8_t type, QuickVarList& list) {
  int length = type & 0x1F;
  if (type >= MSG_BASE_STR_VALUE) {
    // The type byte holds lengths from 0 to 30: 0x83 is followed by 3 bytes of text without a 0.
    // 31 means that the text runs up to a 0.
    return list.Add(length == 31 ? message_.ReadStringNoLen() : message_.ReadUtf8String(length));
  }
  if (type >= MSG_BASE_OBJ_VALUE) {
    if (!(type >> 2 & 3)) throw WireError("read object ident type error");
    if (!(type & 3)) throw WireError("read object serial type error");
    // Goes back because ReadObject reads the type byte itself.
    message_.Seek(message_.Position() - 1);
    return list.Add(ReadObject());
  }
  ReadNumber(MSG_NUMBER_TYPE(length), list);
}

void RuleReader::ReadNumber(MSG_NUMBER_TYPE kind, QuickVarList& list) {
  using enum MSG_NUMBER_TYPE;
  switch (kind) {
    case MSG_NUMBER_TRUE: return list.Add(true);
    case MSG_NUMBER_FALSE: return list.Add(false);
    // Widened to int64_t, so that values from 2147483648 on stay positive.
    case MSG_NUMBER_UINT32: return list.Add(int64_t(message_.ReadUInt32()));
    case MSG_NUMBER_INT64: return list.Add(message_.ReadInt64());
    case MSG_NUMBER_FLOAT_0:
    case MSG_NUMBER_DOUBLE_0: return list.Add(0.0);
    case MSG_NUMBER_FLOAT_1:
    case MSG_NUMBER_DOUBLE_1: return list.Add(1.0);
    case MSG_NUMBER_FLOAT__1:
    case MSG_NUMBER_DOUBLE__1: return list.Add(-1.0);
    case MSG_NUMBER_FLOAT: return list.Add(message_.ReadFloat());
    case MSG_NUMBER_DOUBLE: return list.Add(message_.ReadDouble());
    case MSG_NUMBER_ORIENT:
    case MSG_NUMBER_XZ:
    case MSG_NUMBER_XYZ:
    case MSG_NUMBER_XZO:
    case MSG_NUMBER_XYZO: return ReadPoint(kind, list);
    default: return list.Add(ReadInt(kind, "read unkown type: "));
  }
}

// The orientation comes first and the height last.
void RuleReader::ReadPoint(MSG_NUMBER_TYPE kind, QuickVarList& list) {
  using enum MSG_NUMBER_TYPE;
  auto coordinate = [&] { return TypeConvert::WORD_TO_FLOAT(message_.ReadUInt16()); };
  MivoPoint point;
  // XYZO takes 7 bytes: one for o, then two each for x, z and y.
  if (kind != MSG_NUMBER_XZ && kind != MSG_NUMBER_XYZ) point.o = TypeConvert::BYTE_TO_FLOAT(message_.ReadByte());
  if (kind != MSG_NUMBER_ORIENT) {
    point.x = coordinate();
    point.z = coordinate();
  }
  if (kind == MSG_NUMBER_XYZ || kind == MSG_NUMBER_XYZO) point.y = coordinate();
  list.Add(point);
}

bool RuleReader::ReadBlock(uint8_t lead, QuickVarList& list) {
  int size = lead & 0x1F;
  if (size == 0) return true;
  if (size == 31) size = message_.ReadUInt16();
  // The size counts from here, after the lead byte and the 16-bit size, if there is one.
  int end = message_.Position() + size;
  auto atEnd = [&] { return message_.Position() >= end || message_.IsEnd(); };

  list.Add(ReadObject());
  uint8_t number = message_.ReadByte();
  list.Add(ReadInt(MSG_NUMBER_TYPE(number), "read not int value: "));

  uint8_t flags = message_.ReadByte();
  // For example, 0xA2 announces detailed targets, no code list, parameters, and 2 infos.
  bool detailedTargets = flags & 0x80, codeList = flags & 0x40, parameters = flags & 0x20;
  for (bool flag : {detailedTargets, codeList, parameters}) list.Add(flag);
  list.Add(flags & 0x0F);
  if (parameters) ReadNested(list);
  if (flags & 0x0F) ReadMsgInfo(list, flags & 0x0F);
  if (atEnd()) return true;

  if (codeList) {
    int codes = message_.ReadByte();
    list.Add(codes);
    for (; codes > 0; --codes) list.Add(int(message_.ReadUInt16()));
  }
  while (!atEnd()) {
    if (detailedTargets) ReadTarget(list);
    else list.Add(ReadObject());
  }
  // After plain targets the outer list goes on whatever the lead byte says. After detailed ones,
  // its AnotherFollows bit decides.
  return !detailedTargets || lead & AnotherFollows;
}

void RuleReader::ReadTarget(QuickVarList& list) {
  list.Add(ReadObject());
  uint8_t head = message_.ReadByte();
  bool hasNumber = head & 7, hasInfos = head & 0x10;
  int number = 0;
  // Formats 1 and 2 stand for the numbers 0 and 1 and take no more bytes. A head of 0x93 means an
  // Int8 number with the first of its three flags set, and infos after it.
  switch (head & 7) {
    case 2: number = 1; break;
    case 3: number = message_.ReadInt8(); break;
    case 4: number = message_.ReadInt16(); break;
    case 5: number = message_.ReadInt32(); break;
    case 6: number = message_.ReadByte(); break;
    case 7: number = message_.ReadUInt16(); break;
  }
  for (bool flag : {bool(head & 0x08), hasNumber, hasInfos}) list.Add(flag);
  if (hasNumber) {
    for (int bit : {0x80, 0x40, 0x20}) list.Add(bool(head & bit));
    list.Add(number);
  }
  if (hasInfos) {
    int count = message_.ReadByte();
    list.Add(count);
    ReadMsgInfo(list, count);
  }
}

void RuleReader::ReadMsgInfo(QuickVarList& list, int count) {
  // This byte is present even if a target has 0 infos.
  uint8_t withValues = message_.ReadByte();
  for (int i = 0; i < count; ++i) {
    // There are bits for the first 8 infos only, so later ones have no values.
    bool hasValues = i < 8 && (withValues >> i & 1);
    list.Add(hasValues);
    list.Add(int(message_.ReadUInt16()));
    if (hasValues) ReadNested(list);
  }
}

void RuleReader::ReadNested(QuickVarList& list) {
  if (++depth_ > DeepestList) throw WireError("value lists are nested too deep");
  ReadVarlist(list);
  // The list is flat, so a null marks where the nested values end.
  list.AddNull();
  --depth_;
}

// The low part comes first. Inside blocks, a missing part is 0.
int64_t RuleReader::ReadObject() {
  uint8_t type = message_.ReadByte();
  if (type < MSG_BASE_OBJ_VALUE || type >= MSG_BASE_STR_VALUE) {
    throw WireError("read not object value: " + std::to_string(type));
  }
  // Width codes 0 to 3 mean 0, 1, 2 and 4 bytes. Type 0x45 with the bytes 07 01 gives ident 7 and
  // serial 1, which makes 0x100000007. The parts are held in 64 bits so that the shift doesn't
  // lose the serial.
  uint64_t ident = ReadPart(type >> 2 & 3), serial = ReadPart(type & 3);
  return int64_t(serial << 32 | ident);
}

uint32_t RuleReader::ReadPart(int width) {
  return width == 0 ? 0 : width == 1 ? message_.ReadByte() : width == 2 ? message_.ReadUInt16() : message_.ReadUInt32();
}

// UINT32 and INT64 have no case here because an int can't hold all their values. ReadNumber
// handles them first; where only an int is allowed, they throw.
int RuleReader::ReadInt(MSG_NUMBER_TYPE kind, const char* failure) {
  using enum MSG_NUMBER_TYPE;
  switch (kind) {
    case MSG_NUMBER_INT_0: return 0;
    case MSG_NUMBER_INT_1: return 1;
    case MSG_NUMBER_INT__1: return -1;
    case MSG_NUMBER_INT8: return message_.ReadInt8();
    case MSG_NUMBER_INT16: return message_.ReadInt16();
    case MSG_NUMBER_INT32: return message_.ReadInt32();
    case MSG_NUMBER_UINT8: return message_.ReadByte();
    case MSG_NUMBER_UINT16: return message_.ReadUInt16();
    default: throw WireError(failure + Name(kind));
  }
}
