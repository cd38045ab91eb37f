#pragma once  // To write a map in MessagePack before its number of entries is known: PackedMap
#include <string_view>

#include "base/msgpack.h"

namespace sandbox {

//   PackedMap role(out);
//   role["name"].WriteText("Li");
//   PackedMap properties(role, "properties");  // is written with its first entry
//   properties["Level"].WriteInt(30);
class PackedMap {
 public:
  explicit PackedMap(MsgWriter& out) : out_(out) { Begin(); }
  PackedMap(PackedMap& in, std::string_view name) : out_(in.out_), in_(&in), name_(name) {}
  ~PackedMap() {
    for (int i = 0; begun_ && i < 4; ++i) out_.data[begun_ - 4 + size_t(i)] = char(count_ >> (24 - 8 * i));
  }
  PackedMap(const PackedMap&) = delete;

  MsgWriter& operator[](std::string_view name) {  // write the value to the result
    if (!begun_) Begin();
    ++count_;
    out_.WriteText(name);
    return out_;
  }

 private:
  void Begin() {
    if (in_) (*in_)[name_];
    out_.data.append("\xDF\0\0\0\0", 5);  // the mark of a map, and its number of entries
    begun_ = out_.data.size();
  }
  MsgWriter& out_;
  PackedMap* const in_ = nullptr;
  const std::string_view name_;
  size_t begun_ = 0;  // where the entries begin
  uint32_t count_ = 0;
};

}  // namespace sandbox
