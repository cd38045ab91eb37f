#pragma once  // To keep the bytes that an asset is loaded from, without a copy: KeepBytes
#include <string>
#include <string_view>

// For an asset's Load, with what it was given. The view may be gone afterwards: go on with what is returned.
std::string KeepBytes(std::string_view data);

// Whoever loads an asset from its own bytes lets it have them.
class BytesToKeep {
 public:
  explicit BytesToKeep(std::string& bytes);
  ~BytesToKeep();
  BytesToKeep(const BytesToKeep&) = delete;

 private:
  friend std::string KeepBytes(std::string_view data);
  std::string& bytes_;
  BytesToKeep* const outer_;  // an asset loads others
};
