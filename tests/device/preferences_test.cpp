#include "platform/device/preferences.h"

#include "base/log.h"
#include "tests/device/folder.h"

using PreferencesTest = FolderTest;

TEST_F(PreferencesTest, OutlastTheRun) {
  Preferences::SetInt("LastRole", 3);
  Preferences::SetFloat("MusicVolume", 1);
  Preferences::SetString("RoleName", "\"红\"\n");
  Preferences::SetInt("gone", 1);
  Preferences::Delete("gone");
  Preferences::Flush();
  Preferences::SetInt("LastRole", 4);  // not flushed
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("LastRole"), 3);
  EXPECT_EQ(Preferences::GetFloat("MusicVolume"), 1);
  EXPECT_EQ(Preferences::GetString("RoleName"), "\"红\"\n");
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_EQ(Preferences::GetInt("MusicVolume", 7), 7);  // saved with another type
}

TEST_F(PreferencesTest, TwoGamesOfOneFolderKeepEachOthers) {
  Preferences::SetInt("seen", 1);
  Preferences::SetInt("gone", 1);
  Preferences::Flush();
  Files::Write(Folders::Settings() + "/preferences.json", "{\"seen\": 1, \"gone\": 1, \"MusicOn\": 0}");
  Preferences::SetInt("LastRole", 2);
  Preferences::Delete("gone");
  Preferences::Flush();
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("MusicOn", 1), 0);
  EXPECT_EQ(Preferences::GetInt("LastRole"), 2);
  EXPECT_EQ(Preferences::GetInt("seen"), 1);
  EXPECT_FALSE(Preferences::Has("gone"));
}

TEST_F(PreferencesTest, ADamagedFileIsSetAside) {
  Files::Write(Folders::Settings() + "/preferences.json", "{\"LastRole\": 3, \"Ro");
  ResetLogCounts();
  EXPECT_EQ(Preferences::GetInt("LastRole", -1), -1);
  EXPECT_EQ(CountedLogs().warnings, 1);
  Preferences::SetInt("LastRole", 5);
  Preferences::Flush();
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("LastRole"), 5);
  EXPECT_TRUE(Files::Exists(Folders::Settings() + "/preferences.json.damaged"));
}
