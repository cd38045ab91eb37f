#include "kits/companions/feeding.h"
#include "records/companions.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct PerfusionMainItemCellManifest {
  WIDGET(TriggerListener, Employ);  // grey without the food, or when it was fed as often as it can be
  WIDGET(Rect, equip);              // a slot
  WIDGET(Slider, slider);           // how often it has been fed
  WIDGET(Text, sliderText);
  WIDGET(Rect, attributes);         // what all of it gives by now, up to four lines
};
class PerfusionMainItemCell : public LoopViewPoolCell {
 public:
  void Init() override { ReadManifest(ui); }
  void Show(const CommonGrowthFosterCfg& food) {
    const int fed = Feeding::GetFosterLevel(food.ID);
    const int64_t has = CountOf(food.ConsumeItem);
    const std::string count = std::to_string(has);
    ShowItem(ui.equip, FindLook(food.ConsumeItem),
        (has < 1 ? "<color=" + GameItemUtil::GetLanguage("words_color_2") + ">" + count + "</color>" : count) + "/1");
    SetGrey(ui.Employ, has < 1);
    SetTextFormat(ui.sliderText, "{0}/{1}", {fed, food.MaxCount});
    SetSlider(ui.slider, food.MaxCount > 0 ? float(fed) / float(food.MaxCount) : 1);
    ShowGains(food, fed);
  }

 private:
  void ShowGains(const CommonGrowthFosterCfg& food, int fed) {
    constexpr size_t most = 4;
    if (!ui.attributes) return;
    const auto lines = ShowChildren(ui.attributes->node, int(std::min(most, food.propLong.size())));
    for (size_t i = 0; i < lines.size(); ++i) {
      auto property =
          ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(food.propLong[i]));
      if (!property) continue;
      const int value = GameItemUtil::GetPropertyValue(food.propLong[i]);
      SetText({lines[i], "name"}, GameItemUtil::GetLanguage(property->Property));
      SetText({lines[i], "value"},
          property->IsPercent == 1 ? Format("{0}%", {fed * (value / 100)}) : std::to_string(fed * value));
    }
  }
  PerfusionMainItemCellManifest ui;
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
