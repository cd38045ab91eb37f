/*
 * Writes the values that take more than a plain copy of their bytes: text, and arguments that
 * carry a type byte.
 */
#include "net/wire/net_sender.h"

#include "base/text.h"
#include "base/variant.h"

void NetSender::WriteString(std::string_view text) {
  WriteInt32(int32_t(text.size() + 1));
  WriteStringNoLen(text);
}

void NetSender::WriteStringNoLen(std::string_view text) {
  bytes_.insert(bytes_.end(), text.begin(), text.end());
  bytes_.push_back(0);
}

// For integers, the type byte tells only the width: INT32 and UINT32 both send a 4 and four bytes.
// BOOL shares the type of INT8, and FLOAT is widened to 8 bytes under type 7.
void NetSender::WriteArg(const Variant& value) {
  switch (value.type()) {
    case VariantType::BOOL:
    case VariantType::INT8:
    case VariantType::UINT8: WriteInt8(2); return WriteInt8(value.GetUInt8());
    case VariantType::INT16:
    case VariantType::UINT16: WriteInt8(3); return WriteUInt16(value.GetUInt16());
    case VariantType::INT32:
    case VariantType::UINT32: WriteInt8(4); return WriteUInt32(value.GetUInt32());
    case VariantType::INT64:
    case VariantType::UINT64: WriteInt8(5); return WriteUInt64(value.GetUInt64());
    case VariantType::FLOAT:
    case VariantType::DOUBLE: WriteInt8(7); return WriteDouble(value.GetDouble());
    case VariantType::STRING: WriteInt8(8); return WriteString(value.GetString());
    default: throw WireError(Format("cant not suppot for net sender type:{0}", {value}));
  }
}
