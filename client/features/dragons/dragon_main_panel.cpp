#include "figures/render_texture_manager.h"
#include "kits/companions/companion_figure.h"
#include "kits/treasures/dissolve_panel.h"
#include "net/network_manager.h"
#include "records/dragons.h"
#include "tables/dragons.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "tables/skills.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/rising_lines.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct DragonCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, name);
  WIDGET(Slider, grown);
};
class DragonCell : public CellOf<DragonCellManifest> {};
REGISTER(DragonCell);

struct DragonMainPanelManifest {
  WIDGET(LoopVerticalScrollView, m_avatar_list, DragonCell);
  WIDGET(Text, m_name_text);
  WIDGET(Text, m_stage_num_text);
  WIDGET(RenderRotation, model);
  WIDGET(Rect, m_targetTra);
  WIDGET(Rect, m_stage_property);      // lines: what it gives, and what its next level makes of that
  WIDGET(Text, opens);                 // the dragon that it wakes
  WIDGET(Rect, m_skill_list);
  WIDGET(Rect, m_unlock_condition);    // for one that sleeps
  WIDGET(Text, condition);
  WIDGET(Rect, item);
  WIDGET(TriggerListener, m_property_button);   // what it would give at its highest level
  WIDGET(TriggerListener, m_condition_button);
  WIDGET(TriggerListener, m_activate_button);
  WIDGET(Rect, advance);               // for one that is awake
  WIDGET(Rect, price);                 // none at its highest level
  WIDGET(Text, m_exp_num_text);
  WIDGET(TriggerListener, m_advanced_button);
};

// The dragons: what wakes the chosen one, or what it gives, and what its next level takes.
class DragonMainPanel : public UIBase {
  HANDLER(OnClickAvatar);
  HANDLER(OnClickSkill);
  DragonMainPanelManifest ui;
  ChosenRows<int> dragons;
  std::vector<int> skills;
  int shownModel = 0;
  bool showsWhole = false;  // of one that sleeps

  static int LevelOf(int dragon) {
    const Dragons own = *Dragons::Find(MainPlayer(), dragon);
    return own.unlocked ? own.level : 0;
  }
  static std::string NameOf(int dragon) { return GameItemUtil::GetLanguage("DragonName_" + std::to_string(dragon)); }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    dragons.Use(ui.m_avatar_list,
        {this,
            [](Ref<LoopViewPoolCell> cell, const int& dragon) {
      auto row = FindDragon(dragon);
      auto& its = cell.As<DragonCell>()->ui;
      SetPhoto(its.icon, row->Photo);
      SetGrey(its.icon, LevelOf(dragon) < 1);
      SetText(its.name, NameOf(dragon));
      SetSlider(its.grown, row->MaxLevel > 0 ? float(LevelOf(dragon)) / float(row->MaxLevel) : 0);
      ShowRedPoint(cell, dragon);
    }},
        {this, &DragonMainPanel::Show});
    SetBtnClick(ui.m_activate_button, {this, &DragonMainPanel::OnClickActivate});
    SetBtnClick(ui.m_advanced_button, {this, &DragonMainPanel::OnClickAdvanced});
    for (auto [button, whole] : {std::pair(ui.m_property_button, true), {ui.m_condition_button, false}})
      SetBtnClick(button, {this, [this, whole](int, Ref<Node>) {
        showsWhole = whole;
        Show();
      }});
  }
  void OnStart() override {
    std::vector<int> all;
    for (auto& [id, row] : ConfigManager::Get<DragonMainCfgLoader>()->GetData()) all.push_back(id);
    shownModel = 0;
    showsWhole = false;
    dragons.Open(all, dragons.Chosen() ? *dragons.Chosen() : 0);
  }
  void Register() override {
    Listen<Dragons>(MainPlayer(), {this, [this] { dragons.Show(); }});
    Listen(MainPlayer(), prop::DragonCoin, {this, &DragonMainPanel::Show});
  }
  void OnClose() override { RenderTextureManager::ClearMultiRender(uiName); }

  void Show() {
    const int id = dragons.Chosen() ? *dragons.Chosen() : 0, level = LevelOf(id);
    auto row = FindDragon(id);
    if (!row) return;
    if (std::exchange(shownModel, id) != id) ShowCompanion(ui.model, id, uiName);
    const bool isAwake = level > 0, showsGains = isAwake || showsWhole;
    auto step = isAwake ? ConfigManager::Get<DragonPropLoader>()->GetConfig(id, level) : nullptr;
    SetText(ui.m_name_text, NameOf(id));
    SetText(ui.m_stage_num_text, isAwake ? GetLanguageText(Format("PanelTextTools_{0}", {200 + level})) : "");
    SetActive(ui.m_stage_property, showsGains);
    SetActive(ui.m_unlock_condition, !showsGains);
    SetActive(ui.m_property_button, !showsGains);
    SetActive(ui.m_condition_button, !isAwake && showsWhole);
    SetActive(ui.m_activate_button, !isAwake);
    SetActive(ui.advance, isAwake);
    ShowGains(*row, isAwake ? level : int(row->MaxLevel), bool(step));
    ShowSkills(*row, level);
    SetText(ui.opens, WakesAnother(id));
    if (isAwake) {
      ShowAdvance(step);
    } else {
      ShowCondition(*row);
    }
  }
  void ShowGains(const DragonMainCfg& row, int level, bool rises) {
    const auto now = DragonGains(row, level), next = DragonGains(row, level + 1);
    const auto amount = [](auto& gain) { return GameItemUtil::GetPropValueContent(gain.first, gain.second, 1); };
    RisingLines lines;
    for (size_t i = 0; i < now.size(); ++i)
      lines.push_back({GameItemUtil::GetPropertyLanguageByType(now[i].first).value_or(""), amount(now[i]),
          rises ? amount(next[i]) : ""});
    ShowRising(ui.m_stage_property->node, lines);
  }
  void ShowSkills(const DragonMainCfg& row, int level) {
    std::vector<std::vector<int>> known;  // the level, and the skill
    for (auto& entry : row.skillList)
      if (entry.size() == 2 && ConfigManager::Get<SkillMainCfgLoader>()->Has(entry[1])) known.push_back(entry);
    const auto places = ShowChildren(ui.m_skill_list->node, int(known.size()));
    skills.clear();
    for (size_t i = 0; i < places.size(); ++i) {
      const int from = known[i][0], skill = skills.emplace_back(known[i][1]);
      SetPhoto({places[i], "icon"}, FindSkill(skill)->SkillIcon);
      SetText({places[i], "about"},
          GetLanguageText("skill_description_" + std::to_string(skill)) +
              (level < from ? "  Lv." + std::to_string(from) : ""));
      SetGrey(places[i], level < from);
      SetActive({places[i], "lock"}, level < from);
    }
  }
  static std::string WakesAnother(int dragon) {  // the first one that waits for this one
    for (auto& [id, row] : ConfigManager::Get<DragonMainCfgLoader>()->GetData())
      if (row.openCondition.size() == 2 && row.openCondition[0] == dragon)
        return GameItemUtil::GetLanguageThenFormat("PanelTextTools_231", {row.openCondition2, NameOf(id)});
    return "";
  }

  void ShowCondition(const DragonMainCfg& row) {
    const bool isKnown = row.openCondition.size() == 2 && row.itemId && row.needNum;  // else nothing wakes it
    const std::string before = isKnown
        ? GameItemUtil::GetLanguageThenFormat("dragon_condition", {NameOf(row.openCondition[0]), row.openCondition2})
        : GetLanguageText("dragon_sleeps");
    const bool isReached = isKnown && LevelOf(row.openCondition[0]) >= row.openCondition[1];
    SetText(ui.condition, isReached ? "" : before);
    const Things price = isKnown ? Things{{row.itemId, row.needNum}} : Things();
    ShowCost(ui.item, price);
    SetGrey(ui.m_activate_button, !isReached || !ConsumeHelper::Has(price));
  }
  void ShowAdvance(const Row<DragonPropCfg>& step) {
    const Things price = step ? Things{{CapitalType(step->UpCapitalType), step->Cost()}} : Things();
    SetActive(ui.price, bool(step));
    if (step) ShowCost(ui.m_exp_num_text, price);
    SetGrey(ui.m_advanced_button, !step || !ConsumeHelper::Has(price));
  }

  void OnClickActivate(int, Ref<Node> button) {
    if (!IsGrey(button)) Send(WakeDragon{*dragons.Chosen()});
  }
  void OnClickAdvanced(int, Ref<Node> button) {
    constexpr int shines = 8000021;
    if (IsGrey(button)) return;
    PlayUIEffect(shines, ui.m_targetTra, SortTypeEnum::FRONT, true);
    Send(RaiseDragon{*dragons.Chosen()});
  }
  void OnClickAvatar(int, Ref<Node> cell) {
    showsWhole = false;
    dragons.Choose(cell);
  }
  void OnClickSkill(int, Ref<Node> place) {
    if (const auto index = size_t(place->SiblingIndex()); index < skills.size())
      TipsUtil::OnlyShowTipsByID(skills[index]);
  }
};
REGISTER(DragonMainPanel);

// Crystals turn into the scales with which dragons grow.
class LJDecomposingUIPanel : public DissolvePanel {
 public:
  LJDecomposingUIPanel() : DissolvePanel(VIEW_ID_EQUIP_BAG) {}

 private:
  static Row<ItemMainCfg> CrystalOf(const Thing& thing) {
    constexpr int crystal = 3100;
    auto item = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    return item && item->Script == "ToolItem" && item->Type == crystal ? item : nullptr;
  }
  bool Offers(const Thing& thing) const override { return bool(CrystalOf(thing)); }
  Things WorthOf(const Thing& thing) const override {
    auto crystal = CrystalOf(thing);
    return {{CapitalType(crystal->DecomposeCapitalType),
        int64_t(crystal->DecomposeCapitalNum) * std::max(1, thing->Get(prop::Amount))}};
  }
  void Resolve(BagChoice& choice) override { Send(ResolveCrystals{TakeKinds(choice)}); }
  void OnSent() override { Close(); }
};
REGISTER(LJDecomposingUIPanel);
