/*
 * Shows a companion's skill next to the step that the upgrade gives, with the rank and the book
 * that this step needs. Show picks the step, and ShowConditions stores the rank and book count
 * that DoUpgrade checks, so Show has to run first. DoUpgrade only sends a request; the change
 * comes back through the companion's record, whose listener takes over the new skill and redraws.
 */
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
  Ref<NetObject> companion_;
  int curSkillID_ = 0, needRank_ = 0, curRank_ = 0, books_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.upgrade, {this, &SkillLevelPanel::DoUpgrade});
    SetBtnClick(ui.Exit, {this, [this] { Close(); }});
  }
  void OnStart() override {
    const auto given = Given<RaiseCompanionSkill>();
    Ref<NetView> view = NetObjectManager::GetView(given.bag);
    companion_ = view ? view->GetViewObject(given.slot) : nullptr;
    curSkillID_ = given.skill;
    Show();
  }
  void Register() override {
    if (!companion_) return;
    Listen<CompanionSkills>(companion_,
        NetObject::RecordCallback{this,
            [this](Ref<NetObject> object, const std::string&, NetObjectRecordChangeTypes change, int row, int,
                const Variant&) {
      if (change != NetObjectRecordChangeTypes::AddRow && change != NetObjectRecordChangeTypes::SetValue) return;
      // Each level is a skill with an ID of its own, so after an upgrade the changed row holds the
      // ID to show.
      curSkillID_ = CompanionSkills::Of(object)[row].skill;
      Show();
    }});
    Listen(VIEW_ID_EQUIP_BAG, {this, &SkillLevelPanel::Show});  // the player may buy the book meanwhile
  }

  bool IsLearned() const { return CompanionSkills::Has(companion_, &CompanionSkills::active, curSkillID_); }

  void Show() {
    auto skill = FindSkill(curSkillID_);
    if (!skill) return;
    const bool learned = IsLearned();
    // For a skill that isn't learned yet, the next step is the skill itself: both sides then show
    // the same level, and the left icon is grey. For a learned one it is the skill that NextSkill
    // names.
    auto next = learned ? FindSkill(skill->NextSkill) : skill;
    // A learned skill without a next one can't be raised, so the panel closes, also right after
    // the upgrade that led there.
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
    auto model = companion_ ? ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(companion_->ConfigID()) : nullptr;
    if (!model) return;
    auto level =
        ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(model->ActiveID, companion_->Get(prop::Level));
    // The rank comes from the row for the companion's growth ID and level; no row counts as rank
    // 0.
    curRank_ = level ? level->JieNum : 0;
    needRank_ = skill.NeedRank;
    const bool hasRank = curRank_ >= needRank_;
    SetText(ui.condition_1,
        needRank_ < 1
            ? ""
            : Colored(hasRank,
                  GameItemUtil::GetLanguageThenFormat(hasRank ? "BeautyPanel_11" : "BeautyPanel_10", {needRank_})));
    auto book = GameItemUtil::GetItemMainCfg(skill.SkillBook);
    if (!book) return;
    SetPhoto(ui.itemIcon, book->Photo);
    books_ = 0;
    // Adds 1 for each matching entry in the bag, so two such entries show as 2/1.
    for (auto& thing : ThingsIn(VIEW_ID_EQUIP_BAG)) books_ += thing->ConfigID() == skill.SkillBook;
    SetText(ui.condition_2,
        Colored(books_ > 0, Format("{0}({1}/1)", {GetLanguageText(Format("name_{0}", {skill.SkillBook})), books_})));
  }

  void DoUpgrade() {
    // Judges by the values from the last Show, which the bag's listener renews when the bag
    // changes.
    if (curRank_ < needRank_ || books_ < 1) return GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_12");
    // Sends the skill shown on the left, not the one that it would become.
    if (companion_) Send(TeachCompanion::One(int(companion_->ID()), companion_, curSkillID_));
  }
};
REGISTER(SkillLevelPanel);
