/*
 * Shows one soul with its bonuses and the buttons that fit the view it lies in. OnStart stores the
 * soul and the target slot in netObject_ and free_position_; the button callbacks set in Init read
 * them later, to send a move request or to open the upgrade panel. Either action also closes the
 * tips.
 */
#include "features/souls/worn_souls.h"
#include "net/network_manager.h"
#include "records/things.h"
#include "tables/property_texts.h"
#include "ui/items/quality.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"

// The tips of a soul, with the possible actions. Opened with the soul's view, the soul, and the slot that it can be
// moved to.
class SoulTipsPanel : public UIBase {
  Ref<NetObject> netObject_;
  int free_position_ = 0;

  Ref<Node> Button(const char* name) const { return node->Find(Format("TipsRoot/item_tips/btns/{0}", {name})); }
  void Init() override {
    SetBtnClick(Button("puton"), {this, [this] { Move(VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX); }});
    SetBtnClick(Button("putoff"), {this, [this] { Move(VIEW_ID_SOUL_BOX, VIEW_ID_SOUL_BAG); }});
    SetBtnClick(Button("upgrade"), {this, [this] {
      // Must come before Close, because OnClose clears netObject_.
      OpenPanel(RaiseWornSoul{.soul = netObject_});
      Close();
    }});
    SetBtnClick({node, "TipsRoot/item_tips/Exit"}, {this, [this] { Close(); }});
  }
  void OnStart() override {
    // Given unpacks exactly three values, so with any other count the panel stops here and keeps
    // no soul.
    if (Data().Count() != 3) return;
    const auto [bag, soul, place] = Given<int, Ref<NetObject>, int>();
    netObject_ = soul;
    free_position_ = place;
    const auto row = SoulRow(soul);
    const bool isWorn = bag == VIEW_ID_SOUL_BOX;
    if (!row || (!isWorn && bag != VIEW_ID_SOUL_BAG)) return;
    for (const char* own : {"putoff", "upgrade"}) SetActive(Button(own), isWorn);
    for (const char* other : {"puton", "resolve"}) SetActive(Button(other), !isWorn);
    const Ref<Node> tips = node->Find("TipsRoot/item_tips");
    FillSlot({tips, "equip/equip_icon", {}, "equip/equip_frame"}, row->ID);
    SetText({tips, "equip/equip_name"}, GetLanguageText(std::to_string(row->ID)));
    SetText({tips, "equip/demand_level/explain"}, soul->Get(prop::Level));
    SetActive({tips, "detailed/Viewport/Content/tips"}, false);
    const auto gains = GameItemUtil::GainsOf(soul);
    for (size_t i = 0; i < gains.size(); ++i) {
      // The line nodes are numbered from 0: two gains fill updates_attribute0 and
      // updates_attribute1.
      const Ref<Node> line = tips->Find(Format("detailed/Viewport/Content/updates_attribute{0}", {int(i)}));
      SetActive(line, true);
      SetText({line, "Attribute"}, gains[i].name);
      SetText({line, "Value"}, "+" + gains[i].amount);
    }
  }
  void OnClose() override { netObject_ = nullptr; }
  void Move(E_VIEW_ID_DEF from, E_VIEW_ID_DEF to) {
    // The slot belongs to the target view, so one number serves both directions: a place in the
    // box for puton, a place in the bag for putoff.
    if (netObject_) Send(MoveThing{.from = from, .thing = netObject_, .to = to, .place = free_position_});
    Close();
  }
};
REGISTER(SoulTipsPanel);
