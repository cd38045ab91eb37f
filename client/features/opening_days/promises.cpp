#include "behaviour/links/hyperlink_manager.h"
#include "core/open_with.h"
#include "hud/skills/add_skill_info.h"
#include "records/skills.h"
#include "services/activities/activity_page.h"
#include "tables/equipment.h"
#include "tables/items.h"
#include "tables/skills.h"
#include "tables/tricks.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"

struct ConvenantExchangeCellManifest {
  WIDGET(Rect, equipList);  // what it is about
  WIDGET(Text, prompt_text);
  WIDGET(Rect, reward);
  WIDGET(Rect, reachTrans);
  WIDGET(Rect, noreachTrans);
  WIDGET(TriggerListener, exchangeButton);
  WIDGET(TriggerListener, linkButton);
};
class ConvenantExchangeCell : public CellOf<ConvenantExchangeCellManifest> {};
REGISTER(ConvenantExchangeCell);

struct CovenantPageantryUIPanelManifest {
  WIDGET(Text, expTitle);
  WIDGET(Text, Process);
  WIDGET(Rect, finalReward);
  WIDGET(TriggerListener, GetButton);
  WIDGET(Rect, HasGetColor);
  WIDGET(Rect, CannotGet);
  WIDGET(Rect, SkillMoveTarget);
};

// One of five promises: things to get and wear, each with its reward, and another one when all are kept.
class CovenantPageantryUIPanel : public ActivityPage<activity_template_7Loader, ConvenantExchangeCell> {
  HANDLER(Claim);
  HANDLER(LinkBtnClick);
  HANDLER(ClickItemShowTips);
  HANDLER(ClickProcessFinish);

  // Its tasks are of the five kinds up to its number, and of that; the row for all of them is of the next one.
  struct Stage {
    int type;
    const char* title;
    int firstText;
  };
  static constexpr Stage stages[] = {{33, "activity_lord_ring_38", 1}, {9, "activity_lord_ring_39", 11},
      {25, "activity_lord_ring_40", 21}, {47, "activity_lord_ring_41", 31}, {79, "activity_lord_ring_47", 42}};
  CovenantPageantryUIPanelManifest ui;
  Stage stage_ = stages[0];
  Ref<INewActvity> final_;
  NewActivityStatus finalWas_{};
  bool knewSkill_ = false;  // that the final reward teaches

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    const auto [activity, wanted] = Given<int, int>();
    auto stage = std::ranges::find(stages, wanted, &Stage::type);
    stage_ = stage == std::end(stages) ? stages[0] : *stage;
    final_ = nullptr;
    ActivityPage::OnStart();
    SetText(ui.expTitle, GetLanguageText(stage_.title));
  }

  static int KindOf(const ConditionRow& row) { return ParseInt(Split(row.actvityData, ',')[0]); }
  bool IsListed(const ConditionRow& row) const override {
    return stage_.type - 5 <= KindOf(row) && KindOf(row) <= stage_.type;
  }
  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return WhatWaitsFirst(a, b); }
  int PlaceOf(const INewActvity& part) const {  // among the stage's tasks, as the server has them
    int place = 0;
    for (auto& one : *NewActivityManage::GetSubActivityInfoS(Activity())) {
      if (&*one == &part) break;
      if (auto row = RowOf(*one); row && IsListed(*row)) ++place;
    }
    return place;
  }

  void ShowRow(ConvenantExchangeCell& cell, const INewActvity& part, const ConditionRow& row) override {
    auto& its = cell.ui;
    ShowItems(its.equipList, ForPlayer(row.ShowItemList));
    SetText(its.prompt_text, GetLanguageText(Format("activity_lord_ring_{0}", {PlaceOf(part) + stage_.firstText})));
    ShowFirst(its.reward, nullptr, ForPlayer(row.itemInfoList));
    const bool isWaiting = part.Status == NewActivityStatus::Init, hasWay = row.ShowButtonList.size() > 1;
    SetActive(its.linkButton, isWaiting && hasWay);
    SetActive(its.noreachTrans, isWaiting && !hasWay);
    SetActive(its.exchangeButton, part.Status == NewActivityStatus::Suc);
    SetActive(its.reachTrans, part.Status == NewActivityStatus::Completed);
    if (hasWay) SetCaption(its.linkButton, GetLanguageText(row.ShowButtonList[0]));
  }

  void ShowMore() override {
    constexpr int band = 10000;
    const auto parts =
        NewActivityManage::IsActivityOpen(Activity()) ? NewActivityManage::GetSubActivityInfoS(Activity()) : nullptr;
    auto found = parts ? std::ranges::find(*parts, stage_.type + 1, [](auto& part) { return part->SubType / band; })
                       : NewActivityManage::Activities::const_iterator();
    const Ref<INewActvity> part = parts && found != parts->end() ? *found : nullptr;
    SetActive(ui.GetButton, part && part->Status != NewActivityStatus::Completed && part->Cur_step == part->Total_step);
    SetActive(ui.CannotGet, part && part->Status != NewActivityStatus::Completed && part->Cur_step < part->Total_step);
    SetActive(ui.HasGetColor, part && part->Status == NewActivityStatus::Completed);
    SetText(ui.Process, part ? Format("{0}/{1}", {part->Cur_step, part->Total_step}) : "");
    const auto row = part ? RowOf(*part) : nullptr;
    SetActive(ui.finalReward, bool(row));
    if (row) ShowItems(ui.finalReward, ForPlayer(row->itemInfoList));
    if (row && part == final_ && part->Status == NewActivityStatus::Completed && finalWas_ != part->Status)
      ShowSkill(*row);
    if (row && part->Status != NewActivityStatus::Completed) knewSkill_ = Knows(SkillOf(*row));
    final_ = part;
    if (part) finalWas_ = part->Status;
  }
  // Some of these rewards teach a skill; whoever knows it already gets something else.
  static int SkillOf(const ConditionRow& row) {
    const auto rewards = ForPlayer(row.itemInfoList);
    auto thing = rewards.empty() ? nullptr : GameItemUtil::GetItemMainCfg(rewards[0].configid);
    return thing ? ParseInt(thing->CustomArgs) : 0;
  }
  static bool Knows(int skill) { return StyleSkills::Has(MainPlayer(), &StyleSkills::skill, skill); }
  void ShowSkill(const ConditionRow& row) {
    const int skill = SkillOf(row);
    if (skill < 1 || !FindSkill(skill) || knewSkill_) return;
    const int style = ConfigManager::Get<TricksPropCfgLoader>()->GetFactionIDBySkillID(skill);
    if (!KnownStyles::Has(MainPlayer(), style)) return;  // the scroll waits in his bag until he has that style
    Ref<AddSkillInfo> info = New<AddSkillInfo>();
    info->skillID = skill;
    info->target = ui.SkillMoveTarget;
    OpenWith("SkillOpenUIPanel", "Init", {info});
  }

  void ClickProcessFinish(int, Ref<Node>) {
    if (final_ && final_->Status == NewActivityStatus::Suc)
      NewActivityManage::GetNewActivityGift(Activity(), final_->ActivityKey);
  }
  void ClickItemShowTips(int, Ref<Node> slot) {
    constexpr int ofSuits = 47;
    const Ref<INewActvity> part = PartOf(slot);
    const auto things = part ? ForPlayer(RowOf(*part)->ShowItemList) : std::vector<ItemInfo>();
    const size_t index = size_t(slot->SiblingIndex());
    if (index >= things.size()) return;
    const bool isSuit = stage_.type == ofSuits && FindPiece(things[index].configid);
    if (isSuit) {
      TipsUtil::ShowEquipSuit(things[index].configid, 1);
    } else {
      TipsUtil::OnlyShowTipsByID(things[index].configid);
    }
  }
  void LinkBtnClick(int, Ref<Node> button) {
    const Ref<INewActvity> part = PartOf(button);
    const int link = part ? RowOf(*part)->ShowButtonList.Number(1) : 0;
    if (link < 1) return;
    ClosePanel("OpenActivitySeleceUIPanel");
    Close();
    HyperlinkManager::BeginHyperlink(link);
  }
};
REGISTER(CovenantPageantryUIPanel);
