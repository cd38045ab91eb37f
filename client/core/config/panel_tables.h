#pragma once
#include "core/config/loader_of.h"

// The tables that say how panels behave.

struct LevelonePanelCfg {  // the main feature screens
  NAMES(std::string, Name, "screen");
};
class LevelonePanelCfgLoader : public LoaderOf<LevelonePanelCfg, "levelone_panel_cfg", &LevelonePanelCfg::Name> {
 public:
  bool isLevelonePanel(const std::string& uiName) const { return bool(GetConfig(uiName)); }
};

struct PreloadPanelCfg {  // the panels that are open in every scene
  NAMES(std::string, Name, "screen");
  FIELD(int, MaxDepth);   // the layer: -1 is LOW, 1 is HIGH, any other value NORMAL
  FIELD(int, AllowHide);  // not 0: hidden while a main feature screen is open
};
class PreloadPanelCfgLoader : public LoaderOf<PreloadPanelCfg, "preload_panel_cfg", &PreloadPanelCfg::Name> {
 public:
  bool isPreloadPanel(const std::string& uiName) const { return bool(GetConfig(uiName)); }
};

struct FullScreenCfg {
  NAMES(std::string, ID, "screen");  // the panel's name
};
class FullScreenCfgLoader : public LoaderOf<FullScreenCfg, "full_screen_panel_cfg"> {
 public:
  bool OpenPanelIsFullScreen(const std::string& uiName) const { return bool(GetConfig(uiName)); }
};

struct ConmandHelpCfg {  // what a help button tells
  FIELD(int, ID);
  NAMES(std::string, PanelName, "screen");
  FIELD(std::string, ButtonName);
  NAMES(std::string, HelpText, "text");  // a language key
};
class ConmandHelpCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<ConmandHelpCfg>("commond_help_cfg", {this, &ConmandHelpCfgLoader::ReadRow}); }
  // an empty row when there is none
  ConmandHelpCfg GetConfig(const std::string& buttonName, const std::string& panelName) const;

 private:
  void ReadRow(ConmandHelpCfg& row);
  TableOf<std::pair<std::string, std::string>, ConmandHelpCfg> rows_;  // by panel and button
};

struct LoadingMessageCfg {  // the captions of the loading panel's bars
  FIELD(int, ID);
  FIELD(std::string, Message1);
  FIELD(std::string, Message2);
};
class LoadingMessageCfgLoader : public LoaderOf<LoadingMessageCfg, "loading_message_cfg"> {
 public:
  Row<LoadingMessageCfg> GetRandomCfg() const;  // never the last one of several
};
