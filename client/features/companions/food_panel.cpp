#include "kits/companions/feeding.h"
#include "records/companions.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct PerfusionMainItemCellManifest {
  WIDGET(TriggerListener, Employ);  // grey without the food
  WIDGET(SImage, equipIcon);
  WIDGET(SImage, equipFrame);
  WIDGET(SImage, equipBg);
  WIDGET(Text, sliderText);         // how often it has been fed
  WIDGET(Text, numberText);
  WIDGET(Slider, slider);
};
class PerfusionMainItemCell : public LoopViewPoolCell {
 public:
  void Init() override { ReadManifest(m_manifest); }
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetPhoto(m_manifest.equipFrame, "quality_frame");
    SetPhoto(m_manifest.equipBg, "quality_bg");
    SetPhoto(m_manifest.equipIcon, "");
    for (auto& text : {m_manifest.sliderText, m_manifest.numberText}) SetText(text, "");
    SetSlider(m_manifest.slider, 0);
  }
  void Show(const CommonGrowthFosterCfg& food) {
    Reset();
    const int fed = Feeding::GetFosterLevel(food.ID);
    if (auto item = GameItemUtil::GetItemMainCfg(food.ConsumeItem)) {
      ItemID = food.ConsumeItem;
      const int64_t has = CountOf(ItemID);
      const std::string count = std::to_string(has);
      SetPhoto(m_manifest.equipIcon, item->Photo);
      ShowQuality(m_manifest.equipBg, m_manifest.equipFrame, item->Color);
      SetText(m_manifest.numberText,
          (has < 1 ? "<color=" + GameItemUtil::GetLanguage("words_color_2") + ">" + count + "</color>" : count) + "/1");
      SetGrey(m_manifest.Employ, has < 1);
    }
    for (size_t line = 1; line <= 4; ++line) ShowProp(food, fed, line);
    SetTextFormat(m_manifest.sliderText, "{0}/{1}", {fed, food.MaxCount});
    SetSlider(m_manifest.slider, food.MaxCount > 0 ? float(fed) / float(food.MaxCount) : 1);
  }

 private:
  HANDLER(OnImageClick);
  void OnImageClick() { TipsUtil::OnlyShowTipsByID(ItemID); }
  // What all of it gives by now.
  void ShowProp(const CommonGrowthFosterCfg& food, int fed, size_t line) {
    const Ref<Node> row = node->FindBelow("attribute" + std::to_string(line));
    SetActive(row, line <= food.propLong.size());
    if (line > food.propLong.size()) return;
    const int64_t gain = food.propLong[line - 1];
    auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(gain));
    if (!property) return;
    const int value = GameItemUtil::GetPropertyValue(gain);
    SetText(row, GameItemUtil::GetLanguage(property->Property));
    SetText(
        {row, "value"}, property->IsPercent == 1 ? Format("{0}%", {fed * (value / 100)}) : std::to_string(fed * value));
  }
  PerfusionMainItemCellManifest m_manifest;
  int ItemID = 0;
};
REGISTER(PerfusionMainItemCell);

struct PerfusionMainPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, PerfusionMainItemCell);
};

// All food for mounts, for pets or for allies. Opened with the container and the place of one of them.
class PerfusionMainPanel : public UIBase {
  HANDLER(OnclickEvent);  // of a cell's button
  PerfusionMainPanelManifest ui;
  ListRows<Row<CommonGrowthFosterCfg>> food;

  void Init() override {
    ReadManifest(ui);
    food.Use(ui.VerticalScrollView, {this, [](Ref<LoopViewPoolCell> cell, const Row<CommonGrowthFosterCfg>& each) {
      cell.As<PerfusionMainItemCell>()->Show(*each);
    }});
  }
  void OnStart() override {
    const auto given = Given<SeeFood>();
    food.Open(given.slot ? Feeding::FoodOf(Feeding::WhoIsIn(given.bag)) : std::vector<Row<CommonGrowthFosterCfg>>());
  }
  void Register() override {
    Listen<FosterCounts>(MainPlayer(), {this, [this] { food.Show(); }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] { food.Show(); }});
  }

  void OnclickEvent(int, Ref<Node> button) {
    auto row = food.At(button);
    if (row && !IsGrey(button)) Feeding::Feed(**row);
  }
};
REGISTER(PerfusionMainPanel);
