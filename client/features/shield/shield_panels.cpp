#include "figures/show_models.h"
#include "kits/companions/taught_skills.h"
#include "kits/treasures/dissolve_panel.h"
#include "net/network_manager.h"
#include "records/shield.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "tables/shield.h"
#include "tables/skills.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/rising_lines.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

namespace {
constexpr int glow = 8000069;  // around a shield that is looked at
int Of(const char* property) { return MainPlayer()->GetPropInt(property); }
Row<ShieldRankCfg> Rank() { return ConfigManager::Get<ShieldRankCfgLoader>()->GetCfg(Of("ShieldRank")); }
Row<ShieldLevelCfg> LevelRow() { return ConfigManager::Get<ShieldLevelCfgLoader>()->GetCfg(Of("ShieldLevel")); }
std::string ShapeOf(const ShieldRankCfg& rank) {
  return GameItemUtil::GetLanguage("shield_rank_" + std::to_string(rank.Rank));
}
std::string Percent(float share) { return FormatNumber(share * 100, "F0") + "%"; }
float Share(int has, int needs) { return needs > 0 ? std::min(1.0f, float(has) / float(needs)) : 0; }

// "Attack  8 > 15": without a next rank only what it gives now.
void ShowGains(const Ref<Node>& rows, const std::string& first, const std::string& now, const std::string& next,
    const ShieldRankCfg& rank, const Row<ShieldRankCfg>& after) {
  RisingLines lines = RisingOf(rank.props, after ? after->props : std::vector<int64_t>());
  lines.insert(lines.begin(), {first, now, next});
  ShowRising(rows, lines);
}
// How far the player is with a skill; the row before the first level is not one.
int LearnedLevel(int place, const std::deque<ShieldSkillCfg>& levels) {
  return std::clamp(ShieldSkills::Find(MainPlayer(), place)->level, 0, int(levels.size()) - 1);
}
}  // namespace

struct ShieldMainPanelManifest {
  WIDGET(RenderRotation, render);
  WIDGET(Text, rank);
  WIDGET(Text, level);
  WIDGET(Text, exp);
  WIDGET(Slider, expSlider);
  WIDGET(Rect, propTrans);
  WIDGET(Rect, skillTrans);          // with a lock on those that he has not learned
  WIDGET(TriggerListener, levelUp);
  WIDGET(TriggerListener, help);
};

// The player's shield: its shape, its level and what it gives. It learns in every fight.
class ShieldMainPanel : public UIBase {
  HANDLER(OnSkillClick);
  ShieldMainPanelManifest ui;
  int curModelId = 0;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.levelUp, {this, [this](int, Ref<Node>) { LevelUp(); }});
    ExplainOnClick(ui.help, "text_shield_tips");
  }
  void OnStart() override {
    curModelId = 0;
    Show();
    ShowSkills();
    PlayUIEffect(glow, ui.render, SortTypeEnum::FRONT, true);
  }
  void OnClose() override { StopUIEffect(glow, ui.render); }
  void Register() override {
    for (const char* property : {"ShieldLevel", "ShieldExp", "ShieldRank"})
      Listen(MainPlayer(), property, {this, [this] {
        if (node->IsActive()) Show();
      }});
    Listen<ShieldSkills>(MainPlayer(), {this, &ShieldMainPanel::ShowSkills});
  }
  void Show() {
    auto rank = Rank();
    auto row = LevelRow();
    if (!rank || !row) return;
    SetText(ui.rank, ShapeOf(*rank));
    SetTextFormat(ui.level, "Lv.{0}", {Of("ShieldLevel")});
    const int has = Of("ShieldExp"), needs = row->NeedAt(Of("ShieldLevel"));
    const bool isHighest = IsHighest();
    SetText(ui.exp, isHighest ? GetLanguageText("shield_level_highest") : Format("{0}/{1}", {has, needs}));
    SetSlider(ui.expSlider, needs > 0 && !isHighest ? Share(has, needs) : 1);
    ShowGains(ui.propTrans->node, GetLanguageText("shield_holds"), "+" + Percent(row->DefRate), "", *rank, nullptr);
    if (std::exchange(curModelId, rank->Show) != rank->Show)
      ShowModel(ui.render, int(ShowKind::Model), std::to_string(rank->Show), uiName, Seen::Whole);
  }
  void ShowSkills() {
    std::vector<std::pair<int, bool>> skills;  // each as he has it, or its first level
    for (auto& [place, levels] : ConfigManager::Get<ShieldSkillCfgLoader>()->GetData()) {
      const int level = LearnedLevel(place, levels),
                skill = level > 0 ? levels[size_t(level)].SkillID : levels[0].NextSkillID;
      if (FindSkill(skill)) skills.emplace_back(skill, level > 0);
    }
    const auto icons = ShowChildren(ui.skillTrans->node, int(skills.size()));
    for (size_t i = 0; i < icons.size(); ++i) {
      auto [skill, isLearned] = skills[i];
      icons[i]->name = std::to_string(skill);
      SetPhoto({icons[i], "icon"}, FindSkill(skill)->SkillIcon);
      SetGrey({icons[i], "icon"}, !isLearned);
      SetActive({icons[i], "lock"}, !isLearned);
    }
  }
  void OnSkillClick(int, Ref<Node> icon) { TipsUtil::OnlyShowTipsByID(KeyOf(icon)); }
  static bool IsHighest() { return !ConfigManager::Get<ShieldLevelCfgLoader>()->GetCfg(Of("ShieldLevel") + 1); }
  void LevelUp() {
    auto row = LevelRow();
    if (IsHighest()) return GameItemUtil::ShowSystemMessageByLanguage("shield_level_highest");
    if (!row || Of("ShieldExp") < row->NeedAt(Of("ShieldLevel")))
      return GameItemUtil::ShowSystemMessageByLanguage("text_shield_needlevelexp");
    Send(RaiseShield());
  }
};
REGISTER(ShieldMainPanel);

struct ShieldAdvancePanelManifest {
  WIDGET(RenderRotation, render);
  WIDGET(Text, rank);
  WIDGET(Rect, rankstar);
  WIDGET(Text, exp);
  WIDGET(Slider, expSlider);
  WIDGET(Rect, propTrans);
  WIDGET(TriggerListener, rankUp);
};

// The shield's next rank, and what it makes of all that the shield gives.
class ShieldAdvancePanel : public UIBase {
  ShieldAdvancePanelManifest ui;
  int curModelId = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.rankUp, {this, [this](int, Ref<Node>) { RankUp(); }});
  }
  void OnStart() override {
    curModelId = 0;
    Show();
    PlayUIEffect(glow, ui.render, SortTypeEnum::FRONT, true);
  }
  void OnClose() override { StopUIEffect(glow, ui.render); }
  void Register() override {
    for (const char* property : {"ShieldRank", "ShieldRankExp"})
      Listen(MainPlayer(), property, {this, [this] {
        if (node->IsActive()) Show();
      }});
  }
  void Show() {
    auto rank = Rank();
    if (!rank) return;
    auto next = ConfigManager::Get<ShieldRankCfgLoader>()->GetNextCfg(rank->TotalRank);
    SetText(ui.rank, ShapeOf(*rank));
    auto& stars = ui.rankstar->node->Children();
    for (size_t star = 0; star < stars.size(); ++star) stars[star]->SetActive(int(star) < rank->RankLevel);
    if (next) SetTextFormat(ui.exp, "{0}/{1}", {Of("ShieldRankExp"), rank->Exp});
    else SetText(ui.exp, GetLanguageText("shield_rank_highest"));
    SetSlider(ui.expSlider, Share(Of("ShieldRankExp"), rank->Exp));
    ShowGains(ui.propTrans->node, GetLanguageText("shield_holds_more"), "+" + Percent(rank->ShiledAdd),
        next ? "+" + Percent(next->ShiledAdd) : "", *rank, next);
    if (std::exchange(curModelId, rank->Show) != rank->Show)
      ShowModel(ui.render, int(ShowKind::Model), std::to_string(rank->Show), uiName, Seen::Whole);
  }
  void RankUp() {
    auto rank = Rank();
    if (!rank || rank->Exp < 1 || Of("ShieldRankExp") < rank->Exp)
      return GameItemUtil::ShowSystemMessageByLanguage(
          rank && !ConfigManager::Get<ShieldRankCfgLoader>()->GetNextCfg(rank->TotalRank) ? "shield_rank_highest"
                                                                                          : "text_shield_needrankexp");
    Send(RaiseShieldRank());
  }
};
REGISTER(ShieldAdvancePanel);

// Parts of other shields turn into lore.
class ShieldDecomposingUIPanel : public DissolvePanel {
 public:
  ShieldDecomposingUIPanel() : DissolvePanel(VIEW_ID_EQUIP_BAG) {}

 private:
  static Row<ItemMainCfg> PartOf(const Thing& thing) {
    constexpr int part = 3500;
    auto item = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    return item && item->Script == "ToolItem" && item->Type == part ? item : nullptr;
  }
  bool Offers(const Thing& thing) const override { return bool(PartOf(thing)); }
  Things WorthOf(const Thing& thing) const override {
    auto part = PartOf(thing);
    return {{CapitalType(part->DecomposeCapitalType),
        int64_t(part->DecomposeCapitalNum) * std::max(1, thing->Get(prop::Amount))}};
  }
  void Resolve(BagChoice& choice) override { Send(ResolveShieldParts{TakeKinds(choice)}); }
  void OnSent() override { Close(); }
};
REGISTER(ShieldDecomposingUIPanel);

// What the shield can learn; some of it waits for a higher rank.
class ShieldSkillUIPanel : public TaughtSkillsPanel {
  void OnStart() override { ShowFirst(); }
  bool HasLock(const TaughtSkill& skill) const override { return skill.level < 1; }
  void Register() override {
    TaughtSkillsPanel::Register();
    Listen<ShieldSkills>(MainPlayer(), {this, [this] {
      if (node->IsActive()) Show();
    }});
  }
  std::vector<TaughtSkill> Skills() const override {
    std::vector<TaughtSkill> skills;
    for (auto& [place, levels] : ConfigManager::Get<ShieldSkillCfgLoader>()->GetData()) {
      if (levels.size() < 2) continue;
      const int level = LearnedLevel(place, levels);
      const ShieldSkillCfg &row = levels[size_t(level)], &shown = levels[size_t(std::max(1, level))];
      TaughtSkill skill{.line = place,
          .skill = shown.SkillID,
          .next = shown.NextSkillID,
          .level = level,
          .highest = int(levels.size()) - 1};
      if (row.ActiveItemID > 0 && row.ActiveItemNum > 0) {
        const int needs = ShieldSkillCfgLoader::RankFor(levels, level);
        skill.price = {{row.ActiveItemID, row.ActiveItemNum}};
        skill.isClosed = Of("ShieldRank") < needs;
        if (auto rank = ConfigManager::Get<ShieldRankCfgLoader>()->GetCfg(needs))
          skill.needs = GameItemUtil::GetLanguageThenFormat("shield_stars", {ShapeOf(*rank), rank->RankLevel});
      }
      skills.push_back(skill);
    }
    return skills;
  }
  void Learn(const TaughtSkill& skill) const override {
    if (skill.isClosed) return GameItemUtil::ShowSystemMessageByLanguage("text_shield_needrank");
    if (ConsumeHelper::Has(skill.price)) Send(TeachShield{skill.line});
  }
};
REGISTER(ShieldSkillUIPanel);
