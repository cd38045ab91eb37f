#include "figures/show_models.h"
#include "net/network_manager.h"
#include "properties/relics.h"
#include "records/relics.h"
#include "tables/property_texts.h"
#include "tables/relics.h"
#include "tables/roles.h"
#include "ui/items/rising_lines.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct RelicCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Rect, chosen);
  WIDGET(Rect, worn);
  WIDGET(Rect, news);
};
class RelicCell : public CellOf<RelicCellManifest> {};
REGISTER(RelicCell);

struct RelicPageManifest {
  WIDGET(LoopVerticalScrollView, m_GodThingsList, RelicCell);
  WIDGET(RenderRotation, m_model);
  WIDGET(Text, m_NameText);
  WIDGET(TriggerListener, skill_icon);
  WIDGET(SImage, skill_picture);
  WIDGET(Text, skill_level);
  WIDGET(Text, prompt_label);           // what its skill does
};

// What the screens about relics share: all three, and the chosen one with its skill.
class RelicPage : public UIBase {
 protected:
  HANDLER(DoGodThingsClick);
  RelicPageManifest page;
  int chosen = 0;
  static std::vector<Row<GodThingsMainCfg>> All() { return ConfigManager::Get<GodThingsMainCfgLoader>()->GetList(); }
  Row<GodThingsMainCfg> Chosen() const { return All().at(size_t(chosen)); }
  Relics Own() const { return Relics::Of(MainPlayer())[chosen]; }
  Row<GodThingsPropCfg> LevelOf(int level) const {
    return ConfigManager::Get<GodThingsPropCfgLoader>()->GetConfig(Chosen()->FormulaID, level);
  }
  virtual void ShowChosen() = 0;
  virtual bool HasNews(int /*index*/) const { return false; }

  void Init() override {
    ReadManifest(page);
    page.m_GodThingsList->SetHandler({this, &RelicPage::ShowRelic});
    SetBtnClick(page.skill_icon, {this, [this](int, Ref<Node>) {
      if (auto level = LevelOf(std::max(1, Own().level))) TipsUtil::OnlyShowTipsByID(level->SkillID);
    }});
  }
  void OnStart() override {
    page.m_GodThingsList->Resume(int(All().size()));
    ShowPage(true);
  }
  void Register() override {
    Listen<Relics>(MainPlayer(), {this, [this] {
      if (node->IsActive()) ShowPage(false);
    }});
    Listen(MainPlayer(), prop::god_wear, {this, [this] { page.m_GodThingsList->Refresh(); }});
  }
  void ShowPage(bool isNew) {
    if (All().empty()) return;
    page.m_GodThingsList->Refresh();
    if (isNew) ShowModel(page.m_model, int(ShowKind::Model), Chosen()->ModelName, uiName, Seen::Whole);
    SetText(page.m_NameText, GetLanguageText("name_" + std::to_string(Chosen()->ID)));
    auto level = LevelOf(std::max(1, Own().level));
    const int skill = level && Own().active ? level->SkillLevel : 0;
    SetPhoto(page.skill_picture, Chosen()->SkillPic);
    SetGrey(page.skill_picture, skill == 0);
    SetActive({page.skill_icon->node, "lock"}, skill == 0);
    SetText(page.skill_level, "Lv." + std::to_string(skill));
    SetText(page.prompt_label, level ? GetLanguageText(level->SkillMess) : "");
    ShowChosen();
  }

 private:
  void ShowRelic(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<RelicCell>()->ui;
    const Relics relic = Relics::Of(MainPlayer())[index];
    SetText(its.name, GetLanguageText("name_" + std::to_string(All()[size_t(index)]->ID)));
    SetText(its.level,
        relic.active ? std::to_string(relic.level) + GetLanguageText("god_things_level")
                     : GetLanguageText("relic_sleeps"));
    SetActive(its.chosen, index == chosen);
    SetActive(its.worn, MainPlayer()->Get(prop::god_wear) == index + 1);
    ShowRedPoint(cell, index + 1);
    SetActive(its.news, HasNews(index));
  }
  void DoGodThingsClick(int, Ref<Node> cell) {
    const int index = page.m_GodThingsList->GetIndex(cell);
    if (index >= 0 && std::exchange(chosen, index) != index) ShowPage(true);
  }
};

struct ArtifactPanelManifest {
  WIDGET(Text, m_RankText);
  WIDGET(Rect, m_RankLevelList);        // its stars in that rank
  WIDGET(Text, m_EXPText);
  WIDGET(Slider, expSlider);
  WIDGET(Rect, m_previewProperty);
  WIDGET(Rect, m_Items);
  WIDGET(Text, m_Hint);
  WIDGET(TriggerListener, m_GrowBtn);   // by the wheel
  WIDGET(TriggerListener, m_ItemGrowBtn);
  WIDGET(TriggerListener, m_ActiveBtn);
};

// The relics: what the chosen one gives, and what wakes it or lets it grow.
class ArtifactPanel : public RelicPage {
  ArtifactPanelManifest ui;

  void Init() override {
    RelicPage::Init();
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.m_ItemGrowBtn, {this, &ArtifactPanel::TryGrow});
    SetBtnClick(ui.m_ActiveBtn, {this, &ArtifactPanel::TryActive});
    SetBtnClick(ui.m_GrowBtn, {this, [this](int, Ref<Node>) {
      if (Own().level >= Chosen()->MaxLevel) return GameItemUtil::ShowSystemMessageByLanguage("god_things_groumax");
      OpenPanel("ArtifacttrainPanel");
    }});
  }
  void OnStart() override {
    if (Relics::Of(MainPlayer())[0].active) return RelicPage::OnStart();
    GameItemUtil::ShowSystemMessageByLanguage("system_92002064");
    Close();
  }
  void Register() override {
    RelicPage::Register();
    Listen(MainPlayer(), prop::god_count, {this, [this] { ShowPage(false); }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] { page.m_GodThingsList->Refresh(); }});
  }
  // He has what lets it grow, or what wakes it. The first one has its wheel.
  bool HasNews(int index) const override {
    auto row = All()[size_t(index)];
    const Relics relic = Relics::Of(MainPlayer())[index];
    if (index == 0) return false;
    if (!relic.active) return row->unLockNum > 0 && CountOf(row->unLockNum) >= row->unLockNum1;
    return !row->ConsumeItem.empty() && relic.level < row->MaxLevel && CountOf(ParseInt(row->ConsumeItem)) > 0;
  }
  // What its skill does, and from which level on it does more.
  std::string AboutSkill() const {
    auto now = LevelOf(std::max(1, Own().level));
    const int skill = now && Own().active ? now->SkillLevel : 0;
    std::string text = skill > 0 ? GetLanguageText(now->SkillMess) : "";
    for (int level = std::max(1, Own().level); auto row = LevelOf(level); ++level) {
      if (row->SkillLevel <= skill) continue;
      return text + (text.empty() ? "" : "\n") +
          GameItemUtil::GetLanguageThenFormat("relic_skill_next", {level, GetLanguageText(row->SkillMess)});
    }
    return text;
  }
  void ShowChosen() override {
    const Relics own = Own();
    auto row = Chosen();
    auto now = LevelOf(std::max(1, own.level)),
         next = own.active && own.level < row->MaxLevel ? LevelOf(own.level + 1) : nullptr;
    if (!now) return;
    SetText(ui.m_RankText,
        own.active ? GameItemUtil::GetLanguageThenFormat("companion_rank", {now->ViewRank})
                   : GetLanguageText("relic_sleeps"));
    for (auto& star : ui.m_RankLevelList->node->Children())
      star->SetActive(own.active && star->SiblingIndex() < now->ViewLevel);
    SetText(page.prompt_label, AboutSkill());
    SetText(ui.m_EXPText,
        !own.active ? ""
            : next  ? Format("{0}/{1}", {own.exp, now->Exp})
                    : GetLanguageText("god_things_max"));
    const bool isHighest = own.active && !next;
    SetSlider(ui.expSlider,
        isHighest                        ? 1
            : own.active && now->Exp > 0 ? std::min(1.0f, float(own.exp) / float(now->Exp))
                                         : 0);
    ShowRising(ui.m_previewProperty->node, RisingOf(now->Props(), next ? next->Props() : std::vector<int64_t>()));

    const bool grows = own.active && !row->ConsumeItem.empty(), isWaking = !own.active && row->unLockNum > 0;
    SetActive(ui.m_GrowBtn, own.active && row->ConsumeItem.empty());
    SetActive(ui.m_ItemGrowBtn, grows);
    SetActive(ui.m_ActiveBtn, isWaking);
    SetActive(ui.m_Items, grows || isWaking);
    SetText(ui.m_Hint,
        isWaking || grows || isHighest ? ""
            : own.active               ? GameItemUtil::GetLanguageThenFormat(
                               "relic_turns", {std::to_string(MainPlayer()->Get(prop::god_count)) + "/3"})
                         : GetLanguageText("god_things_unlock"));
    if (grows) ShowCost(ui.m_Items, {{ParseInt(row->ConsumeItem), 1}});
    if (isWaking) ShowCost(ui.m_Items, {{row->unLockNum, row->unLockNum1}});
  }
  void TryGrow(int, Ref<Node>) {
    const int food = ParseInt(Chosen()->ConsumeItem);
    if (CountOf(food) < 1) GameItemUtil::ShowSystemMessageByLanguage("Composite_4");
    else if (Own().level < Chosen()->MaxLevel) Send(RaiseRelic{chosen});
    else GameItemUtil::ShowSystemMessageByLanguage("god_things_groumax");
  }
  void TryActive(int, Ref<Node>) {
    if (CountOf(Chosen()->unLockNum) >= Chosen()->unLockNum1) Send(WakeThirdRelic());
    else GameItemUtil::ShowSystemMessageByLanguage("Composite_4");
  }
};
REGISTER(ArtifactPanel);

struct ArtifactplayedPanelManifest {
  WIDGET(TriggerListener, m_FightBtn);
};

// Which relic is at the player's side: its skill helps him.
class ArtifactplayedPanel : public RelicPage {
  ArtifactplayedPanelManifest ui;
  void Init() override {
    RelicPage::Init();
    ReadManifest(ui);
    SetBtnClick(ui.m_FightBtn, {this, [this](int, Ref<Node>) {
      if (Own().active) Send(WearRelic{chosen + 1});
    }});
  }
  void ShowChosen() override { SetActive(ui.m_FightBtn, Own().active != 0); }
};
REGISTER(ArtifactplayedPanel);
