/*
 * Registers the loaders of the panel tables and holds the lookups that need more than a plain key:
 * help texts by panel and button, and a random loading message.
 */
#include "core/config/panel_tables.h"

#include "platform/device/random.h"

REGISTER(LevelonePanelCfgLoader);
REGISTER(PreloadPanelCfgLoader);
REGISTER(FullScreenCfgLoader);
REGISTER(ConmandHelpCfgLoader);
REGISTER(LoadingMessageCfgLoader);

void ConmandHelpCfgLoader::ReadRow(ConmandHelpCfg& row) {
  std::pair key(row.PanelName, row.ButtonName);
  // Add throws DuplicateKey for a repeated key, so Find is asked first.
  if (!rows_.Find(key)) rows_.Add(std::move(key), std::move(row));  // the first row of a key counts
}
ConmandHelpCfg ConmandHelpCfgLoader::GetConfig(const std::string& buttonName, const std::string& panelName) const {
  Row<ConmandHelpCfg> row = rows_.Find({panelName, buttonName});
  return row ? *row : ConmandHelpCfg();
}

Row<LoadingMessageCfg> LoadingMessageCfgLoader::GetRandomCfg() const {
  // The drawn number is used as an ID, so rows must be numbered from 1 without gaps.
  return GetConfig(Random::Game().Int(1, rows_.Count()));
}
