/*
 * Lets the player pick many items from the equipment bag and sells or salvages them in one
 * request. Begin starts a tab: it stores the tab in type_ and builds a new choice_, which offers
 * the items that pass Fits and reports changes to ShowChoice. ShowChoice then recomputes the
 * totals and gains_ from the selection and sizes both lists, whose cells ShowThing and ShowResult
 * fill by index. Confirm sends the selection as the message that belongs to type_. choice_ is null
 * until a tab begins and again after closing, so the handlers for taps test it first.
 */
#include "core/open_with.h"
#include "net/network_manager.h"
#include "records/things.h"
#include "services/open_functions.h"
#include "tables/equipment.h"
#include "tables/item_kinds.h"
#include "ui/dialogs/text_panels.h"
#include "things/bag_choice.h"
#include "things/equip_check.h"
#include "things/gear_values.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "things/things.h"
#include "ui/openings/bag.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct SellBagItemCellManifest {
  WIDGET(Text, itemName);
  WIDGET(SImage, photo);
  WIDGET(SImage, photobg);
  WIDGET(SImage, photoframe);
  WIDGET(Rect, star);
  WIDGET(Text, rankText);
  WIDGET(Text, amountText);
  WIDGET(Rect, selectTrans);
};
class SellBagItemCell : public CellOf<SellBagItemCellManifest> {};
REGISTER(SellBagItemCell);

struct SolveResultCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, photobg);
  WIDGET(SImage, photoframe);
  WIDGET(Text, value);
};
class SolveResultCell : public CellOf<SolveResultCellManifest> {};
REGISTER(SolveResultCell);

struct SellEquipPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scroll, SellBagItemCell);
  WIDGET(TriggerListener, m_sellSelect);
  WIDGET(TriggerListener, m_resolveSelect);
  WIDGET(TriggerListener, m_factionResolveSelect);
  WIDGET(Rect, m_sellTrans);           // the bottom bar for selling; the next two are for salvaging
  WIDGET(Rect, m_resolveTrans);
  WIDGET(Rect, m_factionResolveTrans);
  WIDGET(Text, m_sellCount);
  WIDGET(TriggerListener, m_settting);
  WIDGET(Text, m_factionResolveCount);
  WIDGET(LoopHorizontalScrollView, m_resultLHSV, SolveResultCell);
  WIDGET(Rect, resolve_hint);          // shown if the selected items give nothing
  WIDGET(Rect, m_selectParent);
  WIDGET(TriggerListener, m_sellItem);
  WIDGET(TriggerListener, m_resolveBtn);
  WIDGET(TriggerListener, m_factionResolveBtn);
  WIDGET(Rect, moreSelectTrans);       // buttons that select many items at once
  WIDGET(TriggerListener, m_exit);
};

// Sells or salvages many items at once. Pieces no better than the worn ones are selected at first. The selection refers
// to the items, not to their slots, so new items in the bag are never sold by mistake.
class SellEquipPanel : public UIBase {
  HANDLER(CancleItem);
  HANDLER(OnResolveItemCellClick);
  HANDLER(OnHelpClick);
  HANDLER(OnBeautyBtnClick);
  HANDLER(OnGuildBtnClick);
  HANDLER(OnSelectChangeShowClick);
  HANDLER(ChooseAll);
  HANDLER(ChooseNone);
  HANDLER(ChoosePlain);

  // The numeric values matter, because OnStart casts the tab number it is given to this type: 1 is
  // SELL, 2 is RESOLVE and 3 is FACTIONRESOLVE.
  enum class CleanUpType { NONE, SELL, RESOLVE, FACTIONRESOLVE };
  using Thing = Ref<NetObject>;
  SellEquipPanelManifest ui;
  CleanUpType type_ = CleanUpType::NONE;
  std::map<CleanUpType, Ref<TriggerListener>> tabs_;
  Ref<BagChoice> choice_;
  // Keyed by item id and therefore sorted by it. ShowResult relies on this order to turn a cell's
  // index into an entry.
  std::map<int, int64_t> gains_;  // what the selected items give

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [this] { Close(); }});
    ui.m_scroll->SetHandler({this, &SellEquipPanel::ShowThing});
    ui.m_resultLHSV->SetHandler({this, &SellEquipPanel::ShowResult});
    tabs_ = {{CleanUpType::SELL, ui.m_sellSelect}, {CleanUpType::RESOLVE, ui.m_resolveSelect},
        {CleanUpType::FACTIONRESOLVE, ui.m_factionResolveSelect}};
    // Captures the type by value, since the loop variable is gone by the time the tab is tapped.
    for (auto& [type, tab] : tabs_) SetBtnClick(tab, {this, [this, type] { Begin(type); }});
    SetBtnClick(ui.m_settting, {this, [] { OpenPanel("SystemSelectPanel"); }});
    for (auto& button : {ui.m_sellItem, ui.m_resolveBtn, ui.m_factionResolveBtn})
      SetBtnClick(button, {this, &SellEquipPanel::Confirm});
  }
  void OnStart() override {
    choice_ = nullptr;
    SetActive(ui.moreSelectTrans, false);
    ui.m_scroll->Resume(0);
    // Without a tab number the value is 0, which is NONE and has no entry in tabs_, so no tab
    // begins and the list stays empty until the player taps one.
    if (const auto first = CleanUpType(Given<SellGear>().tab.value_or(0)); tabs_.contains(first)) Begin(first);
  }
  void OnClose() override { choice_ = nullptr; }

  // ---- the list of items

  static Row<EquipMainCfg> PieceOf(const Thing& thing) { return FindPiece(thing->ConfigID()); }
  static const std::vector<CompoundItem>& PartsOf(const Thing& thing) {
    // The function returns a reference, so the empty result has to outlive the call.
    static const std::vector<CompoundItem> none;
    if (auto piece = PieceOf(thing)) return piece->DecomposeItems;
    // Things that are not equipment give parts only if they are of the kind Manual; for others the
    // list is empty even if their row has parts.
    auto item = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    return item && item->Type == ItemKinds::Manual ? item->DecomposeItems : none;
  }
  // Decides what a tab offers. The last case excludes equipment and asks for parts, which by
  // PartsOf leaves just manuals. Both kinds of salvage demand at least one part, and ShowChoice
  // relies on that when it takes the front part.
  static bool Fits(CleanUpType type, const Thing& thing) {
    auto piece = PieceOf(thing);
    if (type == CleanUpType::SELL) return piece && piece->CanAutomaticSell != 0;
    if (type == CleanUpType::RESOLVE) return GameItemUtil::CanEquipEat(thing) && !PartsOf(thing).empty();
    return !piece && !PartsOf(thing).empty();
  }

  // Needs a thing with an equipment row, because the row is read without a test.
  static bool IsNoBetter(const Thing& thing) {  // also true for pieces of other professions
    const Row<EquipMainCfg> piece = PieceOf(thing);
    if (!IsForProfession(piece->Prof, MainPlayer()->Get(prop::Prof))) return true;
    const Thing worn = EquipCheck::WornLike(thing);
    // With nothing comparable worn, the piece counts as better and stays unselected. The same
    // holds if the worn one has an EnableTime above 0, whatever its grade. Equal grades count as
    // no better: worn 50 against 50 in the bag gives true, against 51 false.
    return worn && worn->Get(prop::EnableTime) <= 0 && GradeOf(worn) >= GradeOf(thing);
  }

  void Begin(CleanUpType type) {
    // Set before the choice is built and filled, because ShowChoice reads type_ to work out the
    // totals.
    type_ = type;
    for (auto& [other, tab] : tabs_) SetSelected(tab, other == type);
    // The filter holds its own copy of the type, so it doesn't depend on later changes of type_.
    choice_ = New<BagChoice>(VIEW_ID_EQUIP_BAG, [type](const Thing& thing) { return Fits(type, thing); },
        Callback<void()>{this, &SellEquipPanel::ShowChoice});
    SetActive(ui.m_sellTrans, type == CleanUpType::SELL);
    SetActive(ui.m_resolveTrans, type == CleanUpType::RESOLVE);
    SetActive(ui.m_factionResolveTrans, type == CleanUpType::FACTIONRESOLVE);
    SetActive(ui.m_selectParent, type != CleanUpType::SELL);
    ui.m_scroll->Resume(0);
    // Manuals have no equipment row, which IsNoBetter needs, so this tab starts with nothing
    // selected.
    if (type == CleanUpType::FACTIONRESOLVE) choice_->Clear();
    else choice_->Choose(&SellEquipPanel::IsNoBetter);
  }

  void ShowChoice() {
    if (!choice_) return;  // the panel is closed
    const int count = int(choice_->Offered().size());
    ui.m_scroll->ResumeInPlace(count);
    int64_t price = 0, leaves = 0;
    // The totals are rebuilt from the whole selection each time, so deselecting an item needs no
    // subtraction.
    gains_.clear();
    for (const Thing& thing : choice_->Chosen()) {
      const int64_t amount = thing->Get(prop::Amount, 1);
      price += thing->Get(prop::SellValue);
      // Only the faction tab multiplies by the size of the stack. A stack of 5 whose part has a
      // count of 3 adds 15 there, but 3 in the other tabs. Parts with the same id from different
      // items add up in one entry.
      for (auto& part : PartsOf(thing))
        gains_[part.id] += part.count * (type_ == CleanUpType::FACTIONRESOLVE ? amount : 1);
      // Counts just the first part of each item, so further parts appear in the list of results
      // but not in this number.
      if (type_ == CleanUpType::FACTIONRESOLVE) leaves += PartsOf(thing).front().count * amount;
    }
    SetText(ui.m_sellCount, price);
    SetText(ui.m_factionResolveCount, leaves);
    SetActive(ui.resolve_hint, gains_.empty());
    // Must come after gains_ is filled, since ShowResult uses the cell's index to step through the
    // map.
    ui.m_resultLHSV->ResumeInPlace(int(gains_.size()));
  }
  void ShowThing(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<SellBagItemCell>()->ui;
    const Thing& thing = choice_->Offered().at(size_t(index));
    FillSlot({its.photo, its.photobg, its.photoframe, its.amountText, its.rankText, its.star}, thing);
    SetText(its.itemName, GetLanguageText(Format("name_{0}", {thing->ConfigID()})));
    SetActive(its.selectTrans, choice_->Has(index));
  }
  void ShowResult(Ref<LoopViewPoolCell> cell, int index) {
    const auto part = std::next(gains_.begin(), index);
    const auto& its = cell.As<SolveResultCell>()->ui;
    // The name carries the item id to OnResolveItemCellClick, which reads it back with KeyOf to
    // show the right tips.
    cell->node->name = std::to_string(part->first);
    FillSlot({its.photo, its.photobg, its.photoframe, its.value}, part->first, part->second);
  }

  // ---- taps

  void CancleItem(int, Ref<Node> button) {
    // A negative index means that the button belongs to no item of the list, and the tap is
    // ignored.
    if (const int index = ui.m_scroll->GetIndex(button); choice_ && index >= 0) choice_->Toggle(index);
  }
  void OnSelectChangeShowClick() { SetActive(ui.moreSelectTrans, !ui.moreSelectTrans->node->IsActiveSelf()); }
  // Shared by the buttons for many items. It hides their menu even when there is no choice to
  // change.
  void Choose(const std::function<void(BagChoice&)>& which) {
    if (choice_) which(*choice_);
    SetActive(ui.moreSelectTrans, false);
  }
  void ChooseAll() { Choose(&BagChoice::ChooseAll); }
  void ChooseNone() { Choose(&BagChoice::Clear); }
  void ChoosePlain() {
    Choose([](BagChoice& all) {
      // The limit is included: a Color of 2 is selected, 3 is not.
      constexpr int green = 2;
      all.Choose([](const Thing& thing) { return thing->Get(prop::Color) <= green; });
    });
  }
  void OnResolveItemCellClick(int, Ref<Node> cell) { TipsUtil::OnlyShowTipsByID(KeyOf(cell)); }
  void OnHelpClick() { Explain(GetLanguageText("test_DecomposeTips")); }
  void OnBeautyBtnClick() {
    constexpr int companions = 11;
    if (!ButtonControllerManager::CheckFunctionOpenByID(companions))
      return GameItemUtil::ShowSystemMessageByLanguage("text_sell_beauty");
    OpenPanel(SeeAllies{.page = "BeautyPanel", .further = "BeautyPrimordialUIPanel"});
    Close();
  }
  void OnGuildBtnClick() {
    if (MainPlayer()->Get(prop::GuildGuid) < 1) return GameItemUtil::ShowSystemMessageByLanguage("text_sell_guild");
    OpenWith("FactionSelectPanel", "OnClickWarehouseBtn");
    Close();
  }

  // Serves the buttons of all three bars; type_ tells them apart. NONE can't reach the last case,
  // because choice_ is only set in Begin, which runs with a type from tabs_.
  void Confirm() {
    if (!choice_) return;
    const bool isSent = type_ == CleanUpType::SELL ? choice_->Send(SellThings{})
        : type_ == CleanUpType::RESOLVE            ? choice_->Send(SalvagePieces{})
                                                   : choice_->Send(SalvageThings{.bag = VIEW_ID_EQUIP_BAG});
    // If nothing was sent, the panel stays open with its selection, and the backpack isn't told to
    // tidy up.
    if (!isSent) return;
    CallPanel("BackpackPanel", "DoSeiriAfterSell");
    Close();
  }
};
REGISTER(SellEquipPanel);
