#include "net/network_manager.h"
#include "records/dragons.h"
#include "tables/items.h"
#include "tables/roles.h"
#include "things/things.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

struct LJDecomposingUIPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Text, m_num);  // what all of them turn into
  WIDGET(Rect, m_item);  // "item1" and on, one for each kind of crystals
  WIDGET(TriggerListener, m_decomposing_button);
};

// Crystals turn into the scales with which dragons grow, all at once.
class LJDecomposingUIPanel : public UIBase {
  HANDLER(CapitalIconClick);
  HANDLER(ItemIconClick);
  LJDecomposingUIPanelManifest ui;
  std::vector<ThingsOfAKind> itemCountDic;
  std::map<std::string, int> itemNameDic;  // what lies in a slot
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
    itemNameDic.clear();
    int64_t sum = 0;
    for (auto& [id, row] : ConfigManager::Get<ItemMainCfgLoader>()->GetData()) {
      if (row.Script != "ToolItem" || row.Type != crystal) continue;
      const int64_t count = CountOf(row.ID, VIEW_ID_EQUIP_BAG);
      canGetCapitalType = row.DecomposeCapitalType;
      const std::string name = "item" + std::to_string(itemNameDic.size() + 1);
      itemNameDic[name] = row.ID;
      if (const Ref<Node> slot = ui.m_item->node->Find(name)) {
        SetPhoto({slot, "icon"}, row.Photo);
        SetPhoto({slot, "frame"}, Format("quality_{0}", {std::max(1, int(row.Color))}));
        SetPhoto({slot, "bg"}, Format("quality_bg_{0}", {std::max(1, int(row.Color))}));
        SetText({slot, "num"}, count);
      }
      if (count > 0) itemCountDic.push_back({int(row.ID), int(count)});
      sum += count * row.DecomposeCapitalNum;
    }
    SetText(ui.m_num, sum);
  }
  void ItemIconClick(int, Ref<Node> slot) {
    if (const auto crystal = itemNameDic.find(slot->name); crystal != itemNameDic.end())
      TipsUtil::OnlyShowTipsByID(crystal->second);
  }
  void CapitalIconClick(int, Ref<Node>) {
    const int thing = ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(canGetCapitalType);
    if (thing > 0) TipsUtil::OnlyShowTipsByID(thing);
  }
};
REGISTER(LJDecomposingUIPanel);
