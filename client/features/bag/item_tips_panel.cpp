/*
 * Fills a card with the texts about an item or a skill and shows the buttons that its opener
 * supplied. ShowTips writes line after line, hiding those that turn out empty, and ends with
 * ShowButtons, which keeps the actions until a tap or until the panel closes.
 */
#include "tables/property_texts.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct ItemTipsPanelManifest {
  WIDGET(Rect, item_icon);
  WIDGET(Text, item_name);
  WIDGET(Text, item_type);
  WIDGET(Text, item_level);
  WIDGET(Text, prop);
  WIDGET(Text, item_tips_1);
  WIDGET(Text, count);
  WIDGET(Rect, btns);
};

// What is to say about a thing: its kind, what it gives, what it is for. Its buttons are those of whoever opened it.
class ItemTipsPanel : public TipsPanel {
  HANDLER(OnClickAction);
  ItemTipsPanelManifest ui;
  std::vector<TipsCallBack> actions_;

  void Init() override { ReadManifest(ui); }
  void OnClose() override { actions_.clear(); }

  void ShowTips(const Tips& tips) override {
    const bool isSkill = tips.kind == ITEM_CLASSIFY::Skill;
    tips.thing ? ShowItem(ui.item_icon, FindLook(tips.thing), "") : ShowItem(ui.item_icon, FindLook(tips.id), "");
    SetText(ui.item_name, isSkill ? GetLanguageText("skill_name_" + std::to_string(tips.id)) : GameItemUtil::GetItemName(tips.id));

    // Tips given by ID alone get a temporary object with that config ID, so the property reads
    // below work the same way in both cases.
    Ref<NetObject> thing = tips.thing ? tips.thing : New<NetObject>(0, tips.id);
    const std::string kind = thing->GetPropString("ItemBaseTips");
    Write(ui.item_type, GetLanguageText(Split(kind, ',')[0]));
    const int level = thing->GetPropInt("NeedLevel");
    Write(ui.item_level, level > 0 ? GetLanguageText("text_ui_uselevel") + std::to_string(level) : "");
    Write(ui.prop, PropertiesOf(*thing));
    Write(ui.item_tips_1, isSkill ? GetLanguageText("skill_description_" + std::to_string(tips.id)) : StoryOf(thing->GetPropString("ItemFunctionTips")));
    const int currency = thing->GetPropInt("CapitalType");
    // Currencies are counted under their negated type: a CapitalType of 2 asks for -2, while 0
    // asks for the item's own ID.
    const int64_t owned = CountOf(currency > 0 ? -currency : tips.id);
    Write(ui.count, owned > 0 ? GameItemUtil::GetLanguageThenFormat("tips_owned", {owned}) : "");
    ShowButtons(tips);
  }
  static void Write(const Ref<Text>& line, const std::string& text) {  // a line without a text takes no room
    SetText(line, text);
    SetActive(line, !text.empty());
  }

  static std::string PropertiesOf(NetObject& thing) {
    std::string lines;
    // Reads AddProp0 to AddProp5; one that yields no text adds no line break either.
    for (int i = 0; i < 6; ++i)
      if (auto line = GameItemUtil::GetPropertyFullFormat(thing.GetPropLong("AddProp" + std::to_string(i)), "{0} +{1}", 1))
        lines += (lines.empty() ? "" : "\n") + *line;
    return lines;
  }
  static std::string StoryOf(const std::string& keys) {  // a part that is no key is the text itself
    std::string lines;
    for (std::string_view key : Split(keys, ',')) {
      const std::string text = GameItemUtil::GetLanguage(key);
      lines += (lines.empty() ? "" : "\n") + (text.empty() ? std::string(key) : text);
    }
    return lines;
  }

  void ShowButtons(const Tips& tips) {
    // Captions and actions belong together by index. The number of buttons follows the captions,
    // but without actions the whole row is hidden.
    actions_ = tips.actions;
    SetActive(ui.btns, !actions_.empty());
    const auto buttons = ShowChildren(ui.btns->node, int(tips.captions.size()));
    for (size_t i = 0; i < buttons.size(); ++i) SetCaption(buttons[i], tips.captions[i]);
  }
  void OnClickAction(int, Ref<Node> button) {
    const size_t i = button->SiblingIndex();
    // The action is copied before Close, because OnClose clears the list. A button beyond the end
    // of the list gets an empty action.
    const TipsCallBack action = i < actions_.size() ? actions_[i] : TipsCallBack();
    Close();
    action();
  }
};
REGISTER(ItemTipsPanel);
