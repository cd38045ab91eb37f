/*
 * Puts the player's chosen styles into their slots, asks for a change when one is chosen and shows
 * the wait that follows it. Choose sends no more than a request; the wait begins in
 * OnStyleChanged. Update then writes the seconds left in the shared left_ until that reports its
 * end.
 */
#include "hud/fight/style_switch.h"

#include "core/config/system_cfg.h"
#include "entity/performances/virtual_manger.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/skills/dual_touch_utils.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "records/skills.h"
#include "records/wardrobe.h"
#include "services/kept_weapon.h"
#include "tables/skills.h"
#include "tables/tricks.h"

void StyleSwitch::ShowSlots() {
  constexpr int flight = 1000;
  Ref<NetObject> player = MainPlayer();
  styles_ = {};
  lastSlot_ = -1;  // the current style may no longer be in a slot
  // Style 1000 stays 0 here, so its slot looks empty; the other styles keep their places and don't
  // close up.
  for (int slot = 0; slot < int(styles_.size()); ++slot)
    if (const int style = StylesInUse::Of(player)[slot].style; style > 0 && style != flight)
      styles_[size_t(slot)] = style;
  for (size_t slot = 0; slot < styles_.size() && slot < icons.size(); ++slot) {
    const int style = styles_[slot];
    // The slot of the current style counts as asked for, so that choosing it again sends nothing.
    if (style > 0 && style == player->Get(prop::Faction)) lastSlot_ = int(slot);
    SetActive(icons[slot], style > 0);
    if (style > 0) SetPhoto(icons[slot], SkillIcon(SkillFactionUtil::GetNormalSkillIcon(style)));
    SetText({icons[slot]->node->Parent(), "name"},
        style > 0 ? GameItemUtil::GetLanguage(Format("Skill_{0}", {style})) : "");
  }
}

bool StyleSwitch::Choose(int slot) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return true;
  if (player->DodgeFly || DualTouchUtils::IsPlayerRoad() || player->IsContributioning()) {
    GameItemUtil::ShowSystemMessageByLanguage("system_92002145");
    return false;
  }
  // Stored before the answer comes, so that a second tap on the same slot sends no second request.
  // Slots count from 0 here but from 1 in the message: slot 2 goes out as 3.
  if (std::exchange(lastSlot_, slot) != slot) Send(ChangeToStyle{.slot = slot + 1});
  return true;
}

void StyleSwitch::OnStyleChanged(int style) {
  left_->factionID = style;
  left_->timer = ParseInt(SystemValue("Faction", "CoolDownTime"));
  left_->SetIsTimer(true);
  VirtualManger::SetListFactionStruct(left_);
  ShowWaiting(true);
  if (KeptWeapon::Style() == style) Send(WearFashion{KeptWeapon::Weapon()});
}
void StyleSwitch::ShowWaiting(bool waits) {
  isShown_ = waits;
  for (auto& picture : pictures) SetGrey(picture, waits);
  for (auto& sign : signs) SetActive(sign, !waits);
}
void StyleSwitch::Update() {
  if (!isShown_) return;
  const bool isOver = left_->isDestory;
  for (auto& time : times) SetText(time, isOver ? Variant("") : Variant(std::max(0, left_->timer)));
  if (isOver) ShowWaiting(false);
}
