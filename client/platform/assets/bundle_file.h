#pragma once
#include <fstream>
#include <mutex>
#include <span>
#include <stdexcept>

#include "base/members.h"

// The format of a bundle file, which the packer writes and the client reads:
//
//   8 bytes: mark and version
//   4 bytes each, lowest first: the size and the checksum of the index
//   the index: a MessagePack list of BundleEntry
//   the assets, one after the other
//
// Everything is checked before use. A damaged file throws DamagedBundle.
struct DamagedBundle : std::runtime_error {
  using runtime_error::runtime_error;
};

struct BundleEntry {
  FIELD(std::string, Name);
  FIELD(std::string, Kind);  // the name of the asset's class
  FIELD(int64_t, Offset);    // from the end of the index
  FIELD(int64_t, Size);      // in the file
  FIELD(int64_t, FullSize);  // once unpacked; equals Size if the asset is stored unpacked
  FIELD(int64_t, Checksum);  // of the bytes in the file
};

struct PackedAsset {
  std::string name, kind, data;
};

class BundleFile {
 public:
  explicit BundleFile(const std::string& path);
  // All assets of that name: one for each class, usually a single one.
  std::span<const BundleEntry> Find(std::string_view name) const;
  const std::vector<BundleEntry>& Entries() const { return entries_; }
  std::string Read(const BundleEntry& entry) const;  // any thread

  // The file appears complete or not at all.
  static void Write(const std::string& path, std::span<const PackedAsset> assets);
  static void Write(const std::string& path, const std::vector<BundleEntry>& entries, std::string_view body);
  static uint32_t ChecksumOf(std::string_view data);

 private:
  std::vector<BundleEntry> entries_;  // sorted by name
  int64_t start_ = 0, size_ = 0;      // where the assets start, and how long they are
  mutable std::mutex lock_;
  mutable std::ifstream file_;
};
