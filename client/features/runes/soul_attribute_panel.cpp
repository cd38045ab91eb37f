/*
 * Builds a list of tower runes by copying two hidden templates, one for a stage and one for a row.
 * OnStart decides how many stages to show, AddBlock makes one with its rows, and ShowRune fills a
 * cell. The table groups runes by colour, and rowCount_, which runs on through all blocks, is the
 * place within each group. The blocks must therefore be added in order, from the first. ShowRune
 * also notes the rune of each filled cell, so that a click can open its tips.
 */
#include "core/config/config_manager.h"
#include "net/net_object_manager.h"
#include "platform/scene/scene.h"
#include "tables/rune_tower.h"
#include "tables/runes.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/look/narrow_layout.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"

struct SoulAttributeCellManifest {
  WIDGET(Text, m_name);
  WIDGET(Text, m_value);
};
class SoulAttributeCell : public CellOf<SoulAttributeCellManifest> {};
REGISTER(SoulAttributeCell);

// The runes that players can find in the towers, in a block for each stage. Shows all, or only the stages that the
// player has reached. A row contains a rune of each colour.
class SoulAttributePanel : public UIBase {
  FIELD(Ref<Node>, floorGo);  // the template for a block
  FIELD(Ref<Node>, rowGo);  // the template for a row of a block
  FIELD(Ref<Node>, nameGo);  // some sheets set it, but it isn't used
  HANDLER(DoEventClick);
  HANDLER(DoCloseThisPanel);

  Refs<Node> blocks_;
  std::map<Node*, Row<RuneMainCfg>> runeInfoDic_;
  int floorCount_ = 1, rowCount_ = 0;

  void Init() override {
    for (auto& original : {floorGo, rowGo}) SetActive(original, false);
  }
  void OnStart() override {
    // The rows of the ten stages, 16 in all: the first block takes places 0 to 3 of the colour
    // groups, the second 4 and 5.
    constexpr int towerRowCount[] = {4, 2, 2, 1, 1, 1, 1, 1, 1, 2};
    const std::optional<int> wanted = Given<SeeTowerRunes>().kind;
    // Blocks that already exist are kept, so starting again doesn't add them twice.
    if (!wanted || *wanted < SeeTowerRunes::All || *wanted > SeeTowerRunes::Reached || !blocks_.empty()) return;
    // With three towers reached, last is 2 and three blocks appear. With none reached, the clamp
    // still leaves the first block.
    const int last = *wanted == SeeTowerRunes::All ? 9 : std::clamp(ReachedTower() - 1, 0, 9);
    // floorCount_ is already 2 after the first block, so the labels run 0, 2, 3 and so on.
    for (int block = 0; block <= last; ++block) AddBlock(towerRowCount[block], block == 0 ? 0 : floorCount_);
  }
  static int ReachedTower() {
    auto floor = ConfigManager::Get<RuneTowerCfgLoader>()->GetConfig(MainPlayer()->Get(prop::RuneSchedule));
    // Standing on the top floor counts as one tower more: tower 3 gives 3 below the top and 4 on
    // it. An unknown floor gives 0.
    return floor ? floor->TaType + (floor->FloorNum == RuneTowerCfg::Top) : 0;
  }

  void AddBlock(int rows, int label) {
    const Ref<Node> block = blocks_.emplace_back(NarrowLayout::CopyInto(floorGo->Parent(), floorGo));
    block->SetActive(true);
    SetText({block, "name/Text"}, GetLanguageText("FuwentaPanel_" + std::to_string(label)));
    for (int i = 0; i < rows; ++i, ++rowCount_) {
      const Ref<Node> row = NarrowLayout::CopyInto(block, rowGo);
      // The copy comes from a template that Init has hidden.
      row->SetActive(true);
      for (size_t colour = 0; colour < row->Children().size(); ++colour) ShowRune(row->Children()[colour], int(colour));
    }
    ++floorCount_;
  }
  void ShowRune(const Ref<Node>& cell, int colour) {
    constexpr const char* codes[] = {"3333FF", "9900FF", "FF6600", "FF0000"};
    auto& groups = ConfigManager::Get<RuneMainCfgLoader>()->needInfoDic;
    // The first column shows the group with key 2, the next one key 3. If a group has too few
    // runes for this row, the cell is hidden.
    auto group = groups.find(colour + 2);
    const bool isThere = group != groups.end() && size_t(rowCount_) < group->second.size();
    SetActive(cell, isThere);
    if (!isThere) return;
    const Row<RuneMainCfg> rune = runeInfoDic_[cell.get()] = group->second[size_t(rowCount_)];
    FillSlot({cell, "icon", "quality_bg", "frame"}, rune->ID);
    SetText({cell, "Text"},
        Format("<color=#{0}>{1} {2}</color>",
            {colour < 4 ? codes[colour] : "", Format("Lv.{0}", {rune->Level}),
                GetLanguageText(Format("name_{0}", {rune->ID}))}));
  }
  void DoEventClick(int, Ref<Node> cell) {
    // The click may come from a node inside the cell, so the cell is found by ancestry.
    for (const auto& [its, rune] : runeInfoDic_)
      if (cell->IsBelow(its)) TipsUtil::ShowRuneIDTips(rune->ID);
  }
  void DoCloseThisPanel() { OnDestroyEvent(); }
};
REGISTER(SoulAttributePanel);
