#include "features/bag/tips_card.h"
#include "tables/equipment.h"
#include "tables/property_texts.h"
#include "ui/items/equip_check.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct EquipContrastPanelManifest {
  WIDGET(Rect, lines);        // a line for each property: its name, how much, and what changes
  WIDGET(Text, item_tips_1);
  WIDGET(Text, wornName);     // of the piece that it is compared with
  WIDGET(Text, price);        // in the shop
};

// What a piece of equipment gives, and what would change if it took the place of the worn one.
class EquipContrastPanel : public TipsCard {
  EquipContrastPanelManifest ui;
  void Init() override {
    TipsCard::Init();
    ReadManifest(ui);
  }

  // In hundredths of a percent for percentages; by property, in the order of the piece.
  using Amounts = std::vector<std::pair<int, int>>;
  static Amounts AmountsOf(const Ref<NetObject>& piece) {
    Amounts amounts;
    for (int i = 0; piece && i < 6; ++i)
      if (const int64_t packed = piece->GetPropLong("AddProp" + std::to_string(i)); packed > 0) Add(amounts, GameItemUtil::GetPropertyType(packed), GameItemUtil::GetPropertyValue(packed));
    return amounts;
  }
  static void Add(Amounts& amounts, int property, int value) {
    auto same = std::ranges::find(amounts, property, &std::pair<int, int>::first);
    same == amounts.end() ? void(amounts.push_back({property, value})) : void(same->second += value);
  }

  void Fill() override {
    auto row = ConfigManager::Get<EquipMainCfgLoader>()->GetValue(tips.id);
    Ref<NetObject> piece = tips.thing ? tips.thing : New<NetObject>(0, tips.id);
    const int level = row ? row->NeedLevel : 0;
    const std::string from = GetLanguageText("text_ui_uselevel") + std::to_string(level);
    ShowHead(FindLook(piece), GameItemUtil::GetItemName(tips.id), row ? GetLanguageText(row->ItemBaseTips) : "",
             level < 1 ? "" : MainPlayer()->GetPropInt("Level") < level ? "<color=#A83325>" + from + "</color>" : from);
    Write(ui.item_tips_1, row ? GetLanguageText(row->ItemFunctionTips) : "");

    Write(ui.price, tips.price > 0 ? GameItemUtil::GetLanguageThenFormat("tips_price", {tips.price}) : "");

    Ref<NetObject> worn = row && !tips.owner ? EquipCheck::WornRival(piece) : nullptr;
    const bool isWorn = worn == piece;
    Write(ui.wornName, isWorn ? GetLanguageText("tips_worn") : worn ? GameItemUtil::GetLanguageThenFormat("tips_instead", {GameItemUtil::GetItemName(worn->ConfigID())}) : "");
    ShowLines(AmountsOf(piece), isWorn || !worn ? Amounts() : AmountsOf(worn), !isWorn && worn);
  }

  void ShowLines(Amounts amounts, const Amounts& before, bool compares) {
    for (auto& [property, value] : before) Add(amounts, property, 0);  // what is lost altogether has a line as well
    const auto rows = ShowChildren(ui.lines->node, int(amounts.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      const auto [property, value] = amounts[i];
      auto same = std::ranges::find(before, property, &std::pair<int, int>::first);
      const int change = compares ? value - (same == before.end() ? 0 : same->second) : 0;
      SetText({rows[i], "name"}, GameItemUtil::GetPropertyLanguageByType(property).value_or(""));
      SetText({rows[i], "value"}, GameItemUtil::GetPropValueContent(property, value, 1));
      SetActive({rows[i], "gain"}, change > 0);
      SetActive({rows[i], "loss"}, change < 0);
      SetText({rows[i], "change"}, change == 0 ? "" : Format(change > 0 ? "<color=#1F6647>+{0}</color>" : "<color=#A83325>-{0}</color>", {GameItemUtil::GetPropValueContent(property, std::abs(change), 1)}));
    }
  }
};
REGISTER(EquipContrastPanel);
