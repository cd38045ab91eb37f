#include "devtools/script/unasked_exits.h"

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "net/ways_out.h"
#include "platform/widgets/graphic.h"
#include "play/state/scene_data_manager.h"
#include "ui/panels/panel_manager.h"

REGISTER(UnaskedExits);

static bool CanBeRead(const std::string& question) {
  const Ref<Node> panel = PanelManager::GetPanelTransform("CommonMessagePanel");
  return panel && std::ranges::any_of(panel->GetAllBelow<Graphic>(false), [&](auto& graphic) {
    return graphic->Caption() == question;
  });
}

void UnaskedExits::InitManager() {
  GameEventManager::RegisterEvent(
      GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { hasLeft_ = true; }});
}

void UnaskedExits::OnUpdate() {
  if (std::exchange(hasLeft_, false)) {
    if (!loss_.empty() && isTapped_ && !isAsked_ && !isCutOff_)
      wrong_ = "a tap has led him out of what he had paid for, and nothing was asked";
    loss_.clear();
    isAsked_ = isCutOff_ = false;
  }
  isCutOff_ |= !NetworkManager::Connected();
  if (!MainPlayer()) return;
  // Whoever has fallen chooses where he wakes, and whoever waits for an event is led there.
  const bool isLed =
      MainPlayer()->GetPropInt("Dead") == 1 || SceneDataManager::IsPrepareScene(NetObjectManager::Scene());
  loss_ = isLed ? "" : MakeFound<WaysOut>()->WhatIsLost();
  isAsked_ |= !loss_.empty() && (CanBeRead(loss_) || CanBeRead(GameItemUtil::GetLanguage("leave_for_a_while")));
}
