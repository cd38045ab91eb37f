/*
 * Reads and writes zip archives with libzip and turns its error results into exceptions. A reader
 * steps through the entries with Next, and Read opens the current one only when its bytes are
 * wanted. A writer just registers its sources: libzip reads them while it closes the archive, so
 * added files must stay in place until Finish.
 */
#include "platform/device/zip.h"

#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "platform/device/files.h"

void Crc32::Add(std::string_view data) {
  // Continues from the previous value, so "ab" and then "c" give the same checksum as "abc".
  value_ = uint32_t(crc32_z(value_, reinterpret_cast<const Bytef*>(data.data()), data.size()));
}

namespace {
[[noreturn]] void Fail(const std::string& what, const std::string& why) { throw std::runtime_error(what + ": " + why); }

zip* Open(const std::string& path, int flags) {
  int code = 0;
  zip* archive = zip_open(path.c_str(), flags, &code);
  if (archive) return archive;
  zip_error error;
  zip_error_init_with_code(&error, code);
  std::string why = zip_error_strerror(&error);
  zip_error_fini(&error);
  Fail(path, why);
}
}  // namespace

ZipReader::ZipReader(const std::string& path) : archive_(Open(path, ZIP_RDONLY)) {}
ZipReader::~ZipReader() {
  if (file_) zip_fclose(file_);
  zip_discard(archive_);
}

bool ZipReader::Next() {
  if (file_) zip_fclose(std::exchange(file_, nullptr));
  if (next_ >= zip_get_num_entries(archive_, 0)) return false;
  zip_stat_t facts;
  constexpr zip_uint64_t needed = ZIP_STAT_NAME | ZIP_STAT_SIZE | ZIP_STAT_COMP_SIZE | ZIP_STAT_CRC;
  // A field of `facts` has a meaning only if its bit in `valid` is set.
  if (zip_stat_index(archive_, zip_uint64_t(next_), ZIP_FL_ENC_RAW, &facts) != 0 || (facts.valid & needed) != needed)
    Fail("entry " + std::to_string(next_), zip_strerror(archive_));
  entry_ = {facts.name, int64_t(facts.size), int64_t(facts.comp_size), facts.crc};
  left_ = entry_.size;
  ++next_;
  return true;
}

size_t ZipReader::Read(char* buffer, size_t size) {
  // Next has already counted on, so the current entry is next_ - 1. Next must have returned true
  // before.
  if (!file_) file_ = zip_fopen_index(archive_, zip_uint64_t(next_ - 1), 0);
  if (!file_) Fail(entry_.name, zip_strerror(archive_));
  // At the end, asks for one more byte. That checks the checksum and finds entries that are longer than they say.
  char beyond;
  bool atEnd = left_ == 0;
  // With 10 bytes left and a buffer of 4, the calls return 4, 4, 2 and then 0.
  zip_uint64_t most = atEnd ? 1 : std::min<zip_uint64_t>(size, zip_uint64_t(left_));
  zip_int64_t count = zip_fread(file_, atEnd ? &beyond : buffer, most);
  if (count < 0) Fail(entry_.name, zip_file_strerror(file_));
  // A `size` of 0 before the end would also fail here. ReadAll passes 0 only when nothing is left.
  if (atEnd ? count > 0 : count == 0) Fail(entry_.name, "is not as long as the archive says");
  left_ -= count;
  return size_t(count);
}

std::string ZipReader::ReadAll() {
  if (entry_.size > 64 << 20) Fail(entry_.name, "is too large");
  std::string data(size_t(entry_.size), '\0');
  // The loop ends with the call that returns 0, so the check at the end of the entry is always
  // made.
  size_t place = 0;
  while (size_t count = Read(data.data() + place, data.size() - place)) place += count;
  return data;
}

ZipWriter::ZipWriter(const std::string& path) : archive_(nullptr) {
  if (size_t slash = path.rfind('/'); slash != std::string::npos) Files::MakeFolders(path.substr(0, slash + 1));
  archive_ = Open(path, ZIP_CREATE | ZIP_TRUNCATE);
}
ZipWriter::~ZipWriter() {
  if (archive_) zip_discard(archive_);
}

void ZipWriter::Add(const std::string& name, std::string data, Pack pack) {
  // A list never moves its elements, so the pointer given to libzip stays valid while more are
  // added.
  const std::string& kept = datas_.emplace_back(std::move(data));
  Add(name, zip_source_buffer(archive_, kept.data(), kept.size(), 0), pack);
}

void ZipWriter::AddFile(const std::string& name, const std::string& path, Pack pack) {
  Add(name, zip_source_file(archive_, path.c_str(), 0, -1), pack);
}

void ZipWriter::Add(const std::string& name, zip_source* source, Pack pack) {
  zip_int64_t index = source ? zip_file_add(archive_, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
  if (index < 0) {
    // libzip owns the source only after a successful zip_file_add. A name that is already in the
    // archive also fails, because overwriting is not requested.
    zip_source_free(source);
    Fail(name, zip_strerror(archive_));
  }
  zip_set_file_compression(archive_, zip_uint64_t(index), pack == Pack::Store ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 0);
  zip_file_set_dostime(archive_, zip_uint64_t(index), 0, 0x21, 0);  // 1980, so that equal contents give equal archives
}

void ZipWriter::Finish() {
  if (zip_close(archive_) != 0) Fail("archive not written", zip_strerror(archive_));
  // A successful zip_close has freed the archive, so the destructor must not discard it. After a
  // failure the pointer stays, and the destructor does.
  archive_ = nullptr;
  datas_.clear();
}
