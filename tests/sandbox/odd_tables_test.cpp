// Tables with nonsense only affect what they are about. The server keeps running.
#include <gtest/gtest.h>

#include <filesystem>

#include "base/text.h"
#include "platform/device/files.h"
#include "properties/cards.h"
#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/world.h"
#include "tests/sandbox/wire_client.h"

namespace sandbox {
namespace fs = std::filesystem;

// Returns a copy of the game's content in which `what` is replaced in one file.
static std::string Content(const std::string& file, const std::string& what, const std::string& with) {
  const std::string folder = testing::TempDir() + "odd_content";
  fs::remove_all(folder);
  fs::create_directory(folder);
  for (auto& part : fs::directory_iterator("content"))
    if (file.starts_with(part.path().filename().string() + "/"))
      fs::copy(part, folder / part.path().filename(), fs::copy_options::recursive);
    else fs::create_symlink(fs::absolute(part), folder / part.path().filename());
  const std::string text = Files::Read(folder + "/" + file), changed = ReplaceAll(text, what, with);
  EXPECT_NE(text, changed) << what;
  Files::Write(folder + "/" + file, changed);
  return folder;
}

TEST(OddTables, HammersThatComeBackWithoutAPauseLetPlayersIn) {
  SandboxServer server({.games = 1,
      .content = Content(
          "tables/cards/system_cfg.tsv", "cardclone_Hammer_intervaltime\t5", "cardclone_Hammer_intervaltime\tsoon")});
  WireClient li(server.Port());
  li.Login("li", "my secret");
  li.Create("Li");
  EXPECT_TRUE(li.Enter("Li"));
}
}  // namespace sandbox
