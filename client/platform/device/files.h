#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Its text names the file and the reason, such as a full disk.
struct FileError : std::runtime_error {
  using runtime_error::runtime_error;
};

// Reads, writes and lists files. Paths are UTF-8 with "/". Failures throw FileError. Any thread.
class Files {
 public:
  enum class Access { Everyone, Owner };  // who may read a new file

  static bool Exists(const std::string& path);  // false for a folder
  static bool FolderExists(const std::string& path);
  static int64_t Length(const std::string& path);  // 0 if the file doesn't exist
  static std::string Read(const std::string& path);
  // Replaces the whole file. If that fails, the old file stays as it is. Creates the folder if needed.
  static void Write(const std::string& path, std::string_view data, Access access = Access::Everyone);
  static void Append(const std::string& path, std::string_view data);  // appends everything or nothing
  static void Move(const std::string& from, const std::string& to);    // replaces an existing file
  static void Delete(const std::string& path);  // does nothing if the file doesn't exist
  static void MakeFolders(const std::string& path);
  static std::vector<std::string> List(const std::string& folder);  // sorted names; names of folders end in "/"

  // Returns the full path of `path`, without "..", "\\" and links. Returns "" if that isn't inside `folder`. Relative
  // paths start at `folder`, so names from an archive can be checked directly. Use only the returned path afterwards.
  static std::string Inside(const std::string& folder, const std::string& path);
  // Deletes a file, or a folder with its contents. Throws if it isn't inside `root`.
  static void DeleteTree(const std::string& path, const std::string& root);
};

// Writes a file in pieces. It appears complete or not at all: the data goes to a file beside it, is flushed to disk,
// and Finish renames it. Without Finish, nothing changes.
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

// Reads a file in pieces.
class FileReader {
 public:
  explicit FileReader(const std::string& path);
  ~FileReader();
  FileReader(const FileReader&) = delete;
  size_t Read(char* buffer, size_t size);  // returns the number of bytes read; 0 at the end

 private:
  std::string path_;
  int file_;
};
