#pragma once
#include <cstdint>
#include <list>
#include <string>
#include <string_view>

// The checksum of zip files, computed piece by piece.
class Crc32 {
 public:
  void Add(std::string_view data);
  uint32_t Value() const { return value_; }

 private:
  uint32_t value_ = 0;
};

struct ZipEntry {
  std::string name;  // exactly as in the archive, with "/" or "\\"; call Files::Inside before writing there
  int64_t size = 0, packedSize = 0;
  uint32_t crc = 0;
  bool IsFolder() const { return name.empty() || name.back() == '/' || name.back() == '\\'; }
};

// Reads an archive entry by entry, in its order. Throws std::runtime_error if the archive is damaged or malicious, at
// the latest at the end of the damaged entry.
class ZipReader {
 public:
  explicit ZipReader(const std::string& path);
  ~ZipReader();
  ZipReader(const ZipReader&) = delete;

  bool Next();  // goes to the next entry, or to the first at first; false after the last
  const ZipEntry& Entry() const { return entry_; }
  size_t Read(char* buffer, size_t size);  // reads from the current entry; 0 at its end
  std::string ReadAll();  // for small entries; throws if the entry is larger than 64 MB

 private:
  struct zip* archive_;
  struct zip_file* file_ = nullptr;
  ZipEntry entry_;
  int64_t next_ = 0, left_ = 0;
};

// Writes an archive. The file appears when Finish is called. Failures throw std::runtime_error.
class ZipWriter {
 public:
  explicit ZipWriter(const std::string& path);
  ~ZipWriter();
  ZipWriter(const ZipWriter&) = delete;

  enum class Pack { Deflate, Store };
  void Add(const std::string& name, std::string data, Pack pack = Pack::Deflate);
  void AddFile(const std::string& name, const std::string& path, Pack pack = Pack::Deflate);
  void Finish();

 private:
  void Add(const std::string& name, struct zip_source* source, Pack pack);
  struct zip* archive_;
  std::list<std::string> datas_;  // kept until Finish
};
