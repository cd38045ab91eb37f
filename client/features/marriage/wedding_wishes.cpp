#include "core/texts/markup.h"
#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct MarriageZSZFPanelGiftCellManifest {
  WIDGET(Text, name_text);
  WIDGET(Rect, confirm);        // this one is chosen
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
  WIDGET(TriggerListener, blessBtn);
  WIDGET(Rect, leftplayer);
  WIDGET(Rect, rightplayer);
};

// A guest wishes one of the couple something, and gives gold or flowers with it. Everybody there reads of it.
class MarriageZSZFPanel : public UIBase {
  HANDLER(OnGiftCellClick);
  HANDLER(OnPlayerIconClick);
  MarriageZSZFPanelManifest ui;
  Ref<NetObject> scene = NetObjectManager::Scene();
  Ref<MarryWishesCfgLoader> wishes = ConfigManager::Get<MarryWishesCfgLoader>();
  std::array<int64_t, 2> partners{};
  std::array<std::string, 2> names;
  int64_t m_selectPlasyerID = 0;
  int m_selectIndex = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.blessBtn, {this, &MarriageZSZFPanel::Bless});
    ui.m_GiftLVSV->SetHandler({this, &MarriageZSZFPanel::ShowGift});
    ui.m_RecordLVSV->SetHandler({this, &MarriageZSZFPanel::ShowBlessing});
  }
  void OnStart() override {
    m_selectIndex = 0;
    partners = {};
    m_selectPlasyerID = 0;
    ShowChosen();
    ui.m_GiftLVSV->Resume(2 * std::max(Count(MarryWishesCfg::Gold), Count(MarryWishesCfg::Flowers)));

    ShowLog();
    Send(SeeWeddingCouple());
  }
  void Register() override {
    Listen<WeddingCouple>({this, &MarriageZSZFPanel::OnCouple});
    Listen<Blessings>(scene, {this, &MarriageZSZFPanel::ShowLog});
  }

  // ---- gifts: gold in the first column, flowers in the second

  int Count(int type) const {
    auto gifts = wishes->GetCfgList(type);
    return gifts ? int(gifts->size()) : 0;
  }
  Row<MarryWishesCfg> GiftAt(int index) const {
    return wishes->GetCfg(index % 2 == 0 ? MarryWishesCfg::Gold : MarryWishesCfg::Flowers, index / 2);
  }
  std::string NameOf(const MarryWishesCfg& gift) const {
    return gift.Type == MarryWishesCfg::Gold
        ? std::string(Trim(GameItemUtil::GetLanguageThenFormat("buy_god_ui_01", {gift.GoldCoin})))
        : GameItemUtil::GetItemName(gift.Rose);
  }
  void ShowGift(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<MarriageZSZFPanelGiftCell>()->ui;
    auto gift = GiftAt(index);
    SetActive(its.select_border, bool(gift));
    SetActive(its.confirm, gift && index == m_selectIndex);
    SetText(its.name_text, gift ? NameOf(*gift) : "");
  }
  void OnGiftCellClick(int, Ref<Node> cell) {
    m_selectIndex = ui.m_GiftLVSV->GetIndex(cell);
    ui.m_GiftLVSV->Refresh();
  }

  // ---- for whom

  void OnCouple(const WeddingCouple& couple) {
    for (auto& [frame, spouse] : {std::pair(ui.leftplayer, couple.man), {ui.rightplayer, couple.woman}}) {
      Couple::ShowSex({frame->node, "person/icon"}, spouse.sex);
      SetText({frame->node, "person/name"}, PlainText(spouse.name));
    }
    partners = {couple.man.role, couple.woman.role};
    names = {couple.man.name, couple.woman.name};
    OnPlayerIconClick(partners[0] == Own() ? 1 : 0);
  }
  static int64_t Own() { return MainPlayer()->Get(prop::RGuid); }
  void OnPlayerIconClick(int which) {
    if (partners[size_t(which)] == Own()) return GameItemUtil::ShowSystemMessageByLanguage("wedding_wish_other");
    m_selectPlasyerID = partners[size_t(which)];
    ShowChosen();
  }
  void ShowChosen() {
    SetActive({ui.leftplayer->node, "person/select"}, m_selectPlasyerID > 0 && m_selectPlasyerID == partners[0]);
    SetActive({ui.rightplayer->node, "person/select"}, m_selectPlasyerID > 0 && m_selectPlasyerID == partners[1]);
  }
  void Bless(int, Ref<Node>) {
    auto gift = GiftAt(m_selectIndex);
    if (m_selectPlasyerID != 0 && gift) Send(BlessSpouse{gift->Type, m_selectPlasyerID, m_selectIndex / 2 + 1});
  }

  // ---- what was given; the latest ones are seen

  void ShowLog() {
    constexpr int seen = 7;
    const int count = Blessings::Of(scene).Count();
    ui.m_RecordLVSV->Resume(count, std::max(0, count - seen));
  }
  void ShowBlessing(Ref<LoopViewPoolCell> cell, int index) {
    const Blessings blessing = Blessings::Of(scene)[index];
    auto gift = wishes->GetCfg(blessing.gift, blessing.position - 1);
    auto& text = cell.As<MarriageZSZFPanelRecordCell>()->ui.record_text;
    if (!gift) return SetText(text, "");
    const std::string what =
        gift->Type == MarryWishesCfg::Gold ? "<color=#FF0000>" + NameOf(*gift) + "</color>" : NameOf(*gift);
    SetText(text,
        ServerTimeManager::ConvertDoubleToDateTime(blessing.time).ToString("HH:mm") +
            GameItemUtil::GetLanguageThenFormat(
                gift->Language, {PlainText(blessing.name), PlainText(blessing.otherName), what}));
  }
};
REGISTER(MarriageZSZFPanel);
