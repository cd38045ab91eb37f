/*
 * Adds up the stars of the worn pieces or the levels of their slots and lists the matching bonuses
 * as lines of text. The type given on opening picks the table, the field with its threshold and
 * the way to count; Show then builds the lines for both cases. Each line is a copy of a hidden
 * template and is kept in lines_ until the next opening.
 */
#include "features/forge/worn_pieces.h"
#include "records/equipment.h"
#include "tables/equipment.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "things/equip_check.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"

enum class EquipTotalType { None, TotalStar, TotalUpGrade };

struct EquipStarPanelManifest {
  WIDGET(Rect, titleGo);  // templates of lines: the stars or levels that a bonus needs
  WIDGET(Rect, propGo);   // the bonus
  WIDGET(Rect, nowGo);    // the stars or levels that the player has
  WIDGET(Rect, content);
};

// The bonuses for all stars of the worn equipment, or for all levels of the slots, and what the next bonus needs.
class EquipStarPanel : public UIBase {
  EquipStarPanelManifest ui;
  Refs<Node> lines_;  // copies of the templates, which may be in the same parent
  void Init() override {
    ReadManifest(ui);
    for (auto& pattern : {ui.titleGo, ui.propGo, ui.nowGo}) SetActive(pattern, false);
  }
  void OnStart() override {
    // Removes the lines of the last opening, which would otherwise stay above the new ones. Only
    // the recorded copies are destroyed, so the templates survive.
    for (auto& before : std::exchange(lines_, {})) Scene::DestroyNow(before);
    const auto [total] = Given<EquipTotalType>();
    switch (total) {
      case EquipTotalType::TotalStar:
        return Show<TotalStarCfgLoader>("star", &TotalStarCfg::TotalStar,
            Total([](int, const Ref<NetObject>& piece) { return piece->Get(prop::Star); }));
      case EquipTotalType::TotalUpGrade:
        return Show<TotalUpgradeCfgLoader>("upgrade", &TotalUpgradeCfg::TotalUpgrade,
            Total([](int slot, const Ref<NetObject>&) { return PartLevels::Find(MainPlayer(), slot)->level; }));
      default: return;
    }
  }

  // Three pieces with 2, 0 and 4 stars give 6. With nothing worn the total is 0.
  static int Total(const std::function<int(int, const Ref<NetObject>&)>& of) {
    int total = 0;
    if (Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP))
      worn->EnumerateOcuppied([&](int slot, const Ref<NetObject>& piece) {
        total += of(slot, piece);
        return true;
      });
    return total;
  }
  template <class Loader>
  void Show(const std::string& kind, auto threshold, int total) {
    auto table = ConfigManager::Get<Loader>();
    // Either row can be missing, and its part is then left out. The line with the current total is
    // added in any case, between the two.
    auto reached = table->GetConfigByNowLevel(total), next = table->GetNextConfigByNowLevel(total);
    if (reached) AddTier("text_total_" + kind, (*reached).*threshold, reached->PropList);
    Add(ui.nowGo, GameItemUtil::GetLanguageThenFormat("text_now_" + kind, {total}));
    if (next) AddTier("text_next_" + kind, (*next).*threshold, next->PropList);
  }
  void AddTier(const std::string& title, int from, const std::vector<int64_t>& props) {
    std::string gains;
    // Puts all properties into one text, with a line break before each except the first.
    for (int64_t packed : props)
      gains += (gains.empty() ? "" : "\n") +
          Format("{0}+{1}", {GameItemUtil::GetPropertyLanguage(packed).value_or(""), GameItemUtil::GetProStr(packed)});
    Add(ui.titleGo, GameItemUtil::GetLanguageThenFormat(title, {from}));
    Add(ui.propGo, gains);
  }
  void Add(const Ref<Rect>& pattern, const std::string& text) {
    lines_.push_back(NarrowLayout::CopyInto(ui.content->node, pattern->node));
    SetText(lines_.back(), text);
    // The template is hidden, so its copy has to be switched on.
    lines_.back()->SetActive(true);
  }
};
REGISTER(EquipStarPanel);
