/*
 * Reads and writes the bundle format: a head of 16 bytes, an index of entries, then the data of
 * all assets. The head holds the mark, the size of the index and its checksum. The constructor
 * checks head and index and keeps the file open; Read then fetches one entry at a time. Offsets
 * count from the end of the index, so the index can be written after the data is laid out.
 */
#include "platform/assets/bundle_file.h"

#include <libdeflate.h>

#include <algorithm>
#include <memory>

#include "platform/device/files.h"

static constexpr std::string_view mark = "bundle 1";
static constexpr int64_t headSize = 16, mostShrunk = 1100;  // how often smaller data can get: the limit of deflate

uint32_t BundleFile::ChecksumOf(std::string_view data) { return libdeflate_crc32(0, data.data(), data.size()); }

static uint32_t NumberAt(std::string_view head, size_t at) {
  uint32_t number = 0;
  // The lowest byte comes first, so the bytes 2, 1, 0, 0 give 1 * 256 + 2 = 258. Without the cast,
  // a byte above 127 could count as negative.
  for (size_t i = 4; i-- > 0;) number = number << 8 | uint8_t(head[at + i]);
  return number;
}
static void AddNumber(std::string& head, uint32_t number) {
  for (int i = 0; i < 4; ++i) head += char(number >> (i * 8));
}

BundleFile::BundleFile(const std::string& path) : file_(path, std::ios::binary | std::ios::ate) {
  if (!file_) throw std::runtime_error("there is no file " + path);
  // The file was opened at its end, so the position is its size.
  const int64_t whole = file_.tellg();
  std::string head(headSize, 0);
  if (whole < headSize || !file_.seekg(0).read(head.data(), headSize) || !head.starts_with(mark))
    throw DamagedBundle("this is no bundle of this version");
  const uint32_t indexSize = NumberAt(head, 8);
  // Checked before the string is made, so a damaged size can't ask for gigabytes.
  if (indexSize > whole - headSize) throw DamagedBundle("the file is cut off");
  std::string index(indexSize, 0);
  if (!file_.read(index.data(), indexSize) || ChecksumOf(index) != NumberAt(head, 12))
    throw DamagedBundle("the index is damaged");
  MsgReader in(index);
  ::Read(in, entries_);
  // Find searches by halves and needs this order. Being stable, the sort keeps entries of the same
  // name in their stored order.
  std::ranges::stable_sort(entries_, {}, &BundleEntry::Name);
  start_ = headSize + indexSize;
  size_ = whole - start_;
  // The size is compared with what remains after the offset, because a sum of the two could
  // overflow. Of 100 bytes, offset 90 leaves 10, so a size of 20 is refused.
  for (const BundleEntry& entry : entries_)
    if (entry.Offset < 0 || entry.Size < 0 || entry.Offset > size_ || entry.Size > size_ - entry.Offset)
      throw DamagedBundle("the file is cut off");
}

std::span<const BundleEntry> BundleFile::Find(std::string_view name) const {
  auto nameOf = [](auto& entry) { return std::string_view(entry.Name); };
  return {std::ranges::lower_bound(entries_, name, {}, nameOf), std::ranges::upper_bound(entries_, name, {}, nameOf)};
}

std::string BundleFile::Read(const BundleEntry& entry) const {
  std::string data(size_t(entry.Size), 0);
  {
    // All threads share one stream, so seeking and reading must stay together. Checking and
    // unpacking happen outside the lock.
    std::scoped_lock hold(lock_);
    // An earlier failed read would otherwise make this one fail too.
    file_.clear();
    if (!file_.seekg(start_ + entry.Offset).read(data.data(), entry.Size)) throw DamagedBundle("the file is cut off");
  }
  if (ChecksumOf(data) != entry.Checksum) throw DamagedBundle("the data is damaged");
  // Equal sizes mean the data was stored unpacked, since Deflated keeps a packed result only if it
  // is smaller.
  if (entry.FullSize == entry.Size) return data;

  if (entry.FullSize < 0 || entry.FullSize > entry.Size * mostShrunk) throw DamagedBundle("the data is damaged");
  std::string full(size_t(entry.FullSize), 0);
  // One for each thread, as libdeflate doesn't allow two threads to use the same one at once.
  static thread_local const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> inflate(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  // With no place given for the real size, libdeflate succeeds only if the output fills `full`
  // exactly.
  if (libdeflate_zlib_decompress(inflate.get(), data.data(), data.size(), full.data(), full.size(), nullptr) !=
      LIBDEFLATE_SUCCESS)
    throw DamagedBundle("the data is damaged");
  return full;
}

// Returns `data` unchanged if it hardly shrinks, like pictures and sounds. Such assets open faster unpacked.
static std::string Deflated(const std::string& data) {
  static thread_local const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> deflate(
      libdeflate_alloc_compressor(6), libdeflate_free_compressor);
  // The room is the condition: 1000 bytes must fit into 900, or libdeflate returns 0.
  std::string smaller(size_t(double(data.size()) * 0.9), 0);
  smaller.resize(libdeflate_zlib_compress(deflate.get(), data.data(), data.size(), smaller.data(), smaller.size()));
  return smaller.empty() ? data : smaller;  // empty if the result didn't fit
}

void BundleFile::Write(const std::string& path, std::span<const PackedAsset> assets) {
  std::vector<BundleEntry> entries;
  std::string body;
  for (const PackedAsset& asset : assets) {
    std::string stored = Deflated(asset.data);
    // The offset is the size of `body` so far, so the entry must be made before its data is
    // appended. The checksum covers the stored form, which Read checks before it unpacks.
    entries.push_back({.Name = asset.name,
        .Kind = asset.kind,
        .Offset = int64_t(body.size()),
        .Size = int64_t(stored.size()),
        .FullSize = int64_t(asset.data.size()),
        .Checksum = ChecksumOf(stored)});
    body += stored;
  }
  Write(path, entries, body);
}

void BundleFile::Write(const std::string& path, const std::vector<BundleEntry>& entries, std::string_view body) {
  MsgWriter index;
  ::Write(index, entries);
  // The mark takes 8 bytes, which puts the two numbers at 8 and 12, where the constructor reads
  // them.
  std::string head(mark);
  AddNumber(head, uint32_t(index.data.size()));
  AddNumber(head, ChecksumOf(index.data));

  Files::Write(path, head.append(index.data).append(body));
}
