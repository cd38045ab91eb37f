/*
 * Gives a test an empty temporary data folder, reloads the preferences from there, and deletes the
 * folder afterwards.
 */
#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/preferences.h"

// A test with its own data folder.
struct FolderTest : testing::Test {
  std::string folder = [] {
    // mkdtemp writes the final name over the X's, so it needs a string of its own that can be
    // changed.
    std::string name = std::filesystem::temp_directory_path() / "device-XXXXXX";
    return std::string(mkdtemp(name.data()));
  }();
  FolderTest() {
    Folders::SetData(folder);
    Preferences::Reload();
  }
  ~FolderTest() override { std::filesystem::remove_all(folder); }
};
