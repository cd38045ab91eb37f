/*
 * Tests file access where it can go wrong: a write that runs out of room, several threads that
 * write one file, and paths that lead out of a root folder. Failures arrive as FileError, while
 * Inside answers a refused path with an empty string. The work is done in the fixture's temporary
 * folder.
 */
#include "platform/device/files.h"

#include <sys/resource.h>

#include <csignal>
#include <thread>

#include "tests/device/folder.h"

using FilesTest = FolderTest;

// Limits the size of a file to `bytes`, like a full disk.
struct SmallDisk {
  explicit SmallDisk(rlim_t bytes) {
    // Going over the limit raises SIGXFSZ, which by default ends the process; once it is ignored,
    // the write fails with an error instead.
    signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &before);
    // The hard limit stays as it was, or the destructor couldn't raise the limit again without
    // privileges.
    rlimit now{bytes, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &now);
  }
  ~SmallDisk() { setrlimit(RLIMIT_FSIZE, &before); }
  rlimit before;
};

TEST_F(FilesTest, AFullDiskLeavesTheOldFile) {
  std::string path = folder + "/new/save";
  Files::Write(path, "old");
  {
    SmallDisk disk(1000);
    EXPECT_THROW(Files::Write(path, std::string(5000, 'x')), FileError);
    // There is room for 997 bytes after "old", but none of them may remain once Append has failed.
    EXPECT_THROW(Files::Append(path, std::string(5000, 'x')), FileError);
  }
  EXPECT_EQ(Files::Read(path), "old");
  EXPECT_EQ(Files::List(folder + "/new"), (std::vector<std::string>{"save"}));
  Files::Append(path, " and new");
  EXPECT_EQ(Files::Read(path), "old and new");
}

TEST_F(FilesTest, WritersOfOneFileNeverMix) {
  std::string path = folder + "/shared";
  std::vector<std::thread> writers;
  for (char letter : {'a', 'b', 'c', 'd'})
    writers.emplace_back([=] {
      // The length depends on the letter, 20097 for 'a' and 20100 for 'd', so a mix shows in the
      // size as well as in the bytes.
      for (int i = 0; i < 20; ++i) Files::Write(path, std::string(20000 + letter, letter));
    });
  for (auto& writer : writers) writer.join();
  std::string text = Files::Read(path);
  EXPECT_EQ(text, std::string(20000 + text[0], text[0]));
}

TEST_F(FilesTest, TellWhatLiesInside) {
  Files::MakeFolders(folder + "/root/sub");
  std::filesystem::create_symlink("/etc", folder + "/root/link");
  // Both kinds of slash separate names, "..a" is an ordinary name, and "root2" merely begins like
  // the root. The explicit length 10 keeps the zero byte and what follows it.
  struct {
    std::string path;
    bool inside;
  } cases[] = {{"a.txt", true}, {"sub/../a.txt", true}, {"sub\\a.txt", true}, {"..a", true}, {folder + "/root/b", true},
      {"", false}, {".", false}, {"sub/..", false}, {"../a.txt", false}, {"sub\\..\\..\\a.txt", false},
      {"/etc/passwd", false}, {"\\etc\\passwd", false}, {"C:\\x", false}, {"link/passwd", false},
      {folder + "/root2/a", false}, {std::string("a\0/../../b", 10), false}};
  for (auto& [path, inside] : cases) EXPECT_EQ(!Files::Inside(folder + "/root", path).empty(), inside) << path;
  // Two steps up from new/x end at the root. If "new\x" were one name, the second ".." would leave
  // the root.
  EXPECT_EQ(Files::Inside(folder + "/root", "new\\x/../../a"), folder + "/root/a") << "no folder \"new\\x\" is meant";
}

TEST_F(FilesTest, DeleteTreesInsideTheirRootAlone) {
  std::string root = folder + "/root";
  Files::Write(folder + "/outside/keep", "x");
  Files::Write(root + "/sub/deep/file", "x");
  std::filesystem::create_symlink(folder + "/outside", root + "/sub/link");
  // The first three are spellings of the root itself, which must not be deleted either.
  for (std::string path : {root, root + "/", root + "/sub/..", folder + "/outside", root + "/sub/link/keep"})
    EXPECT_THROW(Files::DeleteTree(path, root), FileError) << path;
  Files::DeleteTree(root + "/sub/", root);
  EXPECT_TRUE(Files::List(root).empty());
  EXPECT_TRUE(Files::Exists(folder + "/outside/keep"));
}
