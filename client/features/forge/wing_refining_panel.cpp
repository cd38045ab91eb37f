/*
 * Shows the worn wings with their talent, their properties and the price of refining, and beside
 * them the wings in the bag that could be worn instead. RefreshShowInfo rebuilds the view from the
 * current objects; it runs at the start, when the server reports a finished refining, and in a
 * late update after the worn things or the bag have changed. Taps just send requests, so the view
 * follows the objects and not the taps. The model is the exception to the rebuilding: shownModel
 * keeps it from being loaded again without need.
 */
#include "figures/render_texture_manager.h"
#include "figures/show_models.h"
#include "net/network_manager.h"
#include "tables/effects.h"
#include "tables/equipment.h"
#include "tables/property_texts.h"
#include "tables/wing_making.h"
#include "ui/bindings/view_changes.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/equip_check.h"
#include "ui/items/item_slot.h"
#include "ui/items/spend_on_click.h"
#include "ui/items/worn_things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct WingChoiceCellManifest {
  WIDGET(Rect, slot);
  WIDGET(Text, m_name_text);
};
class WingChoiceCell : public CellOf<WingChoiceCellManifest> {};
REGISTER(WingChoiceCell);

struct WingRefiningPanelManifest {
  WIDGET(Rect, m_wing);                // the worn pair
  WIDGET(Text, wingName);
  WIDGET(Text, m_wingZizhi);           // how far it is from knowing all
  WIDGET(Slider, talent);
  WIDGET(RenderRotation, m_wingRender);
  WIDGET(Rect, m_effect);
  WIDGET(Rect, m_propPart);            // lines: what it has by luck, and what refining may add
  WIDGET(Rect, m_needItem);
  WIDGET(TriggerListener, m_refineButton);
  WIDGET(Rect, refined);               // all of that
  WIDGET(Rect, m_wingAdd);             // instead of it, while none is worn
  WIDGET(LoopVerticalScrollView, m_selectScrollView, WingChoiceCell);  // others that could be worn
};

// The worn wings learn: what they have by luck gets better each time.
class WingRefiningPanel : public UIBase {
  HANDLER(OnSelectWingClick);
  WingRefiningPanelManifest ui;
  Ref<ViewChanges> worn, bag;
  std::vector<Ref<NetObject>> others;
  // The config ID of the wings whose model is on show, 0 for none.
  int shownModel = 0;

  // Accepts null and returns null for it, so callers can test the row alone. A row from WornWing's
  // result also proves that the wing exists.
  static Row<EquipMainCfg> RowOf(const Ref<NetObject>& wing) { return wing ? ConfigManager::Get<EquipMainCfgLoader>()->GetValue(wing->ConfigID()) : nullptr; }
  static Ref<NetObject> WornWing() {  // borrowed ones don't count
    Ref<NetObject> wing = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, GameItemUtil::GetIDforEquipType("Wing"));
    auto row = RowOf(wing);
    return row && row->IsAddTime != 1 ? wing : nullptr;
  }

  void Init() override {
    ReadManifest(ui);
    worn = New<ViewChanges>(VIEW_ID_EQUIP), bag = New<ViewChanges>(VIEW_ID_EQUIP_BAG);
    // The cells index straight into `others`, so the list's count has to be set again whenever
    // that vector is rebuilt, as ShowOthers does.
    ui.m_selectScrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      auto& its = cell.As<WingChoiceCell>()->ui;
      ShowItem(its.slot, others.at(size_t(index)));
      SetText(its.m_name_text, GameItemUtil::GetItemName(others[size_t(index)]->ConfigID()));
    }});
  }
  // OnClose clears the rendered model. Without this reset, opening the panel with the same wings
  // would look like no change, and the model would stay away.
  void OnStart() override { shownModel = 0, RefreshShowInfo(); }
  void Register() override {
    Listen(SERVER_CUSTOMMSG_WING_REFINE_COMPLETE, {this, [this](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList&) {
      constexpr int shines = 8000086;
      PlayUIEffect(shines, ui.m_effect, SortTypeEnum::FRONT, true);
      RefreshShowInfo();
    }}, Hears::WhileShown);
  }
  // The single | is deliberate in effect: both Take calls run. With || a change of the worn things
  // would skip the bag's call and leave it for a later frame.
  void OnLateUpdate() override { if (worn->Take() | bag->Take()) RefreshShowInfo(); }
  void OnClose() override { RenderTextureManager::ClearMultiRender(uiName); }

  void RefreshShowInfo() {
    ShowOthers();
    Ref<NetObject> wing = WornWing();
    auto row = RowOf(wing);
    SetActive(ui.refined, bool(row)), SetActive(ui.m_wingAdd, !row), SetActive(ui.m_wingRender, bool(row));
    // std::exchange stores the new ID and returns the old one. Taking off wings 501 gives 0
    // against 501, so the old model is cleared and none is loaded; refining the same wings gives
    // 501 twice and leaves the model alone.
    if (const int model = row ? row->ID : 0; std::exchange(shownModel, model) != model) {
      RenderTextureManager::ClearMultiRender(uiName);
      if (auto wings = row ? ConfigManager::Get<EffectCfgLoader>()->GetConfig(row->WingEffects) : nullptr) ShowEffectModel(ui.m_wingRender, wings->AssetName, uiName);
    }
    if (!row) return;
    const float talent = wing->GetPropFloat("WingTalent");
    // The conversion to int cuts off decimals, so 34.999 would appear as 34; with the addition it
    // becomes 35. The same margin below lets a talent of 0.99995 count as complete.
    constexpr float rounding = 1e-4f;  // 0.35 is a little less than that
    ShowItem(ui.m_wing, wing);
    SetText(ui.wingName, GameItemUtil::GetItemName(row->ID));
    SetTextFormat(ui.m_wingZizhi, "{0} %", {int((talent + rounding) * 100)}), SetSlider(ui.talent, talent);

    // Without a refining row the properties are still shown, but with no ranges and no price.
    auto refining = ConfigManager::Get<WingRefineCfgLoader>()->GetConfig(row->Refine);
    const auto ranges = refining ? refining->Ranges() : std::vector<std::pair<int64_t, int64_t>>();
    // One line for each row of the record, in the same order; column 0 is the property and column
    // 1 its amount.
    const auto lines = ShowChildren(ui.m_propPart->node, wing->GetRecordRowNum("WingPropRec"));
    for (size_t i = 0; i < lines.size(); ++i) {
      using namespace GameItemUtil;
      const int property = wing->GetRecordValue("WingPropRec", int(i), 0).GetInt(), amount = wing->GetRecordValue("WingPropRec", int(i), 1).GetInt();
      SetText({lines[i], "name"}, GetPropName(property)), SetText({lines[i], "value"}, GetPropValueContent(property, amount, 1));
      std::string more;
      // Both ends of a range carry their property together with the value, so the lower end tells
      // which line it belongs to. A property without a range gets an empty text, which also
      // removes what a reused line showed before.
      for (auto [least, most] : ranges)
        if (GetPropertyType(least) == property) more = Format("+[{0}-{1}]", {GetPropValueContent(property, GetPropertyValue(least), 1), GetPropValueContent(property, GetPropertyValue(most), 1)});
      SetText({lines[i], "add"}, more);
    }
    const Things price = refining ? Things(GameItemUtil::AnalyseItemString(refining->NeedItem)) : Things();
    SpendOnClick(ui.m_refineButton, ui.m_needItem, price, {this, [] { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_WING_REFINE); }},
                 !refining || talent + rounding >= 1 ? GetLanguageText("PanelTextTools_126") : "");
  }

  // The vector is emptied before the bag is looked for, so a missing bag shows an empty list. The
  // IsAddTime condition is the same as for the worn pair.
  void ShowOthers() {
    others.clear();
    if (Ref<NetView> things = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG)) things->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
      auto row = RowOf(thing);
      if (row && row->EquipType == "Wing" && row->IsAddTime != 1 && EquipCheck::CanWear(thing)) others.push_back(thing);
      return true;
    });
    // The cells need a redraw even if the number is unchanged: after a swap, the same count can
    // stand for other wings.
    if (ui.m_selectScrollView->totalCount == int(others.size())) ui.m_selectScrollView->Refresh();
    else ui.m_selectScrollView->Resume(int(others.size()));
  }
  void OnSelectWingClick(int, Ref<Node> cell) {
    const int index = ui.m_selectScrollView->GetIndex(cell);
    // The slot is looked up at the tap from the object itself, as a position in `others` is not a
    // bag slot. An index outside the list gives 0, and then nothing is sent.
    const int slot = index >= 0 && index < int(others.size()) ? NetObjectManager::GetViewObjectIndex(others[size_t(index)]) : 0;
    if (slot > 0) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_MOVEITEM, {int(VIEW_ID_EQUIP_BAG), slot, int(VIEW_ID_EQUIP), GameItemUtil::GetIDforEquipType("Wing")});
  }
};
REGISTER(WingRefiningPanel);
