#pragma once
#include "core/config/loader_of.h"

// Tables that configure panels.

struct LevelonePanelCfg {  // the screens of main features
  NAMES(std::string, Name, "screen");
};
class LevelonePanelCfgLoader : public LoaderOf<LevelonePanelCfg, "levelone_panel_cfg", &LevelonePanelCfg::Name> {
 public:
  bool isLevelonePanel(const std::string& uiName) const { return bool(GetConfig(uiName)); }
};

struct PreloadPanelCfg {  // panels that open with each scene
  NAMES(std::string, Name, "screen");
  FIELD(int, MaxDepth);   // layer: -1 is LOW, 1 is HIGH, other values are NORMAL
  FIELD(int, AllowHide);  // if not 0, hidden while a main feature screen is open
};
class PreloadPanelCfgLoader : public LoaderOf<PreloadPanelCfg, "preload_panel_cfg", &PreloadPanelCfg::Name> {
 public:
  bool isPreloadPanel(const std::string& uiName) const { return bool(GetConfig(uiName)); }
};

struct FullScreenCfg {
  NAMES(std::string, ID, "screen");  // the name of the panel
};
class FullScreenCfgLoader : public LoaderOf<FullScreenCfg, "full_screen_panel_cfg"> {
 public:
  bool OpenPanelIsFullScreen(const std::string& uiName) const { return bool(GetConfig(uiName)); }
};

struct ConmandHelpCfg {  // texts for help buttons
  FIELD(int, ID);
  NAMES(std::string, PanelName, "screen");
  FIELD(std::string, ButtonName);
  NAMES(std::string, HelpText, "text");  // a key in the language packs
};
class ConmandHelpCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<ConmandHelpCfg>("commond_help_cfg", {this, &ConmandHelpCfgLoader::ReadRow}); }
  // Returns an empty row if there is none.
  ConmandHelpCfg GetConfig(const std::string& buttonName, const std::string& panelName) const;

 private:
  void ReadRow(ConmandHelpCfg& row);
  TableOf<std::pair<std::string, std::string>, ConmandHelpCfg> rows_;  // key: panel and button
};

struct LoadingMessageCfg {  // captions for the bars of the loading panel
  FIELD(int, ID);
  FIELD(std::string, Message1);
  FIELD(std::string, Message2);
};
class LoadingMessageCfgLoader : public LoaderOf<LoadingMessageCfg, "loading_message_cfg"> {
 public:
  Row<LoadingMessageCfg> GetRandomCfg() const;  // a random row, but never the last one of several
};
