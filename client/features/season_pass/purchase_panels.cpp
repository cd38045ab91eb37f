#include "core/open_with.h"
#include "features/season_pass/season_pass.h"
#include "properties/season_pass.h"
#include "records/season_pass.h"
#include "ui/items/consume_helper.h"

struct TongxingzhengBuyUIPanelManifest {
  WIDGET(Text, about);
  WIDGET(TriggerListener, tab1);
  WIDGET(TriggerListener, tab2);
  WIDGET(Text, text);
  WIDGET(Text, text1);
  WIDGET(Rect, icon1);
  WIDGET(Rect, icon2);
};

// The golden row, in two offers: the second one has a larger gift.
class TongxingzhengBuyUIPanel : public UIBase {
  TongxingzhengBuyUIPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    SetText(ui.about, About());
    Offer(1, ui.tab1, ui.text, ui.icon1, "TongxingzhengJiangliUIPanel_42");
    Offer(2, ui.tab2, ui.text1, ui.icon2, "TongxingzhengJiangliUIPanel_43");
  }
  void Register() override {
    Listen(MainPlayer(), prop::SeasonCardBuyState, {this, [this] { Close(); }});
    Listen(MainPlayer(), prop::SeasonCardState, {this, &TongxingzhengBuyUIPanel::OnStart});
  }
  static std::string About() {
    const std::string warning = Warning();
    return warning.empty() ? GameItemUtil::GetLanguage("season_row") : warning;
  }
  static std::string Warning() {  // the question has it, too
    if (SeasonPass::Rests()) return GameItemUtil::GetLanguageThenFormat("season_row_rests", {SeasonPass::Level()});
    if (!SeasonPass::EndsSoon()) return "";
    return GameItemUtil::GetLanguageThenFormat("season_row_late", {SeasonPass::LastDayOfTasks()});
  }
  void Offer(int offer, const Ref<TriggerListener>& button, const Ref<Text>& price, const Ref<Rect>& gift,
      const char* question) {
    const int cost = SeasonPass::Rules()->CardPrice(offer);
    ShowItems(gift, SeasonPass::PrizeOf(SeasonPass::Rules()->CardGift(offer)));
    SetText(price, cost);
    SetGrey(button, SeasonPass::IsSenior());
    button->AddEventListener(PointerKind::Click, {this, [this, offer, question, cost](int, Ref<Node>) {
      GameItemUtil::CommonMessage({this,
                                      [offer, cost] {
        if (CountOf(CapitalType::Gold) < cost) OpenWith("RechargeSelectUIPanel", "SelectRecharge");
        else Send(BuySeasonPass{offer});
      }},
          {}, GameItemUtil::GetLanguageThenFormat(question, {cost}));
    }});
  }
};
REGISTER(TongxingzhengBuyUIPanel);

struct TongxingzhengGetLevelUIPanelManifest {
  WIDGET(Slider, slider);
  WIDGET(TriggerListener, Buy);
  WIDGET(Text, text1);  // how many levels, and which one that is
  WIDGET(Text, text);   // how many kinds of prizes lie on the way
  WIDGET(Text, text3);  // without the discount
  WIDGET(Text, text4);  // the price
  WIDGET(Rect, items);
};

// Levels for gold, with the prizes that they bring: those of the golden row only to whoever has it.
class TongxingzhengGetLevelUIPanel : public UIBase {
  HANDLER(OnSliderChange);
  HANDLER(OnClickAdd);
  HANDLER(OnClickRemove);

  TongxingzhengGetLevelUIPanelManifest ui;
  int count = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.Buy, {this, &TongxingzhengGetLevelUIPanel::OnClickBuy});
  }
  void OnStart() override {
    constexpr int atFirst = 5;
    ui.slider->minValue = 0;
    ShowAgain();
    Show(Most() > 1 ? std::min(atFirst, Most()) : 0);  // the last level is bought on purpose
  }
  void ShowAgain() {  // as many as he has chosen
    ui.slider->maxValue = float(Most());
    Show(count);
  }
  void Register() override {
    for (const char* property : {"SeasonCardLevel", "SeasonCardBuyState"})
      Listen(MainPlayer(), property, {this, &TongxingzhengGetLevelUIPanel::ShowAgain});
  }
  static int Most() { return std::max(0, SeasonPass::Rules()->Number("MaxLevel") - SeasonPass::Level()); }

  void Show(int levels) {
    count = std::clamp(levels, 0, Most());
    ui.slider->SetSilently(float(count));
    const int level = SeasonPass::Level(), price = SeasonPass::Rules()->LevelPrice(count),
              full = SeasonPass::Rules()->FullPrice(count);
    SetText(ui.text1, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_26", {count, level + count}));
    const Things prizes = PrizesTo(level + count);
    SetText(ui.text,
        GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_25", {level + count, int(prizes.size())}));
    ShowItems(ui.items, prizes);
    SetText(ui.text3, price < full ? GameItemUtil::GetLanguageThenFormat("season_instead_of", {full}) : "");
    SetText(ui.text4, price);
    SetGrey(ui.Buy, count == 0);
  }
  void OnClickBuy(int, Ref<Node>) {
    if (count == 0) return;
    if (CountOf(CapitalType::Gold) < SeasonPass::Rules()->LevelPrice(count))
      return OpenWith("RechargeSelectUIPanel", "SelectRecharge");
    Send(BuySeasonLevels{count});
    Close();
  }
  static Things PrizesTo(int last) {
    Things sum;
    for (auto& row : SeasonPass::Levels())
      if (row->Level > SeasonPass::Level() && row->Level <= last) {
        if (SeasonPass::IsSenior()) sum.Add(SeasonPass::PrizeOf(row->GoldPrize));
        sum.Add(SeasonPass::PrizeOf(row->SilverPrize));
      }
    return sum;
  }
  void OnSliderChange(float value) { Show(int(std::nearbyint(value))); }
  void OnClickAdd(int, Ref<Node>) { Show(count + 1); }
  void OnClickRemove(int, Ref<Node>) {
    if (count > 1) Show(count - 1);
  }
};
REGISTER(TongxingzhengGetLevelUIPanel);

struct TongxingzhengPreviewUIPanelManifest {
  WIDGET(Rect, items1);
  WIDGET(Rect, items2);
  WIDGET(TriggerListener, button1);
};

// The best that both rows hold.
class TongxingzhengPreviewUIPanel : public UIBase {
  HANDLER(OnClickProgress);
  TongxingzhengPreviewUIPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    ShowItems(ui.items1, ThingsOf("SilverOrderShow"));
    ShowItems(ui.items2, ThingsOf("GoldOrderShow"));
    SetGrey(ui.button1, SeasonPass::IsSenior());
    ui.button1->interactable = !SeasonPass::IsSenior();
  }
  static Things ThingsOf(const char* setting) {
    Things things;
    const std::string list = SeasonPass::Rules()->Text(setting);
    for (std::string_view thing : SplitList(list, ','))
      if (std::ranges::count(things, ParseInt(thing), &ThingCount::thing) == 0) things.emplace_back(ParseInt(thing), 1);
    return things;
  }
  void OnClickProgress(int, Ref<Node>) {
    Close();
    OpenPanel("TongxingzhengBuyUIPanel");
  }
};
REGISTER(TongxingzhengPreviewUIPanel);
