#include "kits/companions/companion.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "things/bag_requests.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

// Keepsakes: four places on an ally, each open from a rank on.

struct BeautyFurnishPanelManifest {
  WIDGET(Rect, cells);  // "garment", "headdress", "trousers", "shoe": a slot, with "lock" and "condition"
};

// Opened with the ally.
class BeautyFurnishPanel : public UIBase {
  HANDLER(OnClick);
  static constexpr const char* places[] = {"garment", "headdress", "trousers", "shoe"};
  BeautyFurnishPanelManifest ui;
  Ref<NetObject> m_curBeauty;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    m_curBeauty = Given<SeeKeepsakes>().ally;
    ShowBeautyEquip();
  }
  void Register() override {
    if (m_curBeauty) Listen<Keepsakes>(m_curBeauty, {this, &BeautyFurnishPanel::ShowBeautyEquip});
  }

  int WornAt(int place) const { return Keepsakes::Find(m_curBeauty, place)->item; }
  Row<CommonGrowthEquipCfg> RuleOf(int place) const {  // none: always locked
    const Companion ally(m_curBeauty);
    auto rules = ally ? ConfigManager::Get<CommonGrowthEquipCfgLoader>()->GetConfig(ally.model->UnlockEquip) : nullptr;
    return rules && place <= int(rules->size()) ? &(*rules)[size_t(place) - 1] : nullptr;
  }
  bool IsOpen(int place) const {
    const Companion ally(m_curBeauty);
    auto rule = RuleOf(place);
    return rule &&
        (rule->NeedRank < ally.level->JieNum ||
            (rule->NeedRank == ally.level->JieNum && ally.level->StarNum >= rule->NeedStar));
  }
  void ShowBeautyEquip() {
    if (!Companion(m_curBeauty)) return;
    for (int place = 1; place <= 4; ++place) {
      Ref<Node> cell = ui.cells->node->FindChild(places[place - 1]);
      const int worn = WornAt(place);
      if (worn) ShowItem({cell, "slot"}, FindLook(worn), "");
      else ShowItem({cell, "slot"}, Ref<NetObject>());
      SetActive({cell, "lock"}, !worn && !IsOpen(place));
      auto rule = RuleOf(place);
      SetText(
          {cell, "condition"}, rule ? GameItemUtil::GetLanguageThenFormat("BeautyPanel_text_3", {rule->NeedRank}) : "");
    }
  }

  void OnClick(int, Ref<Node> cell) {
    const int place = int(std::ranges::find(places, std::string_view(cell->name)) - std::begin(places)) + 1;
    if (!m_curBeauty || place > 4) return;
    const int worn = WornAt(place);
    auto replace = [this, place] { OpenPanel(ChooseKeepsake{.ally = m_curBeauty, .place = place}); };
    if (!worn && !IsOpen(place)) {
      if (auto rule = RuleOf(place)) GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_text_3", {rule->NeedRank});
      return;
    }
    if (!worn) return replace();
    TipsUtil::ShowTipsByTwoCallback(
        worn, BUTTON_CONTENT::Replace, {this, replace}, BUTTON_CONTENT::Unload, {this, [this, worn] {
      const Companion ally(m_curBeauty);
      Send(UndressCompanion{ally.View(), ally.Slot(), worn});
    }});
  }
};
REGISTER(BeautyFurnishPanel);

struct BeautyEquipCellManifest {
  WIDGET(Rect, slot);
  WIDGET(Text, name);
};
class BeautyEquipCell : public CellOf<BeautyEquipCellManifest> {};
REGISTER(BeautyEquipCell);

struct CommonModeEquipPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, BeautyEquipCell);
};

// What the bag has for one of these places. Opened with the ally and the place; with nothing to choose from it closes.
class CommonModeEquipPanel : public UIBase {
  HANDLER(OnClick);
  static constexpr int type = 1;
  CommonModeEquipPanelManifest ui;
  Ref<NetObject> m_curNetObject;
  ListRows<Ref<NetObject>> keepsakes;

  void Init() override {
    ReadManifest(ui);
    keepsakes.Use(ui.VerticalScrollView, {this, [](Ref<LoopViewPoolCell> cell, const Ref<NetObject>& keepsake) {
      auto& its = cell.As<BeautyEquipCell>()->ui;
      ShowItem(its.slot, keepsake);
      SetText(its.name, GameItemUtil::GetItemName(keepsake->ConfigID()));
    }});
  }
  void OnStart() override {
    const auto given = Given<ChooseKeepsake>();
    if (!given.place) return keepsakes.Open({});
    m_curNetObject = given.ally;
    const int place = *given.place;
    const auto all = ThingsIn(VIEW_ID_EQUIP_BAG, [&](auto& thing) {
      auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
      return row && row->Script == "GrowthEquip" && ParseInt(row->EquipType) == type && row->EquipPos == place;
    });
    keepsakes.Open(all);
    if (all.empty()) {
      GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_13");
      Close();
    }
  }
  void OnClick(int, Ref<Node> cell) {
    auto keepsake = keepsakes.At(cell);
    if (!keepsake || !BagRequests::PlaceOf(*keepsake)) return;
    TipsUtil::ShowTipsByOneCallback(*keepsake, BUTTON_CONTENT::Wear, {this, [this, thing = *keepsake] {
      const Companion ally(m_curNetObject);
      if (BagRequests::PlaceOf(thing) > 0) Send(DressCompanion{ally.View(), ally.Slot(), thing});
      Close();
    }});
  }
};
REGISTER(CommonModeEquipPanel);
