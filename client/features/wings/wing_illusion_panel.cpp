/*
 * Shows the fashion wings as a list with a model, and for the selected pair its bonus and fight
 * power. The selection is an index into the list rows; the drawing methods read it through Chosen
 * or compare cells with it. Clicks on the cell buttons just send requests, and the listeners set
 * in Register redraw the panel when the bag, the worn wings or the wardrobe record change. Bonuses
 * are gathered as packed values by AddGains and then summed and written by ShowGains, both for one
 * pair and for the total.
 */
#include "figures/show_models.h"
#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "properties/wardrobe.h"
#include "records/wardrobe.h"
#include "tables/property_texts.h"
#include "ui/items/quality.h"
#include "ui/lists/list_rows.h"
#include "ui/motion/digit_view.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct WingIllusionPanelCellManifest {
  WIDGET(Text, m_name);
  WIDGET(SImage, m_icon);
  WIDGET(SImage, m_bg);
  WIDGET(Rect, m_lock);  // only one of these four is shown
  WIDGET(TriggerListener, activeBtn);
  WIDGET(TriggerListener, huanBtn);
  WIDGET(TriggerListener, huanCancelBtn);
};
class WingIllusionPanelCell : public CellOf<WingIllusionPanelCellManifest> {};
REGISTER(WingIllusionPanelCell);

struct WingIllusionPanelManifest {
  WIDGET(Rect, m_list_panel);
  WIDGET(LoopVerticalScrollView, m_FashionWingLVSV, WingIllusionPanelCell);
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView, RoleMainFightPowerCell);
  WIDGET(RenderRotation, m_render);
  WIDGET(Text, m_name);
  WIDGET(TriggerListener, m_see_button);  // switches between the list and the details of the selected wings
  WIDGET(TriggerListener, m_total_button);

  WIDGET(Rect, m_information_panel);
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView_info, RoleMainFightPowerCell);
  WIDGET(SImage, m_riding_photo);
  WIDGET(SImage, m_riding_bg);
  WIDGET(Text, m_riding_name_text);
  WIDGET(Text, m_riding_state_text);
  WIDGET(Rect, m_active_prop_list);  // the bonus of the selected wings, in lines with a "num"

  WIDGET(Rect, m_total_prop);
  WIDGET(Rect, m_total_prop_list);  // the bonus of all wings
};

// Wings for the player's look. The player adds each pair to the wardrobe up to three times, and gets a larger bonus
// each time.
class WingIllusionPanel : public UIBase {
  HANDLER(OnCellClick);
  HANDLER(OnClickActiveBtn);
  HANDLER(OnClickPutOnBtn);
  HANDLER(OnClickPutOffBtn);
  WingIllusionPanelManifest ui;
  ListRows<Row<EquipMainCfg>> fashionWingList_;
  // Starts at 0 and changes only to an index that OnCellClick has checked, so it is never
  // negative. It can still lie outside an empty list, which Chosen handles.
  int curIndex_ = 0;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    fashionWingList_.Use(ui.m_FashionWingLVSV, {this, &WingIllusionPanel::OnWingIllusionPanelCellShow});
    // The button reads the current state from the list node itself, so no separate flag has to be
    // kept in step with it.
    SetBtnClick(ui.m_see_button, {this, [this] { ShowList(!ui.m_list_panel->node->IsActiveSelf()); }});
    SetBtnClick(ui.m_total_button, {this, &WingIllusionPanel::OnClickTotalBtn});
  }
  void OnStart() override {
    ShowList(true);
    // Reset before Open, so that cells drawn from the new rows already mark the first one as
    // selected.
    curIndex_ = 0;
    const auto all = ConfigManager::Get<EquipMainCfgLoader>()->GetEquipCfgListByEquipType("FashionWing");
    fashionWingList_.Open(all ? *all : std::vector<Row<EquipMainCfg>>());
    ShowCurWingImageInfo();
    ShowCurWingPropInfo();
    ShowTotal();
  }
  void Register() override {
    // The bag and the worn wings affect just the buttons in the cells. The wardrobe record also
    // changes how often a pair was added, so its listener redraws the bonus and the total as well.
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] { fashionWingList_.Show(); }});
    Listen(MainPlayer(), prop::FashionWing, {this, [this] { fashionWingList_.Show(); }});
    Listen<Fashions>(MainPlayer(), {this, [this] {
      fashionWingList_.Show();
      ShowCurWingPropInfo();
      ShowTotal();
    }});
  }
  void OnClose() override { ClearRenderTexture(); }
  void ShowList(bool on) {
    SetActive(ui.m_list_panel, on);
    SetActive(ui.m_information_panel, !on);
    SetText(
        {ui.m_see_button->node, "DeselectLabel"}, GetLanguageText(on ? "RidingPanel_text_13" : "RidingPanel_text_14"));
  }

  // ---- the list of wings

  void OnWingIllusionPanelCellShow(Ref<LoopViewPoolCell> cell, const Row<EquipMainCfg>& wings, int index) {
    auto& its = cell.As<WingIllusionPanelCell>()->ui;
    cell->node->name = std::to_string(wings->ID);
    SetSelected(Ref<Node>(cell->node), index == curIndex_);
    SetText(its.m_name, GetLanguageText(Format("name_{0}", {wings->ID})));
    FillSlot({its.m_icon, its.m_bg}, wings->ID);
    const int times = Fashion::TimesOf(wings->ID);
    // Adding comes before wearing: with 2 times and one more pair in the bag, the cell offers
    // activeBtn even if the wings are worn. With 3 times canGive is false, and huanBtn or
    // huanCancelBtn takes its place. With 0 times and none in the bag, the lock shows.
    const bool canGive = CountOf(wings->ID, VIEW_ID_EQUIP_BAG) >= 1 && times <= 2,
               isWorn = MainPlayer()->Get(prop::FashionWing) == wings->ID;
    SetActive(its.activeBtn, canGive);
    SetActive(its.m_lock, !canGive && times < 1);
    SetActive(its.huanCancelBtn, !canGive && times >= 1 && isWorn);
    SetActive(its.huanBtn, !canGive && times >= 1 && !isWorn);
  }
  void OnCellClick(int, Ref<Node> cell) {
    const int index = ui.m_FashionWingLVSV->GetIndex(cell);
    // The click may come from a node that is no row of the list; the selection then stays as it
    // is.
    if (index < 0 || index >= fashionWingList_.Count()) return;
    curIndex_ = index;
    // Draws the rows again because the selection mark depends on curIndex_, both in the cell that
    // loses it and in the one that gets it.
    fashionWingList_.Show();
    ShowCurWingImageInfo();
    ShowCurWingPropInfo();
  }
  // Finds the config ID through the row that holds the button, so a button works on its own row
  // and not on the selected one. 0 means that the button belongs to no row.
  int WingsOf(const Ref<Node>& button) const {
    auto wings = fashionWingList_.At(button);
    return wings ? (*wings)->ID : 0;
  }
  void OnClickActiveBtn(int, Ref<Node> button) { Send(GiveToWardrobe{WingsOf(button)}); }
  void OnClickPutOnBtn(int, Ref<Node> button) { Send(WearFashion{WingsOf(button)}); }
  void OnClickPutOffBtn(int, Ref<Node> button) { Send(TakeOffFashion{WingsOf(button)}); }

  // ---- the selected wings

  const EquipMainCfg* Chosen() const {
    // Null when the list is empty, so callers check it before they draw.
    return curIndex_ < fashionWingList_.Count() ? &*fashionWingList_.Rows()[size_t(curIndex_)] : nullptr;
  }
  void ShowCurWingImageInfo() {
    const EquipMainCfg* wings = Chosen();
    if (!wings) return;
    const std::string name = GetLanguageText(Format("name_{0}", {wings->ID}));
    ShowEffect(ui.m_render, wings->WingEffects, uiName);
    SetText(ui.m_name, name);
    SetTextForColor(ui.m_riding_name_text, name, wings->Color);
    FillSlot({ui.m_riding_photo, ui.m_riding_bg}, wings->ID);
  }
  // Repeats the packed values once for each time, and the later sum then multiplies the bonus: 2
  // times with two positive values give four entries. Values of 0 or less are empty places and are
  // left out; 0 times add nothing.
  static void AddGains(std::vector<int64_t>& gains, const EquipMainCfg& wings, int times) {
    for (int time = 0; time < times; ++time)
      for (int64_t packed : {wings.AddProp0, wings.AddProp1, wings.AddProp2})
        if (packed > 0) gains.push_back(packed);
  }
  static void ShowGains(const Ref<Rect>& list, const std::vector<int64_t>& gains) {
    const auto sums = GameItemUtil::GetDicTotalFromPropList(gains);
    // The lines and the sums advance together, so ShowChildren must not return more lines than the
    // count it is given.
    for (size_t i = 0; auto& line : ShowChildren(list->node, int(sums.size()))) {
      const auto [property, sum] = sums[i++];
      SetText(line, GameItemUtil::GetPropertyLanguageByType(property).value_or(""));
      SetText({line, "num"}, GameItemUtil::GetPropValueContent(property, sum, 1));
    }
  }
  void ShowCurWingPropInfo() {
    const EquipMainCfg* wings = Chosen();
    if (!wings) return;
    const int times = Fashion::TimesOf(wings->ID);
    SetText(ui.m_riding_state_text, GetLanguageText(times < 1 ? "PetMainPanel_text_1" : "PetMainPanel_text_2"));
    std::vector<int64_t> gains;
    AddGains(gains, *wings, std::max(1, times));  // for wings that the player doesn't have, shows the first bonus
    ShowGains(ui.m_active_prop_list, gains);
    const int64_t power = GameItemUtil::GetFightPowerByPropList(gains);
    // Fills the number views of both the list and the details, so ShowList can switch between them
    // without computing the power again.
    ShowInDigits(ui.m_fightPowerScrollView, power);
    ShowInDigits(ui.m_fightPowerScrollView_info, power);
  }
  void OnClickTotalBtn() {
    // Switched before the call, since ShowTotal does nothing while the total is hidden.
    SetActive(ui.m_total_prop, !ui.m_total_prop->node->IsActiveSelf());
    ShowTotal();
  }
  void ShowTotal() {
    // The listeners call this at each change of the record; a hidden total is skipped and computed
    // when it is opened.
    if (!ui.m_total_prop->node->IsActiveSelf()) return;
    std::vector<int64_t> all;
    // Pairs that were never added have 0 times and contribute nothing, unlike in the details,
    // where their first bonus is shown.
    for (auto& wings : fashionWingList_.Rows()) AddGains(all, *wings, Fashion::TimesOf(wings->ID));
    ShowGains(ui.m_total_prop_list, all);
  }
};
REGISTER(WingIllusionPanel);
