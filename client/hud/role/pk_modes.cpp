/*
 * Lists the PK modes that a scene allows and lets the player choose one. Fill has to run before
 * Open, which judges by the stored modes whether there is anything to show. Choose just sends a
 * request; ShowMode reads the mode from the player's own property.
 */
#include "hud/role/pk_modes.h"

#include "core/panels.h"
#include "hud/role/rows_room.h"
#include "net/network_manager.h"
#include "platform/text/outline.h"
#include "records/events.h"
#include "ui/openings/messages.h"

REGISTER(CityPanelRelationCell);
REGISTER(PkModes);

std::vector<PK_MODE> PkModes::Allowed(int scene) {
  std::vector<PK_MODE> modes;
  for (int mode = 0; mode < int(PK_MODE::PK_MODE_MAX); ++mode)
    if (AllowsMode(scene, mode)) modes.push_back(PK_MODE(mode));
  return modes;
}

void PkModes::Fill(const Ref<LoopVerticalScrollView>& list) {
  modes_ = Allowed(NetObjectManager::Scene()->Get(prop::PKMode));
  // The modes are stored even without a list, because Open depends on them.
  if (!list) return;
  list->SetHandler({this, &PkModes::ShowRow});
  FitToCells(*list, modes_.size(), 5);
  list->Resume(int(modes_.size()));
}

void PkModes::ShowRow(Ref<LoopViewPoolCell> cell, int index) {
  if (index >= int(modes_.size())) return LogError("error: relation not match");
  Ref<CityPanelRelationCell> row = cell.As<CityPanelRelationCell>();
  const int mode = row->ModeType = int(modes_[size_t(index)]);
  if (row->ui.BgTransform) {
    // The children go by mode, not by row: mode 2 lights the third child, wherever its row stands
    // in the list.
    int place = 0;
    for (auto& sign : row->ui.BgTransform->node->Children()) sign->SetActive(place++ == mode);
  }
  // The text keys count from 1, so mode 0 reads "FightType_001".
  SetText(row->ui.text, GameItemUtil::GetLanguage(Format("FightType_00{0}", {mode + 1})));
  SetText(row->ui.ModelText, GameItemUtil::GetLanguage(Format("ModeLanager_title_{0}", {mode + 1})));
}

void PkModes::Open(bool open) {
  if (open && modes_.empty()) {
    OpenPanel(Alert{.text = GameItemUtil::GetLanguage("system_91000025")}, UILAYER::HIGH);
    open = false;
  }
  node->SetActive(open);
}

void PkModes::Choose(const Ref<Node>& button) {
  Ref<CityPanelRelationCell> row = button ? button->GetAbove<CityPanelRelationCell>() : nullptr;
  // The list closes even if `button` belongs to no row; then nothing is sent.
  Open(false);
  if (row) Send(ChooseFoes{.mode = row->ModeType});
}

void PkModes::ShowMode(const Ref<Text>& name) {
  static constexpr const char* colors[] = {
      "55C50080", "0087C580", "B1000C80", "91653480", "55230080", "00400080", "5EBAFBFF"};
  const int mode = MainPlayer()->Get(prop::PKMode);
  SetText(name, GameItemUtil::GetLanguage(Format("FightType_show_00{0}", {mode + 1})));
  Ref<Outline> line = name ? name->node->Get<Outline>() : nullptr;
  if (!line) return;
  // The table covers modes 0 to 6. Others must not index it and get the last colour in the next
  // lines.
  const bool isKnown = mode >= 0 && mode < int(std::size(colors));
  Color color;
  Parse(std::string("#") + (isKnown ? colors[mode] : "000000FF"), color);
  line->color = color;
}
