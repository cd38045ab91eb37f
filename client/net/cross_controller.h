#pragma once
#include "core/config/config_manager.h"
#include "platform/scene/manager.h"

struct CrossController {
  FIELD(int, ID);
  NAMES(std::string, Panel, "screen");
  FIELD(std::string, Button);  // its path below the panel
  FIELD(int, Type);            // 1: refuses clicks on a cross server
};

class CrossControllerLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {
    ReadBinary<CrossController>("cross_controller_cfg", {this, &CrossControllerLoader::ReadRow});
  }
  Row<CrossController> GetConfig(int id) const { return rows_.Find(id); }
  const TableOf<int, CrossController>& GetCrossControllerCfgs() const { return rows_; }

 private:
  void ReadRow(CrossController& row) { rows_.Set(row.ID, std::move(row)); }
  TableOf<int, CrossController> rows_;
};

// Switches off what a cross server does not offer. On the home server none of it does anything.
class CrossControllerManager : public ManagerTemplate<CrossControllerManager> {
 public:
  static void CheckCrossController(Ref<Node> panel);  // marks the buttons of the panel that its table lists
  static bool CrossHide(Ref<Node> node);              // whether it was hidden
  static bool CrossDisabled();                        // says so to the player; the caller then gives up
};
