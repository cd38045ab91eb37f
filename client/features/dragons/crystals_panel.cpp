#include "net/network_manager.h"
#include "records/dragons.h"
#include "tables/items.h"
#include "tables/roles.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

struct LJDecomposingUIPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Text, m_num);  // what all of them turn into
  WIDGET(Rect, m_item);  // slots, one for each kind of crystals
  WIDGET(TriggerListener, m_decomposing_button);
};

// Crystals turn into the scales with which dragons grow, all at once.
class LJDecomposingUIPanel : public UIBase {
  HANDLER(CapitalIconClick);
  LJDecomposingUIPanelManifest ui;
  std::vector<ThingsOfAKind> itemCountDic;
  int canGetCapitalType = -1;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this](int, Ref<Node>) { Close(); }});
    SetBtnClick(ui.m_decomposing_button, {this, [this](int, Ref<Node>) {
      if (itemCountDic.empty()) return;
      Send(ResolveCrystals{itemCountDic});
      Close();
    }});
  }
  void OnStart() override { ShowCanDecoposeInfo(); }
  void Register() override { Listen(VIEW_ID_EQUIP_BAG, {this, &LJDecomposingUIPanel::ShowCanDecoposeInfo}); }

  void ShowCanDecoposeInfo() {
    constexpr int crystal = 3100;
    itemCountDic.clear();
    std::vector<Row<ItemMainCfg>> kinds;
    for (auto& [id, row] : ConfigManager::Get<ItemMainCfgLoader>()->GetData())
      if (row.Script == "ToolItem" && row.Type == crystal) kinds.push_back(&row);
    const auto slots = SlotsOf(ui.m_item->node, int(kinds.size()));
    int64_t sum = 0;
    for (size_t i = 0; i < kinds.size(); ++i) {
      const int64_t count = CountOf(kinds[i]->ID, VIEW_ID_EQUIP_BAG);
      canGetCapitalType = kinds[i]->DecomposeCapitalType;
      ItemLook look = FindLook(kinds[i]->ID);
      look.color = std::max(1, look.color);
      ShowItem(slots[i], look, std::to_string(count));
      if (count > 0) itemCountDic.push_back({int(kinds[i]->ID), int(count)});
      sum += count * kinds[i]->DecomposeCapitalNum;
    }
    SetText(ui.m_num, sum);
  }
  void CapitalIconClick(int, Ref<Node>) {
    if (canGetCapitalType > 0) TipsUtil::OnlyShowTipsByID(ThingOf(CapitalType(canGetCapitalType)));
  }
};
REGISTER(LJDecomposingUIPanel);
