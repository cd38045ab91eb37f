#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/date_time.h"

// One notice of the operators.
struct SysInfo {
  DateTime StartTime, EndTime;  // a date that cannot be read is the earliest one
  std::string Title1, Title2, Extra;
  std::string HeadLine, Content;
  bool Valid = false;  // when it was read
};

// The notices of an announcement file:
//
//   <r><i a="START" b="END" g="HEADLINE"><e>TEXT</e></i> ...</r>
//
// Markup stands in braces there, "{b}new{/b}".
class SysInfoXmlLoader {
 public:
  bool LoadXml(std::string_view text);  // false when it is no such file: then there are no notices
  const std::vector<SysInfo>& GetSysInfo() const { return infos_; }  // the valid ones first, the latest first
  std::string GetHeadLine(int index) const;
  std::string GetContent(int index) const;  // nothing for a notice that is not valid

 private:
  std::vector<SysInfo> infos_;
};
