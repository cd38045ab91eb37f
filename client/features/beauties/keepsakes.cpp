/*
 * Shows the accessories that an ally wears and lets the player put on, replace or take off a
 * piece. In BeautyFurnishPanel, a tap on an open empty slot opens the choice of pieces, while a
 * tap on a worn piece first shows its tips with buttons to replace or unload it.
 * CommonModeEquipPanel lists the fitting pieces from the bag. Neither panel changes a slot itself:
 * they send a request, and the slots are drawn again when the ally's Keepsakes change.
 */
#include "features/beauties/beauty_equip_cell.h"
#include "kits/companions/companion.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "things/bag_requests.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

// Accessories: four slots of an ally. Each opens at a certain rank.

// A slot with its piece, or with a lock.
class BeautyFurbishCell : public Component {
 public:
  FIELD(Ref<SImage>, m_equipIcon);
  FIELD(Ref<SImage>, m_equipColor);  // the frame in the colour of the piece
  FIELD(Ref<SImage>, m_equipBg);
  FIELD(Ref<Node>, m_equipLock);
  FIELD(Ref<Node>, m_equipStar);
  FIELD(Ref<Text>, m_equipCondition);

  bool IsLock() const { return isLock_; }
  void SetEquipLock(const std::string& condition) { ShowEmpty(condition, true); }
  void SetEquipUnLock(const std::string& condition) { ShowEmpty(condition, false); }
  void SetEquioIcon(int thing, const std::string& condition) {
    // A piece without a table row leaves the cell as it was, including its lock.
    if (!GameItemUtil::GetItemMainCfg(thing)) return;
    isLock_ = false;
    SetActive(m_equipIcon, true);
    FillSlot({m_equipIcon, m_equipBg, m_equipColor}, thing);
    SetActive(m_equipLock, false);
    SetActive(m_equipStar, false);
    SetText(m_equipCondition, condition);
  }

 private:
  void ShowEmpty(const std::string& condition, bool locks) {
    isLock_ = locks;
    SetActive(m_equipIcon, false);
    ShowQuality({}, m_equipColor, -1);
    SetActive(m_equipLock, locks);
    SetActive(m_equipStar, false);
    SetText(m_equipCondition, condition);
  }
  // Kept by the setters above. The panel reads it to refuse a tap on a locked slot.
  bool isLock_ = false;
};
REGISTER(BeautyFurbishCell);

struct BeautyFurnishPanelManifest {
  WIDGET(BeautyFurbishCell, equipCell1);
  WIDGET(BeautyFurbishCell, equipCell2);
  WIDGET(BeautyFurbishCell, equipCell3);
  WIDGET(BeautyFurbishCell, equipCell4);
  WIDGET(TriggerListener, m_exit);
};

// The accessories of an ally. Opened with the ally.
class BeautyFurnishPanel : public UIBase {
  HANDLER(OnClick);
  static constexpr const char* places[] = {"garment", "headdress", "trousers", "shoe"};
  BeautyFurnishPanelManifest ui;
  Ref<NetObject> curBeauty_;
  Row<CommonGrowthUpgradeCfg> upgradeCfg_;  // the ally's level when the panel was opened

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [this] { Close(); }});
  }
  void OnStart() override {
    // Without an ally curBeauty_ stays empty; then Register doesn't listen and OnClick returns
    // early.
    if (Data().Count() != 1) return;
    curBeauty_ = Given<SeeKeepsakes>().ally;
    const Companion beauty(curBeauty_);
    if (!beauty) return;
    upgradeCfg_ = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(
        beauty.model->ActiveID, curBeauty_->Get(prop::Level));
    ShowBeautyEquip();
  }
  void Register() override {
    // Needs curBeauty_, so OnStart must have run before.
    if (curBeauty_) Listen<Keepsakes>(curBeauty_, {this, &BeautyFurnishPanel::ShowBeautyEquip});
  }

  // The place counts from 1 and must lie between 1 and 4, as it isn't checked here.
  Ref<BeautyFurbishCell> CellAt(int place) const {
    const Ref<BeautyFurbishCell> cells[] = {ui.equipCell1, ui.equipCell2, ui.equipCell3, ui.equipCell4};
    return cells[place - 1];
  }
  void ShowBeautyEquip() {
    const Companion beauty(curBeauty_);
    const auto rules =
        beauty ? ConfigManager::Get<CommonGrowthEquipCfgLoader>()->GetConfig(beauty.model->UnlockEquip) : nullptr;
    for (int place = 1; rules && place <= std::min(4, int(rules->size())); ++place) {
      const CommonGrowthEquipCfg& rule = (*rules)[size_t(place) - 1];
      const std::string condition = GameItemUtil::GetLanguageThenFormat("BeautyPanel_text_3", {rule.NeedRank});
      const int rank = upgradeCfg_->JieNum;
      // A worn piece comes first and is shown even if the rank is too low. If an empty slot needs
      // rank 3 with 2 stars, rank 3 with 1 star is locked, rank 3 with 2 stars is open, and so is
      // rank 4 with no stars.
      if (const int worn = Keepsakes::Find(curBeauty_, place)->item) CellAt(place)->SetEquioIcon(worn, condition);
      else if (rule.NeedRank < rank || (rule.NeedRank == rank && upgradeCfg_->StarNum >= rule.NeedStar))
        CellAt(place)->SetEquipUnLock(condition);
      else CellAt(place)->SetEquipLock(condition);
    }
  }

  void OnClick(int, Ref<Node> cell) {
    // "headdress" has index 1 and gives place 2. If no name matches, the end of the array gives 4
    // + 1 = 5, and the next line returns.
    const int place = int(FindAround(places, cell) - std::begin(places)) + 1;
    if (!curBeauty_ || place > 4) return;
    if (CellAt(place)->IsLock()) return LogInfo("lock");
    const int worn = Keepsakes::Find(curBeauty_, place)->item;
    // Captures the place by value, because the tips may call this after OnClick has ended.
    auto openChoice = [this, place] { OpenPanel(ChooseKeepsake{.ally = curBeauty_, .place = place}); };
    if (!worn) return openChoice();
    TipsUtil::ShowTipsByTwoCallback(
        worn, BUTTON_CONTENT::Replace, {this, openChoice}, BUTTON_CONTENT::Unload, {this, [this, worn] {
      // Reads the ally's view and slot when the button is pressed, since they may have changed
      // while the tips were open.
      const Companion ally(curBeauty_);
      Send(UndressCompanion{ally.View(), ally.Slot(), worn});
    }});
  }
};
REGISTER(BeautyFurnishPanel);

struct CommonModeEquipPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, BeautyEquipCell, "VerticalScrollView");
};

// Accessories in the bag for one slot. Opened with the ally and the slot. Closes if there is nothing to choose from.
class CommonModeEquipPanel : public UIBase {
  HANDLER(OnClick);
  static constexpr int type = 1;
  CommonModeEquipPanelManifest ui;
  Ref<NetObject> ally_;
  ListRows<Ref<NetObject>> keepsakes_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick({node, "Esc"}, {this, [this] { Close(); }});
    keepsakes_.Use(ui.VerticalScrollView, {this, [this](Ref<LoopViewPoolCell> cell, const Ref<NetObject>& keepsake) {
      auto& its = cell.As<BeautyEquipCell>()->cellmanifest();
      // Clears the cell first, so that a piece that has left the bag gives an empty cell and not
      // the look of another piece.
      cell->Reset();
      if (!BagRequests::PlaceOf(keepsake)) return;  // the accessory is gone
      FillSlot({its.photo, {}, its.frame}, keepsake);
      SetText(its.name, GetLanguageText("name_" + std::to_string(keepsake->ConfigID())));
    }});
  }
  void OnStart() override {
    if (Data().Count() != 2) return keepsakes_.Open({});
    const auto [ally, place] = Given<ChooseKeepsake>();
    ally_ = ally;
    // EquipType is text in the table and is compared as a number. For place 2, the list keeps the
    // pieces of this type whose EquipPos is 2.
    const auto all = ThingsIn(VIEW_ID_EQUIP_BAG, [&](auto& thing) {
      auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
      return row && row->Script == "GrowthEquip" && ParseInt(row->EquipType) == type && row->EquipPos == place;
    });
    keepsakes_.Open(all);
    if (all.empty()) {
      GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_13");
      Close();
    }
  }
  void OnClick(int, Ref<Node> cell) {
    auto keepsake = keepsakes_.At(cell);
    if (!keepsake || !BagRequests::PlaceOf(*keepsake)) return;
    TipsUtil::ShowTipsByOneCallback(*keepsake, BUTTON_CONTENT::Wear, {this, [this, thing = *keepsake] {
      const Companion ally(ally_);
      // The piece may have left the bag while the tips were open, so its place is read again. The
      // panel closes in either case.
      if (BagRequests::PlaceOf(thing) > 0) Send(DressCompanion{ally.View(), ally.Slot(), thing});
      Close();
    }});
  }
};
REGISTER(CommonModeEquipPanel);
