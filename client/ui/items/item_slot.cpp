#include "ui/items/item_slot.h"

#include "base/log.h"
#include "core/texts/numbers.h"
#include "tables/named.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/panels/ui_base.h"
#include "ui/widgets/node_looks.h"

// Opens the tips of the item in its slot.
class SlotTip : public Component {
 public:
  FIELD(bool, tells, true);
  int thing = 0;
  Ref<NetObject> object;

 private:
  void OnCreate() override {
    if (tells) TriggerListener::Get(node)->AddListener(PointerKind::Click, {this, &SlotTip::Open});
  }
  void Open() {
    if (object) {
      TipsUtil::OnlyShowTipsByNetObj(object);
    } else {
      TipsUtil::OnlyShowTipsByID(thing);
    }
  }
};
REGISTER(SlotTip);

static bool StandsInAButton(const Ref<Node>& slot) {
  for (Ref<Node> at = slot; at; at = at->Parent()) {
    if (at->Get<TriggerListener>()) return true;
    if (at->Get<LoopViewPoolCell>()) return false;
  }
  return false;
}

static void SetTip(const Ref<Node>& slot, int thing, const Ref<NetObject>& object) {
  Ref<SlotTip> tip = slot->Get<SlotTip>();
  if (!tip) {
    if (thing == 0 || StandsInAButton(slot)) return;
    tip = slot->Add<SlotTip>();
  }
  tip->thing = thing;
  tip->object = object;
}

// Returns true if `node` itself has the icon. In a row of slots without names, a search would find the icon one node
// deeper.
static bool IsSlot(const Ref<Node>& node) {
  return node && std::ranges::any_of(node->Children(), [](auto& part) { return part->name == "icon"; });
}

// Returns the node whose children are the parts of the slot.
static Ref<Node> SlotAt(const Ref<Node>& place) {
  if (IsSlot(place)) return place;  // it may be called "icon" itself
  Ref<Node> icon = place->FindBelow("icon");
  return icon && icon->Parent() ? icon->Parent() : IsSlot(place->Parent()) ? place->Parent() : place;
}

static void Show(WidgetOf<Node> place, const ItemLook& look, const Ref<NetObject>& object, const std::string& count) {
  if (!place) return;
  Ref<Node> slot = SlotAt(place);
  const auto part = [&](const char* name) {  // next to the icon, or elsewhere in the slot
    const Ref<Node> beside = slot->Find(name);
    return beside ? beside : place->Find(name);
  };
  const Ref<Node> ground = part("bg");
  const SlotParts parts(part("icon"), ground ? ground : part("bg1"), part("frame"), part("num"), {}, part("star"));
  // hides the old picture at once, because the new one may take a while to load
  if (parts.photo && parts.photo->spriteName() != look.photo) SetPhoto(parts.photo, "");
  FillSlot(parts, look, count);
  SetEquipRankNum({slot, "JieNum"}, look.rank, object ? 0 : look.thing);
  if (Ref<Node> glow = slot->FindChild("glow")) TransformUtil::PlayEffectByColor(glow, look.color);
  SetTip(slot, look.thing, object);
}

void ShowItem(WidgetOf<Node> slot, const ItemLook& look, const std::string& count) { Show(slot, look, nullptr, count); }
static void ShowThing(WidgetOf<Node> slot, int thing, const std::string& count) {
  const ItemLook look = FindLook(thing);
  const Ref<UIBase> panel = slot && thing > 0 && look.photo.empty() ? slot->GetAbove<UIBase>() : nullptr;
  if (panel) LogErrorOnce(Format("{0} shows the thing {1}, and no table has it", {panel->uiName, thing}));
  ShowItem(slot, look, count);
}
void ShowItem(WidgetOf<Node> slot, int thing) { ShowThing(slot, thing, ""); }
void ShowItem(WidgetOf<Node> slot, int thing, int64_t count) {
  const bool isMoney = thing == Named::Silver || thing < 0;
  ShowThing(slot, thing, isMoney ? GameItemUtil::FormatMoneyToString(count, 0) : std::to_string(count));
}
void ShowItem(WidgetOf<Node> slot, const Ref<NetObject>& thing) {
  if (!thing) return Show(slot, {}, nullptr, "");
  ItemLook look = FindLook(thing);
  look.color = std::max(1, look.color);
  const int amount = thing->Get(prop::Amount);
  Show(slot, look, thing, amount > 1 ? std::to_string(amount) : "");
}

Refs<Node> SlotsOf(const Ref<Node>& row, int count) { return IsSlot(row) ? Refs<Node>{row} : ShowChildren(row, count); }
void ShowItems(WidgetOf<Node> row, const Things& things) {
  if (!row) return;
  const auto slots = SlotsOf(row, int(things.size()));
  for (size_t i = 0; i < slots.size() && i < things.size(); ++i) {
    const auto [thing, count] = things[i];
    // A count of 0 means "may drop", so no number is shown.
    count > 0 ? ShowItem(slots[i], thing, count) : ShowItem(slots[i], thing);
  }
}
