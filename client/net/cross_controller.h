#pragma once
#include "core/config/config_manager.h"
#include "platform/scene/manager.h"

struct CrossController {
  FIELD(int, ID);
  NAMES(std::string, Panel, "screen");
  FIELD(std::string, Button);  // the path of the button below the panel
  FIELD(int, Type);            // 1: can't be clicked on a cross server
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

// Disables features that don't exist on a cross server. On the home server, these functions do nothing.
class CrossControllerManager : public ManagerTemplate<CrossControllerManager> {
 public:
  static void CheckCrossController(Ref<Node> panel);  // disables the panel's buttons that the table lists
  static bool CrossHide(Ref<Node> node);              // returns true if it has hidden the node
  // Returns true on a cross server and tells the player; the caller must then stop.
  static bool CrossDisabled();
};
