#include "platform/device/zip.h"

#include "tests/device/folder.h"

using ZipTest = FolderTest;

static std::string Unpack(const std::string& path) {
  std::string all;
  ZipReader zip(path);
  while (zip.Next()) all += zip.Entry().name + '=' + (zip.Entry().IsFolder() ? "" : zip.ReadAll()) + ' ';
  return all;
}

TEST_F(ZipTest, KeepsOrderAndRawNames) {
  Files::Write(folder + "/file", "from disk");
  ZipWriter out(folder + "/new/a.zip");
  out.Add("z/first.txt", "1", ZipWriter::Pack::Store);
  out.Add("a\\红.txt", std::string(100, 'x'));
  out.Add("folder/", "");
  out.Add("../evil", "e");
  out.Add("empty", "");
  out.AddFile("b", folder + "/file");
  out.Finish();
  EXPECT_EQ(Unpack(folder + "/new/a.zip"),
      "z/first.txt=1 a\\红.txt=" + std::string(100, 'x') + " folder/= ../evil=e empty= b=from disk ");
  ZipReader zip(folder + "/new/a.zip");
  zip.Next();
  zip.Next();
  EXPECT_EQ(zip.Entry().size, 100);
  EXPECT_LT(zip.Entry().packedSize, 20);
  Crc32 sum;
  sum.Add(std::string(30, 'x'));
  sum.Add(std::string(70, 'x'));
  EXPECT_EQ(zip.Entry().crc, sum.Value());
}

TEST_F(ZipTest, DamageIsNoticed) {
  std::string path = folder + "/a.zip", text;
  for (int i = 0; i < 300; ++i) text += std::to_string(i * i);
  {
    ZipWriter out(path);
    out.Add("stored", text, ZipWriter::Pack::Store);
    out.Add("deflated", text);
    out.Finish();
  }
  const std::string good = Files::Read(path);
  EXPECT_EQ(Unpack(path), "stored=" + text + " deflated=" + text + ' ');
  size_t directory = good.find("PK\1\2");
  auto damaged = [&](size_t place, char byte) {
    std::string bad = good;
    bad[place] = byte;
    Files::Write(path, bad);
    return path;
  };
  EXPECT_THROW(Unpack(damaged(100, '#')), std::runtime_error) << "another byte in a stored entry";
  EXPECT_THROW(Unpack(damaged(directory - 40, '#')), std::runtime_error) << "another byte in a deflated entry";
  EXPECT_THROW(Unpack(damaged(good.find("PK\1\2", directory + 1) + 24, 9)), std::runtime_error)
      << "goes on beyond its size";
  for (size_t length : {size_t(0), size_t(50), directory, good.size() - 5}) {
    Files::Write(path, good.substr(0, length));
    EXPECT_THROW(Unpack(path), std::runtime_error) << length;
  }
}
