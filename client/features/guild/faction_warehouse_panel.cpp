/*
 * Shows the guild's stored equipment with its log and the player's points, and lets pieces be
 * taken, given or destroyed. AskForAll requests the store and the log; OnStore and OnLog replace
 * the local copies when the answers arrive, and the scroll views draw their cells from these
 * copies by index. A press on a piece offers an exchange, or toggles its slot in `toDestroy_`
 * while the `manage` buttons are active. The two filters fill that same list, and the destroy
 * button sends it to the server.
 */
#include "platform/widgets/pointer.h"
#include "services/guild.h"
#include "tables/equipment.h"
#include "things/things.h"
#include "things/worn_things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/lists/message_cell.h"
#include "ui/panel.h"

struct FactionWarehouseItemCellManifest {
  WIDGET(Rect, select);
  WIDGET(SImage, icon);
  WIDGET(Rect, lockt);  // `lockt` and `value` are always hidden here
  WIDGET(Rect, value);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);
  WIDGET(Rect, rise);  // shown for a better piece than the worn one; `fall`: for a worse one
  WIDGET(Rect, fall);
  WIDGET(Rect, discrepancy);  // shown if it is for another profession
  WIDGET(Text, rankLevel);
};
class FactionWarehouseItemCell : public CellOf<FactionWarehouseItemCellManifest> {
 public:
  // ShowThing calls this before it fills a cell, because the cell may still have the marks of
  // another piece. An empty place simply stays in this state.
  void Reset() override {
    CellOf::Reset();
    for (auto& part : {ui.select, ui.lockt, ui.value, ui.rise, ui.fall, ui.discrepancy}) SetActive(part, false);
    Show(0);
  }
  // Takes an item's config ID; 0 means an empty place and hides the icon and the star. The fourth
  // slot part, which holds the count in other panels, is left out here.
  void Show(int thing) {
    SetActive(ui.icon, thing > 0);
    SetActive(ui.star, thing > 0);
    FillSlot({ui.icon, ui.bg, ui.frame, {}, ui.rankLevel, ui.star}, thing);
  }
};
REGISTER(FactionWarehouseItemCell);

struct FactionSelectCellManifest {
  WIDGET(Text, text);
};
class FactionSelectCell : public CellOf<FactionSelectCellManifest> {};  // a choice in a filter
REGISTER(FactionSelectCell);

struct FactionWarehousePanelManifest {
  WIDGET(LoopVerticalScrollView, grid, FactionWarehouseItemCell);
  WIDGET(LoopVerticalScrollView, log, FactionWarehouseMsgCell);
  WIDGET(Text, score);
  WIDGET(Rect, normal);         // buttons for all members
  WIDGET(Rect, manage);         // buttons for the leader and deputies, who can destroy pieces
  WIDGET(Rect, quality);        // `quality` and `order` are two filters, with their choices
  WIDGET(LoopVerticalScrollView, qualityOptions, FactionSelectCell);
  WIDGET(Rect, order);
  WIDGET(LoopVerticalScrollView, orderOptions, FactionSelectCell);
};

// The guild's warehouse of equipment. Members earn points for pieces that they give, and pay with points for pieces
// that they take.
class FactionWarehousePanel : public UIBase {
  HANDLER(OnClickEquip);
  HANDLER(OnClickDonate);
  HANDLER(OnClickClear);
  HANDLER(OnClickExit);
  HANDLER(OnClickqualitySelect);
  HANDLER(OnClickorderSelect);
  HANDLER(OnClickQualitySelctButton);
  HANDLER(OnClickOrderSelectButton);
  HANDLER(OnClickDestorySelectItem);
  HANDLER(OnClickClose);

  FactionWarehousePanelManifest ui;
  // The index in this list is the index in the grid. It is not the slot: that is `m_itemPos`,
  // which the server messages use.
  std::vector<GuildStoreItemInfo> guildStoreItemList_;
  std::vector<GuildStoreLogItemInfo> log_;
  // Slots rather than indices, so that a mark belongs to a slot wherever the grid shows it.
  std::vector<int> toDestroy_;  // slots of the pieces to be destroyed
  int warehouseScore_ = 0;
  static constexpr int options = 4, nothing = 3;  // a filter has four choices; the last one switches it off
  int qualityChoice_ = nothing, orderChoice_ = nothing;

  void Init() override {
    ReadManifest(ui);
    ui.grid->SetHandler({this, &FactionWarehousePanel::ShowThing});
    ui.log->SetHandler({this, &FactionWarehousePanel::ShowLine});
    // The handlers run long after this loop, so `key` is captured by value; it points to a string
    // literal, which stays valid. The texts are numbered from 1: index 0 of the first list shows
    // "FactionWare_color_1".
    for (auto& [list, key] :
        {std::pair(ui.qualityOptions, "FactionWare_color_"), std::pair(ui.orderOptions, "FactionWare_order_")})
      list->SetHandler({this, [this, key](Ref<LoopViewPoolCell> cell, int index) {
        SetText(cell.As<FactionSelectCell>()->ui.text, GetLanguageText(key + std::to_string(index + 1)));
      }});
  }
  void OnStart() override {
    SetActive(ui.normal, true);
    SetActive(ui.manage, false);
    toDestroy_.clear();
    for (auto& list : {ui.qualityOptions, ui.orderOptions}) {
      SetActive(list, false);
      list->Resume(options);
    }
    // The grid gets all places at once, whatever the number of pieces. ShowThing leaves the places
    // past the end of the list empty, so a new store needs just a Refresh.
    ui.grid->Resume(GuildStorePlaces);
    if (Guild::Exists()) AskForAll();
  }
  void Register() override {
    Listen<GuildStore>({this, &FactionWarehousePanel::OnStore});
    Listen<GuildStoreLog>({this, &FactionWarehousePanel::OnLog});
    // After a gift or an exchange the points, the pieces and the log can all differ, so everything
    // is requested again instead of being changed locally.
    Listen<PieceDonated>({this, &FactionWarehousePanel::AskForAll});
    Listen<PieceExchanged>({this, &FactionWarehousePanel::AskForAll});
  }
  void AskForAll() {
    Send(SeeGuildStore());
    Send(SeeGuildStoreLog());
  }
  void OnStore(const GuildStore& store) {
    SetText(ui.score, warehouseScore_ = store.points);
    // The old list is kept until the end of the method, to find the indices that now show another
    // slot.
    const auto before = std::exchange(guildStoreItemList_, store.pieces);
    // Example: slots 4, 7, 9 become 4, 9. Index 0 still shows slot 4 and keeps its press. Index 1
    // shows 9 instead of 7, and index 2 shows nothing, so a press on either is forgotten.
    for (int i = 0; i < int(before.size()); ++i)  // a finger that is down already doesn't press what moves there
      if (const auto* now = At(i); !now || now->m_itemPos != before[size_t(i)].m_itemPos)
        Pointers::ForgetPress(ui.grid->GetRect(i));
    // The marks were made on the old list. They must go before the Refresh, because ShowThing
    // reads them to draw the selection.
    toDestroy_.clear();
    ui.grid->Refresh();
  }
  void OnLog(const GuildStoreLog& latest) {
    log_ = latest.lines;
    // With an empty log the last index would be -1, so the view isn't resumed then.
    if (!log_.empty()) ui.log->Resume(int(log_.size()), int(log_.size()) - 1);  // scrolls to the last line
  }

  // ---- the list of pieces

  const GuildStoreItemInfo* At(int index) const {
    // A null result is normal: the grid has more places than there are pieces. Callers must test
    // it. The pointer is valid until OnStore replaces the list.
    return index >= 0 && index < int(guildStoreItemList_.size()) ? &guildStoreItemList_[size_t(index)] : nullptr;
  }

  void ShowThing(Ref<LoopViewPoolCell> view, int index) {
    auto cell = view.As<FactionWarehouseItemCell>();
    auto& its = cell->ui;
    cell->Reset();
    const GuildStoreItemInfo* thing = At(index);
    if (!thing) return;
    // Always shows the mark. Otherwise the leader could destroy pieces by mistake.
    SetActive(its.select, std::ranges::count(toDestroy_, thing->m_itemPos) > 0);
    cell->Show(thing->m_itemConfigID);
    // Items without a row in the equipment table get no arrow and no profession mark.
    if (auto piece = FindPiece(thing->m_itemConfigID)) Compare(its, *piece);
  }
  // Shows at most one of the three marks. A piece for another profession returns early, so it is
  // never compared with the worn one.
  static void Compare(const FactionWarehouseItemCellManifest& its, const EquipMainCfg& piece) {
    if (!IsForProfession(piece.Prof, MainPlayer()->Get(prop::Prof))) return SetActive(its.discrepancy, true);
    const Ref<NetObject> worn =
        NetObjectManager::GetNetObject(VIEW_ID_EQUIP, GameItemUtil::GetIDforEquipType(piece.EquipType));
    // With nothing worn, a suitable piece counts as better whatever its score. With a worn grade
    // of 500, a score of 520 shows `rise`, 480 shows `fall`, and 500 shows neither.
    const int grade = worn ? worn->Get(prop::Grade) : 0;
    SetActive(its.rise, !worn || piece.EquipScore > grade);
    SetActive(its.fall, worn && piece.EquipScore < grade);
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, int index) {
    if (index < 0 || index >= int(log_.size())) return cell->node->SetActive(false);
    const GuildStoreLogItemInfo& line = log_[size_t(index)];
    // Gives three lines: the date, then position, name and action, then the item. Type 1 selects
    // the first action text, and all other types the second.
    const std::string text = Format("{0}\n{1}{2}{3}\n{4}",
        {line.m_optDate, GetLanguageText("FactionMember_" + std::to_string(line.m_rolePosition)),
            PlainText(line.m_roleName), GetLanguageText(line.m_type == 1 ? "system_91000072" : "system_91000073"),
            GetLanguageText("name_" + std::to_string(line.m_itemCfg))});
    // The language texts may contain a backslash and an "n" as two characters. They become a real
    // line break here, after the whole text is put together.
    SetText(cell.As<FactionWarehouseMsgCell>()->ui.msg, ReplaceAll(text, "\\n", "\n"));
  }

  // ---- taking and giving pieces

  void OnClickEquip(int, Ref<Node> button) {
    const GuildStoreItemInfo* thing = At(ui.grid->GetIndex(button));
    if (!thing) return;
    // The visibility of the `manage` buttons is itself the mode; there is no separate flag to keep
    // in step with it.
    if (ui.manage->node->IsActiveSelf()) {
      // `std::erase` returns how many entries it removed. 0 means that the slot wasn't marked, so
      // this press marks it; otherwise the press has just removed the mark.
      if (std::erase(toDestroy_, thing->m_itemPos) == 0) toDestroy_.push_back(thing->m_itemPos);
      return ui.grid->Refresh();
    }
    // Copies the slot and the ID, because the callback runs later, when OnStore may have replaced
    // the list that `thing` points into.
    const auto exchange = [place = thing->m_itemPos, id = thing->m_itemConfigID] { Send(ExchangePiece{place, id}); };
    TipsUtil::ShowTipsByOneCallback(
        thing->m_itemConfigID, BUTTON_CONTENT::Exchange, {this, exchange}, thing->m_itemInfo, warehouseScore_);
  }
  void OnClickDonate() { OpenPanel("FactionDonatePanel"); }

  // ---- destroying pieces

  void Manage(bool on) {
    if (!Guild::Leads()) return;
    SetActive(ui.normal, !on);
    SetActive(ui.manage, on);
  }
  void OnClickClear() { Manage(true); }
  void OnClickExit() { Manage(false); }

  static void Toggle(const WidgetOf<Node>& list) { SetActive(list, !list->IsActiveSelf()); }
  void OnClickqualitySelect() { Toggle(ui.qualityOptions); }
  void OnClickorderSelect() { Toggle(ui.orderOptions); }
  void OnClickQualitySelctButton(int, Ref<Node> option) {
    // Finds the row of the pressed choice. It must be stored before Choose, which reads both
    // filter choices.
    qualityChoice_ = ui.qualityOptions->GetIndex(option);
    SetText({ui.quality->node, "Text"},
        GetLanguageText(qualityChoice_ == nothing ? "FactionWarehousePanel_1"
                                                  : "FactionWare_color_" + std::to_string(qualityChoice_ + 1)));
    Choose();
    SetActive(ui.qualityOptions, false);
  }
  void OnClickOrderSelectButton(int, Ref<Node> option) {
    orderChoice_ = ui.orderOptions->GetIndex(option);
    SetText({ui.order->node, "Text"},
        GetLanguageText("FactionWare_order_" + std::to_string(orderChoice_ == nothing ? nothing : orderChoice_ + 1)));
    Choose();
    SetActive(ui.orderOptions, false);
  }
  // A piece must pass both filters, and a filter that is off passes everything. The first two
  // quality choices are upper limits and overlap: Color 4 passes both, Color 5 just the first, and
  // the third choice takes Color 3 alone.
  bool Passes(const EquipMainCfg& piece) const {
    const bool hasQuality = qualityChoice_ == nothing ||
        (qualityChoice_ == 0          ? piece.Color <= 5
                : qualityChoice_ == 1 ? piece.Color <= 4
                                      : piece.Color == 3);
    const bool hasRank = orderChoice_ == nothing ||
        (orderChoice_ == 0          ? piece.Rank <= 2
                : orderChoice_ == 1 ? piece.Rank == 1
                                    : piece.Rank >= 0);
    return hasQuality && hasRank;
  }
  void Choose() {  // selects only visible pieces
    // Starts from an empty list, so a new choice in a filter also drops the marks made by hand.
    toDestroy_.clear();
    // With both filters off Passes would accept every piece. This test makes that case select
    // nothing instead.
    const bool isOn = qualityChoice_ != nothing || orderChoice_ != nothing;
    // The end index is exclusive. The visible range may reach past the last piece, where At
    // returns null.
    for (int index = ui.grid->itemTypeStart; isOn && index < ui.grid->itemTypeEnd; ++index)
      if (const GuildStoreItemInfo* thing = At(index))
        if (auto piece = FindPiece(thing->m_itemConfigID); piece && Passes(*piece))
          toDestroy_.push_back(thing->m_itemPos);
    ui.grid->Refresh();
  }
  void OnClickClose() { Close(); }
  void OnClickDestorySelectItem() {
    if (toDestroy_.empty()) return;
    Send(DestroyPieces{{toDestroy_.begin(), toDestroy_.end()}});
    // Cleared at once, so a second press sends nothing. The pieces themselves stay in the grid
    // until the next GuildStore message.
    toDestroy_.clear();
    ui.grid->Refresh();
  }
};
REGISTER(FactionWarehousePanel);
