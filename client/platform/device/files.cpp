/*
 * Wraps POSIX calls and std::filesystem, and reports failed reads and changes as a FileError with
 * the path and the reason. Files are replaced as a whole: FileWriter fills a neighbour file under
 * a lock, and Finish renames it over the target, so readers see either the old or the new content.
 * A writer destroyed without Finish removes the neighbour and leaves the target as it was. Where a
 * path must stay inside a folder, links are resolved before the two are compared.
 */
#include "platform/device/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <utility>

namespace fs = std::filesystem;

namespace {
// The default argument takes errno at the call, before building the message can change it.
[[noreturn]] void Fail(const std::string& path, int reason = errno) {
  throw FileError(path + ": " + std::strerror(reason));
}
void Check(const std::string& path, const std::error_code& error) {
  if (error) throw FileError(path + ": " + error.message());
}

bool WriteAll(int file, std::string_view data) {
  // The system may accept only part of the data, so the loop goes on with the rest. A write that a
  // signal interrupted is repeated.
  while (!data.empty()) {
    ssize_t count = write(file, data.data(), data.size());
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return false;
    data.remove_prefix(size_t(count));
  }
  return true;
}

struct OpenFile {
  int file;
  ~OpenFile() {
    if (file >= 0) close(file);
  }
};

std::string FolderOf(const std::string& path) { return fs::path(path).parent_path().string(); }
}  // namespace

bool Files::Exists(const std::string& path) {
  std::error_code error;
  return fs::is_regular_file(path, error);
}

bool Files::FolderExists(const std::string& path) {
  std::error_code error;
  return fs::is_directory(path, error);
}

int64_t Files::Length(const std::string& path) {
  struct stat facts;
  return stat(path.c_str(), &facts) == 0 ? facts.st_size : 0;
}

std::string Files::Read(const std::string& path) {
  FileReader in(path);
  std::string text;
  size_t size = 0;
  do {
    // The length is only a first guess: files in /proc report 0 and start with 4096 bytes. A file
    // of 10000 bytes gets 10001, and the byte left over shows that it ended. A full buffer grows
    // to at least twice its size.
    text.resize(std::max({size * 2, size_t(Length(path)) + 1, size_t(4096)}));  // one byte more, to notice the end
    size_t count;
    while (size < text.size() && (count = in.Read(text.data() + size, text.size() - size))) size += count;
  } while (size == text.size());
  text.resize(size);
  return text;
}

void Files::Write(const std::string& path, std::string_view data, Access access) {
  FileWriter out(path, access);
  out.Write(data);
  out.Finish();
}

void Files::Append(const std::string& path, std::string_view data) {
  OpenFile out{open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0666)};
  if (out.file < 0) Fail(path);
  off_t before = lseek(out.file, 0, SEEK_END);
  if (WriteAll(out.file, data)) return;
  // Part of the data may be written, so the file is cut back to its old length. That call can
  // change errno, so the reason is kept first.
  int reason = errno;
  if (ftruncate(out.file, before) != 0) reason = errno;
  Fail(path, reason);
}

void Files::Move(const std::string& from, const std::string& to) {
  if (rename(from.c_str(), to.c_str()) != 0) Fail(from);
}

void Files::Delete(const std::string& path) {
  if (unlink(path.c_str()) != 0 && errno != ENOENT) Fail(path);
}

void Files::MakeFolders(const std::string& path) {
  std::error_code error;
  fs::create_directories(path, error);
  Check(path, error);
}

std::vector<std::string> Files::List(const std::string& folder) {
  std::error_code error;
  std::vector<std::string> names;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    std::error_code unknown;  // a broken link counts as a file
    names.push_back(entry->path().filename().string() + (entry->is_directory(unknown) ? "/" : ""));
  }
  Check(folder, error);
  std::ranges::sort(names);
  return names;
}

std::string Files::Inside(const std::string& folder, const std::string& path) {
  if (path.find('\0') != std::string::npos) return "";
  std::string plain = path;
  std::ranges::replace(plain, '\\', '/');
  if (plain.size() > 1 && plain[1] == ':') return "";  // a drive such as "C:/"
  std::error_code error;
  fs::path root = fs::weakly_canonical(fs::absolute(folder), error);
  if (error) return "";
  // The file needn't exist yet. Without links, "a/../b.txt" in "/data" gives "/data/b.txt", while
  // the rest of "../b.txt" begins with ".." and is refused, as is the folder itself.
  fs::path full = fs::weakly_canonical(root / plain, error);  // an absolute path replaces the root
  if (error) return "";
  fs::path rest = full.lexically_relative(root);
  return rest.empty() || *rest.begin() == ".." || *rest.begin() == "." ? "" : full.string();
}

void Files::DeleteTree(const std::string& path, const std::string& root) {
  fs::path plain = fs::absolute(path).lexically_normal();
  if (!plain.has_filename()) plain = plain.parent_path();
  // If the path itself is a link, this deletes the link and not its target.
  std::error_code error;
  fs::path place = fs::weakly_canonical(plain.parent_path(), error) / plain.filename();
  fs::path rest = place.lexically_relative(fs::weakly_canonical(fs::absolute(root), error));
  if (error || rest.empty() || *rest.begin() == ".." || *rest.begin() == ".")
    throw FileError(path + ": not deleted, it does not lie inside " + root);
  fs::remove_all(place, error);
  Check(path, error);
}

// Two writers of the same file wait for each other, even in different processes.
FileWriter::FileWriter(const std::string& path, Files::Access access) : path_(path), beside_(path + ".new") {
  if (std::string folder = FolderOf(path); !folder.empty()) Files::MakeFolders(folder);
  for (;;) {
    // Not emptied while opening, because another writer may still be filling it; that waits for
    // the lock.
    file_ = open(beside_.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, access == Files::Access::Owner ? 0600 : 0666);
    if (file_ < 0) Fail(beside_);
    flock(file_, LOCK_EX);  // some disks don't support locks
    struct stat mine, there;
    // The lock belongs to the opened file and not to its name. If both inode numbers agree, the
    // name still leads to the locked file.
    if (fstat(file_, &mine) == 0 && stat(beside_.c_str(), &there) == 0 && mine.st_ino == there.st_ino) break;
    close(file_);  // the previous writer has just renamed this file, so it must be opened again
  }
  if (ftruncate(file_, 0) != 0) Fail(beside_);
}

FileWriter::~FileWriter() {
  if (file_ < 0) return;
  // Removed while the lock is held; after closing, the name could already belong to the next
  // writer.
  unlink(beside_.c_str());
  close(file_);
}

void FileWriter::Write(std::string_view data) {
  if (!WriteAll(file_, data)) Fail(path_);
}

void FileWriter::Finish() {
  // The data must reach the disk before the rename, or a crash could leave the final name on an
  // incomplete file.
  if (fsync(file_) != 0 || rename(beside_.c_str(), path_.c_str()) != 0) Fail(path_);
  close(std::exchange(file_, -1));
}

FileReader::FileReader(const std::string& path) : path_(path), file_(open(path.c_str(), O_RDONLY | O_CLOEXEC)) {
  if (file_ < 0) Fail(path);
}
FileReader::~FileReader() { close(file_); }

size_t FileReader::Read(char* buffer, size_t size) {
  ssize_t count;
  do count = read(file_, buffer, size);
  while (count < 0 && errno == EINTR);
  if (count < 0) Fail(path_);
  return size_t(count);
}
