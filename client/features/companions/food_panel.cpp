/*
 * Lists the food for one companion and feeds it at the tap of a button. The view and slot given at
 * opening decide which rows are listed. Each row combines its table entry with the amount in the
 * bag and the number already eaten, so a change in either of these draws the rows again. A tap
 * finds the food through the row of its button.
 */
#include "kits/companions/food_cell.h"
#include "records/companions.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct PerfusionMainPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, PerfusionMainItemCell, "VerticalScrollView");
};

// All food for mounts, pets or allies. Opened with the view and the slot of one of them.
class PerfusionMainPanel : public UIBase {
  HANDLER(OnclickEvent);  // for the button of a cell
  PerfusionMainPanelManifest ui;
  ListRows<Row<CommonGrowthFosterCfg>> food_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick({node, "Esc"}, {this, [this] { Close(); }});
    food_.Use(ui.VerticalScrollView, {this, &PerfusionMainPanel::ShowFood});
  }
  void OnStart() override {
    const auto given = Given<SeeFood>();
    // Slot 0 stands for no companion and gives an empty list.
    food_.Open(given.slot ? Feeding::FoodOf(Feeding::WhoIsIn(given.bag)) : std::vector<Row<CommonGrowthFosterCfg>>());
  }
  void Register() override {
    Listen<FosterCounts>(MainPlayer(), {this, [this] { food_.Show(); }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] { food_.Show(); }});
  }

  void ShowFood(Ref<LoopViewPoolCell> shown, const Row<CommonGrowthFosterCfg>& each) {
    auto cell = shown.As<PerfusionMainItemCell>();
    cell->Reset();
    cell->SetItem(*each, "{0}/1");
    // The gray look is also the lock: OnclickEvent ignores a gray button, so this must be up to
    // date whenever the bag changes.
    SetGrey(cell->Widgets().Employ, CountOf(each->ConsumeItem) < 1);
    // The first line is searched only to reach its parent, which holds all the numbered lines.
    // They start at 1, so propLong[0] belongs to "attribute1".
    const Ref<Node> first = cell->node->FindBelow("attribute1");
    const auto lines = ShowNumbered(first ? first->Parent() : nullptr, "attribute{0}", int(each->propLong.size()), 1);
    for (size_t i = 0; i < lines.size(); ++i) ShowProp(lines[i], *each, each->propLong[i]);
    cell->SetFosterExp(*each);
  }
  // Shows the total effect of the food that was eaten so far.
  static void ShowProp(const Ref<Node>& line, const CommonGrowthFosterCfg& food, int64_t gain) {
    // One number contains both the property's type and its value, and the two helpers take it
    // apart. An unknown type leaves the line as it was.
    auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(gain));
    if (!property) return;
    const int value = GameItemUtil::GetPropertyValue(gain), fed = Feeding::GetFosterLevel(food.ID);
    SetText(line, GameItemUtil::GetLanguage(property->Property));
    // Percentages are stored in hundredths: a value of 500 is 5%, so after three meals the line
    // shows "15%". A plain value of 20 would show "60".
    SetText({line, "value"},
        property->IsPercent == 1 ? Format("{0}%", {fed * (value / 100)}) : std::to_string(fed * value));
  }

  void OnclickEvent(int, Ref<Node> button) {
    auto row = food_.At(button);
    // The button may belong to no row, so the row is checked before it is used.
    if (row && !IsGrey(button)) Feeding::Feed(**row);
  }
};
REGISTER(PerfusionMainPanel);
