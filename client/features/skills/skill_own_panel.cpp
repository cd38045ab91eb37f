#include "features/skills/player_styles.h"
#include "features/skills/skill_select_panel.h"
#include "platform/widgets/layout.h"
#include "records/skills.h"
#include "tables/skills.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct FactionCellManifest {
  WIDGET(Rect, bg1);            // the background of a style that the player has
  WIDGET(Rect, bg2);            // the background of other styles
  WIDGET(Text, factionName);
  WIDGET(Text, type);           // the style's strong side
  WIDGET(Rect, level);          // the stars
  WIDGET(Text, power);
  WIDGET(Rect, use);            // shown if the style is in a slot for fights
  WIDGET(Rect, set);            // shown if the player can put it there
  WIDGET(Rect, unUse);          // shows how many pages of its book the player has
  WIDGET(Text, needText1);
  WIDGET(Text, needText2);
  WIDGET(SImage, skillIcon);
  WIDGET(Image, textBg);        // `textBg` to `textBg3` are the marks behind the type's name, one for each type
  WIDGET(Image, textBg1);
  WIDGET(Image, textBg2);
  WIDGET(Image, textBg3);
};
class FactionCell : public LoopViewPoolCell {
 public:
  FactionCellManifest ui;
  void Init() override { ReadManifest(ui); }

  void SetInfo(const TricksMainCfg& style, bool isActive, int needed, int held) {
    node->name = std::to_string(style.TricksID);
    SetActive(ui.bg1, isActive);
    SetActive(ui.bg2, !isActive);
    SetText(ui.factionName, SkillFactionUtil::StyleName(style.TricksID));
    SetText(ui.type, SkillFactionUtil::StyleKind(style.TricksID));
    const std::string look = GameItemUtil::GetProp(style.TricksProp);  // such as "Attack,168,51,37"
    const auto kind = Split(look, ',');
    if (kind.size() == 4)
      ui.textBg->color =
          Color{float(ParseInt(kind[1])) / 255, float(ParseInt(kind[2])) / 255, float(ParseInt(kind[3])) / 255, 1};
    const std::array marks{ui.textBg, ui.textBg1, ui.textBg2, ui.textBg3};
    for (size_t i = 0; i < marks.size(); ++i) SetActive(marks[i], style.TricksProp == int(i) + 1);
    SetPhoto(ui.skillIcon, SkillIcon(SkillFactionUtil::GetNormalSkillIcon(style.TricksID)));
    if (ui.level) ShowChildren(ui.level->node, style.TricksStar);

    const auto slots = PlayerStyles::InSlots();
    const bool isInSlot = std::ranges::find(slots, style.TricksID) != slots.end();
    SetActive(ui.use, isActive && isInSlot);
    SetActive(ui.set, isActive && !isInSlot && StylesInUse::Of(MainPlayer()).Count() > 0);
    SetText(ui.power, isActive ? std::to_string(PowerOf(style.TricksID)) : style.Initial);
    SetActive(ui.unUse, !isActive && needed != 0);
    SetText(ui.needText1, held);
    SetText(ui.needText2, needed);
  }

 private:
  static int PowerOf(int style) { return KnownStyles::Find(MainPlayer(), style)->fightPower; }
};
REGISTER(FactionCell);

struct SkillOwnPanelManifest {
  WIDGET(Rect, useSkill);
  WIDGET(Rect, unUseSkill);
  WIDGET(Rect, flyFaction);  // flight has no card, but only a name in the block where it belongs
  WIDGET(Text, flyFactionText);
  WIDGET(Rect, content);
};

// All fighting styles, those that the player has first. A tap opens the page of a style.
class SkillOwnPanel : public UIBase {
  HANDLER(SetEvent);
  HANDLER(ShopCilckEvent);
  HANDLER(SkillGuruCilckEvent);

  static constexpr int flight = 1000, unlisted = 2000;  // `unlisted` is hidden until the player has it
  SkillOwnPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    ShowAll();
    const auto [wanted] = Given<int>();
    const auto listed = ConfigManager::Get<TricksMainCfgLoader>()->GetAllConfigID();
    if (PlayerStyles::Has(wanted) || (wanted != unlisted && std::ranges::find(listed, wanted) != listed.end()))
      OpenStyle(wanted);
  }
  void ShowAll() {
    const std::vector<int> all = ConfigManager::Get<TricksMainCfgLoader>()->GetAllConfigID();
    const std::vector<int> active = PlayerStyles::Active();
    std::vector<int> others;
    for (int style : all)
      if (style != unlisted && std::ranges::find(active, style) == active.end()) others.push_back(style);
    ShowStyles(ui.useSkill, active, true);
    ShowStyles(ui.unUseSkill, others, false);
    if (ui.content) Layouts::Now(ui.content->node);
  }
  void Register() override {
    Listen<KnownStyles>(MainPlayer(), {this, &SkillOwnPanel::ShowAll});
    Listen<StylesInUse>(MainPlayer(), {this, &SkillOwnPanel::ShowAll});
    Listen(VIEW_ID_EQUIP_BAG, {this, &SkillOwnPanel::ShowAll});  // the bag contains the pages of their books
  }

  // The cards of a block, one for each style. Missing cards are copied from the first.
  std::vector<Ref<FactionCell>> Cards(const Ref<Node>& block, size_t count) const {
    std::vector<Ref<FactionCell>> cards;
    for (auto& child : block->Children())
      if (auto card = child->Get<FactionCell>()) cards.push_back(card);
    const Ref<FactionCell> pattern = node->GetBelow<FactionCell>();
    while (pattern && cards.size() < count) {
      const Ref<Node> more = NarrowLayout::CopyBeside(pattern->node);
      more->SetParent(block);
      cards.push_back(more->Get<FactionCell>());
    }
    for (size_t i = 0; i < cards.size(); ++i) SetActive(cards[i], i < count);
    cards.resize(std::min(cards.size(), count));
    return cards;
  }
  void ShowStyles(const Ref<Rect>& place, std::vector<int> styles, bool isActive) {
    auto table = ConfigManager::Get<TricksMainCfgLoader>();
    std::erase_if(styles, [&](int style) { return !table->GetConfig(style); });
    const bool hasFlight = std::erase(styles, flight) > 0;
    const auto cards = Cards(place->node, styles.size());
    for (size_t i = 0; i < cards.size(); ++i) {
      cards[i]->Begin();
      auto book = table->GetFramgment(styles[i]);
      cards[i]->SetInfo(*table->GetConfig(styles[i]), isActive, book->Fragment,
          book->ItemID > 0 ? GameItemUtil::GetItemAmountByConfigID(book->ItemID) : 0);
      std::vector<int> parts;  // empty if the style has no skills to raise
      if (auto skills = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(styles[i])) {
        parts.push_back(styles[i]);
        for (auto& skill : *skills) parts.push_back(skill.SkillID);
      }
      ShowRedPoint(cards[i], parts);
    }
    if (!hasFlight) return;
    SetText(ui.flyFactionText, GetLanguageText(table->GetLanguage(flight)));
    ui.flyFaction->node->SetParent(place->node);
    ui.flyFaction->node->SetAsLast();
    SetActive(ui.flyFaction, true);
  }

  void OpenStyle(int style) {
    SkillSelectPanel::OpenAlone("FactionSkillResetPanel",
        {style, ConfigManager::Get<TricksMainCfgLoader>()->GetLanguage(style), PlayerStyles::Has(style)});
  }
  void SetEvent(int, Ref<Node> inCard) { OpenStyle(KeyOf(inCard)); }
  void ShopCilckEvent() { OpenPanel("StoreSelectUIPanel", UILAYER::NORMAL, {"store_5"}); }
  void SkillGuruCilckEvent() { OpenPanel("SkillGuruPanel"); }
};
REGISTER(SkillOwnPanel);
