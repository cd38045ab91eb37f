/*
 * Lists the worn pieces and the weapons in the box, shows the stats of the chosen one, and sends
 * requests to reroll them or to unlock another. ShowPiece begins the drawing: it subscribes to the
 * piece's records and reads the item IDs of the prices, then ShowLines draws the stats and
 * collects the locks, and ShowCosts picks the prices that fit the number of locks. Taps on locks
 * change lockedLines_ and newLocks_, taps on the ways to pay change rType_, and RollLines puts
 * both into one request. The result comes back as record changes in OnLines, which drops the
 * remembered locks and draws again.
 */
#include "core/config/system_cfg.h"
#include "features/forge/forge_page.h"
#include "net/things_in.h"
#include "properties/forge.h"
#include "records/equipment.h"
#include "tables/forge.h"
#include "tables/property_texts.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"

struct ShopisticaCellManifest {
  WIDGET(SImage, m_icon);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
  WIDGET(Text, m_equipName);
  WIDGET(Text, m_propertyCount);
  WIDGET(Rect, m_star);
  WIDGET(Text, rankLevel);
};
class ShopisticaCell : public CellOf<ShopisticaCellManifest> {};
REGISTER(ShopisticaCell);

struct RefinementMainPanelManifest {
  WIDGET(LoopVerticalScrollView, pieces, ShopisticaCell);
  WIDGET(Rect, equip);              // contains all about the selected piece
  WIDGET(Text, shopisticaGrade);    // the piece's rating
  WIDGET(Text, shopisticaCount);    // the number of free rerolls
  WIDGET(Text, shopisticaPropNum);  // shown until the piece has been rolled for the first time

  // The rerolled stats: each with a text and a lock, or with a button that unlocks it.
  WIDGET(Rect, open1Property);
  WIDGET(Rect, open2Property);
  WIDGET(Rect, open3Property);
  WIDGET(Rect, open4Property);
  WIDGET(TriggerListener, property1);
  WIDGET(TriggerListener, property2);
  WIDGET(TriggerListener, property3);
  WIDGET(TriggerListener, property4);
  WIDGET(TriggerListener, open0);
  WIDGET(TriggerListener, open1);
  WIDGET(TriggerListener, open2);
  WIDGET(TriggerListener, open3);

  // The price of a reroll: the material, gold, or a stone that gives better stats.
  WIDGET(Rect, itemLeft);
  WIDGET(Rect, consume);
  WIDGET(Rect, consumeImage);
  WIDGET(Text, consumeNum);
  WIDGET(Rect, rightItem);  // opens the list of stones
  WIDGET(Rect, select);     // the list of stones
  WIDGET(TriggerListener, selectExit);
  WIDGET(Rect, orangeStone);
  WIDGET(Text, orangeStoneCount);
  WIDGET(Text, orangeStoneLangue);
  WIDGET(Rect, redStone);
  WIDGET(Text, redStoneCount);
  WIDGET(Text, redStoneLangue);
  WIDGET(Rect, Item);       // the selected stone
  WIDGET(SImage, iconItem);
  WIDGET(SImage, frameItem);
  WIDGET(Text, orangeStoneDesl);
  WIDGET(Text, redStoneDesl);
  WIDGET(Text, rightOrangeItemConsum);
  WIDGET(Text, rightRedItemConsum);

  WIDGET(TriggerListener, shopisticaBtn);
  WIDGET(TriggerListener, explainBtn);
};

// Rerolls up to four extra stats of a piece, as often as the player likes. Locked stats stay the same, but make it more
// expensive. The locks are only stored here, until the request tells the server which stats to reroll.
class RefinementMainPanel : public ForgePage {
  HANDLER(TriggerSelected);
  HANDLER(ShowEquip);
  HANDLER(ShopItem);
  HANDLER(ItemShow);
  HANDLER(GetLockIndex);
  HANDLER(OpenClick);
  HANDLER(DiamondConsumeClick);
  HANDLER(OrangeStoneClick);
  HANDLER(RedStoneClick);
  HANDLER(ShopRightItem);
  HANDLER(ClearButtonClick);
  RefinementMainPanelManifest ui;
  // Init gives lines_ four entries and the loops index it up to `most`, so `most` mustn't exceed
  // four.
  static constexpr int most = OpenWashLine::most;

  struct Line {
    // `open` replaces `view` while the stat is locked; its name is the stat's number on the server.
    Ref<Node> view, open;
    Ref<Node> lock;  // its name is the same number
    Ref<Node> Mark() const { return lock->FindChild("Image"); }
    bool IsThere() const { return lock->Parent()->IsActive(); }
    // The lock state is the mark's own flag, there is no other variable for it. IsThere keeps out
    // marks that were left on in stats that aren't shown.
    bool IsLocked() const { return IsThere() && Mark()->IsActiveSelf(); }
  };
  std::vector<Line> lines_;
  // ShowLines fills it from the records and newLocks_, ReadLocks from the marks on the screen. Its
  // size selects the price rows in ShowCosts, so it must be up to date before that call.
  std::vector<int> lockedLines_;  // the numbers of the locked stats
  struct Locks {
    Ref<NetObject> piece;
    std::vector<int> numbers;
  };
  // GetLockIndex removes a piece's old entry before it adds the new one, so there is at most one
  // for each piece. An entry with no numbers still counts: it says that the player has taken off
  // all locks, whatever the record holds.
  std::vector<Locks>
      newLocks_;  // those that the player has changed since the last reroll; the server doesn't know them
  // The comparisons with Gold need Free and Material to be below it in Wash and the stones above
  // it.
  Wash rType_ = Wash::Material;
  int washTotalCount_ = 0, itemLeftID_ = 0;
  struct Stone {
    int id = 0, need = 0;
  } orange_, red_;
  Ref<NetObject> visible_;  // the piece whose stats are shown; none: they must be shown again
  Subscriptions changes_;

  void Init() override {
    ForgePage::Init();
    ReadManifest(ui);
    UseList(ui.pieces);
    ExplainOnClick(ui.explainBtn, "reset_equip_tips");
    SetBtnClick(ui.shopisticaBtn, {this, &RefinementMainPanel::RollLines});
    SetBtnClick(ui.selectExit, {this, &RefinementMainPanel::ExitButtonItemBox});
    washTotalCount_ = ParseInt(SystemValue("ResetEquip", "FreeCount"));
    // The names are shifted against each other: open1Property belongs with open0 and property1,
    // and together they are the stat with index 0.
    lines_ = {{ui.open1Property->node, ui.open0->node, ui.property1->node},
        {ui.open2Property->node, ui.open1->node, ui.property2->node},
        {ui.open3Property->node, ui.open2->node, ui.property3->node},
        {ui.open4Property->node, ui.open3->node, ui.property4->node}};
  }
  void OnStart() override {
    // Without this, ShowPiece would take the same piece for already drawn and refresh only its
    // prices, not its stats and locks.
    visible_ = nullptr;
    rType_ = Wash::Material;
    SetActive(ui.select, false);
    ForgePage::OnStart();
  }
  void Register() override {
    ForgePage::Register();
    Listen(player_, prop::wash_count, {this, &RefinementMainPanel::ShowAgain});
  }
  void OnChoose() override {
    ExitButtonItemBox();
    // Must follow ExitButtonItemBox, which sets Material. RollLines turns Free back into Material
    // if no free reroll is left.
    rType_ = Wash::Free;
    SetActive(ui.consumeImage, false);
  }

  // ---- the worn pieces, then the weapons in the weapon box

  std::vector<WornPiece> FindPieces() const override {
    auto pieces = WornPieces(nullptr);
    std::erase_if(pieces, [](const WornPiece& piece) { return piece.Config()->EquipType == "Wing"; });
    // Each weapon from the box gets slot 1 and is its own owner. One without a configuration is
    // left out, because ShowCell and CostsOf use Config() without a check.
    for (auto& weapon : ThingsIn(VIEW_ID_WEAPON_BOX))
      if (WornPiece piece{.slot = 1, .thing = weapon, .owner = weapon}; piece.Config())
        pieces.push_back(std::move(piece));
    return pieces;
  }
  static int LinesOf(const WornPiece& piece) { return WashedLines::Of(piece.thing).Count(); }
  void ShowCell(const Ref<LoopViewPoolCell>& cell, const WornPiece& piece) override {
    auto& its = cell.As<ShopisticaCell>()->ui;
    // The level stops at the part's maximum: level 12 with a maximum of 10 is shown as +10, and
    // level 0 adds nothing to the name.
    const int level = std::min(piece.Level(), piece.Config()->MaxPartValue);
    FillSlot({its.m_icon, its.m_bg, its.m_frame, {}, its.rankLevel, its.m_star}, piece.Look());
    SetText(
        its.m_equipName, Colored(level > 0 ? Format("{0}+{1}", {piece.Name(), level}) : piece.Name(), piece.Color()));
    // A piece without any rows counts as having one stat, since its first stat comes from a reroll
    // and needs no unlocking.
    SetLanguageTextFormat(its.m_propertyCount, "reset_equip_count", {std::max(1, LinesOf(piece))});
    Mark(cell->node->GetBelow<TriggerListener>(), piece);
  }
  void TriggerSelected(int, Ref<Node> cell) { ChooseCell(cell); }
  void ShowEquip() { TellOfChosen(); }
  void ShopItem() { TipsUtil::OnlyShowTipsByID(itemLeftID_); }
  // The stone's ID is the name of the third node beside its picture.
  void ItemShow(int, Ref<Node> picture) {
    if (const Ref<Node> stone = picture->Above()->Child(2)) TipsUtil::OnlyShowTipsByID(ParseInt(stone->name));
  }

  void ShowPiece(const WornPiece* piece) override {
    // Comes before the test for null, so that the page stops listening to the old piece even if no
    // other follows.
    changes_.EndAll();
    SetActive(ui.equip, piece);
    if (!piece) return;
    // The background shows the piece's colour.
    if (ui.equip->node->Get<Image>()) ShowQuality(Ref<Node>(ui.equip->node), {}, piece->Color());
    changes_.Listen<WashedLines>(piece->thing, {this, &RefinementMainPanel::OnLines});
    SetText(ui.shopisticaCount, Format("{0}/{1}", {player_->Get(prop::wash_count), washTotalCount_}));
    SetText(ui.shopisticaGrade, piece->thing->Get(prop::FightPower) / 2);
    // Must precede the prices: ShowCosts draws the material with the itemLeftID_ that is set here.
    ShowStones(*piece);
    // For a piece that is already shown, only the prices are refreshed and the marks stay as they
    // are. For another one, ShowLines draws everything and calls ShowCosts itself.
    if (std::exchange(visible_, piece->thing) != piece->thing) ShowLines();
    else ShowCosts(*piece);
  }
  void OnLines(
      Ref<NetObject> thing, const std::string&, NetObjectRecordChangeTypes change, int, int column, const Variant&) {
    // A new stat may have the value of the one before.
    const bool isRerolled = change == NetObjectRecordChangeTypes::SetValue &&
        (column == WashedLines::Column(&WashedLines::property) || column == WashedLines::Column(&WashedLines::value));
    const bool isAdded = change == NetObjectRecordChangeTypes::AddRow;
    // Has to happen before ShowLines, which prefers the remembered locks to those in the record. A
    // change of the locked column alone reaches neither call.
    if (isRerolled) ForgetLocks(thing);
    if (isRerolled || isAdded) ShowLines();
    if (isAdded) ShowAgain();  // the list shows the number of stats
  }

  // ---- the rerolled stats

  void ShowLines() {
    const WornPiece* piece = Chosen();
    if (!piece) return;
    const auto rows = WashedLines::Of(piece->thing);
    const int count = std::min(most, rows.Count());
    const bool isRolled = rows[0].property != 0;
    const auto changed = std::ranges::find(newLocks_, piece->thing, &Locks::piece);
    lockedLines_.clear();
    for (int i = 0; i < most; ++i) {
      const Line& line = lines_[size_t(i)];
      // With two rows and a rolled first stat, 0 and 1 are shown, 2 offers its button because
      // max(1, 2) is 2, and 3 shows neither. Before the first roll, stat 0 is hidden and the
      // button is on stat 1.
      const bool isShown = i < count && (i > 0 || isRolled);
      SetActive(line.view, isShown);
      SetActive(line.open->Parent(), !isShown);
      SetActive(line.open, i == std::max(1, count));
      // A single stat gets no lock, because locking it would leave nothing to reroll.
      SetActive(line.lock, count > 1);
      if (i >= count) continue;
      Fill(*piece, rows[i], line);
      // Locks that the player has changed since the last reroll win over the record, which doesn't
      // contain them yet.
      const bool isLocked =
          changed != newLocks_.end() ? std::ranges::count(changed->numbers, i) > 0 : rows[i].locked == 1;
      SetActive(line.Mark(), isLocked);
      if (isLocked) lockedLines_.push_back(i);
    }
    SetActive(ui.shopisticaPropNum, !isRolled);
    SetText(ui.shopisticaPropNum, GetLanguageText("reset_equip_default"));
    // Skipped while a stone is selected, because it would hide that stone and bring back the other
    // ways to pay.
    if (rType_ <= Wash::Gold) ShowPlainWays();
    // With three stats and two of them locked, 3 - 2 is 1: the two locked ones keep their locks,
    // so that they can be released, and the free one loses its lock.
    if (count > 1 && count - int(lockedLines_.size()) == 1)  // the last free stat can't be locked
      for (const Line& line : lines_) SetActive(line.lock, line.Mark()->IsActiveSelf());
    ShowCosts(*piece);
  }

  static void Fill(const WornPiece& piece, const WashedLines& its, const Line& line) {
    // The texts are emptied first, so each early return below leaves a blank stat and not the text
    // of the previous one. OpenMessage uses this with an empty record.
    for (const char* part : {"label", "num", "limit"}) SetText({line.view, part}, "");
    auto costs = CostsOf(piece);
    auto bands = costs ? ConfigManager::Get<RestEquipPropCfgLoader>()->GetCfgList(costs->front().Rprop, its.property)
                       : Row<RestEquipPropCfgLoader::Rows>();
    if (!bands) return;
    // Both ends of a band belong to it, and the first band that fits wins. A value outside all
    // bands leaves the stat blank.
    const auto band = std::ranges::find_if(
        *bands, [&](const RestEquipPropCfg& row) { return row.ValueMin <= its.value && its.value <= row.ValueMax; });
    if (band == bands->end()) return;
    // The position of the band gives the colour: a value in the second band gets colour 2. The
    // limits run from the first band's minimum to the last one's maximum, so the rows must be in
    // ascending order.
    const int color = int(band - bands->begin()) + 1, least = bands->front().ValueMin, best = bands->back().ValueMax;
    SetTextForColor({line.view, "label"}, GameItemUtil::GetPropertyLanguageByType(its.property).value_or(""), color);
    if (bands->back().IsPercent == 1) {
      // Percentages are stored in hundredths: 1234 becomes 123.4, is rounded to 123 and shown as
      // +12.3%. Limits of 100 and 1500 appear as (1.0%-15.0%).
      const std::string share = NumberText(std::round(float(its.value) / 10) / 10);
      SetTextForColor({line.view, "num"}, "+" + share + "%", color);
      SetText({line.view, "limit"}, Format("({0:f1}%-{1:f1}%)", {double(least) / 100, double(best) / 100}));
    } else {
      SetTextForColor({line.view, "num"}, "+" + std::to_string(its.value), color);
      SetText({line.view, "limit"}, Format("({0}-{1})", {least, best}));
    }
  }

  void ReadLocks() {
    lockedLines_.clear();
    for (int i = 0; i < most; ++i)
      if (lines_[size_t(i)].IsLocked()) lockedLines_.push_back(KeyOf(lines_[size_t(i)].lock));
  }
  void ForgetLocks(const Ref<NetObject>& thing) {
    std::erase_if(newLocks_, [&](const Locks& locks) { return locks.piece == thing; });
  }
  void GetLockIndex(int, Ref<Node> lock) {
    const WornPiece* piece = Chosen();
    // The tapped node may lie deeper than the lock, so the search asks which line's lock it is
    // below.
    const auto its = std::ranges::find_if(lines_, [&](const Line& line) { return lock->IsBelow(line.lock.get()); });
    if (!piece || its == lines_.end()) return;
    const Ref<Node> mark = its->Mark();
    mark->SetActive(!mark->IsActiveSelf());
    // Reads the marks, so it must come after the toggle; the new list is then stored as this
    // piece's only entry.
    ReadLocks();
    ForgetLocks(piece->thing);
    newLocks_.push_back({piece->thing, lockedLines_});
    const int count = LinesOf(*piece);
    if (count != 1) {
      // The tap before may have hidden the lock of the last free stat, so all are shown again
      // before one is hidden. With three stats and 0 and 2 locked, the first line that isn't
      // locked is 1, and it loses its lock.
      for (const Line& line : lines_) SetActive(line.lock, true);
      auto free = std::ranges::find_if(lines_, [](const Line& line) { return !line.IsLocked(); });
      if (count - int(lockedLines_.size()) == 1 && free != lines_.end()) SetActive(free->lock, false);
    }
    ShowCosts(*piece);
  }

  void OpenClick(int, Ref<Node> button) {
    const auto open = [this, index = KeyOf(button), asked = visible_] {
      if (visible_ == asked) OpenMessage(index);  // the player may wear another piece by now
    };
    GameItemUtil::CommonMessage({this, open}, {}, GetLanguageText("reset_equip_open"));
  }
  void OpenMessage(int index) {
    const WornPiece* piece = Chosen();
    if (!piece || index >= most) return;
    Send(OpenWashLine{piece->slot, piece->Config()->WeaponType, index});
    // The request is sent in any case; this only decides whether the stat appears before the
    // answer. One of the two coins must cover the price alone: at a price of 100, 60 of each
    // aren't enough.
    if (std::max(player_->Get(prop::BindGoldCoin), player_->Get(prop::GoldCoin)) < OpenWashLine::price) return;
    const Line& line = lines_[size_t(index)];  // it is empty, but the next reroll may come before the answer
    SetActive(line.open->Parent(), false);
    SetActive(line.view, true);
    // A mark left on from another piece would make RollLines treat the new stat as locked and
    // leave it out.
    SetActive(line.Mark(), false);
    Fill(*piece, {}, line);
  }

  // ---- the price

  static Row<ShopisticaCfgLoader::Rows> CostsOf(const WornPiece& piece) {
    return ConfigManager::Get<ShopisticaCfgLoader>()->GetResetEquip(piece.slot, piece.Config()->WeaponType);
  }
  static std::string HasOf(int thing, int need) { return Format("{0}/{1}", {CountOf(thing), need}); }

  void ShowStones(const WornPiece& piece) {
    auto costs = CostsOf(piece);
    if (!costs) return;
    for (const ShopisticaCfg& row : *costs) {
      // Only the rows for no locks are read here, to learn which item each way to pay takes.
      // ShowCosts then writes the amounts for the actual number of locks.
      if (row.Lockcount != 0) continue;
      const auto [thing, need] = row.Price();
      if (Wash(row.Rtype) == Wash::Material) {
        itemLeftID_ = thing;
        ShowItem(ui.itemLeft, FindLook(thing), HasOf(thing, need));
      }
      if (Wash(row.Rtype) == Wash::Gold) SetLanguageTextFormat(ui.consumeNum, "reset_equip_pur", {need});
      if (Wash(row.Rtype) == Wash::OrangeStone) orange_.id = thing;
      if (Wash(row.Rtype) == Wash::RedStone) red_.id = thing;
    }
    ShowItem(ui.orangeStone, FindLook(orange_.id), "");
    ShowItem(ui.redStone, FindLook(red_.id), "");
    SetText(ui.orangeStoneCount, CountOf(orange_.id));
    SetText(ui.redStoneCount, CountOf(red_.id));
    SetLanguageTextFormat(ui.orangeStoneLangue, "reset_equip_org", {""});
    SetLanguageTextFormat(ui.redStoneLangue, "reset_equip_red", {""});
  }
  void ShowCosts(const WornPiece& piece) {
    auto costs = CostsOf(piece);
    if (!costs) return;
    for (const ShopisticaCfg& row : *costs) {
      // With two stats locked, only rows with a Lockcount of 2 apply. The size is checked because
      // use1Array is read at 0 and 1: the amount comes first and the item second, the reverse of
      // Price().
      if (row.Lockcount != int(lockedLines_.size()) || row.use1Array.size() < 2) continue;
      ShowItem(ui.itemLeft, FindLook(itemLeftID_), HasOf(row.use1Array[1], row.use1Array[0]));
      const int need = row.Price().second;
      if (Wash(row.Rtype) == Wash::Gold) SetLanguageTextFormat(ui.consumeNum, "reset_equip_pur", {need});
      if (Wash(row.Rtype) == Wash::OrangeStone) {
        orange_.need = need;
        SetLanguageTextFormat(ui.orangeStoneDesl, "reset_equip_org", {need});
        SetText(ui.rightOrangeItemConsum, HasOf(row.Price().first, need));
      }
      if (Wash(row.Rtype) == Wash::RedStone) {
        red_.need = need;
        SetLanguageTextFormat(ui.redStoneDesl, "reset_equip_red", {need});
        SetText(ui.rightRedItemConsum, HasOf(row.Price().first, need));
      }
    }
  }

  // ---- the way to pay

  Wash FreeOrMaterial() const { return player_->Get(prop::wash_count) < 1 ? Wash::Material : Wash::Free; }
  // The visible tick is itself the state. ClearButtonClick doesn't remove it, so a choice of gold
  // outlives a look into the list of stones.
  bool IsGoldChosen() const { return ui.consumeImage->node->IsActiveSelf(); }

  void ShowPlainWays() {
    for (auto& part : {ui.rightItem, ui.consume}) SetActive(part, true);
    SetActive(ui.Item, false);
    for (auto& text : {ui.orangeStoneDesl, ui.redStoneDesl}) SetActive(text, false);
  }
  void DiamondConsumeClick() {
    // Flips the tick first, so that the next line reads the new state.
    SetActive(ui.consumeImage, !IsGoldChosen());
    rType_ = IsGoldChosen() ? Wash::Gold : FreeOrMaterial();
  }
  void ShopRightItem() {
    SetActive(ui.select, true);
    SetActive(ui.rightItem, false);
  }
  void ExitButtonItemBox() {
    SetActive(ui.select, false);
    ClearButtonClick();  // otherwise a stone that was chosen earlier would be used
  }
  void OrangeStoneClick() { TakeStone(Wash::OrangeStone, orange_.id); }
  void RedStoneClick() { TakeStone(Wash::RedStone, red_.id); }
  void TakeStone(Wash way, int stone) {
    rType_ = way;
    const ItemLook look = FindLook(stone);
    if (look.photo.empty()) return;
    // Hides the switch for gold as well, so a stone and gold can't be chosen together until
    // ShowPlainWays brings the switch back.
    for (auto& part : {ui.consume, ui.rightItem, ui.select}) SetActive(part, false);
    SetActive(ui.Item, true);
    FillSlot({ui.iconItem, node->FindBelow("equip_preview2"), ui.frameItem}, look);
    for (auto& text : {ui.orangeStoneDesl, ui.rightOrangeItemConsum}) SetActive(text, way == Wash::OrangeStone);
    for (auto& text : {ui.redStoneDesl, ui.rightRedItemConsum}) SetActive(text, way == Wash::RedStone);
  }
  void ClearButtonClick() {
    rType_ = Wash::Material;
    ShowPlainWays();
  }

  void RollLines() {
    const WornPiece* piece = Chosen();
    if (!piece) return;
    // Settles the way to pay at the last moment, as the tick and the free rerolls may have changed
    // since rType_ was set. A tick turns Free or Material into Gold; without one, Free becomes
    // Material once wash_count is 0. A selected stone is above Gold and passes both lines
    // unchanged.
    if (IsGoldChosen() && rType_ <= Wash::Gold) rType_ = Wash::Gold;
    if (!IsGoldChosen() && rType_ < Wash::Gold) rType_ = FreeOrMaterial();
    Listed<int32_t> washed;
    // ShowLines hides the first stat until it has been rolled, so the loop below would pass over
    // it. That is why its number is added by hand.
    if (WashedLines::Of(piece->thing)[0].property == 0) washed.push_back(0);  // the first stat has never been rolled
    if (LinesOf(*piece) == 0) SetActive(lines_[0].lock, false);
    // Collects the stats that are shown and not locked: with three stats and number 1 locked, the
    // request carries 0 and 2.
    for (int i = 0; i < most; ++i)
      if (lines_[size_t(i)].IsThere() && !lines_[size_t(i)].IsLocked()) washed.push_back(KeyOf(lines_[size_t(i)].lock));
    Send(WashPiece{piece->slot, piece->Config()->WeaponType, int(rType_), washed});
  }
};
REGISTER(RefinementMainPanel);
