#pragma once
#include <span>

#include "base/enum_names.h"
#include "base/variant.h"
#include "net/wire/net_receiver.h"

inline constexpr uint8_t AnotherFollows = 0x20;  // in a type byte: the next value belongs to this one

// The meaning of the low five bits in a number's type byte.
ENUM(MSG_NUMBER_TYPE, MSG_NUMBER_UNKNOWN = 0, MSG_NUMBER_TRUE, MSG_NUMBER_FALSE, MSG_NUMBER_INT_0, MSG_NUMBER_INT_1,
    MSG_NUMBER_INT__1, MSG_NUMBER_INT8, MSG_NUMBER_INT16, MSG_NUMBER_INT32, MSG_NUMBER_UINT8, MSG_NUMBER_UINT16,
    MSG_NUMBER_UINT32, MSG_NUMBER_INT64, MSG_NUMBER_UINT64, MSG_NUMBER_FLOAT_0, MSG_NUMBER_FLOAT_1, MSG_NUMBER_FLOAT__1,
    MSG_NUMBER_FLOAT, MSG_NUMBER_DOUBLE_0, MSG_NUMBER_DOUBLE_1, MSG_NUMBER_DOUBLE__1, MSG_NUMBER_DOUBLE,
    MSG_NUMBER_ORIENT, MSG_NUMBER_XZ, MSG_NUMBER_XYZ, MSG_NUMBER_XZO, MSG_NUMBER_XYZO, MSG_NUMBER_MAX = 31);

// Reads the body of the server's numbered messages: the number, then values with a type byte each. Bit 5 of the type
// byte tells whether another value follows. The compact blocks of combat rules are expanded to a fixed sequence of
// values, and each list in them ends with an empty value. Unreadable data throws a WireError. RuleWriter writes this
// format.
class RuleReader {
 public:
  explicit RuleReader(NetReceiver& message) : message_(message) {}

  int ReadVarlistInt();  // returns the message number
  void ReadVarlist(QuickVarList& list);  // adds all remaining values

 private:
  void ReadValue(uint8_t type, QuickVarList& list);
  void ReadNumber(MSG_NUMBER_TYPE kind, QuickVarList& list);
  void ReadPoint(MSG_NUMBER_TYPE kind, QuickVarList& list);
  bool ReadBlock(uint8_t lead, QuickVarList& list);  // returns true if more values may follow
  void ReadTarget(QuickVarList& list);
  void ReadMsgInfo(QuickVarList& list, int count);
  void ReadNested(QuickVarList& list);
  int64_t ReadObject();
  int ReadInt(MSG_NUMBER_TYPE kind, const char* failure);
  uint32_t ReadPart(int width);

  NetReceiver& message_;
  int depth_ = 0;
};
