/*
 * Presents the gifts for a first payment, with models of a weapon and a companion, and leads on to
 * paying or to taking the gift. `DoRecharge` and the caption from `ShowWay` follow the same state
 * in `VipInfoManager`, and a change of `HasRecharge` redraws the caption. Each time the panel
 * appears it starts a ten-second routine that closes it; closing stops that routine and clears the
 * models.
 */
#include "core/open_with.h"
#include "effects/effect_manager.h"
#include "figures/render_texture_manager.h"
#include "figures/show_models.h"
#include "kits/shop/payment_orders.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "services/vip.h"
#include "tables/equipment.h"
#include "tables/runes.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct InitialRechargeUIPanelManifest {
  WIDGET(Rect, rewardTrans);  // contains a slot for each reward
  WIDGET(RenderRotation, weaponModel);
  WIDGET(RenderRotation, beautyModel);
  WIDGET(TriggerListener, left6);           // `left6` and `right98` buy a product
  WIDGET(TriggerListener, right98);
  WIDGET(TriggerListener, recharge);
};

// Gifts for the first payment of any amount. The panel closes by itself after a while.
class InitialRechargeUIPanel : public UIBase {
  HANDLER(DoRecharge);
  HANDLER(ClickReward);
  InitialRechargeUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();

  void Init() override {
    ReadManifest(ui);
    // Some layouts don't bind the rewards, so they are looked up by node name; if that fails too,
    // `ShowRewards` does nothing.
    if (!ui.rewardTrans) ui.rewardTrans = GetTargetComponent<Rect>("equip_show");
    // The numbers are indexes into the channel's products, counted from 0, not prices or ids.
    SetBtnClick(ui.left6, {this, [this] { Buy(1); }});
    SetBtnClick(ui.right98, {this, [this] { Buy(3); }});
    // The click belongs to a listener above the model, not to the model itself.
    if (ui.weaponModel)
      SetBtnClick(ui.weaponModel->node->GetAbove<TriggerListener>(), {this, &InitialRechargeUIPanel::TryWeapon});
  }
  void OnStart() override {
    ShowRewards(ConfigManager::Get<RechargeCfgLoader>()->FirstRechargeRewards(player_->Get(prop::Sex)));
    ShowWay();
    ShowGift(ui.weaponModel, "45000122", uiName, {0, 0.8f, -2.5f});
    ShowGift(ui.beautyModel, "3105417", uiName, {0, 0.7f, -1.65f});
    OnEnable();
  }
  void OnEnable() override {  // the panel appears again after something has hidden it
    // `OnStart` calls this method as well, so an earlier timer may be running. Stopping it leaves
    // one timer, which counts from zero again.
    StopRoutine("CloseSoon");
    StartRoutine(CloseSoon(), "CloseSoon");
  }
  void Register() override { Listen(player_, prop::HasRecharge, {this, &InitialRechargeUIPanel::ShowWay}); }
  void OnClose() override {
    // Without this a waiting `CloseSoon` could still call `Close` after the panel has gone.
    StopAllRoutines();
    ClearRenderTexture();
  }
  void ShowWay() {
    SetCaption(ui.recharge,
        GetLanguageText(VipInfoManager::HasFirstRecharge() ? "InitialRechargeUIPanel_4" : "InitialRechargeUIPanel_3"));
  }
  Routine CloseSoon() {
    co_await Seconds(10);
    Close();
  }

  void ShowRewards(const std::vector<ItemInfo>& rewards) {
    if (!ui.rewardTrans) return;
    constexpr int legendary = 20214302;  // this item always glows, even if its quality is low
    const auto places = ShowChildren(ui.rewardTrans->node, int(rewards.size()));
    // Bounded by both sizes, since the layout may offer fewer places than there are rewards.
    for (size_t i = 0; i < places.size() && i < rewards.size(); ++i) {
      const Ref<Node>& place = places[i];
      const int thing = rewards[i].configid;
      const ItemLook look = FindLook(thing);
      // The name carries the item's id to `ClickReward`.
      place->name = std::to_string(thing);
      FillSlot({place, "photo", "tupianbeijing", nullptr, nullptr, nullptr, "star"}, look);
      SetActive({place, "star"}, look.star > 0);
      SetEquipRankNum({place, "JieNum"}, look.rank, thing);
      SetText({place, "name"}, GameItemUtil::GetItemName(thing));
      SetText({place, "describe"}, GetLanguageText(DescriptionOf(thing)));
      if (const Ref<Node> effect = place->FindChild("effect")) TransformUtil::PlayEffectByColor(effect, look.color);
      if (thing == legendary) PlayUIEffect(8000105, {place, "effect"});
    }
  }

  // Pieces of equipment share one text and runes bring their own key. Anything else builds a key
  // from its id: 2110 gives "description_2110_3".
  static std::string DescriptionOf(int thing) {
    if (FindPiece(thing)) return "FirstRecharge01";
    const auto rune = ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(thing);
    return rune ? rune->ItemFunctionTips : Format("description_{0}_3", {thing});
  }

  void ClickReward(int, Ref<Node> place) { TipsUtil::OnlyShowTipsByID(KeyOf(place)); }
  void Buy(size_t place) {  // `place` is an index into the products of the player's channel
    const auto products = ConfigManager::Get<RechargePayCfgLoader>()->GetConfigsByChannel(player_->Get(prop::PtSouce));
    // A channel with 3 products has indexes 0 to 2, so `right98` with index 3 does nothing there.
    if (place < products.size()) PaymentOrders::Buy(products[place]);
  }

  // Shows the player fighting with the weapon, then returns here.
  void TryWeapon() {
    constexpr int style = 1009;
    CallPanel("ModelGetPanel", "FactionShow", {style});
    Close();
  }
  // Before any payment this opens the recharge panel; after one it asks for the gift, unless that
  // has been taken. In each case the panel closes.
  void DoRecharge() {
    if (!VipInfoManager::HasFirstRecharge()) {
      OpenWith("RechargeSelectUIPanel", "SelectRecharge");
    } else if (!VipInfoManager::HasGetFirstRechargeReward()) {
      Send(TakeFirstPaymentGift());
    }
    Close();
  }
};
REGISTER(InitialRechargeUIPanel);
