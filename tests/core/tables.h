#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "core/config/config_manager.h"
#include "core/config/table_text.h"
#include "platform/assets/kinds.h"

// Tables that a test writes as text, instead of those in bundles.
struct Tables {
  Tables() {
    ConfigManager::SetSource([this](const std::string&, const std::string& name) -> Ref<TextAsset> {
      auto found = bytes.find(name);
      if (found == bytes.end()) return nullptr;
      Ref<TextAsset> asset = New<TextAsset>();
      asset->text = found->second;
      return asset;
    });
  }
  ~Tables() {
    Scene::Stop();
    ConfigManager::SetSource(nullptr);
  }

  void Add(const std::string& table, std::string_view text) {
    const TableInfo* info = FindTable(table);
    ASSERT_TRUE(info) << table;
    bytes[table] = PackTable(*info, text, Fail);
  }
  void AddTexts(const std::string& pack, std::string_view text) {
    TextKeys keys;
    bytes[pack] = PackTexts({pack, text}, keys, Fail);
  }
  static void Fail(int line, const std::string& sentence) { ADD_FAILURE() << line << ": " << sentence; }
  static int Load() {  // loads all tables and returns the number of frames
    int frames = 0;
    for (; !ConfigManager::isDone() && frames < 100'000; ++frames) {
      Scene::Frame(0.01);
      std::this_thread::sleep_for(std::chrono::microseconds(100));  // the workers need some time
    }
    return frames;
  }
  std::map<std::string, std::string> bytes;
};
