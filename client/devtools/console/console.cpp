/*
 * Handles the developer keys on each update and keeps the lines typed in the console. OnUpdate
 * passes through a series of gates: the state controller must exist, then scripts get their one
 * chance to start, then the setting must allow the keys. Keys below the check for text input work
 * only while nothing is being typed. Remember and Recall share history_ and place_, the position
 * from which the next recall steps.
 */
#include "devtools/console/console.h"

#include "core/managers.h"
#include "core/start/state_controller_manager.h"
#include "core/update/client_config.h"
#include "devtools/areas/debug_show_skill_sphere.h"
#include "devtools/console/gm_short_cut.h"
#include "devtools/lua/lua_manager.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/input/input.h"
#include "ui/panel.h"

REGISTER(Console);
REGISTER(GmShortCutLoader);

void Console::OnUpdate() {
  // Before that, updates are installed, and panels would lack their files.
  if (!StateControllerManager::Existing()) return;
  // std::exchange sets the flag on the first pass, whatever the setting says, so the setting is
  // read once and scripts begin at most once.
  if (!std::exchange(hasBegun_, true) && GameInfoManager::GetAttibuteBool("lua_scripts")) LuaManager::Begin();
  if (!GameInfoManager::GetAttibuteBool("gm_console")) return;
  const bool isOpen = PanelManager::IsOpen("ChatPanel");
  if (Input::WentDown("F3")) DebugShowSkillSphere::Instance()->Follow();
  if (Input::WentDown("F4")) LogCounts();
  // Comes before the check for text input, so that Escape still closes the panel while its text
  // field is in use.
  if (Input::WentDown("Escape") && isOpen) return PanelManager::ClosePanel("ChatPanel");
  if (isOpen || Input::IsForText()) return;  // Return sends the text
  if (Input::WentDown("Escape") || Input::WentDown("Return")) {
    PanelManager::OpenPanel("ChatPanel", UILAYER::HIGH);
    return;
  }
  if (Input::WentDown("Tab")) PanelManager::TurnPanel("ChatUIPanel", showsChat_ = !showsChat_);
  for (const GmShortCut& key : ConfigManager::Get<GmShortCutLoader>()->GetData())
    if (Input::WentUp(key.Key) && !key.GmList.empty())
      for (std::string_view command : Split(key.GmList, ';')) NetworkManager::SendGMCommand(std::string(command));
}

void Console::LogCounts() {
  LogError(Format("SceneObject:{0}, Entity:{1}, Main Player Effect:{2} Total:{3}",
      {NetObjectManager::SceneObjectCount(), EntityManager::EntityCount(), EffectManager::MainPlayerEffectCount(),
          EffectManager::EffectCount()}));
}

void Console::Remember(const std::string& line) {
  history_.push_back(line);
  if (history_.size() > 20) history_.erase(history_.begin());
  // Points one past the newest line. With three lines place_ is 3, so a Recall with step -1
  // returns index 2, the newest.
  place_ = int(history_.size());
}
std::string Console::Recall(const std::string& typed, int step) {
  if (history_.empty()) return typed;
  // The clamp stops at both ends: stepping further back from the oldest line returns that line
  // again.
  place_ = std::clamp(place_ + step, 0, int(history_.size()) - 1);
  return history_[size_t(place_)];
}
