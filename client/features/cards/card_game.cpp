/*
 * Shows a board of 36 cards from the server's records and turns taps into requests. Nothing here
 * changes a card: a tap sends TurnCard or StepOnCard, and the board is redrawn when the BoardCards
 * records change. If there are no cards on opening, the panel asks for them and draws the board
 * once the Refreshed answer arrives. The prize buttons, the hammer countdown and the log likewise
 * follow the player's properties and records. Prize pictures borrow a cell from a pool, fly over
 * the panel and give the cell back when their tween ends.
 */
#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "hud/chat/chat_view.h"
#include "net/network_manager.h"
#include "properties/cards.h"
#include "records/cards.h"
#include "tables/card_clones.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/effects/ui_effect.h"
#include "things/things.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct BubuweiyingCellManifest {
  WIDGET(Rect, icon);  // contains the number
  WIDGET(Text, icon_num);
  WIDGET(Rect, effect, "effect");
};
// The first child is always shown. After it comes one child for each CARD_STATE; the first of these is the front of a
// turned card.
class BubuweiyingCell : public CellOf<BubuweiyingCellManifest> {
 public:
  double flashesUntil = 0;  // so that the prize stays visible for a moment, even if it is gone at once
  // flashesUntil is not cleared here. ShowCard calls Reset first and only then compares that time
  // with the clock, so clearing it would cut a flash short at the next redraw.
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetText(ui.icon_num, "");
  }
};
REGISTER(BubuweiyingCell);

struct BubuweiyingInfoCellManifest {
  WIDGET(Text, timeText);
  WIDGET(Text, contentText);
};
class BubuweiyingInfoCell : public CellOf<BubuweiyingInfoCellManifest> {};
REGISTER(BubuweiyingInfoCell);

struct CardItemCellManifest {
  WIDGET(SImage, photo);
};
// A prize that flies from its card.
class CardItemCell : public CellOf<CardItemCellManifest> {
 public:
  FIELD(Ref<SimpleTween>, m_tween);
  FIELD(std::vector<Curve>, m_itemAni);  // the first one is the flight path
  FIELD(Ref<LoopViewPool>, m_pool);      // none: returns to the pool that it came from
  void Init() override {
    // The cell brings itself back to a pool when its flight ends, so Fly doesn't have to keep
    // track of it.
    if (m_tween)
      m_tween->finished.AddOnce({this, [this] {
        // Cleared before the cell goes back, so that its next flight doesn't start with this
        // picture.
        SetPhoto(ui.photo, "");
        (m_pool ? m_pool : pool)->PutItem(node);
      }});
  }
};
REGISTER(CardItemCell);

struct BubuweiyingPanelManifest {
  WIDGET(LoopScrollView, m_scrollView, BubuweiyingCell, "HorizontalScrollView");
  WIDGET(ChatView, infoView, BubuweiyingInfoCell);
  WIDGET(Text, levelText);
  WIDGET(Text, hammer, "Btns/Detailed/hammer");
  WIDGET(Text, m_recoverText, "Btns/Detailed/time");  // the time until the next hammer
  WIDGET(Text, maxText);
  WIDGET(Image, bossPrizeBtn);   // the prize for the boss
  WIDGET(Image, passPrizeBtn);   // the prize for turning all cards
  WIDGET(Image, allPirzeBtn);    // the prize for all levels
  WIDGET(Rect, bossUIeffect);
  WIDGET(Rect, passUIeffect);
  WIDGET(Rect, allUIeffect);
  WIDGET(Image, bossPrizeImage);
  WIDGET(Image, passPrizeImage);
  WIDGET(Image, allPirzeImage);
  WIDGET(LoopViewPool, m_itemPool);
  WIDGET(Rect, m_content);       // where pictures fly
};

// The card game. The server deals 36 cards and decides what each tap does. This panel shows the server's records.
class BubuweiyingPanel : public UIBase {
  HANDLER(OnClickCard);   // for a turned card
  HANDLER(OnCardDrawed);  // for a card that the player may turn
  HANDLER(OnCardUnlock);  // for a locked card, which some servers open at a tap
  HANDLER(DoPrize);       // the button's name says which prize
  HANDLER(DoBuyHammer);
  HANDLER(OnExit);
  FIELD(Vec2, finish);    // where flying pictures end

  // One line of the log, ready to show: context is already translated, with item names in place of
  // their IDs.
  struct CardInfo {
    std::string time, context;
  };
  // ShowBoard asks for this many cells without counting the records, so the number must match what
  // the server deals.
  static constexpr int Cards = 36;
  static constexpr double Flash = 1.5;  // seconds that a turned card flashes
  static constexpr size_t MostLines = 30;
  BubuweiyingPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<CardCloneCfgLoader> cardCloneLoader_ = ConfigManager::Get<CardCloneCfgLoader>();
  std::deque<CardInfo> infoList_;  // the oldest line comes first
  int64_t nextHammer_ = 0;         // when the next hammer arrives

  void Init() override {
    ReadManifest(ui);
    ui.m_scrollView->SetHandler({this, &BubuweiyingPanel::ShowCard});
    ui.infoView->SetHandler({this, &BubuweiyingPanel::ShowLine});
    SetText(ui.maxText, "/" + std::to_string(MaxHammers()));
    BindingPropsToText(ui.hammer, player_, "{0}", {"@CardHammer"});
    // Lines that are already in the records are read here, and later ones arrive through
    // OnInfoChange. The deque is filled first because Resume needs its final size.
    for (const BoardLog& row : BoardLog::Of(player_)) AddLine(row);
    ui.infoView->Resume(int(infoList_.size()));
  }
  void OnStart() override {
    // Forgets the countdown of an earlier opening, which could otherwise make ShowRecovery return
    // early.
    nextHammer_ = 0;
    if (BoardCards::Of(player_).Count() == 0) Send(AskForCards());
    else ShowBoard();
    ShowRecovery();
  }
  void Register() override {
    Listen<CardsAnswer>({this, &BubuweiyingPanel::OnResponse});
    Listen<CardRefused>({this, &BubuweiyingPanel::OnRefused});
    Listen<CardPrizeTaken>({this, &BubuweiyingPanel::OnPrize});
    Listen<CardsOver>({this, &BubuweiyingPanel::OnFinish});
    Listen<CardEmptied>({this, [this](const CardEmptied& emptied) { Fly(emptied.card); }});
    Listen(player_, prop::CardRecover, {this, &BubuweiyingPanel::ShowRecovery});
    Listen<BoardCards>(player_, {this, &BubuweiyingPanel::OnCardChange});
    Listen<BoardValues>(player_, {this, &BubuweiyingPanel::ShowLevel});
    Listen<BoardLog>(player_, {this, &BubuweiyingPanel::OnInfoChange});
  }
  void OnExit() { Close(); }

  static int Setting(const char* key) { return ParseInt(SystemValue("cardclone", key)); }
  static int MaxHammers() { return Setting("cardclone_maxhammer"); }
  int Level() const { return BoardValues::Of(player_)[CARD_ASSIST_LEVEL].value; }
  BoardCards CardAt(int index) const { return BoardCards::Of(player_)[index]; }
  // A card keeps its items as text, and only the first item counts. An empty list gives a default
  // DropItem, so FaceOf and Fly both allow for an ID without a table row.
  static DropItem PrizeOf(const BoardCards& card) {
    std::vector<DropItem> items;
    GameItemUtil::SerializeItemString(card.items, items);
    return items.empty() ? DropItem() : items.front();
  }

  // ---- the board

  void ShowBoard() {
    ShowLevel();
    ShowPrizes();
    ui.m_scrollView->Resume(Cards);
  }
  void ShowLevel() {
    SetText(
        ui.levelText, GameItemUtil::GetLanguageThenFormat("BubuweiyingPanel_3", {Level(), cardCloneLoader_->MaxLevel}));
  }
  // Redraws one cell from its record. The children after the first stand for the states: a card
  // with state 2 shows child 3 and hides the others. Only a turned card goes on to get a face from
  // FaceOf, where an empty string hides the picture or the number.
  void ShowCard(Ref<LoopViewPoolCell> cell, int index) {
    cell->Reset();
    const Ref<BubuweiyingCell> place = cell.As<BubuweiyingCell>();
    auto& its = place->ui;
    const BoardCards card = CardAt(index);
    const bool isTurned = card.State() == CARD_STATE::CARD_STATE_DRAWED;
    for (const Ref<Node>& part : cell->node->Children()) {
      // While the flash lasts, the effect's node is left as it is, so a redraw doesn't hide it.
      // The delayed Change draws the cell again after 1.5 seconds, when the flash is over and the
      // node follows the state like its siblings.
      const bool flashes = FrameClock::Now() < place->flashesUntil && its.effect && part == its.effect->node;
      // Some effects don't end by themselves.
      if (flashes) CallLater(Flash, {this, [this, index] { ui.m_scrollView->Change(index); }});
      else if (part->SiblingIndex() > 0) part->SetActive(part->SiblingIndex() == card.state + 1);
    }
    // Done before the early return, or a reused cell could keep the picture of the card that it
    // showed before.
    SetPhoto({cell->node, "photo"}, "");
    if (!isTurned) return;
    const auto [photo, number] = FaceOf(card);
    const Ref<Node> face = cell->node->Child(1);
    SetPhoto(face, photo);
    SetActive(face, !photo.empty());
    SetActive(its.icon, !number.empty());
    SetText(its.icon_num, number);
  }
  std::pair<std::string, std::string> FaceOf(const BoardCards& card) const {  // the card's picture and number
    int currency, amount;
    switch (card.Type()) {
      case CARD_TYPE::CARD_TYPE_PAID_PRIZE: {
        const DropItem prize = PrizeOf(card);
        const auto row = GameItemUtil::GetItemMainCfg(prize.ItemID);
        // The currency and the amount aren't used. Only the result matters: a prize that costs
        // nothing shows its picture without a count.
        const bool isForSale = ConfigManager::Get<CardPrizeCfgLoader>()->GetNeedCapital(card.prize, currency, amount);
        return {row ? row->Photo : "", isForSale ? std::to_string(prize.Count) : ""};
      }
      case CARD_TYPE::CARD_TYPE_MONSTER:
      case CARD_TYPE::CARD_TYPE_BOSS:
        return {cardCloneLoader_->GetPhoto(Level(), card.card), std::to_string(card.price)};
      case CARD_TYPE::CARD_TYPE_EXIT: return {cardCloneLoader_->GetPhoto(Level(), card.card), ""};
      // Two empty strings make ShowCard hide both the face and the number.
      default: return {};
    }
  }
  // Three changes matter: a new row, a new state and a new card value. The row number serves
  // directly as the cell's index. Only a state that changes to DRAWED can lead to Reveal, so a
  // card that is added already turned appears without a flash.
  void OnCardChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column, const Variant&) {
    const bool isAdded = change == NetObjectRecordChangeTypes::AddRow,
               isSet = change == NetObjectRecordChangeTypes::SetValue;
    const bool isState = isSet && column == BoardCards::Column(&BoardCards::state);
    if (!isAdded && !isState && !(isSet && column == BoardCards::Column(&BoardCards::card))) return;
    ui.m_scrollView->Change(row);
    // Row 0 stands for a new deal, so the prizes are refreshed once and not for each of the 36
    // rows.
    if (isAdded && row == 0) ShowPrizes();
    const BoardCards card = CardAt(row);
    if (!isState || card.State() != CARD_STATE::CARD_STATE_DRAWED) return;
    if (card.Type() != CARD_TYPE::CARD_TYPE_NONE && card.Type() != CARD_TYPE::CARD_TYPE_EXIT) Reveal(row, card);
    ShowPrizes();
  }
  // Does nothing if the view has no cell for the card. The end of the flash is kept in the cell,
  // where ShowCard finds it if the card changes again in the meantime: a reveal at second 10
  // protects the effect until 11.5.
  void Reveal(int index, const BoardCards& card) {
    const auto cell = ui.m_scrollView->GetCell<BubuweiyingCell>(index);
    if (!cell || !cell->ui.effect) return;
    SetActive(cell->ui.effect, true);
    PlayUIEffect(cardCloneLoader_->GetEffect(Level(), card.card), cell->ui.effect, SortTypeEnum::FRONT, true);
    cell->flashesUntil = FrameClock::Now() + Flash;
  }

  // ---- taps on cards

  void OnCardDrawed(int, Ref<Node> button) {
    const int index = ui.m_scrollView->GetIndex(button);
    if (index >= 0 && CardAt(index).State() == CARD_STATE::CARD_STATE_UNLOCK) Send(TurnCard{index});
  }
  // Unlike OnCardDrawed, this doesn't look at the card's state. The request goes out for any valid
  // index, and the server decides.
  void OnCardUnlock(int, Ref<Node> button) {
    if (const int index = ui.m_scrollView->GetIndex(button); index >= 0) Send(TurnCard{index});
  }
  // The card's type decides what a tap means. Monsters, bosses and exits ask first and then send
  // StepOnCard; a paid prize opens the panel that sells it; other types do nothing.
  void OnClickCard(int, Ref<Node> button) {
    const int index = ui.m_scrollView->GetIndex(button);
    const BoardCards card = CardAt(index);
    if (index < 0 || card.State() != CARD_STATE::CARD_STATE_DRAWED) return;
    switch (card.Type()) {
      case CARD_TYPE::CARD_TYPE_MONSTER:
      case CARD_TYPE::CARD_TYPE_BOSS:
        return Ask(index, GameItemUtil::GetLanguageThenFormat("system_91000040", {card.price}));
      case CARD_TYPE::CARD_TYPE_PAID_PRIZE: return Sell(index, card);
      case CARD_TYPE::CARD_TYPE_EXIT:
        return Ask(index, GetLanguageText(HasPrizes() ? "system_91000038" : "system_91000039"));
      default: return;
    }
  }
  void Ask(int index, const std::string& question) {
    GameItemUtil::CommonMessage({this, [index] { Send(StepOnCard{index}); }}, {}, question);
  }
  // Looks at the types alone and not at the states, so the question at the exit changes as long as
  // one record has a prize type.
  bool HasPrizes() const {
    for (const BoardCards& card : BoardCards::Of(player_))
      if (card.Type() == CARD_TYPE::CARD_TYPE_FREE_PRIZE || card.Type() == CARD_TYPE::CARD_TYPE_PAID_PRIZE) return true;
    return false;
  }
  void Sell(int index, const BoardCards& card) {
    if (!ConfigManager::Get<CardPrizeCfgLoader>()->GetConfig(card.prize)) return;
    const DropItem prize = PrizeOf(card);
    // The order must match what HammerBuyPanel::InitData unpacks. The arguments also tell that
    // panel that it isn't selling hammers.
    OpenWith("HammerBuyPanel", "InitData", {index, card.prize, prize.ItemID, prize.Count});
  }
  void DoBuyHammer() {
    if (player_->Get(prop::CardHammer) < MaxHammers()) SellHammers();
    else GameItemUtil::ShowSystemMessageByLanguage("system_91000061");
  }
  static void SellHammers() { OpenWith("HammerBuyPanel", "InitData"); }

  // ---- the three prizes of a board

  struct Prize {
    Ref<Image> button;
    Ref<Rect> effect;
    Ref<Image> picture;
  };
  // ShowPrizes and OnPrize use a prize type as the index, so a new type needs its entry at the
  // same position.
  std::array<Prize, 3> Prizes() const {  // indexed by PRIZE_TYPE
    return {{{ui.bossPrizeBtn, ui.bossUIeffect, ui.bossPrizeImage},
        {ui.passPrizeBtn, ui.passUIeffect, ui.passPrizeImage}, {ui.allPirzeBtn, ui.allUIeffect, ui.allPirzeImage}}};
  }
  void ShowPrizes() {
    constexpr int glow = 8000034;
    const auto values = BoardValues::Of(player_);
    const auto prizes = Prizes();
    for (size_t i = 0; i < prizes.size(); ++i) {
      // A taken prize is grey and doesn't glow, an earned one glows until it is taken, and one
      // that isn't earned yet does neither. Stopping the effect in the other cases removes a glow
      // left by an earlier call.
      const bool isTaken = HasTaken(values, PRIZE_TYPE(i));
      SetGrey(prizes[i].button, isTaken);
      if (!isTaken && HasEarned(values, PRIZE_TYPE(i))) PlayUIEffect(glow, prizes[i].effect, SortTypeEnum::FRONT);
      else StopUIEffect(glow, prizes[i].effect);
    }
  }
  void DoPrize(int, Ref<Node> button) {
    constexpr const char* notYet[] = {"system_91000059", "system_91000060", "system_91000058"};
    const int type = KeyOf(button);
    // The type comes from a node's name, so it is checked before it is used as an index into
    // notYet.
    if (type < 0 || type > int(PRIZE_TYPE::ALL_PASSED_PRIZE)) return;
    const auto values = BoardValues::Of(player_);
    if (!HasEarned(values, PRIZE_TYPE(type))) GameItemUtil::ShowSystemMessageByLanguage(notYet[type]);
    else if (HasTaken(values, PRIZE_TYPE(type))) GameItemUtil::ShowSystemMessageByLanguage("system_91000057");
    else Send(TakeCardPrize{type});
  }

  // ---- new hammers

  void ShowRecovery() {
    const int64_t interval = Setting("cardclone_Hammer_intervaltime") * 60, end = player_->Get(prop::CardRecover);
    const int64_t now = ServerTimeManager::GetServerTime(), left = (end - now) / 1000;
    if (end > 0 && nextHammer_ > now) return;  // the countdown is still running
    // Reduces the whole remaining time to the part before the next hammer, from 1 up to the
    // interval. With an interval of 600 seconds, 1500 left gives 1499 % 600 + 1 = 300, and 1200
    // left gives 600, where a plain remainder would give 0. Without an interval the whole time is
    // shown, which also avoids a division by zero.
    const int64_t next = left < 1 ? 0 : interval > 0 ? (left - 1) % interval + 1 : left;
    nextHammer_ = next > 0 ? now + next * 1000 : 0;
    SetActive(ui.m_recoverText, true);
    ShowTimeLeft(ui.m_recoverText, nextHammer_,
        {.form = TimeForm::Minutes, .text = "BubuweiyingPanel_2", .onOver = {this, &BubuweiyingPanel::ShowRecovery}});
  }

  // ---- the log of the game

  void AddLine(const BoardLog& row) {
    std::vector<Variant> values;
    for (std::string_view value : Split(row.values, ',')) values.emplace_back(std::string(value));
    // Finds which value is an item ID to be replaced by a name: the first for one text, the second
    // for another. For other texts the index equals the size, so the next line changes nothing;
    // the same check covers a row with too few values.
    const size_t thing = row.text == "system_91000047" ? 0 : row.text == "system_91000048" ? 1 : values.size();
    if (thing < values.size()) values[thing] = GameItemUtil::GetItemName(ParseInt(values[thing].GetString()));
    // Makes room before adding, so the deque never holds more than 30 lines.
    if (infoList_.size() >= MostLines) infoList_.pop_front();
    infoList_.push_back({row.time, GameItemUtil::GetLanguageThenFormat(row.text, values)});
  }
  void OnInfoChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
    if (change == NetObjectRecordChangeTypes::Clear) {
      infoList_.clear();
      ui.infoView->Clear();
    } else if (change == NetObjectRecordChangeTypes::AddRow) {
      // The line must be in the deque before the view gets its new item, because ShowLine reads
      // the deque.
      AddLine(BoardLog::Of(player_)[row]);
      ui.infoView->AddItem();
    }
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, int index) {
    if (index < 0 || index >= int(infoList_.size())) return;
    auto& its = cell.As<BubuweiyingInfoCell>()->ui;
    SetText(its.timeText, infoList_[size_t(index)].time);
    SetText(its.contentText, infoList_[size_t(index)].context);
  }

  // ---- answers of the server

  void OnResponse(const CardsAnswer& its) {
    if (its.answer == CardsAnswer::Refreshed) ShowBoard();
    else if (its.answer == CardsAnswer::Closed) Close();
  }
  void OnRefused(const CardRefused& refused) {
    if (refused.reason == CardRefused::NotEnoughHammers) {
      GameItemUtil::ShowSystemMessageByLanguage("system_91000030");
      SellHammers();
    }
    if (refused.reason == CardRefused::NotEnoughMoney) GameItemUtil::ShowSystemMessageByLanguage("system_91000049");
    // Done for every reason, including those without a message.
    ShowPrizes();
  }
  void OnPrize(const CardPrizeTaken& taken) {
    ShowPrizes();
    const auto prizes = Prizes();
    // A prize number outside the array gives no picture, and the box panel then gets an empty
    // name.
    const Ref<Image> image =
        taken.prize >= 0 && taken.prize < int(prizes.size()) ? prizes[size_t(taken.prize)].picture : nullptr;
    OpenWith("BoxOpenUIPanel", "Init", {image && image->sprite ? image->sprite->name : "", taken.things});
  }
  void OnFinish() {
    // A panel that isn't showing ignores the end of the game and gives no message.
    if (!node->IsActive()) return;
    GameItemUtil::ShowSystemMessageByLanguage("system_91000062");
    Close();
  }

  // ---- prizes that fly off their cards

  void Fly(int index) {
    const auto row = GameItemUtil::GetItemMainCfg(PrizeOf(CardAt(index)).ItemID);
    const Ref<Node> from = ui.m_scrollView->GetRect(index);
    // Everything that can be missing is checked before a cell is fetched, because a fetched cell
    // only goes back when its tween finishes.
    const Ref<CardItemCell> cell = row && from && ui.m_itemPool ? ui.m_itemPool->FetchItem<CardItemCell>() : nullptr;
    if (!cell) return;
    cell->node->SetParent(ui.m_content->node);
    cell->node->SetActive(true);
    SetPhoto(cell->ui.photo, row->Photo);
    cell->m_tween->Reset();
    // The cell is now a child of m_content, so the card's position is converted to that node's
    // local space. Without a curve in m_itemAni a default one is used.
    cell->m_tween->SetTweenPosition({Vec2(ui.m_content->node->ToLocal(from->Position())), finish},
        cell->m_itemAni.empty() ? Curve() : cell->m_itemAni.front());
    cell->m_tween->Play();
  }
};
REGISTER(BubuweiyingPanel);
