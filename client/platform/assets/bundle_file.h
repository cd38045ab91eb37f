#pragma once
#include <fstream>
#include <mutex>
#include <span>
#include <stdexcept>

#include "base/members.h"

// The file of a bundle, as the packer writes it and the client reads it:
//
//   8 bytes of mark and version, the index's size and checksum (4 bytes each, lowest first),
//   the index (a MessagePack list of BundleEntry), then the assets one after the other.
//
// Everything is checked before it is used: a damaged file throws DamagedBundle, never more.
struct DamagedBundle : std::runtime_error {
  using runtime_error::runtime_error;
};

struct BundleEntry {
  FIELD(std::string, Name);
  FIELD(std::string, Kind);       // the name of its class
  FIELD(int64_t, Offset);         // from the end of the index
  FIELD(int64_t, Size);           // in the file
  FIELD(int64_t, FullSize);       // once unpacked; the same as Size when it is stored as it is
  FIELD(int64_t, Checksum);       // of what is in the file
};

struct PackedAsset {
  std::string name, kind, data;
};

class BundleFile {
 public:
  explicit BundleFile(const std::string& path);
  std::span<const BundleEntry> Find(std::string_view name) const;  // one of each kind, as a rule one alone
  const std::vector<BundleEntry>& Entries() const { return entries_; }
  std::string Read(const BundleEntry& entry) const;  // on any thread

  static void Write(const std::string& path, std::span<const PackedAsset> assets);  // whole, or not at all
  static void Write(const std::string& path, const std::vector<BundleEntry>& entries, std::string_view body);
  static uint32_t ChecksumOf(std::string_view data);

 private:
  std::vector<BundleEntry> entries_;  // by name
  int64_t start_ = 0, size_ = 0;      // of the assets
  mutable std::mutex lock_;
  mutable std::ifstream file_;
};
