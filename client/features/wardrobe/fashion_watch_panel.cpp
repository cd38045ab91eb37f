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
  FashionWatchManifest manifest;
  Ref<NetObject> m_player = MainPlayer();

  void Init() override { ReadManifest(manifest); }
  void OnStart() override { ShowTop(); }
  void Register() override {
    for (const char* value : {"FashionLevel", "FashionExp", "FashionUpgradeExp"})
      Listen(m_player, value, {this, &FashionWatchPanel::ShowTop});
  }
  void Close_Click() { Close(); }
  void Open_DecomposingPanel() { OpenPanel("FashionDecomposingPanel"); }
  void ShowTop() {
    const int level = m_player->Get(prop::FashionLevel), has = m_player->Get(prop::FashionExp),
              needs = m_player->Get(prop::FashionUpgradeExp);
    SetText(manifest.leveltext, level);
    SetText(manifest.fashionvalue,
        Format("{0} / {1}", {GameItemUtil::FormatMoneyToString(has, 0), GameItemUtil::FormatMoneyToString(needs, 0)}));
    SetSlider(manifest.fashionslider, needs > 0 ? float(has) / float(needs) : 0);
    ShowMiddle(level);
  }
  void ShowMiddle(int level) {
    auto levels = ConfigManager::Get<FashionUpgradeExpCfgLoader>();
    auto now = levels->GetConfig(level), next = levels->GetConfig(level + 1);
    if (!now) return;
    const std::vector<int64_t> has = now->Props(), then = (next ? next : now)->Props();
    const auto lines = ShowNumbered(manifest.m_fashion_attribute, "Attribute{0}", int(has.size()), 1);
    for (size_t i = 0; i < lines.size(); ++i) {
      const Ref<Node>& line = lines[i];
      SetText({line, "Text"}, GameItemUtil::GetPropertyLanguage(has[i]).value_or(""));
      SetText({line, "Text1"}, GameItemUtil::GetProStr(has[i]));
      SetText({line, "Text2"}, GameItemUtil::GetProStr(i < then.size() ? then[i] : has[i]));
    }
  }
};
REGISTER_AS(FashionWatchPanel, "FashionLevelWatchPanel");
