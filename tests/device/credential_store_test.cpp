/*
 * Checks that saved login values read back unchanged, don't lie on disk as plain text, and are
 * dropped when either of the two files behind them is altered. The store is used through static
 * calls on the settings folder that the fixture sets up. The last test blocks the store's path to
 * show that a value stays readable until Flush can write it.
 */
#include "platform/device/credential_store.h"

#include <sys/stat.h>

#include "base/log.h"
#include "tests/device/folder.h"

using Credentials = FolderTest;

TEST_F(Credentials, AreNeverInTheClear) {
  EXPECT_EQ(CredentialStore::Get("password"), "");
  CredentialStore::Set("user", "somebody");
  CredentialStore::Set("password", "红 secret");
  EXPECT_EQ(CredentialStore::Get("user"), "somebody");
  EXPECT_EQ(CredentialStore::Get("password"), "红 secret");
  // An assertion, since the loop below would check nothing if the folder were empty.
  ASSERT_EQ(Files::List(Folders::Settings()), (std::vector<std::string>{"credentials", "credentials.key"}));
  for (const std::string& name : Files::List(Folders::Settings())) {
    std::string path = Folders::Settings() + '/' + name, text = Files::Read(path);
    for (const char* word : {"somebody", "secret", "user"}) EXPECT_EQ(text.find(word), std::string::npos);
    struct stat facts;
    stat(path.c_str(), &facts);
    EXPECT_EQ(facts.st_mode & 0777, 0600u);
  }
  CredentialStore::Set("password", "");
  EXPECT_EQ(CredentialStore::Get("password"), "");
  EXPECT_EQ(CredentialStore::Get("user"), "somebody");
}

TEST_F(Credentials, ChangedOrWithoutTheirKeyAreGone) {
  std::string store = Folders::Settings() + "/credentials";
  for (std::string damaged : {store, store + ".key"}) {
    CredentialStore::Set("user", "somebody");
    std::string text = Files::Read(damaged);
    // One flipped bit keeps the length, so the content alone gives the change away.
    text[text.size() / 2] ^= 1;
    Files::Write(damaged, text);
    // Reset after Set and the damage, so that the one warning counted comes from Get.
    ResetLogCounts();
    EXPECT_EQ(CredentialStore::Get("user"), "") << damaged;
    EXPECT_EQ(CountedLogs().warnings, 1);
    CredentialStore::Set("user", "again");
    EXPECT_EQ(CredentialStore::Get("user"), "again");
  }
}

// The name that the player has typed is used for the login, even if the disk can't be written.
TEST_F(Credentials, HoldWhileTheDiskTakesNothing) {
  const std::string store = Folders::Settings() + "/credentials";
  CredentialStore::Set("user", "before");
  std::filesystem::remove(store);
  // A folder with something in it can't be replaced by a file, so the write fails whatever the
  // user's rights.
  std::filesystem::create_directories(store + "/in the way");
  CredentialStore::Set("user", "typed");
  EXPECT_EQ(CredentialStore::Get("user"), "typed");
  std::filesystem::remove_all(store);
  CredentialStore::Flush();
  EXPECT_GT(Files::Length(store), 0) << "the next start wouldn't know it";
  EXPECT_EQ(CredentialStore::Get("user"), "typed");
}
