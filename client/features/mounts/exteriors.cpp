/*
 * Compares the looks in the mount table with the mount the player has. Open hands the table's ids
 * to looks_, which got ShowLook for its rows and ShowChosen for the choice; ShowChosen fills the
 * stats, the figure and the replace button. DoReplace just sends a request, so the mark on the
 * used look moves when the owner calls Refresh after the property has changed.
 */
#include "features/mounts/exteriors.h"

#include "core/texts/numbers.h"
#include "net/network_manager.h"
#include "records/mounts.h"
#include "tables/property_texts.h"
#include "ui/widgets/node_looks.h"

REGISTER(RidingCell);

Exteriors::Exteriors(ExteriorsManifest& ui) : ui_(ui) {
  looks_.Use(ui_.m_scrollView, {this, &Exteriors::ShowLook}, {this, &Exteriors::ShowChosen});
}

bool Exteriors::Open() {
  if (!CurrentMount()) {
    LogWarning("no Horse");
    return false;
  }
  SetActive(ui_.m_appearance, true);
  looks_.Open(ConfigManager::Get<MountAttributeCfgLoader>()->GetAllID(), looks_.Chosen() ? *looks_.Chosen() : 0);
  Refresh();  // scrolls to the top
  return true;
}
void Exteriors::Refresh() {
  if (looks_.Count() > 0) ui_.m_scrollView->Resume(looks_.Count());
}

void Exteriors::ShowLook(Ref<LoopViewPoolCell> cell, const int& look) {
  auto& its = cell.As<RidingCell>()->ui;
  SetSelected(Ref<Node>(cell->node), looks_.IsChosen(look));
  SetText(its.item_name, GameItemUtil::GetLanguage("name_" + std::to_string(look)));
  SetActive(its.notice, look == MainPlayer()->Get(prop::MountFacadeCfgId));
}
void Exteriors::Choose(const Ref<Node>& cell) { looks_.Choose(cell); }

void Exteriors::ShowChosen() {
  Ref<NetObject> mount = CurrentMount();
  auto own = MountRow(mount);
  auto other = looks_.Chosen() ? ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(*looks_.Chosen()) : nullptr;
  // Without a mount, a choice or a table row the sheet stays as it was.
  if (!own || !other) return;
  const MountValues now(mount);
  SetText(ui_.m_HpValue, NumberText(now.health));
  SetText(ui_.m_PhyAtkValue, NumberText(now.attack));
  SetText(ui_.m_DefValue, NumberText(now.defence));
  SetText(ui_.m_SpeedValue, FormatNumber(now.speed, "F1"));
  auto showMore = [](const Ref<Text>& text, const Ref<Rect>& ground, int64_t packed, float has) {
    // The current stat is cut to an integer first: a packed value of 500 against 420.7 gives 500 -
    // 420 = 80, shown as "+80". Zero or less shows nothing.
    const int difference = GameItemUtil::GetPropertyValue(packed) - int(has);
    SetText(text, difference > 0 ? "+" + std::to_string(difference) : "");
    SetActive(ground, difference > 0);
  };
  showMore(ui_.m_AddHp, ui_.m_AddHpBg, other->AddProp0, now.health);
  showMore(ui_.m_AddPhyAtk, ui_.m_AddPhyAtkBg, other->AddProp1, now.attack);
  showMore(ui_.m_AddDef, ui_.m_AddDefBg, other->AddProp2, now.defence);
  // Speed compares two table rows, in units of 1/10000: 25000 - 20000 = 5000 shows as "+0.5".
  const int faster = GameItemUtil::GetPropertyValue(other->AddProp3) - GameItemUtil::GetPropertyValue(own->AddProp3);
  SetText(ui_.m_AddSpeed, faster > 0 ? "+" + FormatNumber(float(faster) / 10000, "F1") : "");
  SetActive(ui_.m_AddSpeedBg, faster > 0);
  SetLanguageTextFormat(ui_.m_condition, "PanelTextTools_47", {GameItemUtil::NumberInWords(other->Color)});
  // An equal Color still allows the change; own 3 against 4 disables the button.
  ui_.m_replace->disabled = own->Color < other->Color;
  ui_.m_wai->ChangeNetObjModel(NetObjectManager::CreateClientObject(other->ID), false);
  frame_.Fit(ui_.m_wai, other->ID);
}

void Exteriors::DoReplace() {
  if (looks_.Chosen()) Send(ShowMountAs{.mount = *looks_.Chosen()});
}
