#include "features/runes/runes.h"
#include "records/player_records.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"

struct RuneFloorCellManifest {
  WIDGET(Text, floor);   // whose runes they are, above its first row
  WIDGET(Text, kind);  // what they make stronger
  WIDGET(Rect, runes);
};
class RuneFloorCell : public CellOf<RuneFloorCellManifest> {};
REGISTER(RuneFloorCell);

struct SoulAttributePanelManifest {
  WIDGET(LoopVerticalScrollView, floors, RuneFloorCell);
};

// Which runes the towers hold, and after them the great beasts of each land: all with the argument 0, those that the
// player has reached with 1. A row has one of each colour.
class SoulAttributePanel : public UIBase {
  SoulAttributePanelManifest ui;
  struct FloorRow {
    int floor = 0;
    bool isFirst = false;
  };
  ListRows<FloorRow> rows;

  void Init() override {
    ReadManifest(ui);
    rows.Use(ui.floors, {this, &SoulAttributePanel::ShowRow});
  }
  void OnStart() override {
    constexpr int heights[] = {4, 2, 2, 1, 1, 1, 1, 1, 1, 2};  // in rows
    std::vector<FloorRow> all;
    int tower = 0, layer = 0;
    GameItemUtil::get_rune_tower(tower, layer);
    const std::optional<bool> onlyReached = Given<SeeTowerRunes>().onlyReached;
    int floor = 0;
    for (int height : heights) {
      if (floor > 0 && onlyReached.value_or(false) && floor > tower) break;
      for (int row = 0; row < height; ++row) all.push_back({floor, row == 0});
      floor += floor == 0 ? 2 : 1;  // what is there from the start, then the second tower
    }
    rows.Open(onlyReached ? all : std::vector<FloorRow>());
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, const FloorRow& row, int index) {
    constexpr int blue = 2, red = 5;
    auto& its = cell.As<RuneFloorCell>()->ui;
    SetActive(its.floor, row.isFirst);
    SetText(its.floor, GetLanguageText("FuwentaPanel_" + std::to_string(row.floor)));
    Things runes;
    auto& byColour = ConfigManager::Get<RuneMainCfgLoader>()->needInfoDic;
    for (int colour = blue; colour <= red; ++colour)
      if (auto group = byColour.find(colour); group != byColour.end() && size_t(index) < group->second.size())
        runes.emplace_back(group->second[size_t(index)]->ID, 1);
    ShowItems(its.runes, runes);
    auto rune = runes.empty() ? nullptr : ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(runes.front().thing);
    SetText(its.kind, rune ? GameItemUtil::GetPropertyLanguage(rune->AddProp0).value_or("") : "");
  }
};
REGISTER(SoulAttributePanel);
