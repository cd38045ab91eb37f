/*
 * Shows the player's fashion level and experience, and sets the bonus of this level beside that of
 * the next. ShowTop reads the numbers from the player and hands the level to ShowMiddle, which
 * looks up both bonuses in the level table. This runs at the start and whenever one of the three
 * listened numbers changes.
 */
#include "properties/wardrobe.h"
#include "tables/property_texts.h"
#include "tables/wardrobe.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FashionWatchManifest {
  WIDGET(Text, leveltext);
  WIDGET(Slider, fashionslider);
  WIDGET(Text, fashionvalue, "top/fashion_num/progress_text");
  WIDGET(Rect, m_fashion_attribute);  // lines "Attribute1" and so on: the bonus of this level and of the next
};

// The bonus of the player's fashion level, and of the next one.
class FashionWatchPanel : public UIBase {
  HANDLER(Open_DecomposingPanel);
  HANDLER(Close_Click);
  FashionWatchManifest manifest_;
  Ref<NetObject> player_ = MainPlayer();

  void Init() override { ReadManifest(manifest_); }
  void OnStart() override { ShowTop(); }
  void Register() override {
    for (const char* value : {"FashionLevel", "FashionExp", "FashionUpgradeExp"})
      Listen(player_, value, {this, &FashionWatchPanel::ShowTop});
  }
  void Close_Click() { Close(); }
  void Open_DecomposingPanel() { OpenPanel("FashionDecomposingPanel"); }
  void ShowTop() {
    const int level = player_->Get(prop::FashionLevel), has = player_->Get(prop::FashionExp),
              needs = player_->Get(prop::FashionUpgradeExp);
    SetText(manifest_.leveltext, level);
    SetText(manifest_.fashionvalue,
        Format("{0} / {1}", {GameItemUtil::FormatMoneyToString(has, 0), GameItemUtil::FormatMoneyToString(needs, 0)}));
    // 45 of 60 gives 0.75; if nothing is needed, the slider goes to 0.
    SetSlider(manifest_.fashionslider, needs > 0 ? float(has) / float(needs) : 0);
    ShowMiddle(level);
  }
  void ShowMiddle(int level) {
    auto levels = ConfigManager::Get<FashionUpgradeExpCfgLoader>();
    auto now = levels->GetConfig(level), next = levels->GetConfig(level + 1);
    // A level without a row leaves the lines as they were.
    if (!now) return;
    // At the last level there is no next row, so both columns show the same bonus.
    const std::vector<int64_t> has = now->Props(), then = (next ? next : now)->Props();
    const auto lines = ShowNumbered(manifest_.m_fashion_attribute, "Attribute{0}", int(has.size()), 1);
    for (size_t i = 0; i < lines.size(); ++i) {
      const Ref<Node>& line = lines[i];
      // One number yields both the name of the property and its text.
      SetText({line, "Text"}, GameItemUtil::GetPropertyLanguage(has[i]).value_or(""));
      SetText({line, "Text1"}, GameItemUtil::GetProStr(has[i]));
      // Entries are paired by index, so both levels must list their properties in the same order.
      // If the next level has fewer entries, the present value is repeated.
      SetText({line, "Text2"}, GameItemUtil::GetProStr(i < then.size() ? then[i] : has[i]));
    }
  }
};
REGISTER_AS(FashionWatchPanel, "FashionLevelWatchPanel");
