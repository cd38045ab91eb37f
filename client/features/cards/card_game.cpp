#include "core/config/system_cfg.h"
#include "core/open_with.h"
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
  WIDGET(Rect, looks);      // one for each CARD_STATE; the first is the face of a turned card
  WIDGET(SImage, photo);    // on that face
  WIDGET(Rect, effect);
  WIDGET(Rect, icon, "ground");  // behind the number
  WIDGET(Text, icon_num);
};
class BubuweiyingCell : public CellOf<BubuweiyingCellManifest> {};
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
// The picture of a prize on its way from its card.
class CardItemCell : public CellOf<CardItemCellManifest> {
 public:
  FIELD(Ref<SimpleTween>, m_tween);
  void Init() override {
    if (m_tween)
      m_tween->finished.AddOnce({this, [this] {
        SetPhoto(ui.photo, "");
        pool->PutItem(node);
      }});
  }
};
REGISTER(CardItemCell);

struct BubuweiyingPanelManifest {
  WIDGET(LoopVerticalScrollView, board, BubuweiyingCell);
  WIDGET(LoopVerticalScrollView, infoView, BubuweiyingInfoCell);
  WIDGET(Text, levelText);
  WIDGET(Text, hammer);
  WIDGET(Text, maxText);
  WIDGET(Text, time);                    // until the next hammer
  WIDGET(TriggerListener, bossPrizeBtn);
  WIDGET(TriggerListener, allPirzeBtn);  // for turning all cards
  WIDGET(TriggerListener, passPrizeBtn);
  WIDGET(LoopViewPool, m_itemPool);
  WIDGET(Rect, m_content);               // where pictures fly,
  WIDGET(Rect, finish);                  // and where they end
};

// The game of cards. The server deals 36 of them and decides what each tap does; this shows its records.
class BubuweiyingPanel : public UIBase {
  HANDLER(OnClickCard);   // a turned one
  HANDLER(OnCardDrawed);  // one that may be turned
  HANDLER(OnCardUnlock);  // a locked one: some servers open it then
  HANDLER(DoPrize);
  HANDLER(DoBuyHammer);

  static constexpr int Cards = 36;
  BubuweiyingPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  Ref<CardCloneCfgLoader> m_cardCloneLoader = ConfigManager::Get<CardCloneCfgLoader>();

  void Init() override {
    ReadManifest(ui);
    ui.board->SetHandler({this, &BubuweiyingPanel::ShowCard});
    ui.infoView->SetHandler({this, &BubuweiyingPanel::ShowLine});
    SetText(ui.maxText, "/" + std::to_string(MaxHammers()));
    BindingPropsToText(ui.hammer, m_player, "{0}", {"@CardHammer"});
  }
  void OnStart() override {
    if (BoardCards::Of(m_player).Count() == 0) Send(AskForCards());
    else ShowBoard();
    ShowLog();
    ShowRecovery();
  }
  void Register() override {
    Listen<CardsAnswer>({this, &BubuweiyingPanel::OnResponse});
    Listen<CardRefused>({this, &BubuweiyingPanel::OnRefused});
    Listen<CardPrizeTaken>({this, &BubuweiyingPanel::OnPrize});
    Listen<CardsOver>({this, &BubuweiyingPanel::OnFinish});
    Listen<CardEmptied>({this, [this](const CardEmptied& emptied) { Fly(emptied.card); }});
    Listen(m_player, prop::CardRecover, {this, &BubuweiyingPanel::ShowRecovery});
    Listen<BoardCards>(m_player, {this, &BubuweiyingPanel::OnCardChange});
    Listen<BoardValues>(m_player, {this, &BubuweiyingPanel::ShowLevel});
    Listen<BoardLog>(m_player, {this, &BubuweiyingPanel::ShowLog});
  }

  static int Setting(const char* key) { return ParseInt(SystemValue("cardclone", key)); }
  static int MaxHammers() { return Setting("cardclone_maxhammer"); }
  int Level() const { return BoardValues::Of(m_player)[CARD_ASSIST_LEVEL].value; }
  BoardCards CardAt(int index) const { return BoardCards::Of(m_player)[index]; }
  static DropItem PrizeOf(const BoardCards& card) {
    std::vector<DropItem> items;
    GameItemUtil::SerializeItemString(card.items, items);
    return items.empty() ? DropItem() : items.front();
  }

  // ---- the board

  void ShowBoard() {
    ShowLevel();
    ui.board->Resume(Cards);
  }
  void ShowLevel() {
    SetText(ui.levelText,
        GameItemUtil::GetLanguageThenFormat("BubuweiyingPanel_3", {Level(), m_cardCloneLoader->MaxLevel}));
    ShowPrizes();
  }
  void ShowCard(Ref<LoopViewPoolCell> cell, int index) {
    auto& widgets = cell.As<BubuweiyingCell>()->ui;
    const BoardCards card = CardAt(index);
    const auto& looks = widgets.looks->node->Children();
    for (int state = 0; state < int(looks.size()); ++state) looks[size_t(state)]->SetActive(state == card.state);
    // the flash of a turned one ends by itself, also when what lay there has gone at once
    if (card.State() != CARD_STATE::CARD_STATE_DRAWED) SetActive(widgets.effect, false);
    std::string photo, number;
    if (card.State() == CARD_STATE::CARD_STATE_DRAWED) std::tie(photo, number) = FaceOf(card);
    SetPhoto(widgets.photo, photo);
    SetActive(widgets.photo, !photo.empty());
    SetActive(widgets.icon, !number.empty());
    SetText(widgets.icon_num, number);
  }
  std::pair<std::string, std::string> FaceOf(const BoardCards& card) const {  // its picture and number
    int currency, amount;
    switch (card.Type()) {
      case CARD_TYPE::CARD_TYPE_PAID_PRIZE: {
        const DropItem prize = PrizeOf(card);
        const auto row = GameItemUtil::GetItemMainCfg(prize.ItemID);
        const bool isForSale = ConfigManager::Get<CardPrizeCfgLoader>()->GetNeedCapital(card.prize, currency, amount);
        return {row ? row->Photo : "", isForSale ? std::to_string(prize.Count) : ""};
      }
      case CARD_TYPE::CARD_TYPE_MONSTER:
      case CARD_TYPE::CARD_TYPE_BOSS:
        return {m_cardCloneLoader->GetPhoto(Level(), card.card), std::to_string(card.price)};
      case CARD_TYPE::CARD_TYPE_EXIT: return {m_cardCloneLoader->GetPhoto(Level(), card.card), ""};
      default: return {};
    }
  }
  void OnCardChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column, const Variant&) {
    const bool isAdded = change == NetObjectRecordChangeTypes::AddRow,
               isSet = change == NetObjectRecordChangeTypes::SetValue;
    const bool isState = isSet && column == BoardCards::Column(&BoardCards::state);
    if (!isAdded && !isState && !(isSet && column == BoardCards::Column(&BoardCards::card))) return;
    ui.board->Change(row);
    if (isAdded && row == 0) ShowPrizes();
    const BoardCards card = CardAt(row);
    if (!isState || card.State() != CARD_STATE::CARD_STATE_DRAWED) return;
    if (card.Type() != CARD_TYPE::CARD_TYPE_NONE && card.Type() != CARD_TYPE::CARD_TYPE_EXIT) Reveal(row, card);
    ShowPrizes();
  }
  void Reveal(int index, const BoardCards& card) {
    const auto cell = ui.board->GetCell<BubuweiyingCell>(index);
    if (!cell || !cell->ui.effect) return;
    SetActive(cell->ui.effect, true);
    PlayUIEffect(m_cardCloneLoader->GetEffect(Level(), card.card), cell->ui.effect, SortTypeEnum::FRONT, true);
  }

  // ---- taps

  void OnCardDrawed(int, Ref<Node> button) {
    const int index = ui.board->GetIndex(button);
    if (index >= 0 && CardAt(index).State() == CARD_STATE::CARD_STATE_UNLOCK) Send(TurnCard{index});
  }
  void OnCardUnlock(int, Ref<Node> button) {
    if (const int index = ui.board->GetIndex(button); index >= 0) Send(TurnCard{index});
  }
  void OnClickCard(int, Ref<Node> button) {
    const int index = ui.board->GetIndex(button);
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
  bool HasPrizes() const {
    for (const BoardCards& card : BoardCards::Of(m_player))
      if (card.Type() == CARD_TYPE::CARD_TYPE_FREE_PRIZE || card.Type() == CARD_TYPE::CARD_TYPE_PAID_PRIZE) return true;
    return false;
  }
  void Sell(int index, const BoardCards& card) {
    if (!ConfigManager::Get<CardPrizeCfgLoader>()->GetConfig(card.prize)) return;
    const DropItem prize = PrizeOf(card);
    OpenWith("HammerBuyPanel", "InitData", {index, card.prize, prize.ItemID, prize.Count});
  }
  void DoBuyHammer(int, Ref<Node>) {
    if (m_player->Get(prop::CardHammer) < MaxHammers()) SellHammers();
    else GameItemUtil::ShowSystemMessageByLanguage("system_91000061");
  }
  static void SellHammers() { OpenWith("HammerBuyPanel", "InitData"); }

  // ---- the three prizes of a board

  Ref<TriggerListener> ButtonOf(PRIZE_TYPE prize) const {
    return prize == PRIZE_TYPE::BOSS_KILLED_PRIZE ? ui.bossPrizeBtn
        : prize == PRIZE_TYPE::ALL_PASSED_PRIZE   ? ui.passPrizeBtn
                                                  : ui.allPirzeBtn;
  }
  void ShowPrizes() {
    constexpr int glow = 8000034;
    const auto values = BoardValues::Of(m_player);
    for (int i = 0; i <= int(PRIZE_TYPE::ALL_PASSED_PRIZE); ++i) {
      const auto prize = PRIZE_TYPE(i);
      const Ref<TriggerListener> button = ButtonOf(prize);
      SetGrey(button, HasTaken(values, prize));
      if (!HasTaken(values, prize) && HasEarned(values, prize))
        PlayUIEffect(glow, {button->node, "effect"}, SortTypeEnum::FRONT);
      else StopUIEffect(glow, {button->node, "effect"});
    }
  }
  void DoPrize(int type) {
    constexpr const char* notYet[] = {"system_91000059", "system_91000060", "system_91000058"};
    const auto values = BoardValues::Of(m_player);
    const auto prize = PRIZE_TYPE(type);
    // first: each comes once a day, also when another level begins
    if (HasTaken(values, prize)) GameItemUtil::ShowSystemMessageByLanguage("system_91000057");
    else if (!HasEarned(values, prize)) GameItemUtil::ShowSystemMessageByLanguage(notYet[type]);
    else Send(TakeCardPrize{type});
  }

  // ---- hammers come back

  void ShowRecovery() {
    const int64_t interval = Setting("cardclone_Hammer_intervaltime") * 60, end = m_player->Get(prop::CardRecover);
    const int64_t left = std::max<int64_t>(0, (end - ServerTimeManager::GetServerTime()) / 1000);
    const int64_t next = interval > 0 && left > 0 ? (left - 1) % interval + 1 : left;
    SetActive(ui.time, left > 0);  // none is missing
    ShowTimeLeft(ui.time, left > 0 ? ServerTimeIn(double(next)) : 0,
        {.form = TimeForm::Minutes, .text = "BubuweiyingPanel_2", .onOver = {this, &BubuweiyingPanel::ShowRecovery}});
  }

  // ---- what has happened

  void ShowLog() {
    const int lines = BoardLog::Of(m_player).Count();
    ui.infoView->Resume(std::min(lines, 30));
    if (lines > 0) ui.infoView->Movement(std::min(lines, 30) - 1);
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, int index) {
    const auto log = BoardLog::Of(m_player);
    const BoardLog line = log[std::max(0, log.Count() - 30) + index];
    std::vector<Variant> values;
    for (std::string_view value : Split(line.values, ',')) values.emplace_back(std::string(value));
    const size_t thing = line.text == "system_91000047" ? 0 : line.text == "system_91000048" ? 1 : values.size();
    if (thing < values.size()) values[thing] = GameItemUtil::GetItemName(ParseInt(values[thing].GetString()));
    auto& widgets = cell.As<BubuweiyingInfoCell>()->ui;
    SetText(widgets.timeText, line.time);
    SetText(widgets.contentText, GameItemUtil::GetLanguageThenFormat(line.text, values));
  }

  // ---- the server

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
    ShowPrizes();
  }
  void OnPrize(const CardPrizeTaken& taken) {
    ShowPrizes();
    const bool isKnown = taken.prize >= 0 && taken.prize <= int(PRIZE_TYPE::ALL_PASSED_PRIZE);
    const Ref<Node> picture = isKnown ? ButtonOf(PRIZE_TYPE(taken.prize))->node->Find("icon") : nullptr;
    const Ref<Image> image = picture ? picture->Get<Image>() : nullptr;
    OpenWith("BoxOpenUIPanel", "Init", {image && image->sprite ? image->sprite->name : "", taken.things});
  }
  void OnFinish() {
    if (!node->IsActive()) return;
    GameItemUtil::ShowSystemMessageByLanguage("system_91000062");
    Close();
  }

  // ---- prizes fly off their cards

  void Fly(int index) {
    const auto row = GameItemUtil::GetItemMainCfg(PrizeOf(CardAt(index)).ItemID);
    const Ref<Node> from = ui.board->GetRect(index);
    const Ref<CardItemCell> cell = row && from && ui.m_itemPool ? ui.m_itemPool->FetchItem<CardItemCell>() : nullptr;
    if (!cell) return;
    cell->node->SetParent(ui.m_content->node);
    cell->node->SetActive(true);
    SetPhoto(cell->ui.photo, row->Photo);
    auto place = [&](const Ref<Node>& of) { return Vec2(ui.m_content->node->ToLocal(of->Position())); };
    cell->m_tween->Reset();
    cell->m_tween->SetTweenPosition({place(from), place(ui.finish->node)});
    cell->m_tween->Play();
  }
};
REGISTER(BubuweiyingPanel);
