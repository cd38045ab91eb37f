#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/members.h"

// One archive on the update server.
struct RequestFileInfo {
  FIELD(std::string, name);
  FIELD(int64_t, crc);   // of the whole archive
  FIELD(int64_t, size);  // bytes
};

// The server's list of archives:
//   <patches appVersion="1.0" maxVersion="5"><file name="5.zip" crc="123" size="456"/>...</patches>
// "5.zip" brings an installation from 4 to 5, "0-5.zip" a new one to 5 at once.
struct RequestInfo {
  std::string appversion;
  int packversion = 0;  // the highest that the list offers
  std::vector<RequestFileInfo> filelist;

  // The archives that an installation needs, in their order. Throws when one is not in the list.
  std::vector<RequestFileInfo> Needed(int localVersion) const;
};
bool IsFileName(std::string_view name);  // and no path that leads elsewhere
bool IsPatchName(std::string_view name);  // "7.zip" or "0-7.zip"
RequestInfo ParseRequestInfo(std::string_view xml);  // throws std::runtime_error for what is no such list

// Whether a dotted version is higher: 1.2.0 is higher than 1.2. Throws when one cannot be read.
bool IsHigherVersion(std::string_view version, std::string_view than);
