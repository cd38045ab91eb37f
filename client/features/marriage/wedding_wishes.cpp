/*
 * Offers gold and flower gifts in one grid, sends the chosen gift to the bride or groom, and shows
 * the scene's log of wishes. OnStart fills both lists and asks for the couple. Until OnCouple has
 * the answer there is no receiver, and Bless sends nothing. The selection lives in the panel,
 * while each line of the log is read from the scene's Blessings record when it is drawn, so the
 * record's listener just tells the list which row has changed.
 */
#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "things/things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct MarriageZSZFPanelGiftCellManifest {
  WIDGET(Text, name_text);
  WIDGET(Rect, confirm);        // shown if it is selected
  WIDGET(Rect, select_border);
};
class MarriageZSZFPanelGiftCell : public CellOf<MarriageZSZFPanelGiftCellManifest> {};
REGISTER(MarriageZSZFPanelGiftCell);

struct MarriageZSZFPanelRecordCellManifest {
  WIDGET(Text, record_text);
};
class MarriageZSZFPanelRecordCell : public CellOf<MarriageZSZFPanelRecordCellManifest> {};
REGISTER(MarriageZSZFPanelRecordCell);

struct MarriageZSZFPanelManifest {
  WIDGET(LoopVerticalScrollView, m_GiftLVSV, MarriageZSZFPanelGiftCell);
  WIDGET(LoopVerticalScrollView, m_RecordLVSV, MarriageZSZFPanelRecordCell);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, blessBtn);
  WIDGET(Rect, leftplayer);
  WIDGET(Rect, rightplayer);
};

// Lets a guest send a wish to the bride or groom, with gold or flowers. All guests see it.
class MarriageZSZFPanel : public UIBase {
  HANDLER(OnGiftCellClick);
  HANDLER(OnPlayerIconClick);
  using Changes = NetObjectRecordChangeTypes;

  MarriageZSZFPanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  Ref<MarryWishesCfgLoader> marryWishLoader_ = ConfigManager::Get<MarryWishesCfgLoader>();
  int64_t groom_ = 0, bride_ = 0, receiver_ = 0;
  // An index into the grid's cells, not into a table. GiftAt turns it into a gift.
  int selectIndex_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.blessBtn, {this, &MarriageZSZFPanel::Bless});
    ui.m_GiftLVSV->SetHandler({this, &MarriageZSZFPanel::ShowGift});
    ui.m_RecordLVSV->SetHandler({this, &MarriageZSZFPanel::ShowBlessing});
  }
  void OnStart() override {
    constexpr int seen = 7;  // the number of visible lines of the log
    selectIndex_ = 0;
    // Forgets the couple from an earlier opening, so that no wish goes to them before the new
    // answer arrives.
    groom_ = bride_ = receiver_ = 0;
    const auto gold = marryWishLoader_->GetCfgList(MarryWishesCfg::Gold);
    const auto flowers = marryWishLoader_->GetCfgList(MarryWishesCfg::Flowers);
    // Two cells for each row of the longer column. With 3 gold gifts and 5 flowers there are 10
    // cells, and cells 6 and 8 have no gift.
    if (gold && flowers) ui.m_GiftLVSV->Resume(2 * int(std::max(gold->size(), flowers->size())));
    const int count = Blessings::Of(scene_).Count();
    // With 20 wishes the second argument is 13, which leaves the last seven. With fewer than
    // seven, max keeps it at 0.
    ui.m_RecordLVSV->Resume(count, std::max(0, count - seen));
    if (count > 0) ui.m_RecordLVSV->Movement(count - 1);
    Send(SeeWeddingCouple());
  }
  void Register() override {
    Listen<WeddingCouple>({this, &MarriageZSZFPanel::OnCouple});
    Listen<Blessings>(scene_, {this, &MarriageZSZFPanel::OnLogChange});
  }

  // ---- gifts: gold in the first column, flowers in the second

  Row<MarryWishesCfg> GiftAt(int index) const {
    // Even cells are gold and odd ones flowers. Cell 5 is a flower, at position 5 / 2 = 2, counted
    // from 0.
    return marryWishLoader_->GetCfg(index % 2 == 0 ? MarryWishesCfg::Gold : MarryWishesCfg::Flowers, index / 2);
  }
  std::string NameOf(const MarryWishesCfg& gift) const {
    return gift.Type == MarryWishesCfg::Gold ? GameItemUtil::GetLanguageThenFormat("buy_god_ui_01", {gift.GoldCoin})
                                             : GetLanguageText(Format("name_{0}", {gift.Rose}));
  }
  void ShowGift(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<MarriageZSZFPanelGiftCell>()->ui;
    const auto gift = GiftAt(index);
    // The shorter column leaves cells without a gift. Their border is hidden, and the return keeps
    // the null row from being read.
    SetActive(its.select_border, bool(gift));
    if (!gift) return;
    SetActive(its.confirm, index == selectIndex_);
    SetText(its.name_text, NameOf(*gift));
  }
  void OnGiftCellClick(int, Ref<Node> button) {
    // The old index is kept so that just two cells need a redraw: the one that loses the mark and
    // the one that gains it.
    const int before = std::exchange(selectIndex_, ui.m_GiftLVSV->GetIndex(button));
    if (before == selectIndex_) return;
    ui.m_GiftLVSV->Change(before);
    ui.m_GiftLVSV->Change(selectIndex_);
  }

  // ---- the receiver

  void OnCouple(const WeddingCouple& couple) {
    // The man is on the left and the woman on the right. OnPlayerIconClick relies on the same
    // sides.
    for (auto& [frame, spouse] : {std::pair(ui.leftplayer, couple.man), {ui.rightplayer, couple.woman}}) {
      Couple::ShowSex({frame->node, "person/icon"}, spouse.sex);
      SetText({frame->node, "person/name"}, PlainText(spouse.name));
    }
    // Both IDs must be set before Choose, which compares the receiver with them to place the mark.
    groom_ = couple.man.role;
    bride_ = couple.woman.role;
    // The player may have chosen already, because each opening of the panel asks for the couple.
    Choose(receiver_ == bride_ ? bride_ : groom_);
  }
  void OnPlayerIconClick(int, Ref<Node> frame) { Choose(frame->IsBelow(ui.leftplayer->node) ? groom_ : bride_); }
  void Choose(int64_t partner) {
    receiver_ = partner;
    SetActive({ui.leftplayer->node, "person/select"}, partner == groom_);
    SetActive({ui.rightplayer->node, "person/select"}, partner == bride_);
  }
  void Bless() {
    const auto gift = GiftAt(selectIndex_);
    // The position is sent counting from 1: cell 5 gives 5 / 2 + 1 = 3.
    if (receiver_ > 0 && gift) Send(BlessSpouse{gift->Type, receiver_, selectIndex_ / 2 + 1});
  }

  // ---- the log of gifts

  void OnLogChange(Ref<NetObject>, const std::string&, Changes change, int row, int, const Variant&) {
    // Row numbers of the record are also the indexes of the list, so each change can be passed on
    // with the same number.
    if (change == Changes::RemoveRow) ui.m_RecordLVSV->Remove(row);
    if (change == Changes::SetValue) ui.m_RecordLVSV->Change(row);
    if (change != Changes::AddRow) return;
    // The row must be in the list before the list can move to it. Only new wishes move the list;
    // changed or removed ones leave it where it is.
    ui.m_RecordLVSV->Add(row);
    ui.m_RecordLVSV->Movement(row);
  }
  void ShowBlessing(Ref<LoopViewPoolCell> cell, int index) {
    const Blessings blessing = Blessings::Of(scene_)[index];
    // The log stores the position counting from 1, as Bless sends it, but the loader counts from
    // 0.
    const auto gift = marryWishLoader_->GetCfg(blessing.gift, blessing.position - 1);
    // Cells are used again for other rows, so this also turns a cell back on that was hidden for
    // an unknown gift.
    cell->node->SetActive(bool(gift));
    if (!gift) return;
    const std::string color = gift->Type == MarryWishesCfg::Gold
        ? "#C32727FF"
        : GetLanguageText(Format("color_{0}", {FindLook(gift->Rose).color}));
    const std::string what = Format("<color={0}>{1}</color>", {color, NameOf(*gift)});
    // The gift's own row names the sentence, which is filled with the sender, the receiver and the
    // coloured gift, after the time.
    SetText(cell.As<MarriageZSZFPanelRecordCell>()->ui.record_text,
        ServerTimeManager::ConvertDoubleToDateTime(blessing.time).ToString("HH:mm") +
            GameItemUtil::GetLanguageThenFormat(
                gift->Language, {PlainText(blessing.name), PlainText(blessing.otherName), what}));
  }
};
REGISTER(MarriageZSZFPanel);
