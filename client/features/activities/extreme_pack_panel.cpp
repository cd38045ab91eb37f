/*
 * Lists the stages of one fixed activity and shows two models beside them. OnStart builds the
 * models, then the rows and the remaining time; each later update draws the rows again but leaves
 * the models alone. Arrange sets the order and ShowRow fills a cell, where the status picks one of
 * two buttons or the mark. Both buttons end in ClickGetButton, which tells them apart by the
 * status of the part.
 */
#include "effects/effect_manager.h"
#include "figures/render_texture_manager.h"
#include "figures/show_models.h"
#include "services/activities/activity_rows.h"
#include "tables/activity_rewards.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/motion/simple_tween.h"
#include "ui/openings/shop.h"
#include "ui/widgets/node_looks.h"

struct ExtremePackPanelCellManifest {
  WIDGET(Text, giftText);
  WIDGET(Text, conditionText);  // the part that has been paid
  WIDGET(Rect, itemList);
  WIDGET(Rect, rechargebutton);
  WIDGET(Rect, getbutton);
  WIDGET(Rect, hasGet);
};
class ExtremePackPanelCell : public CellOf<ExtremePackPanelCellManifest> {};
REGISTER(ExtremePackPanelCell);

struct ExtremePackPanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(RenderRotation, wing);
  WIDGET(RenderRotation, mount);
  WIDGET(Text, time_text);
  WIDGET(LoopVerticalScrollView, rewardsScroll, ExtremePackPanelCell);
};

// Rewards for the total of all payments, beside a picture of the main reward. Rewards that can be claimed come first,
// claimed ones last.
class ExtremePackPanel : public ActivityRows<activity_template_15Loader> {
  HANDLER(ClickGetButton);
  HANDLER(ClickItem);

  void Init() override {
    ReadManifest(ui);
    UseRows(ui.rewardsScroll);
    SetBtnClick(ui.exitBtn, {this, [this] { OnDestroyEvent(); }});
    SetBtnClick(ui.wing, {this, &ExtremePackPanel::OnClickFaction});
  }
  void OnStart() override {
    ShowModels();
    constexpr int pack = 21017;
    // The activity is fixed here and not passed in by the opener. Rows and remaining time must use
    // the same number, or the time would belong to another activity.
    ShowRowsOf(pack);
    ShowActivityTime(ui.time_text, pack);
  }
  void ShowModels() {
    constexpr int ridden = 20402001;
    const std::string wings = "45000142";
    // This has to come before the two models below, which are made under the same uiName and would
    // otherwise be cleared with the old ones.
    RenderTextureManager::ClearMultiRender(uiName);
    ShowNpc(ui.mount, ridden, uiName);
    if (Ref<SimpleTween> tween = ui.wing->node->Get<SimpleTween>()) tween->SetEnabled(true);
    ui.wing->SetRenderObject(RenderTextureManager::RenderMultiTemplate(Format(EffectManager::effectBundlePath, {wings}),
        wings, {-0.24f, -0.47f, 2.37f}, {0, -180, 30}, uiName, false, true, true));
  }
  void OnClickFaction() {  // shows the player with the fighting style, then returns here
    constexpr int style = 1005;
    CallPanel("ModelGetPanel", "FactionShow", {style});
    OnDestroyEvent();
  }

  void OnUpdated(int) override { ShowRowsAgain(); }
  void Arrange(NewActivityManage::Activities& parts) const override {
    // Pairs compare their first half first, and false sorts before true, so Suc rows lead whatever
    // their enum value is. The others follow by enum value, which puts claimed rows last as long
    // as Completed is greater than Init. Rows with the same status keep their order.
    std::ranges::stable_sort(parts, {},
        [](const Ref<INewActvity>& part) { return std::pair(part->Status != NewActivityStatus::Suc, part->Status); });
  }
  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const RechargeSum& row) override {
    const auto& its = cell.As<ExtremePackPanelCell>()->ui;
    // The title has its own text for each key: key 7 looks up "text_activity_7".
    SetText(its.giftText, GetLanguageText("text_activity_" + std::to_string(part.ActivityKey)));
    SetText(its.conditionText,
        GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_13", {part.Cur_step, part.Total_step}));
    SetRewardItems(its.itemList->node, ForPlayer(row.itemInfoList));
    SetActive(its.rechargebutton, part.Status == NewActivityStatus::Init);
    SetActive(its.getbutton, part.Status == NewActivityStatus::Suc);
    SetActive(its.hasGet, part.Status == NewActivityStatus::Completed);
  }
  // Shows exact counts, not shortened ones.
  static void SetRewardItems(const Ref<Node>& slots, const std::vector<ItemInfo>& items) {
    const auto shown = ShowChildren(slots, int(items.size()));
    for (size_t i = 0; i < shown.size(); ++i) {
      // ClickItem gets the item's id back from the slot through KeyOf, so the name must be set
      // again whenever a slot is reused for another item.
      shown[i]->name = std::to_string(items[i].configid);
      ShowReward(shown[i], items[i].configid, std::to_string(items[i].number));
    }
  }
  void ClickItem(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
  void ClickGetButton(int, Ref<Node> button) {
    const Ref<INewActvity> part = PartAt(button);
    if (!part) return;
    // The part is read at the time of the tap, so the current status counts and not the button
    // that was drawn. Init leads to the shop, Suc claims, and a Completed row does nothing.
    if (part->Status == NewActivityStatus::Init) OpenPanel(SeeRecharge{});
    if (part->Status == NewActivityStatus::Suc) Claim(button);
  }

  ExtremePackPanelManifest ui;
};
REGISTER(ExtremePackPanel);
