#pragma once
#include <filesystem>

#include "platform/assets/bundle_file.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "tests/core/tables.h"
#include "tests/trace.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/panels/panel_manager.h"

// Panels that write their steps into the trace. With `at`, a test can do something in a step.
class LampPanel : public UIBase {
 public:
  OutOfSight others{this};
  static inline std::map<std::string, std::function<void(LampPanel&)>> at;  // by step
  void Step(const std::string& step) {
    trace += uiName.substr(0, uiName.size() - 5) + "." + step + " ";
    if (auto found = at.extract(step)) found.mapped()(*this);
  }
  void Init() override { Step("init"); }
  void OnStart() override { Step("start" + Data().GetValueToString(0)); }
  void Register() override { Step("register"); }
  void UnRegister() override { Step("unregister"); }
  void OnClose() override { Step("close"); }
  void Destroy() override { Step("destroy"); }
};

using P = PanelManager;

// The panel manager with small panels in bundles, and with its tables.
struct PanelsTest : testing::Test {
  Tables tables;
  const std::string folder = testing::TempDir() + "panels";
  std::vector<AssetManifest::Entry> bundles;

  PanelsTest() {
    std::filesystem::remove_all(folder);
    Folders::SetData(folder);
    trace.clear();
    LampPanel::at.clear();
    tables.Add("levelone_panel_cfg", "Name\nBagPanel\nAtlasPanel\n");
    tables.Add("preload_panel_cfg", "Name\tMaxDepth\tAllowHide\nHudPanel\t-1\t1\nNewsPanel\t0\t0\n");
    tables.Add("full_screen_panel_cfg", "ID\nAtlasPanel\n");
    tables.Add("commond_help_cfg", "ID\tPanelName\tButtonName\tHelpText\n");
    for (const char* name : {"AaPanel", "BbPanel", "CcPanel", "DdPanel", "EePanel", "FfPanel", "GgPanel", "BagPanel",
             "AtlasPanel", "HudPanel", "NewsPanel"})
      AddPanel(name);
    AddPanel("PlainPanel", "UIBase");
    for (const char* shared : {"ui/texture/basic_ui.bundle", "ui/texture/city_ui.bundle", "ui/texture/item_ui.bundle",
             "ui/texture/gun__skill_ui.bundle", "ui/texture/equip_ui.bundle", "font.bundle",
             "effects/fx_218006_te.bundle"}) {
      bundles.push_back({shared});
      Put(shared, {});
    }
    MsgWriter out;
    Write(out, bundles);
    Put("Windows", {{"AssetBundleManifest", "AssetManifest", out.data}});
    Tables::Load();
    ResetLogCounts();
  }

  void AddPanel(const std::string& name, const std::string& kind = "LampPanel") {
    NodeData panel{.Name = name, .Components = {{"Rect"}, {kind}}};
    panel.Children.push_back({.Name = "Close", .Components = {{"Rect"}, {"TriggerListener"}}});
    MsgWriter out;
    Write(out, panel);
    bundles.push_back({"ui/" + LowerCase(name) + ".bundle"});
    Put(bundles.back().Name, {{name, "NodeTemplate", out.data}});
  }
  static void Put(const std::string& name, std::vector<PackedAsset> assets) {
    const std::string path = Folders::Files() + "/Windows/" + name;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    BundleFile::Write(path, assets);
  }

  static std::string Open() {  // returns the open panels with their orders; hidden ones are in brackets
    std::string text;
    for (auto& panel : PanelManager::OpenPanels()) {
      std::string entry = panel->uiName.substr(0, panel->uiName.size() - 5) + std::to_string(panel->sortingOrder);
      text += (panel->node->IsActiveSelf() ? entry : "(" + entry + ")") + " ";
    }
    return text;
  }
};
