#pragma once
#include <string>
#include <vector>

#include "base/members.h"

// The content folder, as makers see it: files are named from there on.
class Source {
 public:
  explicit Source(std::string folder) : folder_(std::move(folder)) {}
  std::string Read(const std::string& file) const;  // ContentError when it cannot be read
  std::vector<std::string> Files(const std::string& folder, std::string_view ending) const;

 private:
  std::string folder_;
};

// What a bundle asked while it was made, and a mark of the answer. When all answers are still the
// same, so is the bundle.
struct Question {
  FIELD(std::string, Kind);  // "file", "files", "class", "asset" or "assets"
  FIELD(std::string, What);
  FIELD(std::string, Mark);
  bool operator==(const Question&) const = default;
};

std::string MarkOf(std::string_view answer);
std::string MarkOf(const Members& members);  // names and types of its fields, handlers and widgets
