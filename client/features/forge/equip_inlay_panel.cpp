/*
 * Lists the worn pieces except wings and lets the player put gems into the selected one, take them
 * out or upgrade them. OnStart reads the red points, builds and sorts equips_ and selects its
 * first entry; Register listens to those same slots, so it needs the filled list. Clicking a
 * socket stores its number in gemIndex_ and opens the choice, whose gem buttons send requests with
 * the selected slot and that number. The panel doesn't change sockets itself: it redraws when a
 * Jewel property changes. Slots count from 1, while sockets and list positions count from 0.
 */
#include "features/forge/gem_places.h"
#include "features/forge/worn_pieces.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/equipment.h"
#include "records/forge.h"
#include "services/vip.h"
#include "tables/property_texts.h"
#include "tables/recipes.h"
#include "things/compound_utils.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

static constexpr int weaponBoxPlace = 1, attackGemKind = 1;

struct EquipInlayPanelManifest {
  WIDGET(LoopVerticalScrollView, equipView, EquipInlayEquipCell);
  WIDGET(LoopVerticalScrollView, gemView, EquipInlayGemCell);
  WIDGET(SImage, preview_icon, "inlay/equip_preview/preview_icon");
  WIDGET(SImage, preview_bg, "inlay/equip_preview/preview_bg");
  WIDGET(SImage, preview_frame, "inlay/equip_preview/preview_frame");
  WIDGET(Rect, star, "inlay/equip_preview/star");
  WIDGET(Text, JieNum, "inlay/equip_preview/JieNum");
  WIDGET(Rect, gem_select, "inlay/gem_select");
  WIDGET(TriggerListener, gemClose);
  WIDGET(TriggerListener, discharge, "inlay/gem_select/gem/discharge");
  WIDGET(TriggerListener, upgrade, "inlay/gem_select/gem/upgrade");
  WIDGET(Rect, shop_attack, "inlay/gem_select/gem/shop_attack");
  WIDGET(Rect, shop_life, "inlay/gem_select/gem/shop_life");
  WIDGET(EquipInlayGemProp, gem_1);
  WIDGET(EquipInlayGemProp, gem_2);
  WIDGET(EquipInlayGemProp, gem_3);
  WIDGET(EquipInlayGemProp, gem_4);
};

// Gems in worn pieces. A piece takes up to three gems, and one more for VIPs. A weapon's gems belong to the weapon box,
// so they work for all weapons.
class EquipInlayPanel : public UIBase {
  EquipInlayPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<NetView> worn_ = NetObjectManager::GetView(VIEW_ID_EQUIP), box_ = NetObjectManager::GetView(VIEW_ID_WEAPON_BOX);
  std::vector<int> equips_;  // the equipment slots in the list
  // selectIndex_ is a position in equips_, not a slot, and gemIndex_ is a socket. With equips_ {3,
  // 1, 2}, selectIndex_ 0 means slot 3.
  int selectIndex_ = 0, gemIndex_ = 0;
  // The piece in the selected slot, or null when nothing is listed or the piece has gone. For the
  // weapon box it is the worn weapon, whose gems GemIn reads from box_.
  Ref<NetObject> selected_;
  std::vector<Ref<NetObject>> gems_;  // gems in the bag to choose from
  std::map<int, std::vector<int>> redPoints_;  // sockets with red points, by piece
  int missingGems_ = 0;  // how many more gems the last checked upgrade needs

  void Init() override {
    ReadManifest(ui);
    ui.equipView->SetHandler({this, &EquipInlayPanel::ShowEquip});
    ui.gemView->SetHandler({this, &EquipInlayPanel::ShowGem});
    SetBtnClick(ui.gemClose, {this, [this] { CloseChoice(); }});
    SetBtnClick(ui.discharge, {this, &EquipInlayPanel::OnClickDischarge});
    SetBtnClick(ui.upgrade, {this, &EquipInlayPanel::OnClickUpgrade});
  }

  void OnStart() override {
    CloseChoice();
    ReadRedPoints();
    equips_.clear();
    if (worn_)
      worn_->EnumerateOcuppied([this](int slot, const Ref<NetObject>& thing) {
        auto row = FindPiece(thing->ConfigID());
        if (row && row->EquipType != "Wing") equips_.push_back(slot);
        return true;
      });
    // False sorts before true, so pieces with red points come first, and the slot decides the
    // rest. For slots 1, 2 and 3 with a red point on 3, the order is 3, 1, 2. This needs the red
    // points read above.
    std::ranges::stable_sort(equips_, {}, [this](int slot) { return std::pair(!HasRedPoint(EquipAt(slot)), slot); });
    selectIndex_ = 0;
    selected_ = equips_.empty() ? nullptr : EquipAt(equips_[0]);
    SetActive(ui.preview_icon, bool(selected_));
    ui.equipView->Resume(int(equips_.size()));
    if (selected_) return ShowSelected();
    ShowQuality(ui.preview_bg, ui.preview_frame, -1);
    for (auto& place : Places()) place->SetGemLock();
  }

  void Register() override {
    // Listeners belong to the piece objects, not to the slots, which is why a piece put on later
    // gets its own at the Add change below.
    for (int slot : equips_) Listen(EquipAt(slot), {this, &EquipInlayPanel::OnProperty});
    if (box_) Listen(Ref<NetObject>(box_), NetObject::PropCallback{this, &EquipInlayPanel::OnProperty});
    Listen(worn_, {this, [this](Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
      if (change == NetViewChangeTypes::Add) Listen(thing, {this, &EquipInlayPanel::OnProperty});
    }});
    Listen(GameEventTypes::RedPointRefresh, {this, &EquipInlayPanel::OnRedPoint});
  }
  void OnProperty(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    if (!name.starts_with("Jewel") || equips_.empty()) return;
    // Looks the piece up again, because the slot may hold another object since the last redraw.
    selected_ = EquipAt(equips_[size_t(selectIndex_)]);
    ui.equipView->Refresh();
    if (!selected_) return CloseChoice();  // the piece has been taken off
    ShowSelected();
  }

  std::array<Ref<EquipInlayGemProp>, 4> Places() const { return {ui.gem_1, ui.gem_2, ui.gem_3, ui.gem_4}; }
  static Ref<NetObject> EquipAt(int slot) { return NetObjectManager::GetNetObject(VIEW_ID_EQUIP, slot); }
  static Ref<NetObject> BestInlayWeapon() { return BestWeapon("GemGroove"); }
  static bool IsWeapon(const Ref<NetObject>& equip) { return equip->Get(prop::EquipType) == "Weapon"; }
  int GemIn(const Ref<NetObject>& equip, int groove) const {
    // The result is the gem's id, or 0 when there is no box to read from; callers take anything
    // below 1 as an empty socket. Socket 0 is stored under Jewel0, socket 1 under Jewel1 and so
    // on.
    const Ref<NetObject> source = IsWeapon(equip) ? Ref<NetObject>(box_) : equip;
    return source ? source->GetPropInt("Jewel" + std::to_string(groove)) : 0;
  }

  // ---- the list of pieces

  void ShowEquip(Ref<LoopViewPoolCell> view, int index) {
    auto cell = view.As<EquipInlayEquipCell>();
    auto& its = cell->ui;
    const int slot = equips_.at(size_t(index));
    const Ref<NetObject> equip = EquipAt(slot);
    cell->node->SetActive(bool(equip));
    auto row = equip ? FindPiece(equip->ConfigID()) : nullptr;
    if (!row) return;
    const bool isBox = slot == weaponBoxPlace;
    // The weapon slot shows the best weapon by GemGroove, not the worn one, as the box's gems
    // count for all weapons.
    const Ref<NetObject> shown = isBox ? BestInlayWeapon() : equip;
    const ItemLook look = WornPiece{slot, shown, shown, isBox}.Look();
    // The levels are indexed from 0, so slot 1 uses entry 0. A slot's level can be higher than its
    // present piece allows: level 12 with MaxPartValue 10 shows as +10.
    const int level = std::min(PartLevels::Of(player_)[slot - 1].level, row->MaxPartValue);
    const std::string name = GetLanguageText(isBox ? "text_weapon_box" : "name_" + std::to_string(row->ID));
    SetTextForColor(its.name, level >= 1 ? Format("{0}+{1}", {name, level}) : name, look.color == 1 ? 0 : look.color);
    FillSlot({its.equip_icon, its.bg, its.frame, {}, its.JieNum, its.star}, look);
    cell->ShowGems(shown, row->GemType <= attackGemKind, isBox);
    SetActive(its.redPoint, HasRedPoint(equip));
    SetSelected(its.select ? its.select : ButtonOn(cell->node), index == selectIndex_);
  }
  HANDLER(OnClickEquip);
  void OnClickEquip(int, Ref<Node> button) {
    const int index = ui.equipView->GetIndex(button);
    if (size_t(index) >= equips_.size()) return;
    Select(index);
  }
  void Select(int index) {
    // Set before Refresh, since ShowEquip reads it to mark the selected cell.
    selectIndex_ = index;
    selected_ = EquipAt(equips_[size_t(index)]);
    CloseChoice();  // otherwise the chosen gem would go into the new piece
    ui.equipView->Refresh();
    ShowSelected();
  }
  HANDLER(OnClickIcon);
  void OnClickIcon(int, Ref<Node> icon) {
    const int index = icon->name == "equip_icon" ? ui.equipView->GetIndex(icon) : selectIndex_;
    // An index outside the list falls back to the weapon box, and the box has no tips, so both
    // cases end without any.
    const int slot = size_t(index) < equips_.size() ? equips_[size_t(index)] : weaponBoxPlace;
    if (const Ref<NetObject> equip = slot == weaponBoxPlace ? nullptr : EquipAt(slot))
      TipsUtil::OnlyShowTipsByNetObj(equip);
  }

  // ---- the selected piece

  void ShowSelected() {
    auto row = selected_ ? FindPiece(selected_->ConfigID()) : nullptr;
    if (!row) return;
    const int slot = equips_[size_t(selectIndex_)];
    const bool isBox = slot == weaponBoxPlace;
    const Ref<NetObject> best = isBox ? BestInlayWeapon() : selected_;
    FillSlot({ui.preview_icon, ui.preview_bg, {}, {}, ui.JieNum, ui.star}, WornPiece{slot, best, best, isBox}.Look());
    const auto places = Places();
    const auto points = redPoints_.find(selected_->ConfigID());
    for (int groove = 0; groove <= vipGroove; ++groove)
      places[size_t(groove)]->SetRedPoint(points != redPoints_.end() && std::ranges::count(points->second, groove) > 0);
    // For the weapon box the row is now that of the best weapon, so its GemGroove and VIPGemLevel
    // decide which sockets open. The red points above still go by the worn weapon's id.
    row = FindPiece(best->ConfigID());
    if (!row) return;
    constexpr int lastWithHint = 8;
    for (int groove = 0; groove < vipGroove; ++groove) {
      // With GemGroove 2, sockets 0 and 1 are open and socket 2 is locked, with its hint for slots
      // up to 8.
      const bool isOpen = groove < row->GemGroove;
      if (isOpen) ShowGroove(groove);
      else places[size_t(groove)]->SetGemLock();
      if (groove == 2) SetActive({places[2]->node, "hintA"}, !isOpen && slot <= lastWithHint);
    }
    // The VIP socket ignores GemGroove: it needs both a high enough VIP level and a VIP status
    // that is valid now.
    if (player_->Get(prop::VIPLevel) < row->VIPGemLevel || !VipInfoManager::IsVipVaild())
      places[vipGroove]->SetGemLock();
    else ShowGroove(vipGroove);
  }
  void ShowGroove(int groove) {
    const Ref<EquipInlayGemProp> place = Places()[size_t(groove)];
    const int gem = GemIn(selected_, groove);
    if (CanUpgrade(gem)) place->SetGemRise();
    else place->SetGemUnRise();
    if (gem < 1) place->SetGemUnLock();
    else place->SetGemProp(gem);
  }

  // Uses the first recipe that takes such a gem. The gem in the socket counts as one of them.
  bool CanUpgrade(int gem) {
    for (auto& [group, recipes] : ConfigManager::Get<CompsiteItemCfgLoader>()->GetData())
      for (const CompsiteItemCfg& recipe : recipes) {
        if (std::ranges::find(recipe.NeedItemList, gem, &CompoundItem::id) == recipe.NeedItemList.end()) continue;
        for (const CompoundItem& need : recipe.NeedItemList) {
          // The comparison gives 1 for the gem itself and 0 for the other materials. A recipe for
          // three such gems needs two more from the bag, and missingGems_ becomes 2.
          const int count = need.count - (need.id == gem);
          // Stored before the bag is counted, so it is filled in even when the gems don't suffice.
          if (need.id == gem) missingGems_ = count;
          if (CompoundUtils::FindItemCount(need.id, {VIEW_ID_EQUIP_BAG}) < count) return false;
        }
        return true;
      }
    return false;
  }

  // ---- choosing a gem for a socket

  HANDLER(OnClickGroove);
  void OnClickGroove(int, Ref<Node> place) {
    auto row = selected_ ? FindPiece(selected_->ConfigID()) : nullptr;
    // The number on the node counts from 1, so number 3 selects socket 2, whose gem is in Jewel2.
    const int number = KeyOf(place, "_");
    if (!row || number < 1) return;
    gemIndex_ = number - 1;
    const int gem = GemIn(selected_, gemIndex_);
    SetActive(ui.discharge, gem >= 1);
    // The check also leaves in missingGems_ the number that OnClickUpgrade puts into its question.
    SetActive(ui.upgrade, gem >= 1 && CanUpgrade(gem));
    auto rowOf = [](const Ref<NetObject>& thing) { return GameItemUtil::GetItemMainCfg(thing->ConfigID()); };
    gems_ = ThingsIn(VIEW_ID_EQUIP_BAG, [&](auto& thing) {
      auto its = rowOf(thing);
      // A thing without a table row is dropped here, so the sort below can use rowOf's result
      // without a check.
      return its && its->GemType > 0 && its->GemType == row->GemType;
    });
    // Puts the highest JewelLevel first; gems of equal level keep the order in which ThingsIn
    // returned them.
    std::ranges::stable_sort(gems_, std::greater(), [&](auto& thing) { return rowOf(thing)->JewelLevel; });
    SetActive(ui.gem_select, true);
    ui.gemView->Resume(int(gems_.size()));
    // A shop button appears only when the bag holds no fitting gem, and the piece's GemType
    // chooses which one.
    SetActive(ui.shop_attack, gems_.empty() && row->GemType == attackGemKind);
    SetActive(ui.shop_life, gems_.empty() && row->GemType != attackGemKind);
  }
  void CloseChoice() { SetActive(ui.gem_select, false); }

  void ShowGem(Ref<LoopViewPoolCell> view, int index) {
    auto& its = view.As<EquipInlayGemCell>()->ui;
    const Ref<NetObject> gem = gems_.at(size_t(index));
    auto row = GameItemUtil::GetItemMainCfg(gem->ConfigID());
    if (!row) return;
    FillSlot({its.photo, its.bg, its.frame, its.amount}, row->ID, gem->Get(prop::Amount));
    SetTextForColor(its.name, GetLanguageText("name_" + std::to_string(row->ID)), row->Color);
    std::string lines = GemBonus(row->AddProp0);
    // The second line is added for AddProp2 as well, so the third bonus keeps its place when
    // AddProp1 is 0.
    if (row->AddProp1 >= 1 || row->AddProp2 >= 1) lines += "\n" + GemBonus(row->AddProp1);
    if (row->AddProp2 >= 1) lines += "\n" + GemBonus(row->AddProp2);
    SetTextForColor(its.prop, lines, row->Color);
  }
  HANDLER(OnClickGem);
  void OnClickGem(int, Ref<Node> button) {
    const int index = ui.gemView->GetIndex(button);
    if (size_t(index) >= gems_.size()) return;
    const Ref<NetObject> gem = gems_[size_t(index)];
    if (NetObjectManager::GetViewObjectIndex(gem) > 0)  // the gem may be gone
      Send(PutGemIn{.place = equips_[size_t(selectIndex_)], .groove = gemIndex_, .gem = gem});
    CloseChoice();
  }
  void OnClickDischarge() {
    // The choice opens only for a selected piece, so equips_ has an entry at selectIndex_ here.
    Send(TakeGemOut{.place = equips_[size_t(selectIndex_)], .groove = gemIndex_});
    CloseChoice();
  }
  void OnClickUpgrade() {
    const Variant name = GameItemUtil::GetItemName(GemIn(selected_, gemIndex_));
    // Copies slot and socket now, so that the answer applies to the socket the question was about,
    // even if another is selected meanwhile.
    const auto agree = [this, slot = equips_[size_t(selectIndex_)], groove = gemIndex_] {
      Send(RaiseGem{.place = slot, .groove = groove});
      CloseChoice();
    };
    GameItemUtil::CommonMessage(
        {this, agree}, {}, GameItemUtil::GetLanguageThenFormat("text_ui_gem_5", {name, missingGems_, name}));
  }
  HANDLER(OnClickShop);
  void OnClickShop() {
    OpenPanel(SeeShop{.tab = "store_1"});
    CloseChoice();
  }

  // ---- red points: "20000011#0#2,20000101#1" lists pieces and their sockets

  bool HasRedPoint(const Ref<NetObject>& equip) const { return equip && redPoints_.contains(equip->ConfigID()); }
  void ReadRedPoints() {
    redPoints_.clear();
    const auto ids = ConfigManager::Get<RedPointCfgLoader>()->GetRedPointPanelDic(uiName);
    // The map stays empty unless the table names exactly one red point for this panel.
    const redPoint* point = ids.size() == 1 ? RedPoints::Find(ids.front()) : nullptr;
    if (!point || point->redPointStr.empty()) return;
    for (std::string_view entry : Split(point->redPointStr, ',')) {
      const auto parts = Split(entry, '#');
      // The example above gives sockets 0 and 2 for 20000011 and socket 1 for 20000101. An entry
      // without sockets still marks its piece in the list, and a repeated id keeps only its last
      // entry.
      auto& grooves = redPoints_[ParseInt(parts[0])];
      grooves.clear();
      for (size_t i = 1; i < parts.size(); ++i) grooves.push_back(ParseInt(parts[i]));
    }
  }
  void OnRedPoint(GameEventTypes, QuickVarList& args) {
    auto point = args.GetObject<Box<redPoint>>(0);
    auto row = point ? ConfigManager::Get<RedPointCfgLoader>()->GetValue(point->value.redPointId) : nullptr;
    // An inactive panel needs no update, because OnStart reads the red points again.
    if (!row || row->Panel != uiName || !node->IsActive()) return;
    ReadRedPoints();
    if (equips_.empty()) return;
    const auto other = std::ranges::find_if(equips_, [this](int slot) { return HasRedPoint(EquipAt(slot)); });
    // Moves on only when the selected piece has no red point while another has. equips_ isn't
    // sorted again, so the cells keep their order.
    if (!HasRedPoint(selected_) && other != equips_.end()) return Select(int(other - equips_.begin()));
    ui.equipView->Refresh();
    ShowSelected();
  }
};
REGISTER(EquipInlayPanel);
