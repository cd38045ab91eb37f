#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "tables/companions.h"
#include "tables/growth.h"
#include "tables/skills.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct SkillLevelPanelManifest {
  WIDGET(SImage, curSkill);
  WIDGET(SImage, nextSkill);
  WIDGET(SImage, itemIcon);
  WIDGET(Text, curLevel);
  WIDGET(Text, nextLeve);
  WIDGET(Text, condition_1);  // the rank that it needs
  WIDGET(Text, condition_2);  // the book that it needs
  WIDGET(Text, tips_1);
  WIDGET(TriggerListener, upgrade);
  WIDGET(TriggerListener, Exit);
};

// Teaches a companion a skill, or raises it. Opened with the companion's view and slot, and the skill.
class SkillLevelPanel : public UIBase {
  SkillLevelPanelManifest ui;
  Ref<NetObject> companion;
  int m_curSkillID = 0, needRank = 0, curRank = 0, books = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.upgrade, {this, &SkillLevelPanel::DoUpgrade});
    SetBtnClick(ui.Exit, {this, [this] { Close(); }});
  }
  void OnStart() override {
    const auto given = Given<RaiseCompanionSkill>();
    Ref<NetView> view = NetObjectManager::GetView(given.bag);
    companion = view ? view->GetViewObject(given.slot) : nullptr;
    m_curSkillID = given.skill;
    Show();
  }
  void Register() override {
    if (!companion) return;
    Listen<CompanionSkills>(companion,
        NetObject::RecordCallback{this,
            [this](Ref<NetObject> object, const std::string&, NetObjectRecordChangeTypes change, int row, int,
                const Variant&) {
      if (change != NetObjectRecordChangeTypes::AddRow && change != NetObjectRecordChangeTypes::SetValue) return;
      m_curSkillID = CompanionSkills::Of(object)[row].skill;
      Show();
    }});
    Listen(VIEW_ID_EQUIP_BAG, {this, &SkillLevelPanel::Show});  // the player may buy the book meanwhile
  }

  bool IsLearned() const { return CompanionSkills::Has(companion, &CompanionSkills::active, m_curSkillID); }

  void Show() {
    auto skill = FindSkill(m_curSkillID);
    if (!skill) return;
    const bool learned = IsLearned();
    auto next = learned ? FindSkill(skill->NextSkill) : skill;
    if (!next) return Close();
    SetPhoto(ui.curSkill, skill->SkillIcon);
    SetPhoto(ui.nextSkill, next->SkillIcon);
    SetGrey(ui.curSkill, !learned);
    SetTextFormat(ui.curLevel, "LV.{0}", {skill->Level});
    SetTextFormat(ui.nextLeve, "LV.{0}", {next->Level});
    SetText(ui.tips_1, GetLanguageText(Format("skill_description_{0}", {next->ID})));
    ShowConditions(*next);
  }

  static std::string Colored(bool isMet, const std::string& text) {
    return Format(
        "<color={0}>{1}</color>", {GameItemUtil::GetLanguage(isMet ? "words_color_1" : "words_color_2"), text});
  }
  void ShowConditions(const SkillMainCfg& skill) {
    auto model = companion ? ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(companion->ConfigID()) : nullptr;
    if (!model) return;
    auto level =
        ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(model->ActiveID, companion->Get(prop::Level));
    curRank = level ? level->JieNum : 0;
    needRank = skill.NeedRank;
    const bool hasRank = curRank >= needRank;
    SetText(ui.condition_1,
        needRank < 1
            ? ""
            : Colored(hasRank,
                  GameItemUtil::GetLanguageThenFormat(hasRank ? "BeautyPanel_11" : "BeautyPanel_10", {needRank})));
    auto book = GameItemUtil::GetItemMainCfg(skill.SkillBook);
    if (!book) return;
    SetPhoto(ui.itemIcon, book->Photo);
    books = 0;
    for (auto& thing : ThingsIn(VIEW_ID_EQUIP_BAG)) books += thing->ConfigID() == skill.SkillBook;
    SetText(ui.condition_2,
        Colored(books > 0, Format("{0}({1}/1)", {GetLanguageText(Format("name_{0}", {skill.SkillBook})), books})));
  }

  void DoUpgrade() {
    if (curRank < needRank || books < 1) return GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_12");
    if (companion) Send(TeachCompanion::One(int(companion->ID()), companion, m_curSkillID));
  }
};
REGISTER(SkillLevelPanel);
