/*
 * Packs the real content once for a test suite and holds all its bundles open until the suite
 * ends, so that Bundle::Find can find them by name. Each test starts with the log counts at zero,
 * and fails if anything logged an error while it ran.
 */
#pragma once
#include <gtest/gtest.h>

#include "platform/assets/bundle.h"
#include "platform/scene/scene.h"
#include "tests/packed.h"

// The game's real content, packed once for all tests, with all bundles open.
struct ContentTest : testing::Test {
  static void SetUpTestSuite() {
    const std::string out = testing::TempDir() + "/content_test", bundles = out + "/Windows/";
    ASSERT_EQ(PackForTest("content", out), 0) << CountedLogs().lastError;
    // The bundle's name is its path below Windows/, with forward slashes and the ending .bundle.
    for (auto& entry : std::filesystem::recursive_directory_iterator(bundles))
      if (entry.path().extension() == ".bundle")
        open.push_back(Bundle::Open(entry.path().string().substr(bundles.size()), entry.path()));
  }
  static void TearDownTestSuite() { open.clear(); }

  // A missing asset fails the test but doesn't stop it, so the caller may get null.
  template <class T>
  static Ref<T> Load(const std::string& bundle, const std::string& asset) {
    Ref<Bundle> found = Bundle::Find(bundle);
    Ref<T> loaded = found ? found->Load<T>(asset) : nullptr;
    EXPECT_TRUE(loaded) << bundle << " has no " << asset;
    return loaded;
  }

  void SetUp() override { ResetLogCounts(); }
  void TearDown() override {
    EXPECT_EQ(CountedLogs().errors, 0) << CountedLogs().lastError;
    Scene::Stop();
  }

  static inline std::vector<Ref<Bundle>> open;
};
