#pragma once
#include "core/config/loader_of.h"

// The events that a screen offers, by the name of the panel.
struct CommonEventShowData {
  NAMES(std::string, ID, "screen");
  NAMES(std::string, EventID, "event,");  // one event, or several separated by ","
};
class CommonEventShowLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {
    ReadBinary<CommonEventShowData>("common_eventshow_cfg", {this, &CommonEventShowLoader::ReadRow});
  }
  std::string GetConfig(std::string_view panel) const {
    auto events = events_.Find(panel);
    return events ? *events : "";
  }

 private:
  void ReadRow(CommonEventShowData& row) { events_.Add(row.ID, row.EventID); }
  TableOf<std::string, std::string> events_;
};
