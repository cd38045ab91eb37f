#include "features/forge/forge_page.h"
#include "net/things_in.h"
#include "services/vip.h"
#include "tables/property_texts.h"
#include "tables/recipes.h"
#include "ui/effects/ui_effect.h"
#include "things/compound_utils.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/shop.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

static constexpr int grooves = 4, vipGroove = 3;

// "Attack+12", a line for each property of a gem.
static std::vector<std::string> PropertiesOf(const ItemMainCfg& gem) {
  std::vector<std::string> lines;
  for (int64_t packed : {gem.AddProp0, gem.AddProp1, gem.AddProp2})
    if (packed > 0)
      if (auto line = GameItemUtil::GetPropertyFullFormat(packed, "{0}+{1}", 1)) lines.push_back(*line);
  return lines;
}

struct EquipInlayGemCellManifest {
  WIDGET(TriggerListener, select);
  WIDGET(Rect, slot);
  WIDGET(Text, name);
  WIDGET(Text, prop);
};
class EquipInlayGemCell : public CellOf<EquipInlayGemCellManifest> {};
REGISTER(EquipInlayGemCell);

// A place for a gem on a piece: closed, open, or with a gem in it.
class EquipInlayGemProp : public Component {
 public:
  void SetGemLock(const std::string& condition) { Show(true, 0, condition); }
  void SetGemUnLock() { Show(false, 0, ""); }
  void SetGemProp(int gem, const std::string& needs) { Show(false, gem, needs); }  // needs: it rests until then
  void SetGemRise(bool canRise) { SetActive(node->FindBelow("rise"), canRise); }
  void SetRedPoint(bool on) { SetActive(node->FindBelow("redPoint"), on); }
  void SetUIEffect() {
    constexpr int set = 8000032;
    PlayUIEffect(set, node->FindBelow("effect"), SortTypeEnum::FRONT, true);
  }

 private:
  void Show(bool isLocked, int gem, const std::string& condition) {
    auto row = GameItemUtil::GetItemMainCfg(gem);
    SetActive(node->FindBelow("locked"), isLocked);
    SetActive(node->FindBelow("rotation"), !isLocked && !row);
    SetActive(node->FindBelow("rise"), false);
    SetPhoto(node->FindBelow("icon"), row ? row->Photo : "");
    SetText(node->FindBelow("name"),
        row            ? GameItemUtil::GetItemName(gem)
            : isLocked ? condition
                       : GameItemUtil::GetLanguage("gem_empty"));
    auto lines = row ? PropertiesOf(*row) : std::vector<std::string>();
    if (row && !condition.empty()) lines = {condition};
    for (size_t i = 0; i < 3; ++i) {
      const std::string place = "prop" + std::to_string(i + 1);
      SetActive(node->FindBelow(place), i < lines.size());
      SetText(node->FindBelow(place), i < lines.size() ? lines[i] : "");
    }
  }
};
REGISTER(EquipInlayGemProp);

struct EquipInlayPanelManifest {
  WIDGET(Rect, gems);                 // the places "gem_1" to "gem_4"
  WIDGET(Rect, gem_select);           // what can be done with the tapped place
  WIDGET(LoopVerticalScrollView, gemView, EquipInlayGemCell);
  WIDGET(TriggerListener, discharge);
  WIDGET(TriggerListener, upgrade);
  WIDGET(TriggerListener, shop_attack);
  WIDGET(TriggerListener, shop_life);
  WIDGET(TriggerListener, gemClose);
};

// Gems in worn pieces. Those of weapons are in the weapon box, so all of them have them.
class EquipInlayPanel : public ForgePage {
  HANDLER(OnClickGroove);
  EquipInlayPanelManifest ui;
  ListRows<Ref<NetObject>> offered;  // gems of the bag
  std::map<int, std::vector<int>> redPoints;  // places, by the config id of the piece
  int m_gemIndex = 0;
  int upgradeNeed = 0;  // how many gems of its kind the last checked one takes besides itself

  void Init() override {
    ForgePage::Init();
    ReadManifest(ui);
    offered.Use(ui.gemView, {this, &EquipInlayPanel::ShowGem});
    SetBtnClick(ui.discharge, {this, [this](int, Ref<Node>) { TakeOut(); }});
    SetBtnClick(ui.upgrade, {this, &EquipInlayPanel::OnClickUpgrade});
    for (auto& shop : {ui.shop_attack, ui.shop_life})
      SetBtnClick(shop, {this, [this](int, Ref<Node>) {
        OpenPanel(SeeShop{.tab = "store_1"});
        CloseChoice();
      }});
    SetBtnClick(ui.gemClose, {this, [this](int, Ref<Node>) { CloseChoice(); }});
  }
  void OnStart() override {
    CloseChoice();
    ReadRedPoints();
    ForgePage::OnStart();
  }
  void Register() override {
    ForgePage::Register();
    Listen(VIEW_ID_EQUIP_BAG, {this, &EquipInlayPanel::OnBag});
    Listen(player, prop::VIPLevel, {this, [this] { ShowAgain(); }});
    Listen(GameEventTypes::RedPointRefresh, {this, &EquipInlayPanel::OnRedPoint});
  }
  void CloseChoice() { ShowChoice(false); }
  void ShowChoice(bool on) {
    SetActive(ui.gem_select, on);
    SetActive(ui.gems, !on);
  }
  void OnChoose() override { CloseChoice(); }

  // ---- shown

  std::vector<WornPiece> FindPieces() const override {
    auto pieces = WornPieces("GemGroove");
    std::erase_if(pieces, [](const WornPiece& piece) { return piece.Config()->EquipType == "Wing"; });
    std::ranges::stable_sort(
        pieces, {}, [this](const WornPiece& piece) { return !redPoints.contains(piece.thing->ConfigID()); });
    return pieces;
  }
  std::string NameOf(const WornPiece& piece) const override { return NameAndLevel(piece); }
  static int GemIn(const WornPiece& piece, int groove) {
    return piece.owner->GetPropInt("Jewel" + std::to_string(groove));
  }

  void Describe(const WornPiece& piece, WornPieceCell& cell) override {
    const int open = piece.thing->Get(prop::GemGroove);
    const bool hasVip = player->Get(prop::VIPLevel) >= piece.thing->GetPropInt("VIPGemLevel");
    SetActive(cell.ui.pips, true);
    const auto pips = ShowChildren(cell.ui.pips->node, open + (hasVip || GemIn(piece, vipGroove) > 0));
    for (int pip = 0; pip < int(pips.size()); ++pip) {
      auto gem = GameItemUtil::GetItemMainCfg(GemIn(piece, pip < open ? pip : vipGroove));
      SetPhoto({pips[size_t(pip)], "gem"}, gem ? gem->Photo : "");
    }
  }

  void ShowPiece(const WornPiece* piece) override {
    for (int groove = 0; groove < grooves; ++groove) {
      Ref<EquipInlayGemProp> place = PlaceOf(groove);
      if (!place) continue;
      auto row = piece ? piece->Config() : nullptr;
      if (!row) {
        place->SetGemLock("");
        continue;
      }
      auto points = redPoints.find(piece->thing->ConfigID());
      place->SetRedPoint(
          points != redPoints.end() && std::ranges::find(points->second, groove) != points->second.end());
      const int gem = GemIn(*piece, groove);  // one that is there can be taken out, though the place has been closed
      const std::string needs = WhatOpens(*row, groove);
      if (gem < 1 && !needs.empty()) {
        place->SetGemLock(needs);
        continue;
      }
      if (gem > 0) {
        place->SetGemProp(gem, groove == vipGroove ? needs : "");
      } else {
        place->SetGemUnLock();
      }
      place->SetGemRise(gem > 0 && needs.empty() && CanUpgrade(gem));
    }
  }
  std::string WhatOpens(const EquipMainCfg& row, int groove) const {  // "" for an open place
    if (groove != vipGroove) return groove < row.GemGroove ? "" : GetLanguageText("gem_needs_better");
    const bool isVip = player->Get(prop::VIPLevel) >= row.VIPGemLevel && VipInfoManager::IsVipVaild();
    return isVip ? "" : GameItemUtil::GetLanguageThenFormat("gem_needs_vip", {row.VIPGemLevel});
  }
  Ref<EquipInlayGemProp> PlaceOf(int groove) const {
    Ref<Node> place = ui.gems->node->FindBelow("gem_" + std::to_string(groove + 1));
    return place ? place->GetOrAdd<EquipInlayGemProp>() : nullptr;
  }

  // ---- one place

  void OnClickGroove(int, Ref<Node> place) {
    const WornPiece* piece = Chosen();
    if (!piece || !piece->Config()) return;
    const int groove =
        std::clamp(ParseInt(std::string_view(place->name).substr(place->name.find('_') + 1)) - 1, 0, grooves - 1);
    const int gem = GemIn(*piece, groove), kind = piece->Config()->GemType;
    const std::string needs = WhatOpens(*piece->Config(), groove);
    const bool isOpen = needs.empty();
    if (!isOpen && gem < 1) return GameItemUtil::ShowSystemMessage(needs);
    m_gemIndex = groove;
    SetActive(ui.discharge, gem > 0);
    SetActive(ui.upgrade, isOpen && gem > 0 && CanUpgrade(gem));
    std::vector<Ref<NetObject>> all;
    if (isOpen)
      all = ThingsIn(VIEW_ID_EQUIP_BAG, [&](auto& thing) {
        auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
        return row && row->GemType > 0 && row->GemType == kind;
      });
    std::ranges::stable_sort(all, std::greater(),
        [](const Ref<NetObject>& thing) { return GameItemUtil::GetItemMainCfg(thing->ConfigID())->JewelLevel; });
    constexpr int attack = 1;
    SetActive(ui.shop_attack, isOpen && all.empty() && kind == attack);
    SetActive(ui.shop_life, isOpen && all.empty() && kind != attack);
    ShowChoice(true);
    offered.Open(all);
  }
  void ShowGem(Ref<LoopViewPoolCell> view, const Ref<NetObject>& gem) {
    auto cell = view.As<EquipInlayGemCell>();
    std::string properties;
    for (const std::string& line : PropertiesOf(*GameItemUtil::GetItemMainCfg(gem->ConfigID())))
      properties += (properties.empty() ? "" : ", ") + line;
    ShowItem(cell->ui.slot, gem);
    SetText(cell->ui.name, GameItemUtil::GetItemName(gem->ConfigID()));
    SetText(cell->ui.prop, properties);
    cell->ui.select->AddEventListener(PointerKind::Click, {this, [this, gem](int, Ref<Node>) { SetGem(gem); }});
  }
  void OnBag() {  // what is offered may have gone
    if (ui.gem_select->node->IsActiveSelf())
      OnClickGroove(0, ui.gems->node->FindBelow("gem_" + std::to_string(m_gemIndex + 1)));
  }

  void SetGem(const Ref<NetObject>& gem) {
    if (!Chosen() || NetObjectManager::GetViewObjectIndex(gem) < 1) return;
    Send(PutGemIn{.place = Chosen()->slot, .groove = m_gemIndex, .gem = gem});
    PlaceOf(m_gemIndex)->SetUIEffect();
    CloseChoice();
  }
  void TakeOut() {
    if (Chosen()) Send(TakeGemOut{.place = Chosen()->slot, .groove = m_gemIndex});
    CloseChoice();
  }

  // The first recipe that takes such a gem; the one that is set counts as one of them.
  bool CanUpgrade(int gem) {
    for (auto& [group, recipes] : ConfigManager::Get<CompsiteItemCfgLoader>()->GetData())
      for (const CompsiteItemCfg& recipe : recipes) {
        if (std::ranges::find(recipe.NeedItemList, gem, &CompoundItem::id) == recipe.NeedItemList.end()) continue;
        for (const CompoundItem& need : recipe.NeedItemList) {
          upgradeNeed = need.count - (need.id == gem);
          if (CompoundUtils::FindItemCount(need.id, {VIEW_ID_EQUIP_BAG}) < upgradeNeed) return false;
        }
        return true;
      }
    return false;
  }
  void OnClickUpgrade(int, Ref<Node>) {
    const WornPiece* piece = Chosen();
    const int gem = piece ? GemIn(*piece, m_gemIndex) : 0, slot = piece ? piece->slot : 0, groove = m_gemIndex;
    if (gem < 1 || !CanUpgrade(gem)) return;
    const Variant name = GameItemUtil::GetItemName(gem);
    GameItemUtil::CommonMessage({this,
                                    [this, slot, groove] {
      Send(RaiseGem{.place = slot, .groove = groove});
      CloseChoice();
    }},
        {}, GameItemUtil::GetLanguageThenFormat("text_ui_gem_5", {name, upgradeNeed, name}));
  }

  // ---- red points: "20000011#0#2,20000101#1", pieces and their places

  void ReadRedPoints() {
    redPoints.clear();
    const auto ids = ConfigManager::Get<RedPointCfgLoader>()->GetRedPointPanelDic(uiName);
    const redPoint* point = ids.size() == 1 ? RedPoints::Find(ids.front()) : nullptr;
    if (!point || point->redPointStr.empty()) return;
    for (std::string_view entry : Split(point->redPointStr, ',')) {
      const auto parts = Split(entry, '#');
      auto& places = redPoints[ParseInt(parts[0])];
      places.clear();
      for (size_t i = 1; i < parts.size(); ++i) places.push_back(ParseInt(parts[i]));
    }
  }
  void OnRedPoint(GameEventTypes, QuickVarList& args) {
    if (!IsOwnRedPoint(args)) return;
    ReadRedPoints();
    const bool has = Chosen() && redPoints.contains(Chosen()->thing->ConfigID());
    auto other = std::ranges::find_if(
        Pieces(), [this](const WornPiece& piece) { return redPoints.contains(piece.thing->ConfigID()); });
    if (!has && other != Pieces().end()) return Choose(size_t(other - Pieces().begin()));
    ShowAgain();
  }
};
REGISTER(EquipInlayPanel);
