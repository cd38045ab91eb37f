/*
 * Turns values into their tagged wire form and packs the effects of a rule into one compact block.
 * The Put helpers append straight to the caller's NetSender, so the order of calls is the order on
 * the wire. The type byte of each value also carries AnotherFollows, which lets a list end without
 * a count. A WireError may leave a half-written message behind, so the caller has to drop it.
 */
#include "net/wire/rule_writer.h"

#include <algorithm>

#include "base/text.h"
#include "net/wire/rule_reader.h"

using enum MSG_NUMBER_TYPE;

namespace {
void Put(NetSender& out, MSG_NUMBER_TYPE kind, uint8_t more) { out.WriteInt8(uint8_t(kind) | more); }

// Each cast tests whether the number survives the narrower type. 1 needs only the type byte, 100
// goes as INT8, 200 would turn into -56 there and goes as UINT8, 40000 goes as UINT16, and -40000
// ends as INT32.
void PutInt(NetSender& out, int value, uint8_t more) {
  if (value >= -1 && value <= 1) {
    return Put(out, value == 0 ? MSG_NUMBER_INT_0 : value == 1 ? MSG_NUMBER_INT_1 : MSG_NUMBER_INT__1, more);
  }
  if (value == int8_t(value)) {
    Put(out, MSG_NUMBER_INT8, more);
    out.WriteInt8(uint8_t(value));
  } else if (value == uint8_t(value)) {
    Put(out, MSG_NUMBER_UINT8, more);
    out.WriteInt8(uint8_t(value));
  } else if (value == int16_t(value)) {
    Put(out, MSG_NUMBER_INT16, more);
    out.WriteInt16(int16_t(value));
  } else if (value == uint16_t(value)) {
    Put(out, MSG_NUMBER_UINT16, more);
    out.WriteUInt16(uint16_t(value));
  } else {
    Put(out, MSG_NUMBER_INT32, more);
    out.WriteInt32(value);
  }
}

// The result is a code for the type byte, not a byte count: 3 stands for four bytes. PutPart must
// keep the same limits.
int WidthOf(uint32_t part) { return part <= 0xFF ? 1 : part <= 0xFFFF ? 2 : 3; }
void PutPart(NetSender& out, uint32_t part) {
  if (part <= 0xFF) out.WriteInt8(uint8_t(part));
  else if (part <= 0xFFFF) out.WriteUInt16(uint16_t(part));
  else out.WriteUInt32(part);
}
void PutObject(NetSender& out, int64_t id, uint8_t more = 0) {
  // Id 5 has the parts 5 and 0, both of width 1, so the type byte is 0x40 | 4 | 1 = 0x45. A part
  // of 0 still takes one byte.
  uint32_t ident = uint32_t(id), serial = uint32_t(uint64_t(id) >> 32);
  out.WriteInt8(0x40 | more | uint8_t(WidthOf(ident) << 2) | uint8_t(WidthOf(serial)));
  PutPart(out, ident);
  PutPart(out, serial);
}

void PutDouble(NetSender& out, double value, uint8_t more) {
  if (value == 0 || value == 1 || value == -1) {
    return Put(out, value == 0 ? MSG_NUMBER_DOUBLE_0 : value == 1 ? MSG_NUMBER_DOUBLE_1 : MSG_NUMBER_DOUBLE__1, more);
  }
  // 0.5 survives the trip through float, while a double 0.1 would change and keeps its eight
  // bytes. NaN is unequal to itself and also goes as a double.
  if (value == double(float(value))) {
    Put(out, MSG_NUMBER_FLOAT, more);
    out.WriteFloat(float(value));
  } else {
    Put(out, MSG_NUMBER_DOUBLE, more);
    out.WriteDouble(value);
  }
}

void PutPoint(NetSender& out, const MivoPoint& point, uint8_t more) {
  // Tests whether a coordinate is set, not whether it differs from 0. If only y is set, x and z
  // are still written, as 0.
  bool ground = point.x || point.z || point.y;
  MSG_NUMBER_TYPE kind = !ground ? MSG_NUMBER_ORIENT
      : point.y                  ? (point.o ? MSG_NUMBER_XYZO : MSG_NUMBER_XYZ)
                                 : (point.o ? MSG_NUMBER_XZO : MSG_NUMBER_XZ);
  auto coordinate = [&](std::optional<float> value) { out.WriteUInt16(TypeConvert::FLOAT_TO_WORD(value.value_or(0))); };
  Put(out, kind, more);
  if (point.o || !ground) out.WriteInt8(TypeConvert::FLOAT_TO_BYTE(point.o.value_or(0)));
  if (ground) {
    coordinate(point.x);
    coordinate(point.z);
  }
  if (point.y) coordinate(point.y);
}

void PutString(NetSender& out, std::string_view text, uint8_t more) {
  // Long texts end at a 0, so anything after it would be read as the next values.
  text = text.substr(0, text.find('\0'));
  // The low five bits hold a length up to 30. The value 31 marks a longer text, which needs the
  // closing 0 instead.
  out.WriteInt8(0x80 | more | uint8_t(std::min<size_t>(text.size(), 31)));
  if (text.size() > 30) out.WriteStringNoLen(text);
  else out.WriteBytes({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

void PutValue(NetSender& out, const Variant& value, uint8_t more) {
  switch (value.type()) {
    case VariantType::BOOL: return Put(out, value.GetBool() ? MSG_NUMBER_TRUE : MSG_NUMBER_FALSE, more);
    case VariantType::UINT32:
    case VariantType::INT64:
    case VariantType::UINT64: return PutObject(out, value.GetInt64(), more);  // shorter than a full Int64
    case VariantType::FLOAT:
    case VariantType::DOUBLE: return PutDouble(out, value.GetDouble(), more);
    case VariantType::STRING: return PutString(out, value.GetString(), more);
    case VariantType::POINT: return PutPoint(out, value.GetPoint(), more);
    case VariantType::OBJECT:
    case VariantType::NONE: throw WireError(Format("no value for a message: {0}", {value}));
    default: return PutInt(out, value.GetInt(), more);
  }
}

// The number of codes is not written here, so the caller must have sent it. If the first and third
// code have values, the leading byte is 1 | 4 = 5.
void PutCodes(NetSender& out, const std::vector<RuleCode>& codes) {
  uint8_t withValues = 0;
  for (size_t i = 0; i < codes.size(); ++i) {
    if (!codes[i].values.empty() && i > 7) throw WireError("only the first eight codes have values");
    withValues |= uint8_t(!codes[i].values.empty() << i);
  }
  out.WriteInt8(withValues);
  for (const RuleCode& code : codes) {
    out.WriteUInt16(uint16_t(code.code));
    WriteTagged(out, code.values);
  }
}

void PutTarget(NetSender& out, const RuleTarget& target) {
  PutObject(out, target.id);
  RuleHurt hurt = target.hurt.value_or(RuleHurt());
  // Bit 3 is the direction and bit 4 announces codes. A critical hit with codes gives 5 | 0x20 |
  // 0x10 = 0x35.
  uint8_t head = uint8_t(target.reverse << 3 | !target.codes.empty() << 4);
  if (target.hurt) head |= uint8_t(5 | hurt.isVal << 7 | hurt.isPar << 6 | hurt.isCir << 5);  // 5: an Int32 follows
  out.WriteInt8(head);
  if (target.hurt) out.WriteInt32(hurt.damage);
  if (target.codes.empty()) return;
  out.WriteInt8(uint8_t(target.codes.size()));
  PutCodes(out, target.codes);
}
}  // namespace

void WriteTaggedInt(NetSender& out, int value) { PutInt(out, value, 0); }

void WriteTagged(NetSender& out, std::span<const Variant> values) {
  // The last value is recognized by its address, so an equal value earlier in the list keeps its
  // flag.
  for (const Variant& value : values) PutValue(out, value, &value == &values.back() ? 0 : AnotherFollows);
}

void WriteRule(NetSender& out, const RuleMessage& rule) {
  // The count shares a byte with three flags and has four bits there; 16 would set the flag for
  // values.
  if (rule.codes.size() > 15) throw WireError("a rule has at most 15 codes");
  // One target with details is enough to give all targets the long form, because the block has a
  // single flag for it.
  bool detailed = std::ranges::any_of(
      rule.targets, [](const RuleTarget& target) { return target.reverse || target.hurt || !target.codes.empty(); });
  out.WriteInt8(0xC0 | 31);  // a block that begins with its size
  size_t size = out.Bytes().size();
  out.WriteUInt16(0);
  PutObject(out, rule.host);
  PutInt(out, rule.rule, 0);
  out.WriteInt8(
      uint8_t(detailed << 7 | !rule.codesOfTargets.empty() << 6 | !rule.values.empty() << 5 | rule.codes.size()));
  WriteTagged(out, rule.values);
  if (!rule.codes.empty()) PutCodes(out, rule.codes);
  if (!rule.codesOfTargets.empty()) {
    out.WriteInt8(uint8_t(rule.codesOfTargets.size()));
    for (int code : rule.codesOfTargets) out.WriteUInt16(uint16_t(code));
  }
  // No count precedes the targets; the block size shows where they end.
  for (const RuleTarget& target : rule.targets) {
    if (detailed) PutTarget(out, target);
    else PutObject(out, target.id);
  }
  // Replaces the placeholder with the number of bytes after it. If the size stands at 5 and the
  // message now has 27 bytes, it is 27 - 5 - 2 = 20.
  out.OverwriteUInt16(size, uint16_t(out.Bytes().size() - size - 2));
}
