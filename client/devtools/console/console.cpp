#include "devtools/console/console.h"

#include "core/update/client_config.h"
#include "platform/input/input.h"
#include "ui/panel.h"

REGISTER(Console);

void Console::OnUpdate() {
  if (!Input::WentDown("Escape") || !GameInfoManager::GetAttibuteBool("gm_console")) return;
  if (PanelManager::IsOpen("ChatPanel")) PanelManager::ClosePanel("ChatPanel");
  else PanelManager::OpenPanel("ChatPanel", UILAYER::HIGH);
}

void Console::Remember(const std::string& line) {
  history_.push_back(line);
  if (history_.size() > 20) history_.erase(history_.begin());
  place_ = history_.size();
}
std::string Console::Earlier() {
  if (place_ > 0) --place_;
  return place_ < history_.size() ? history_[place_] : "";
}
std::string Console::Later() {
  if (place_ < history_.size()) ++place_;
  return place_ < history_.size() ? history_[place_] : "";
}
