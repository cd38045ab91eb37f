#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "packer/sheets/panel_sheet.h"
#include "platform/device/files.h"
#include "ui/panel.h"

// A bundle in memory, with the game's look, one sheet, and the errors that the packer reports.
struct SheetBundle : NewBundle {
  std::string panel, sheet, told;  // without a sheet the packer arranges the panel
  static inline std::map<std::string, std::string> tables;  // the content of each file, such as "red_point_cfg.tsv"
  SheetBundle(std::string name, std::string text) : panel(std::move(name)), sheet(std::move(text)) {}

  void Add(std::string, std::string_view, std::string) override {}
  void Complain(const std::string&, int line, const std::string& sentence) override {
    told += std::to_string(line) + ": " + sentence + "\n";
  }
  std::string Read(const std::string& file) override {
    return tables.contains(file) ? tables[file] : file.starts_with("panels/") ? sheet : Files::Read("content/" + file);
  }
  std::vector<std::string> Files(const std::string& folder, std::string_view ending) override {
    if (folder == "look") {
      std::vector<std::string> files;
      for (auto& file : std::filesystem::directory_iterator("content/look"))
        files.push_back("look/" + file.path().filename().string());
      return files;
    }
    if (folder == "tables" || folder == "documents")
      return tables.contains(std::string(ending)) ? std::vector{std::string(ending)} : std::vector<std::string>();
    return !sheet.empty() && ending == "/" + panel + ".sheet" ? std::vector<std::string>{"panels/" + panel + ".sheet"}
                                                              : std::vector<std::string>();
  }
  const ClassInfo* Class(std::string_view name) override { return FindClass(name); }
  std::vector<std::string> Assets(std::string_view, std::string_view) override { return {}; }
  std::string Find(std::string_view, std::string_view asset) override {
    return asset == "unknown" ? "" : "b|" + std::string(asset);
  }
};

// Returns the errors that the packer reports for a panel's sheet.
inline std::string MistakesIn(const std::string& panel, const std::string& sheet) {
  SheetBundle bundle(panel, sheet);
  try {
    PanelSheet(bundle, panel).Make();
  } catch (const ContentError& error) { return bundle.told + error.what() + "\n"; }
  return bundle.told;
}
