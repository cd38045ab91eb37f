#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/members.h"

// An archive on the update server.
struct RequestFileInfo {
  FIELD(std::string, name);
  FIELD(int64_t, crc);   // checksum of the whole archive
  FIELD(int64_t, size);  // in bytes
};

// The server's list of archives:
//   <patches appVersion="1.0" maxVersion="5"><file name="5.zip" crc="123" size="456"/>...</patches>
// "5.zip" updates an installation from 4 to 5. "0-5.zip" brings a new one directly to 5.
struct RequestInfo {
  std::string appversion;
  int packversion = 0;  // the highest version in the list
  std::vector<RequestFileInfo> filelist;

  // Returns the archives that an installation needs, in order. Throws if one is missing from the list.
  std::vector<RequestFileInfo> Needed(int localVersion) const;
};
bool IsFileName(std::string_view name);  // false for paths
bool IsPatchName(std::string_view name);  // true for "7.zip" and "0-7.zip"
RequestInfo ParseRequestInfo(std::string_view xml);  // throws std::runtime_error if it isn't a valid list

// True if `version` is higher than `than`: 1.2.0 is higher than 1.2. Throws if either can't be read.
bool IsHigherVersion(std::string_view version, std::string_view than);
