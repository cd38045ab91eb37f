#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/date_time.h"

// A notice of the operators.
struct SysInfo {
  DateTime StartTime, EndTime;  // an invalid date counts as the earliest one
  std::string Title1, Title2, Extra;
  std::string HeadLine, Content;
  bool Valid = false;  // whether it was valid when it was read
};

// Reads the notices from a file:
//
//   <r><i a="START" b="END" g="HEADLINE"><e>TEXT</e></i> ...</r>
//
// Markup is written in braces: "{b}new{/b}".
class SysInfoXmlLoader {
 public:
  bool LoadXml(std::string_view text);  // returns false, and has no notices, if the file is invalid
  // Valid ones first, and among them the latest first.
  const std::vector<SysInfo>& GetSysInfo() const { return infos_; }
  std::string GetHeadLine(int index) const;
  std::string GetContent(int index) const;  // "" for a notice that isn't valid

 private:
  std::vector<SysInfo> infos_;
};
