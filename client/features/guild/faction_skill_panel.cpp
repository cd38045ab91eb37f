/*
 * Lists the guild skills of the player, shows the chosen one with its bonus and price, and asks to
 * learn it. skills_ holds both the rows and the choice; it draws rows through ShowSkill and the
 * detail through ShowDetail. Changes of the skills or the guild load the rows again through All,
 * while a change of the coins redraws the detail alone.
 */
#include "services/guild.h"
#include "tables/guild.h"
#include "tables/properties.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct FactionSkillCellManifest {
  WIDGET(Text, skill_name);
  WIDGET(SImage, photo);
  WIDGET(Text, open_Level);
  WIDGET(Text, Level);
};
class FactionSkillCell : public CellOf<FactionSkillCellManifest> {};
REGISTER(FactionSkillCell);

struct FactionSkillPanelManifest {
  WIDGET(LoopVerticalScrollView, list, FactionSkillCell);
  WIDGET(Rect, detail);
  WIDGET(SImage, photo);
  WIDGET(Text, title);
  WIDGET(Rect, bonus);  // the bonus of the skill's level; each line contains a text "value"
  WIDGET(Rect, next);   // the bonus of the next level
  WIDGET(Rect, now);    // the player's current value
  WIDGET(Rect, cost);
};

// Skills that guild members learn for guild coins.
class FactionSkillPanel : public UIBase {
  HANDLER(OnClickGuildPropItem);
  HANDLER(OnClickUpgrade);
  HANDLER(OnClickClose);

  FactionSkillPanelManifest ui;
  ChosenRows<GuildSkills, &GuildSkills::skill> skills_;

  static Row<GuildPropCfg> RowOf(const GuildSkills& skill) {
    return ConfigManager::Get<GuildPropCfgLoader>()->GetValue(skill.skill);
  }
  // Collects copies of the player's skills. Without a guild the result is empty, although the
  // player may still have skill data.
  static std::vector<GuildSkills> All() {
    std::vector<GuildSkills> all;
    if (Guild::Exists())
      for (const GuildSkills& skill : GuildSkills::Of(MainPlayer())) all.push_back(skill);
    return all;
  }
  static std::string NameOf(const GuildSkills& skill) {
    return GameItemUtil::GetLanguage("FactionSkill_" + std::to_string(skill.skill));
  }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    skills_.Use(ui.list, {this, &FactionSkillPanel::ShowSkill}, {this, &FactionSkillPanel::ShowDetail});
  }
  void OnStart() override {
    SetActive(ui.list, Guild::Exists());
    skills_.Open(All());
  }
  void Register() override {
    auto show = [this] {
      // The messages can arrive while the panel is hidden. Skipping them loses nothing, since
      // OnStart reads the skills again.
      if (!node->IsActive()) return;
      SetActive(ui.list, Guild::Exists());
      skills_.Show(All());
    };
    Listen<GuildSkills>(MainPlayer(), {this, show});
    Listen(MainPlayer(), prop::GuildGuid, {this, show});
    // The rows show no prices, so new coins concern just the detail, where they decide the colour
    // of the cost.
    Listen(MainPlayer(), prop::FactionCoin, {this, &FactionSkillPanel::ShowDetail});
  }
  void OnClickGuildPropItem(int, Ref<Node> cell) { skills_.Choose(cell); }
  void OnClickUpgrade() {
    // The choice can be null, so it is tested before its skill is read. The price isn't compared
    // here; the detail merely colours it.
    if (const GuildSkills* chosen = skills_.Chosen(); chosen && Guild::Exists()) Send(LearnGuildSkill{chosen->skill});
  }
  void OnClickClose() { Close(); }

  void ShowSkill(Ref<LoopViewPoolCell> cell, const GuildSkills& skill) {
    auto& row = cell.As<FactionSkillCell>()->ui;
    // A skill without a table row leaves the cell untouched, and the later uses of the row rely on
    // this check.
    if (!RowOf(skill)) return;
    SetSelected(Ref<Node>(cell->node), skills_.IsChosen(skill));
    SetText(row.skill_name, NameOf(skill));
    SetPhoto(row.photo, RowOf(skill)->Photo);
    // One of the two texts is visible at a time: the required level while the skill is locked, the
    // skill's level or the red text afterwards.
    SetActive(row.open_Level, !skill.unlocked);
    SetActive(row.Level, skill.unlocked != 0);
    SetLanguageTextFormat(row.open_Level, "PanelTextTools_106", {std::to_string(RowOf(skill)->NeedOpenLevel)});
    SetText(row.Level,
        skill.learned ? Format("Lv.{0}", {skill.level})
                      : Format("<color=#FF0000>{0}</color>", {GetLanguageText("FactionSkill_200")}));
  }
  static void ShowLine(const Ref<Node>& line, const std::string& name, const std::string& value) {
    SetText(line, name);
    SetText({line, "value"}, value);
  }
  void ShowDetail() {
    const GuildSkills* skill = skills_.Chosen();
    const Row<GuildPropCfg> row = skill ? RowOf(*skill) : nullptr;
    // Hides the detail when nothing is chosen or the table has no row, so the lines below can use
    // both without further checks.
    SetActive(ui.detail, row != nullptr);
    if (!row) return;
    auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(row->AddProp);
    // A property missing from the table gives an empty name; the numbers are still shown.
    const std::string name = property ? GetLanguageText(property->Property) : "";
    // AddPercent counts tenths of a percent per level: with 5, level 3 gives 1.5 and the next
    // level 2. The conversion to float keeps the fraction, which a division of whole numbers would
    // cut off.
    auto percent = [&](int level) { return Format("+{0}%", {NumberText(row->AddPercent * float(level) / 10)}); };
    SetText(ui.title, NameOf(*skill) + GameItemUtil::GetLanguageThenFormat("FactionSkill_100", {skill->level}));
    SetPhoto(ui.photo, row->Photo);
    ShowLine(ui.bonus->node, name, percent(skill->level));
    ShowLine(ui.next->node, GetLanguageText("FactionSkill_201") + ":" + name, percent(skill->level + 1));
    ShowLine(ui.now->node, GetLanguageText("FactionSkill_202") + name + ":", std::to_string(skill->valueNow));
    // The price for the next level is looked up with the current level. Having exactly the price
    // is enough: 100/100 is green, 99/100 is red.
    const int cost = row->CostAt(skill->level), coins = MainPlayer()->Get(prop::FactionCoin);
    SetText({ui.cost->node, "value"},
        Format("<color={0}>{1}/{2}</color>", {coins < cost ? "#FF0000FF" : "#409F04FF", coins, cost}));
  }
};
REGISTER(FactionSkillPanel);
