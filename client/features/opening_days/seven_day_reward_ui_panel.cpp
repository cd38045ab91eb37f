/*
 * Fills a page with the daily gifts of activity 1002 and shows two models along with them. OnStart
 * pairs gift widgets with sub-activities by index: SetAwardInfo stores key and day and finds the
 * widgets, then Init fills them from the table. UpdateAwardState hands the current statuses to the
 * gifts, at the start and again whenever the followed activity reports an update. A tap acts on
 * the status stored last.
 */
#include "effects/effect_manager.h"
#include "figures/ui_model.h"
#include "services/activities/followed_activity.h"
#include "tables/equipment.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

// The gift of one of the first days. A tap claims it, or opens the tips of its item.
class DayAwardItem : public Component {
 public:
  // Widgets that the sheet doesn't set are found by their usual names.
  FIELD(Ref<SImage>, ItemImage);
  FIELD(Ref<SImage>, Frame);
  FIELD(Ref<SImage>, Bg);
  FIELD(Ref<Text>, DayText);
  FIELD(Ref<Text>, NameText);
  FIELD(Ref<Node>, Effect);

  void SetAwardInfo(int key, int day) {
    AwardKey_ = key;
    CurrentDay_ = day;
    if (!ItemImage) ItemImage = WidgetOf<SImage>(node, "item/photo");
    if (!Frame) Frame = WidgetOf<SImage>(node, "item/frame");
    if (!Bg) Bg = WidgetOf<SImage>(node, "item/bg");
    if (!DayText) DayText = WidgetOf<Text>(node, "day/Text");
    if (!NameText) NameText = WidgetOf<Text>(node, "name");
    if (!Effect) Effect = node->FindChild("effect");
  }
  // Needs SetAwardInfo first, for the widgets and CurrentDay_. The ID is stored while the slot is
  // filled, because OnClick needs it later for the tips.
  void Init(const ItemInfo& item) {
    FillSlot({ItemImage, Bg, Frame}, ItemID_ = item.configid);
    // An ID without a main item entry may be a piece, which brings its own name. Otherwise the
    // language table names it, so ID 57 is looked up as "name_57".
    const auto piece = GameItemUtil::GetItemMainCfg(ItemID_) ? nullptr : FindPiece(ItemID_);
    SetText(NameText, piece ? piece->Name : GameItemUtil::GetLanguage(Format("name_{0}", {ItemID_})));
    SetText(DayText, GameItemUtil::GetLanguageThenFormat("activity_everyday_03", {CurrentDay_}));
  }
  void UpdateGet(NewActivityStatus status) {
    AwardStatus_ = status;
    SetActive({node, "select"}, status == NewActivityStatus::Completed);
  }

 private:
  HANDLER(OnClick);
  void OnClick() {
    // Suc means that the gift can be claimed now. Before that and after the claim, a tap just
    // shows the item.
    if (AwardStatus_ != NewActivityStatus::Suc) TipsUtil::OnlyShowTipsByID(ItemID_);
    else NewActivityManage::GetNewActivityGift(1002, AwardKey_);
  }
  int CurrentDay_ = 0, AwardKey_ = 0, ItemID_ = 0;
  NewActivityStatus AwardStatus_ = NewActivityStatus::Init;
};
REGISTER_AS(DayAwardItem, "AwardItem");

// The same gifts on one small page.
class SevenDayRewardUIPanel : public UIBase {
  FIELD(Refs<DayAwardItem>, DailyItems);
  FIELD(Ref<UIModel>, weaponModel);
  FIELD(Ref<UIModel>, beautyModel);
  FIELD(std::string, weaponShown, "20000031");  // a piece of equipment
  FIELD(int, beautyShown, 3104004);
  HANDLER(ClosePanel);
  static constexpr int SevenDayID = 1002;
  FollowedActivity followed_;

  void OnStart() override {
    const auto activityList = NewActivityManage::GetSubActivityInfoS(SevenDayID);
    const auto table = FindActivity<activity_template_7Loader>(SevenDayID);
    if (!activityList || !table) return LogError("unable to read activity data");
    // The shorter list sets the limit: with 7 widgets and 5 sub-activities, the last 2 widgets
    // aren't touched.
    for (size_t i = 0; i < DailyItems.size() && i < activityList->size(); ++i) {
      const INewActvity& day = *(*activityList)[i];
      DailyItems[i]->SetAwardInfo(day.ActivityKey, day.Total_step);
      // The widget has room for one item, so the first reward stands for the day. Without rewards
      // Init is skipped and ItemID_ keeps its value.
      if (const auto rewards = table->GetRewardByProf(day.ActivityKey); !rewards.empty())
        DailyItems[i]->Init(rewards[0]);
    }
    UpdateAwardState();
    ShowRewards();
  }
  void Register() override { followed_.Begin(SevenDayID, {this, &SevenDayRewardUIPanel::RefreshCallBack}); }
  void UnRegister() override { followed_.Stop(); }
  void ClosePanel() { Close(); }
  void RefreshCallBack(ActivityUpdateType change, Ref<INewActvity>, int) {
    if (change == ActivityUpdateType::Update) UpdateAwardState();
  }

  void UpdateAwardState() {
    constexpr int glow = 8000052;
    const auto activityList = NewActivityManage::GetSubActivityInfoS(SevenDayID);
    // The null check comes first, so a missing list ends the loop before its size is read.
    for (size_t i = 0; activityList && i < DailyItems.size() && i < activityList->size(); ++i) {
      const NewActivityStatus status = (*activityList)[i]->Status;
      DailyItems[i]->UpdateGet(status);
      // The glow marks a gift that can be claimed. Any other status stops it, which also ends it
      // after a claim.
      if (status == NewActivityStatus::Suc) PlayUIEffect(glow, DailyItems[i]->Effect);
      else StopUIEffect(glow, DailyItems[i]->Effect);
    }
  }
  void ShowRewards() {
    if (weaponModel) {
      weaponModel->ChangeObjectModel(weaponShown, Format(EffectManager::effectBundlePath, {weaponShown}));
      weaponModel->IsSwitch = true;
      weaponModel->objPos({-0.12f, 1.5f, 0});
    }
    if (beautyModel) {
      beautyModel->ChangeNetObjModel(NetObjectManager::CreateClientObject(beautyShown), false);
      beautyModel->cameraPos({-0.018f, -0.12f, 0});
      beautyModel->cameraOrthographicSize(1);
    }
  }
};
REGISTER(SevenDayRewardUIPanel);
