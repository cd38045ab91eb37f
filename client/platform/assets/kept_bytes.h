#pragma once  // To keep the bytes that an asset is loaded from, without a copy: KeepBytes
#include <string>
#include <string_view>

// To be called in an asset's Load with the data it got. The view may be invalid afterwards, so use the returned text.
std::string KeepBytes(std::string_view data);

// Lets the asset that loads within this scope take over `bytes` instead of copying them.
class BytesToKeep {
 public:
  explicit BytesToKeep(std::string& bytes);
  ~BytesToKeep();
  BytesToKeep(const BytesToKeep&) = delete;

 private:
  friend std::string KeepBytes(std::string_view data);
  std::string& bytes_;
  BytesToKeep* const outer_;  // because an asset may load others
};
