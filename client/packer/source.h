#pragma once
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "base/members.h"

// The content folder. File names are relative to it.
class Source {
 public:
  explicit Source(std::string folder) : folder_(std::move(folder)) {}
  std::string Read(const std::string& file) const;  // throws a ContentError if it can't be read
  std::vector<std::string> Files(const std::string& folder, std::string_view ending) const;

 private:
  std::string folder_;
  // All files of a folder. It is searched once, because each bundle asks for some.
  mutable std::map<std::string, std::vector<std::string>> files_;
  mutable std::mutex searching_;
};

// A question that a bundle asked while it was made, and a hash of the answer. If all answers are unchanged, the bundle
// doesn't need to be made again.
struct Question {
  FIELD(std::string, Kind);  // "file", "files", "class", "asset" or "assets"
  FIELD(std::string, What);
  FIELD(std::string, Mark);
  bool operator==(const Question&) const = default;
};

std::string MarkOf(std::string_view answer);
std::string MarkOf(const Members& members);  // from the names and types of its fields, handlers and widgets
