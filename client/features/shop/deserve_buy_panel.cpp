#include "tables/drops.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

struct DeserveBuyPanelManifest {
  WIDGET(Text, text);
  WIDGET(Text, price);
  WIDGET(Rect, items);  // a row of slots
  WIDGET(TriggerListener, buy);
  WIDGET(TriggerListener, no);
};

// A box that costs gold to open, and what may be in it.
class DeserveBuyPanel : public UIBase {
  using UIBase::Init;
  OPERATION(Init);  // what opening it does, and the box
  DeserveBuyPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.no, {this, [this](int, Ref<Node>) { Close(); }});
  }
  void Init(QuickVarList& args) {
    const auto [confirm, box] = ArgumentsAs<Ref<Box<GameItemUtil::Action>>, int>(args);
    auto item = GameItemUtil::GetItemMainCfg(box);
    if (!item || !confirm) return;
    SetLanguageTextFormat(ui.text, "BoxSpend_ui_01", {item->UseNeedGold});
    ShowItems(ui.items,
        ForProfession(
            ConfigManager::Get<DropMainCfgLoader>()->GetDropItems(item->DropIndex).value_or(std::vector<DropItem>()),
            MainPlayer()->Get(prop::Prof)));
    const Ref<Object> owner = confirm->value.Target();  // this may be the only one who still knows it
    SetText(ui.price, item->UseNeedGold);
    ui.buy->AddEventListener(PointerKind::Click, {this, [this, confirm, owner, item](int, Ref<Node>) {
      if (GameItemUtil::ifNeedPopupRecharge(item->UseNeedGold, false)) return;
      Close();
      confirm->value();
    }});
  }
};
REGISTER(DeserveBuyPanel);
