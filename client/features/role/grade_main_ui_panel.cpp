/*
 * Compares the player's grade with the one that follows and asks the server for the promotion.
 * ShowGradeInfo looks up both rows, draws them through the same static Show, one PropertyLines per
 * side, and adds the price with ShowNeeds if a next grade exists. It runs at the start and again
 * when the fight power, the bag or the grade changes. The promote button only sends a request and
 * redraws nothing: the change of GradeID that follows a promotion refreshes the panel and opens
 * the success panel.
 */
#include "records/role.h"
#include "ui/items/property_lines.h"
#include "net/cross_controller.h"
#include "net/network_manager.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct GradeMainPanelManifest {
  WIDGET(Text, m_cur_prompt_label);
  WIDGET(SImage, m_cur_grade_photo);
  WIDGET(SImage, m_person_left_bg);
  WIDGET(SImage, m_person_left);
  WIDGET(Text, m_next_prompt_label);
  WIDGET(SImage, m_next_grade_photo);
  WIDGET(SImage, m_person_right_bg);
  WIDGET(SImage, m_person_right);
  WIDGET(LoopVerticalScrollView, m_curVerticalScrollView, GradeAttributeCell);
  WIDGET(LoopVerticalScrollView, m_nextVerticalScrollView, GradeAttributeCell);
  WIDGET(Text, m_need_fightpower_text);
  WIDGET(Rect, m_consume);  // contains "icon", a slot, and "prop_value"; beside it are the needs of the next grade
  WIDGET(Text, m_need_item_name_text);
  WIDGET(TriggerListener, m_promote_button);
  WIDGET(TriggerListener, m_close_button);
};

// The player's grade, the next one, and its price. The server decides. A new grade is celebrated.
class GradeMainUIPanel : public UIBase {
  HANDLER(DoShowInfoPanel);

  GradeMainPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<GradeMainCfgLoader> grades_ = ConfigManager::Get<GradeMainCfgLoader>();
  Ref<PropertyLines> now_, then_;
  // Written by ShowNeeds and read when the player asks for the item's tips. A grade without items
  // leaves the old ID here, but the slot is hidden then.
  int curNeedItemId_ = 0;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    CrossControllerManager::CheckCrossController(node);
    now_ = New<PropertyLines>(ui.m_curVerticalScrollView);
    then_ = New<PropertyLines>(ui.m_nextVerticalScrollView);
    SetBtnClick(ui.m_close_button, {this, [this] { Close(); }});
    SetBtnClick(ui.m_promote_button, {this, [] { Send(TakeGrade()); }});
  }
  void OnStart() override { ShowGradeInfo(); }
  void Register() override {
    Listen(player_, prop::FightPower, {this, &GradeMainUIPanel::ShowGradeInfo});
    Listen(VIEW_ID_EQUIP_BAG, {this, &GradeMainUIPanel::ShowGradeInfo});
    Listen(player_, prop::GradeID, {this, [this] {
      ShowGradeInfo();
      OpenPanel("PromotionSuccessUIPanel");
    }});
  }

  struct Side {
    Ref<SImage> badge, ground, person;
    Ref<PropertyLines> gains;
  };
  // Without a row, the badge and the person are hidden, the gains are those of property ID 0 and
  // the background is number 1.
  static void Show(const Side& side, Row<GradeMainCfg> grade) {
    SetActive(side.badge, bool(grade));
    SetActive(side.person, bool(grade));
    side.gains->Show(grade ? grade->GradePropID : 0);
    const int number = grade ? grade->GradeID % 10000 : 1;
    // The last four digits of the ID number the grade, and four backgrounds take turns: 10004
    // gives (4 + 3) % 4 + 1 = 4, and 10005 gives 1 again. Adding 3 instead of subtracting 1 keeps
    // the remainder from going negative.
    SetPhoto(side.ground, Format("person_bg_{0}", {(number + 3) % 4 + 1}));
    if (!grade) return;
    SetPhoto(side.badge, grade->GradePhoto);
    SetPhoto(side.person, Format("person_image_{0}", {number}));
  }

  void ShowGradeInfo() {
    auto grade = grades_->GetConfig(player_->Get(prop::GradeID));
    // A player without a grade is offered the first row of the table. An empty table leaves no
    // next grade.
    auto first = grades_->GetData().empty() ? nullptr : Row<GradeMainCfg>(&grades_->GetData().front().row);
    auto next = grade ? grades_->GetConfig(grade->NextGradeID) : first;
    SetText(ui.m_cur_prompt_label, GetLanguageText(grade ? "GradeMainUIPanel_3" : "GradeMainUIPanel_1"));
    SetText(ui.m_next_prompt_label, GetLanguageText(next ? "GradeMainUIPanel_4" : "GradeMainUIPanel_2"));
    Show({ui.m_cur_grade_photo, ui.m_person_left_bg, ui.m_person_left, now_}, grade);
    Show({ui.m_next_grade_photo, ui.m_person_right_bg, ui.m_person_right, then_}, next);
    // Hides the parent, so that the needs beside the item go too when there is no next grade.
    SetActive(ui.m_consume->node->Parent(), bool(next));
    if (next) ShowNeeds(*next);
  }

  void ShowNeeds(const GradeMainCfg& next) {
    SetText(ui.m_need_fightpower_text, Needed(player_->Get(prop::FightPower), next.GradeFightpower));
    auto consume = ConsumeHelper::GetConsume(next.GradeConsumeID);
    SetActive(ui.m_consume, consume && !consume->items.empty());
    // Clears the name, or the item of an earlier grade would still be named.
    if (!consume || consume->items.empty()) return SetText(ui.m_need_item_name_text, "");
    const ItemInfo& first = consume->items.front();
    curNeedItemId_ = first.configid;
    SetLanguageTextFormat(
        ui.m_need_item_name_text, "GradeMainUIPanel_5", {GetLanguageText(Format("name_{0}", {first.configid}))});
    FillSlot({ui.m_consume->node, "icon/icon", "icon/bg", "icon/frame", "prop_value"}, FindDropLook(first.configid),
        Needed(CountOf(first.configid), first.number));
  }
  // Having exactly enough counts: 500 / 500 is green, 499 / 500 is red.
  static std::string Needed(int64_t has, int64_t needs) {
    return Format("<color={0}>{1} / {2}</color>", {has < needs ? "#FF0000" : "#00FF00", has, needs});
  }
  void DoShowInfoPanel() { TipsUtil::OnlyShowTipsByID(curNeedItemId_); }
};
REGISTER(GradeMainUIPanel);
