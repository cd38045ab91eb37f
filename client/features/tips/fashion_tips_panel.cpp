/*
 * Shows the card of one piece of fashion, with its stats at the present stage and at the next.
 * OnStart and ShowTips both lead to Show, which keeps the id in curFashionId_, decides which
 * buttons appear and fills the texts from the table row, then leaves the two columns to
 * ShowStages. The buttons read curFashionId_ when clicked, so they act on the piece shown last.
 */
#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"

struct FashionTipsPanelManifest {
  WIDGET(TriggerListener, bgBtn);
  WIDGET(TriggerListener, closeBtn);
  WIDGET(TriggerListener, putonBtn);
  WIDGET(TriggerListener, putoffBtn);
  WIDGET(TriggerListener, activeBtn);
  WIDGET(TriggerListener, buyBtn);
  WIDGET(SImage, m_fashion_photo);
  WIDGET(SImage, m_fashion_frame);
  WIDGET(SImage, m_fashion_bg);
  WIDGET(Text, m_fashion_name);
  WIDGET(Text, m_fashion_type);
  WIDGET(Text, m_fashion_job);
  WIDGET(Text, m_fashion_exp);  // what salvaging it gives
  WIDGET(Text, m_title);
  WIDGET(Rect, m_state);  // shows "groove/gem" if the player has used this piece before; contains "state_label"
  WIDGET(Rect, m_property1);  // contains "Attribute" and "Value"
  WIDGET(Rect, m_property2);
  WIDGET(Rect, m_property3);
  WIDGET(Text, m_next_title);  // the "m_next_" widgets show the next level, after using one more piece
  WIDGET(Rect, m_next_state);
  WIDGET(Rect, m_next_property1);
  WIDGET(Rect, m_next_property2);
  WIDGET(Rect, m_next_property3);
  WIDGET(Text, m_avenue);  // how to get it
};

// The tips of a piece of fashion: its stats now, and after using one more. Opened with the piece and the possible
// actions, or like all tips.
class FashionTipsPanel : public TipsPanel {
  FashionTipsPanelManifest ui;
  int curFashionId_ = 0;

  void Init() override {
    ReadManifest(ui);
    // The inner lambda copies act, because the parameter is gone by the time of a click. The
    // action runs before Close, so it still finds the panel open.
    const auto click = [this](const Ref<TriggerListener>& button, std::function<void()> act) {
      SetBtnClick(button, {this, [this, act] {
        act();
        Close();
      }});
    };
    for (auto& exit : {ui.bgBtn, ui.closeBtn}) click(exit, [] {});
    click(ui.putonBtn, [this] { Send(WearFashion{curFashionId_}); });
    click(ui.putoffBtn, [this] { Send(TakeOffFashion{curFashionId_}); });
    click(ui.activeBtn, [this] { OpenPanel(ActivateFashion{.piece = curFashionId_}); });
    click(ui.buyBtn, [] { CallPanel("StoreMainUIPanel", "OnBuyFashion"); });
  }
  void OnStart() override {
    // Without a piece in the opening data nothing is filled here, and the card waits for ShowTips.
    if (const auto given = Given<TellAboutFashion>(); given.piece) Show(*given.piece, given.buttons);
  }

 public:
  // None matches neither Normal nor Buy, so the four action buttons stay hidden.
  void ShowTips(const Tips& tips) override { Show(tips.id, FASHION_BUTTON_TYPE::None); }

 private:
  void Show(int fashion, FASHION_BUTTON_TYPE buttons) {
    curFashionId_ = fashion;
    const int times = Fashion::TimesOf(fashion);
    const auto row = FindPiece(fashion);
    // The row may be null, so isPlaced tests it first. A piece whose type isn't among the places
    // gets neither putonBtn nor putoffBtn.
    const bool isNormal = buttons == FASHION_BUTTON_TYPE::Normal, isWorn = Fashion::IsWorn(fashion),
               isPlaced = row && std::ranges::count(Fashion::Places, row->EquipType) > 0;
    // Using one more needs a spare piece in the bag and a stage below the limit.
    SetActive(ui.activeBtn, isNormal && times < Fashions::Most && CountOf(fashion, VIEW_ID_EQUIP_BAG) > 0);
    SetActive(ui.putoffBtn, isNormal && isPlaced && isWorn);
    // A piece must have been used at least once before it can be put on.
    SetActive(ui.putonBtn, isNormal && isPlaced && !isWorn && times > 0);
    SetActive(ui.buyBtn, buttons == FASHION_BUTTON_TYPE::Buy);
    if (!row) return;
    SetTextForColor(ui.m_fashion_name, GetLanguageText("name_" + std::to_string(fashion)), row->Color);
    if (isPlaced) SetText(ui.m_fashion_type, Fashion::TitleOf(row->EquipType));
    FillSlot({ui.m_fashion_photo, ui.m_fashion_bg, ui.m_fashion_frame}, fashion);
    SetText(ui.m_fashion_job, GetLanguageText("prof_" + std::to_string(row->Prof)));
    SetText(ui.m_fashion_exp, row->FashionExp);
    SetText(ui.m_avenue, GetLanguageText(row->ItemBaseTips));
    ShowStages(*row, times);
  }
  void ShowStages(const EquipMainCfg& piece, int times) {
    // An unused piece is shown as if at stage 1. Times 0 and times 1 both give the labels 1 and 2;
    // the gem and the extra words after the label tell them apart.
    const int now = std::max(1, times);
    const bool isComplete = times >= Fashions::Most;
    SetText(ui.m_title, GetLanguageText(isComplete ? "text_ui_fashion_7" : "text_ui_fashion_3"));
    SetActive({ui.m_state->node, "groove/gem"}, times > 0);
    SetText({ui.m_state->node, "state_label"},
        GameItemUtil::GetLanguageThenFormat("text_ui_fashion_4", {now}) +
            (times > 0 ? GetLanguageText("text_ui_fashion_5") : ""));
    SetActive({ui.m_title->node, "att"}, !isComplete);
    SetActive(ui.m_next_title, !isComplete);
    SetActive(ui.m_next_state, !isComplete);
    SetText(ui.m_next_title, GetLanguageText("text_ui_fashion_6"));
    SetActive({ui.m_next_state->node, "groove/gem"}, false);
    SetLanguageTextFormat({ui.m_next_state->node, "state_label"}, "text_ui_fashion_4", {now + 1});

    const int64_t gains[] = {piece.AddProp0, piece.AddProp1, piece.AddProp2};
    const Ref<Rect> lines[] = {ui.m_property1, ui.m_property2, ui.m_property3},
                    next[] = {ui.m_next_property1, ui.m_next_property2, ui.m_next_property3};
    for (size_t i = 0; i < std::size(gains); ++i) {  // some pieces have fewer than three stats
      SetActive(lines[i], gains[i] != 0);
      SetActive(next[i], gains[i] != 0 && !isComplete);
      // Hidden lines are filled too, with a gain of 0, so SetPropValue has to cope with a property
      // that isn't found.
      SetPropValue(gains[i], now, lines[i]);
      SetPropValue(gains[i], now + 1, next[i]);
    }
  }
  // One number holds both the type of the property and its gain per stage, and the helpers take it
  // apart.
  static void SetPropValue(int64_t gain, int times, const Ref<Rect>& line) {
    const auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(gain));
    // Multiplying comes before the division by 100: a percent stat of 150 at stage 2 gives 300 and
    // "+ 3%", while dividing first would give 2. The division drops the remainder, so stage 1
    // shows "+ 1%".
    const int value = times * GameItemUtil::GetPropertyValue(gain);
    SetText({line->node, "Attribute"}, GameItemUtil::GetPropertyLanguage(gain).value_or("") + " : ");
    SetText({line->node, "Value"},
        property && property->IsPercent == 1 ? Format("+ {0}%", {value / 100}) : Format("+ {0}", {value}));
  }
};
REGISTER(FashionTipsPanel);
