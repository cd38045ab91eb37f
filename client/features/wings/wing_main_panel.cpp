#include "figures/show_models.h"
#include "kits/companions/growth_panel.h"
#include "records/companions.h"
#include "tables/skills.h"
#include "things/things.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct WingMainPanelManifest {
  WIDGET(Rect, SkillExample);  // "icon" and "Text"
};

// Wings that grow with the player, step by step or for as long as there is something to feed them. One pair of them is
// seen on him.
class WingMainPanel : public GrowthPanel {
 public:
  WingMainPanel() : GrowthPanel(Companion::Wings, {.highest = "等级已满", .level = 30000101, .power = 30000100}) {}

 private:
  WingMainPanelManifest own;

  void Init() override {
    GrowthPanel::Init();
    ReadManifest(own);
    for (auto& once : {ui.button_activate, ui.button_litre})
      SetBtnClick(once, {this, [this](int, Ref<Node>) { Step(); }});
  }
  void OnStart() override {
    listed = Listed();
    ui.VerticalScrollView->Resume(int(listed.size()));
    if (!m_curPetNetObject && !listed.empty()) Choose(listed.front());
  }
  void Register() override {
    GrowthPanel::Register();
    Listen(m_player, prop::Wing, {this, [this] {
      if (m_curPetNetObject && IsWorn(m_curPetNetObject->ConfigID())) SetGrey(ui.button_combat, true);
    }});
  }
  bool IsWorn(int id) const { return m_player->Get(prop::Wing) == id; }
  bool Follows(const Whom& wing) const override { return wing == m_curPetNetObject; }

  void ShowInList(DevelopMainItemCell& cell, const Companion& wing) override {
    cell.Show(wing, wing.IsActive(), wing.object == m_curPetNetObject);
    for (const Ref<Text>& unused : {cell.cellmanifest().level, cell.cellmanifest().text}) SetActive(unused, false);
    SetActive(cell.cellmanifest().battle, false);
  }
  void TapInList(const Whom& wing) override {
    if (wing != m_curPetNetObject) Choose(wing);
  }
  void ShowFigure(int id) override { ShowWing(ui.RawImage, id, uiName); }

  void ShowMore(const Companion& wing) override {
    SetActive(ui.schedule, !wing.IsHighest());
    SetGrey(ui.button_combat, IsWorn(wing.model->ID));
    SetActive({ui.button_activate->node, "redPoint"}, CountOf(wing.StepItem().configid) >= 1);
    if (!wing.model->skillBagArray.empty())
      SetText({ui.activeSkill->node, "Text"}, GetLanguageText("skill_description_" + wing.model->skillBagArray[0]));
    const auto skill = FindSkill(m_curSkillId);
    if (!skill) return;
    SetActive(own.SkillExample, true);
    const bool knows = CompanionSkills::Has(wing.object, &CompanionSkills::skill, m_curSkillId);
    SetText({own.SkillExample->node, "Text"}, GetLanguageText(knows ? "PetMainPanel_text_2" : "PetMainPanel_text_1"));
    SetPhoto({own.SkillExample->node, "icon"}, skill->SkillIcon);
  }
  void ShowButtons(const Companion& wing) override {
    GrowthPanel::ShowButtons(wing);
    SetActive(ui.button_litre, !m_isAutoPlay && !wing.IsHighest());
  }
};
REGISTER(WingMainPanel);
