#include "core/managers.h"
#include "features/tips/companion_food.h"
#include "features/tips/tips_card.h"
#include "features/tips/tips_texts.h"
#include "tables/hyperlinks.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct ItemTipsPanelManifest {
  WIDGET(Text, prop);
  WIDGET(Text, item_tips_1);
  WIDGET(Text, item_tips_2);
  WIDGET(Text, item_tips_3);
  WIDGET(Text, resolveNum);      // what a few things cost or are worth
  WIDGET(Text, count);
  WIDGET(Rect, hrefEventPanel);  // the ways to get it, a button each
  WIDGET(Rect, hrefEventContent);
};

// What is to say about a thing: its kind, what it gives, what it is for, and where one gets it.
class ItemTipsPanel : public TipsCard {
  HANDLER(OnHrefEventClick);
  OPERATION(DoHrefEvent);
  ItemTipsPanelManifest ui;
  std::vector<int> hrefEventList;

  void Init() override {
    TipsCard::Init();
    ReadManifest(ui);
  }
  void Fill() override {
    const TipsTexts texts = TextsOf(tips);
    ShowHead(texts.look, texts.name, texts.kind, texts.level);
    Write(ui.prop, texts.properties);
    const Ref<Text> lines[] = {ui.item_tips_1, ui.item_tips_2, ui.item_tips_3};
    for (size_t i = 0; i < std::size(lines); ++i) Write(lines[i], i < texts.story.size() ? texts.story[i] : "");
    Write(ui.resolveNum, texts.note);
    auto item = GameItemUtil::GetItemMainCfg(tips.id);
    const int64_t owned = CountOf(item && item->CapitalType > 0 ? -item->CapitalType : tips.id);
    Write(ui.count, owned > 0 ? GameItemUtil::GetLanguageThenFormat("tips_owned", {owned}) : "");
    const bool showsWays = tips.actions.empty() && (tips.argument.IsEmpty() || tips.argument.GetBool());
    ShowWays(showsWays ? texts.ways : std::vector<int>());
  }

  // ---- where one gets it

  void DoHrefEvent() { ShowWays(TextsOf(tips).ways); }
  void ShowWays(const std::vector<int>& links) {
    hrefEventList = links;
    SetActive(ui.hrefEventPanel, !links.empty());
    const auto rows = ShowChildren(ui.hrefEventContent->node, int(links.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      auto way = FindLink(links[i]);
      if (!way) continue;
      SetPhoto({rows[i], "icon"}, way->PhotoIcon);
      SetText({rows[i], "photo_text"}, GetLanguageText(way->PhotoDescribe));
      SetText({rows[i], "avenue_text"}, GetLanguageText(way->AvenueDescribe));
    }
  }
  void OnHrefEventClick(int, Ref<Node> row) {
    const int link = hrefEventList.at(row->SiblingIndex());
    Close();
    CallManager("HyperlinkManager", "BeginHyperlink", {link});
  }

  // The second button first asks whether a companion wants the thing, and opens the panel of a card for names.
  bool TakesOver(size_t action) override {
    if (action != 1) return false;
    auto item = GameItemUtil::GetItemMainCfg(tips.id);
    constexpr int namesCard = 3400;
    if (OfferToCompanion(tips.id)) return true;
    if (item && item->Type == namesCard) {
      const int slot = tips.thing ? NetObjectManager::GetViewObjectIndex(tips.thing) : -1;
      OpenPanel("RenamePanel", UILAYER::NORMAL, {ParseInt(item->SubType), slot});
      return true;
    }
    if (!item || item->UseHrefEvent.empty() || tips.actions.at(1)) return false;
    CallManager("HyperlinkManager", "BeginHyperlink", {ParseInt(item->UseHrefEvent)});
    return true;
  }
};
REGISTER(ItemTipsPanel);

// The same for one rune.
class RuneTipsPanel : public ItemTipsPanel {
  OPERATION(SetRunIdMessage);
  OPERATION(SetRunNetObjectMessage);
  void SetRunIdMessage(int rune) { ShowTips({rune, ITEM_CLASSIFY::Rune}); }
  void SetRunNetObjectMessage(Ref<NetObject> rune) { ShowTips({rune->ConfigID(), ITEM_CLASSIFY::Rune, rune}); }
};
REGISTER(RuneTipsPanel);
