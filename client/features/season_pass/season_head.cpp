/*
 * Draws the head of the season pass and draws it again when one of five properties of the player
 * changes. Show reads all values anew each time, so the component keeps nothing but its
 * subscriptions.
 */
#include "features/season_pass/season_pass.h"
#include "ui/widgets/node_looks.h"

// The level of the season in large figures, the way to the next one, which season it is, and its last day.
class SeasonHead : public Component {
  Subscriptions changes_;

  void OnEnable() override {
    // The component can be enabled more than once, and old subscriptions would make Show run
    // several times per change.
    changes_.EndAll();
    for (const char* property :
        {"SeasonCardLevel", "SeasonCardExp", "Season", "SeasonCardState", "SeasonCardStateStartZeroTime"})
      changes_.Listen(MainPlayer(), property, {this, &SeasonHead::Show});
    Show();
  }
  void Show() {
    const int level = SeasonPass::Level(), exp = SeasonPass::Number("SeasonCardExp");
    const std::vector<std::string> digits = DigitsOf(level);
    const auto places = ShowChildren(node->FindBelow("digits"), int(digits.size()));
    for (size_t i = 0; i < digits.size(); ++i) SetPhoto(places[i], "pass_" + digits[i]);

    // Stays 0 if the level has no row or needs no experience. The text for the top level and an
    // empty bar are then shown.
    int need = 0;
    for (auto& row : SeasonPass::Levels())
      if (row->Level == level) need = row->UpgradeExp;
    SetText({node, "expText"},
        need > 0
            ? GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_9", {Format("{0}/{1}", {exp, need})})
            : GameItemUtil::GetLanguage("season_top"));
    // Experience above the need fills the bar and no more: 2500 of 2000 gives 1.
    SetSlider({node, "Slider"}, need > 0 ? std::min(1.0f, float(exp) / float(need)) : 0);
    SetText({node, "season"},
        GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_2", {SeasonPass::Number("Season")}));
    SetText(
        {node, "end"}, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_3", {SeasonPass::LastDay()}));
  }
  static std::vector<std::string> DigitsOf(int level) {  // 100 is a figure for ten, and a 0
    // Level 7 gives "0" and "7", and level 100 gives "10" and "0". Level 101 gives three single
    // digits.
    if (level <= 100) return {std::to_string(level / 10), std::to_string(level % 10)};
    std::vector<std::string> digits;
    for (char digit : std::to_string(level)) digits.emplace_back(1, digit);
    return digits;
  }
};
REGISTER(SeasonHead);
