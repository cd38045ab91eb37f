/*
 * Asks the player to confirm opening a box for gold. The caller passes an action and the box's id;
 * the panel shows the price and what may drop for the player's profession, and runs the action
 * only when the player agrees and `ifNeedPopupRecharge` doesn't object.
 */
#include "tables/drops.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct DeserveBuyPanelManifest {
  WIDGET(Text, text);
  WIDGET(Text, price);
  WIDGET(Rect, items);  // contains "item0" and so on
  WIDGET(TriggerListener, buy);
  WIDGET(TriggerListener, no);
};

// A box that costs gold to open, with its possible contents.
class DeserveBuyPanel : public UIBase {
  using UIBase::Init;
  OPERATION(Init);  // arguments: the action that opens it, and the box
  DeserveBuyPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.no, {this, [this] { Close(); }});
  }
  void Init(QuickVarList& args) {
    const auto [confirm, box] = ArgumentsAs<Ref<Box<GameItemUtil::Action>>, int>(args);
    auto item = GameItemUtil::GetItemMainCfg(box);
    // Without an item row or an action the buy button gets no listener, so only `no` works.
    if (!item || !confirm) return;
    SetLanguageTextFormat(ui.text, "BoxSpend_ui_01", {item->UseNeedGold});
    ShowContents(ForProfession(
        ConfigManager::Get<DropMainCfgLoader>()->GetDropItems(item->DropIndex).value_or(std::vector<DropItem>()),
        MainPlayer()->Get(prop::Prof)));
    // Keeps the action's object alive, since nobody else may refer to it.
    const Ref<Object> owner = confirm->value.Target();
    SetText(ui.price, item->UseNeedGold);
    ui.buy->AddEventListener(PointerKind::Click, {this, [this, confirm, owner, item] {
      if (GameItemUtil::ifNeedPopupRecharge(item->UseNeedGold, false)) return;
      // The panel closes first; the captured `confirm` and `owner` keep the action callable after
      // that.
      Close();
      confirm->value();
    }});
  }
  void ShowContents(const Things& things) {
    for (size_t i = 0; auto& slot : ShowNumbered(ui.items, "item{0}", int(things.size()))) {
      // `i` moves on before the slot can be skipped, so later drops keep their own slots.
      const ThingCount& drop = things[i++];
      const ItemLook look = FindDropLook(drop.thing);
      SetActive(slot, !look.photo.empty());
      if (look.photo.empty()) continue;
      FillSlot({slot, "icon", "bj", "frame", "value", "JieNum", "star"}, look, drop.count);
      // Opens the tip for the id in the look, which need not be the drop's own.
      TriggerListener::Get(slot)->AddEventListener(
          PointerKind::Click, {this, [thing = look.thing] { TipsUtil::OnlyShowTipsByID(thing); }});
    }
  }
};
REGISTER(DeserveBuyPanel);
