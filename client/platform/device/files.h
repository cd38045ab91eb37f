#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Names the file and the reason, such as a full disk.
struct FileError : std::runtime_error {
  using runtime_error::runtime_error;
};

// Files by their path, UTF-8 with "/". Whatever fails throws FileError. Any thread.
class Files {
 public:
  enum class Access { Everyone, Owner };  // who may read a new file

  static bool Exists(const std::string& path);  // as a file
  static bool FolderExists(const std::string& path);
  static int64_t Length(const std::string& path);  // 0 when it does not exist
  static std::string Read(const std::string& path);
  // Replaces the whole file or, when that fails, leaves the old one as it is. Makes its folder too.
  static void Write(const std::string& path, std::string_view data, Access access = Access::Everyone);
  static void Append(const std::string& path, std::string_view data);  // all of it or nothing
  static void Move(const std::string& from, const std::string& to);    // over whatever is there
  static void Delete(const std::string& path);  // fine when it does not exist
  static void MakeFolders(const std::string& path);
  static std::vector<std::string> List(const std::string& folder);  // names in order; those of folders end in "/"

  // Whether `path` lies strictly inside the folder once "..", "\\" and links are followed. A
  // relative path counts from the folder, so names from an archive can be asked about as they are.
  static bool IsInside(const std::string& folder, const std::string& path);
  // Deletes a file or a folder with all that is in it. Throws when it does not lie inside `root`.
  static void DeleteTree(const std::string& path, const std::string& root);
};

// A file written in pieces that appears whole or not at all: it grows beside its place, is flushed
// to the disk and then renamed. Without Finish nothing has changed.
class FileWriter {
 public:
  explicit FileWriter(const std::string& path, Files::Access access = Files::Access::Everyone);
  ~FileWriter();
  FileWriter(const FileWriter&) = delete;
  void Write(std::string_view data);
  void Finish();

 private:
  std::string path_, beside_;
  int file_;
};

// A file read in pieces.
class FileReader {
 public:
  explicit FileReader(const std::string& path);
  ~FileReader();
  FileReader(const FileReader&) = delete;
  size_t Read(char* buffer, size_t size);  // 0 at the end

 private:
  std::string path_;
  int file_;
};
