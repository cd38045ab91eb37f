/*
 * Adds up the bonuses of the player's styles, and lists these styles together with the others in
 * the table. OnStart does the counting and sorting, then starts the two scroll views, whose
 * handlers look up sums_ and styles_ by index. Both lists must therefore be filled before Resume,
 * and the counts given to it must match their sizes. The cells of styles read the rows for levels
 * 1 and 2 straight from table_.
 */
#include "features/skills/player_styles.h"
#include "tables/skills.h"
#include "tables/items.h"
#include "tables/property_texts.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

class GuruCell : public LoopViewPoolCell {
 public:
  FIELD(Ref<Image>, image);  // the background
  FIELD(Ref<SImage>, skillImage);
  FIELD(Ref<Node>, Name);
  // the bonus for knowing the style, and the next one: three lines, each with a text that contains the value's text
  FIELD(Ref<Node>, now);
  FIELD(Ref<Node>, next);
  Color tint;  // the background's colour in the sheet

  void Init() override {
    // Kept because ShowStyle darkens the colour. A cell is used again for other styles, and
    // darkening its current colour would make it darker each time.
    if (image) tint = image->color;
  }
  static void ShowGain(const Ref<Node>& text, const std::string& property, int value) {
    SetText(text, property);
    SetTextFormat(text->Child(0), "+{0}", {value});
  }
};
REGISTER(GuruCell);
class GuruSumCell : public GuruCell {};  // the total of a property over all styles; uses only "now"
REGISTER(GuruSumCell);

struct SkillGuruPanelManifest {
  WIDGET(Text, power);
  WIDGET(Text, have);
  WIDGET(LoopVerticalScrollView, hasSkill, GuruCell);
  WIDGET(LoopVerticalScrollView, desSkill, GuruCell);
};

// The bonuses that fighting styles give beside their skills: the total, and those of each style.
class SkillGuruPanel : public UIBase {
  HANDLER(SetEvent);
  void SetEvent() {}  // a tap on a style does nothing

  SkillGuruPanelManifest ui;
  Ref<RoutineMasterLoader> table_ = ConfigManager::Get<RoutineMasterLoader>();
  std::vector<int> styles_;                        // the player's styles come first, the best ones at the top
  std::vector<std::pair<std::string, int>> sums_;  // by the property's name

  void Init() override {
    ReadManifest(ui);
    ui.hasSkill->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      const auto& [property, value] = sums_[size_t(index)];
      GuruCell::ShowGain(cell.As<GuruCell>()->now, property, value);
    }});
    ui.desSkill->SetHandler({this, &SkillGuruPanel::ShowStyle});
  }

  void OnStart() override {
    const auto active = PlayerStyles::Active();
    std::vector<int64_t> gains;
    sums_.clear();
    for (int style : active)
      if (auto row = table_->GetConfig(style, 1))
        for (int64_t packed : row->PropList) {
          gains.push_back(packed);
          const std::string name = GameItemUtil::GetPropertyLanguage(packed).value_or("");
          // Several styles can give the same property, so its values are added under one name: 10
          // and 15 make one line with +25.
          auto known = std::ranges::find(sums_, name, &std::pair<std::string, int>::first);
          if (known == sums_.end()) sums_.emplace_back(name, GameItemUtil::GetPropertyValue(packed));
          else known->second += GameItemUtil::GetPropertyValue(packed);
        }
    std::vector<int> all;
    table_->GetIdList(all);
    styles_ = active;
    // The player's styles are already in the list, so only the others are added.
    std::ranges::copy_if(all, std::back_inserter(styles_), [](int style) { return !PlayerStyles::Has(style); });
    // Pairs compare by ownership first: an owned style of quality 1 comes before one of quality 5
    // that the player lacks. Equal pairs keep their order.
    std::ranges::stable_sort(
        styles_, std::greater(), [](int style) { return std::pair(PlayerStyles::Has(style), QualityOf(style)); });

    int power = GameItemUtil::GetFightPowerByPropList(gains);
    // If the packed gains give no power, it is worked out from the sums, 5 for each point, with
    // negative sums counted as 0. Sums of 10, -3 and 4 give 70.
    if (power < 1)
      for (auto& [name, value] : sums_) power += std::max(0, value) * 5;
    SetTextFormat(ui.power, "+{0}", {power});
    SetTextFormat(ui.have, "{0}/{1}", {int(active.size()), int(all.size())});
    ui.hasSkill->Resume(int(sums_.size()));
    ui.desSkill->Resume(int(styles_.size()));
  }
  static int QualityOf(int style) {
    auto item = GameItemUtil::GetItemMainCfg(ConfigManager::Get<TricksMainCfgLoader>()->GetItemId(style));
    return item ? item->Color : 0;
  }

  void SetProp(const Ref<Node>& group, int style, int level, std::optional<Color> colour = {}) const {
    const auto row = table_->GetConfig(style, level);
    for (int i = 0; i < std::min(3, group->ChildCount()); ++i) {
      const Ref<Node> line = group->Child(i);
      // Lines beyond the row's properties are hidden, and so are all of them if this level has no
      // row. The check that follows then skips the line, which keeps a null row from being used.
      line->SetActive(row && i < int(row->PropList.size()));
      if (!line->IsActiveSelf()) continue;
      const int64_t gain = row->PropList[size_t(i)];
      GuruCell::ShowGain(
          line->Child(0), GameItemUtil::GetPropertyLanguage(gain).value_or(""), GameItemUtil::GetPropertyValue(gain));
      if (colour) SetTextColor(line->Child(0)->Child(0), *colour);
    }
  }
  void ShowStyle(Ref<LoopViewPoolCell> cell, int index) {
    const int style = styles_.at(size_t(index));
    const bool has = PlayerStyles::Has(style);
    const auto& its = *cell.As<GuruCell>();
    SetPhoto(its.skillImage, SkillIcon(SkillFactionUtil::GetNormalSkillIcon(style)));
    SetText(its.Name,
        has ? SkillFactionUtil::StyleName(style)
            : GetLanguageText(ConfigManager::Get<TricksMainCfgLoader>()->GetLanguage(style)));
    constexpr Color blue{0, 0, 1, 1}, grey{0.5f, 0.5f, 0.5f, 1};
    SetProp(its.now, style, 1, has ? blue : grey);
    SetProp(its.next, style, 2);
    SetGrey(its.image, !has);
    // 187 / 255 is about 0.73, so a style that the player lacks gets a darker background. The
    // alpha stays the same.
    const float light = has ? 1 : 187 / 255.0f;
    its.image->color = Color{its.tint.r * light, its.tint.g * light, its.tint.b * light, its.tint.a};
  }
};
REGISTER(SkillGuruPanel);
