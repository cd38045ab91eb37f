#include "features/tips/tips_card.h"
#include "kits/wardrobe/fashion.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FashionTipsPanelManifest {
  WIDGET(Text, m_title);
  WIDGET(Text, m_state);
  WIDGET(Rect, gem);              // he has given it once at least
  WIDGET(Rect, m_property);       // lines
  WIDGET(Text, m_next_title);
  WIDGET(Text, m_next_state);
  WIDGET(Rect, m_next_property);
  WIDGET(Text, m_fashion_exp);    // what it is worth once it is resolved
  WIDGET(Text, m_avenue);         // where one gets it
};

// What is to say about a piece of fashion: what it gives now, and after one more of it. Opened with the piece, and
// with what the player may do with it here; or as all tips are.
class FashionTipsPanel : public TipsCard {
  FashionTipsPanelManifest ui;

  void Init() override {
    TipsCard::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    const auto given = Given<TellAboutFashion>();
    if (!given.piece) return;
    Tips what{.id = *given.piece, .kind = ITEM_CLASSIFY::Equip};
    auto add = [&](BUTTON_CONTENT button, TipsCallBack action) {
      what.captions.push_back(TipsUtil::GetButtonContent(button));
      what.actions.push_back(std::move(action));
    };
    const int fashion = what.id, times = Fashion::TimesOf(fashion);
    if (given.buttons == FASHION_BUTTON_TYPE::Normal) {
      if (times < Fashions::Most && CountOf(fashion, VIEW_ID_EQUIP_BAG) > 0)
        add(BUTTON_CONTENT::Active, {this, [fashion] { OpenPanel(ActivateFashion{.piece = fashion}); }});
      if (Fashion::IsWorn(fashion)) {
        add(BUTTON_CONTENT::Unload, {this, [fashion] { Send(TakeOffFashion{fashion}); }});
      } else if (auto piece = FindPiece(fashion); piece && times > 0 && !Fashion::TitleOf(piece->EquipType).empty()) {
        add(BUTTON_CONTENT::Wear, {this, [fashion] { Send(WearFashion{fashion}); }});
      }
    }
    if (given.buttons == FASHION_BUTTON_TYPE::Buy)
      add(BUTTON_CONTENT::Buy, {this, [] { CallPanel("StoreMainUIPanel", "OnBuyFashion"); }});
    ShowTips(what);
  }

  void Fill() override {
    auto row = FindPiece(tips.id);
    if (!row) return;
    const int times = Fashion::TimesOf(tips.id), now = std::max(1, times);
    const bool isComplete = times >= Fashions::Most;
    ShowHead(FindLook(tips.id), GameItemUtil::GetItemName(tips.id), Fashion::TitleOf(row->EquipType),
        GetLanguageText("prof_" + std::to_string(row->Prof)));
    SetActive(ui.gem, times > 0);
    SetText(ui.m_title, GetLanguageText(isComplete ? "text_ui_fashion_7" : "text_ui_fashion_3"));
    SetText(ui.m_state,
        GameItemUtil::GetLanguageThenFormat("text_ui_fashion_4", {now}) +
            (times > 0 ? GetLanguageText("text_ui_fashion_5") : ""));
    ShowGains(ui.m_property, *row, now);
    for (WidgetOf<Node> part :
        {WidgetOf<Node>(ui.m_next_title), WidgetOf<Node>(ui.m_next_state), WidgetOf<Node>(ui.m_next_property)})
      SetActive(part, !isComplete);
    SetText(ui.m_next_title, GetLanguageText("text_ui_fashion_6"));
    SetLanguageTextFormat(ui.m_next_state, "text_ui_fashion_4", {now + 1});
    ShowGains(ui.m_next_property, *row, now + 1);
    SetText(ui.m_fashion_exp, row->FashionExp);
    Write(ui.m_avenue, GetLanguageText(row->ItemBaseTips));
  }
  static void ShowGains(const Ref<Rect>& list, const EquipMainCfg& piece, int times) {
    std::vector<int64_t> gains;
    for (int64_t packed : {piece.AddProp0, piece.AddProp1, piece.AddProp2})
      if (packed > 0) gains.push_back(packed);
    const auto lines = ShowChildren(list->node, int(gains.size()));
    for (size_t i = 0; i < lines.size(); ++i) {
      auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(gains[i]));
      const int value = times * GameItemUtil::GetPropertyValue(gains[i]);
      SetText({lines[i], "name"}, GameItemUtil::GetPropertyLanguage(gains[i]).value_or("") + " : ");
      SetText({lines[i], "num"},
          property && property->IsPercent == 1 ? Format("+ {0}%", {value / 100}) : Format("+ {0}", {value}));
    }
  }
};
REGISTER(FashionTipsPanel);
