#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/numbers.h"
#include "figures/show_models.h"
#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "properties/wardrobe.h"
#include "records/wardrobe.h"
#include "tables/property_texts.h"
#include "tables/wardrobe.h"
#include "ui/items/item_slot.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct WingIllusionPanelCellManifest {
  WIDGET(Rect, item);
  WIDGET(Text, m_name);
  WIDGET(Rect, gems);
  WIDGET(Rect, m_lock);
  WIDGET(TriggerListener, activeBtn);      // one of these three at most
  WIDGET(TriggerListener, huanBtn);
  WIDGET(TriggerListener, huanCancelBtn);
};
class WingIllusionPanelCell : public CellOf<WingIllusionPanelCellManifest> {};
REGISTER(WingIllusionPanelCell);

struct WingIllusionPanelManifest {
  WIDGET(LoopVerticalScrollView, m_FashionWingLVSV, WingIllusionPanelCell);
  WIDGET(RenderRotation, m_render);
  WIDGET(Text, m_name);
  WIDGET(Text, m_riding_state_text);
  WIDGET(TriggerListener, m_get_button);   // to where the chosen ones are had
  WIDGET(Text, m_power);
  WIDGET(Rect, m_active_prop_list);        // lines: what the chosen ones give
  WIDGET(Rect, m_total_prop_list);         // and all together
};

// Wings that are worn for their looks: each is given to the wardrobe up to three times, and gives more every time.
class WingIllusionPanel : public UIBase {
  HANDLER(OnCellClick);
  HANDLER(OnClickActiveBtn);
  HANDLER(OnClickPutOnBtn);
  HANDLER(OnClickPutOffBtn);
  WingIllusionPanelManifest ui;
  ChosenRows<Row<EquipMainCfg>> m_fashionWingList;
  int shown = 0;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    m_fashionWingList.Use(
        ui.m_FashionWingLVSV, {this, &WingIllusionPanel::ShowWings}, {this, &WingIllusionPanel::ShowChosen});
    SetBtnClick(ui.m_get_button,
        {this, [this](int, Ref<Node>) { HyperlinkManager::BeginHyperlink(WayTo((*m_fashionWingList.Chosen())->ID)); }});
  }
  void OnStart() override {
    shown = 0;
    m_fashionWingList.Open(Fashion::Catalogue("FashionWing"));
  }
  void Register() override {
    const Callback<void()> refresh{this, [this] { m_fashionWingList.Show(); }};
    Listen(VIEW_ID_EQUIP_BAG, refresh);
    Listen(MainPlayer(), prop::FashionWing, refresh);
    Listen<Fashions>(MainPlayer(), refresh);
  }
  void OnClose() override { ClearRenderTexture(); }

  void ShowWings(Ref<LoopViewPoolCell> cell, const Row<EquipMainCfg>& wings) {
    auto& its = cell.As<WingIllusionPanelCell>()->ui;
    const int times = Fashion::TimesOf(wings->ID);
    const bool canGive = times < Fashions::Most && CountOf(wings->ID, VIEW_ID_EQUIP_BAG) > 0,
               isWorn = Fashion::IsWorn(wings->ID);
    ShowItem(its.item, wings->ID);
    SetText(its.m_name, GameItemUtil::GetItemName(wings->ID));
    Fashion::ShowTimes(its.gems, wings->ID);
    SetActive(its.activeBtn, canGive);
    SetActive(its.m_lock, !canGive && times < 1);
    SetActive(its.huanBtn, !canGive && times > 0 && !isWorn);
    SetActive(its.huanCancelBtn, !canGive && isWorn);
    ShowRedPoint(cell, wings->ID);
  }
  void OnCellClick(int, Ref<Node> cell) { m_fashionWingList.Choose(cell); }
  int WingsOf(const Ref<Node>& button) const {
    auto wings = m_fashionWingList.At(button);
    return wings ? (*wings)->ID : 0;
  }
  void OnClickActiveBtn(int, Ref<Node> button) { Send(GiveToWardrobe{WingsOf(button)}); }
  void OnClickPutOnBtn(int, Ref<Node> button) { Fashion::Wear(WingsOf(button)); }
  void OnClickPutOffBtn(int, Ref<Node> button) { Fashion::TakeOff(WingsOf(button)); }

  static int WayTo(int wings) {  // 0: none
    auto about = ConfigManager::Get<FacadeUICfgLoader>()->GetConfig(wings);
    return about && about->Type != 0 ? ParseInt(about->Path) : 0;
  }
  static std::vector<int64_t> GainsOf(const EquipMainCfg& wings, int times) {
    std::vector<int64_t> gains;
    for (int time = 0; time < times; ++time)
      for (int64_t packed : {wings.AddProp0, wings.AddProp1, wings.AddProp2})
        if (packed > 0) gains.push_back(packed);
    return gains;
  }
  static void ShowGains(const Ref<Rect>& list, const std::vector<int64_t>& gains) {
    const auto sums = GameItemUtil::GetDicTotalFromPropList(gains);
    const auto lines = ShowChildren(list->node, int(sums.size()));
    for (size_t line = 0; auto [property, sum] : sums) {
      SetText({lines[line], "name"}, GameItemUtil::GetPropertyLanguageByType(property).value_or(""));
      SetText({lines[line++], "num"}, "+" + GameItemUtil::GetPropValueContent(property, sum, 1));
    }
  }
  void ShowChosen() {
    if (!m_fashionWingList.Chosen()) return;
    const EquipMainCfg& wings = **m_fashionWingList.Chosen();
    const int times = Fashion::TimesOf(wings.ID);
    if (std::exchange(shown, wings.ID) != wings.ID) ShowWing(ui.m_render, wings.ID, uiName);
    SetText(ui.m_name, GameItemUtil::GetItemName(wings.ID));
    SetText(ui.m_riding_state_text, GetLanguageText(times < 1 ? "PetMainPanel_text_1" : "PetMainPanel_text_2"));
    SetActive(ui.m_get_button, times < 1 && CountOf(wings.ID, VIEW_ID_EQUIP_BAG) < 1 && WayTo(wings.ID) > 0);
    const auto gains = GainsOf(wings, std::max(1, times));  // of those that are not his, as a taste
    SetText(ui.m_power, GameItemUtil::GetFightPowerByPropList(gains));
    ShowGains(ui.m_active_prop_list, gains);
    std::vector<int64_t> all;
    for (auto& each : m_fashionWingList.Rows())
      for (int64_t packed : GainsOf(*each, Fashion::TimesOf(each->ID))) all.push_back(packed);
    ShowGains(ui.m_total_prop_list, all);
    SetActive({node, "none_yet"}, all.empty());
  }
};
REGISTER(WingIllusionPanel);
