#include "ui/items/item_slot.h"

#include "base/log.h"
#include "core/texts/numbers.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/panels/ui_base.h"
#include "ui/widgets/node_looks.h"

// On a slot that is no button: opens what is to say about the thing in it.
class SlotTip : public Component {
 public:
  int thing = 0;
  Ref<NetObject> object;

 private:
  void OnCreate() override { TriggerListener::Get(node)->AddListener(PointerKind::Click, {this, &SlotTip::Open}); }
  void Open(int, Ref<Node>) {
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

// The node whose children are the parts of the slot.
static Ref<Node> SlotAt(const Ref<Node>& place) {
  Ref<Node> icon = place->FindBelow("icon");
  return icon && icon->Parent()                               ? icon->Parent()
      : place->Parent() && place->Parent()->FindChild("icon") ? place->Parent()
                                                              : place;
}

static void Show(WidgetOf<Node> place, const ItemLook& look, const Ref<NetObject>& object, const std::string& quality,
    const std::string& count) {
  if (!place) return;
  Ref<Node> slot = SlotAt(place);
  WidgetOf<SImage> icon{slot, "icon"};
  // the picture before goes at once: the new one may take a while to load
  if (icon && icon->spriteName() != look.photo) SetPhoto(icon, "");
  SetPhoto(icon, look.photo);
  SetPhoto({slot, "frame"}, "quality_" + (quality.empty() ? "frame" : quality));
  SetPhoto({slot, "bg"}, quality.empty() ? "quality_bg" : "quality_bg_" + quality);
  SetText({slot, "num"}, count);
  SetText({slot, "JieNum"}, look.rank > 0 ? GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {look.rank}) : "");
  if (Ref<Node> stars = slot->FindChild("star"))
    for (auto& star : stars->Children()) star->SetActive(star->SiblingIndex() < look.star);
  if (Ref<Node> glow = slot->FindChild("glow")) TransformUtil::PlayEffectByColor(glow, look.color);
  SetTip(slot, look.thing, object);
}
static std::string QualityOf(const ItemLook& look) { return std::to_string(std::max(1, look.color)); }
static std::string Several(int64_t count) {
  const bool isRound = count % 10'000 == 0;
  return count > 1 ? GameItemUtil::FormatMoneyToString(count, isRound ? 0 : 1) : "";
}

void ShowItem(WidgetOf<Node> slot, const ItemLook& look, const std::string& count) {
  Show(slot, look, nullptr, QualityOf(look), count);
}
void ShowItem(WidgetOf<Node> slot, int thing, int64_t count) {
  const ItemLook look = FindLook(thing);
  const Ref<UIBase> panel = slot && thing > 0 && look.photo.empty() ? slot->GetAbove<UIBase>() : nullptr;
  if (panel) LogErrorOnce(Format("{0} shows the thing {1}, and no table has it", {panel->uiName, thing}));
  ShowItem(slot, look, Several(count));
}
void ShowItem(WidgetOf<Node> slot, const Ref<NetObject>& thing) {
  if (!thing) return Show(slot, {}, nullptr, "", "");
  const ItemLook look = FindLook(thing);
  Show(slot, look, thing, QualityOf(look), Several(thing->GetPropInt("Amount", 1)));
}

void ShowFirst(WidgetOf<Node> slot, const Ref<Text>& name, const Things& things) {
  SetActive(slot, !things.empty());
  if (!things.empty()) ShowItem(slot, things[0].thing, things[0].count);
  SetText(name, things.empty() ? "" : GameItemUtil::GetItemName(things[0].thing));
}

std::vector<Ref<Node>> SlotsOf(const Ref<Node>& row, int count) {
  return row->FindChild("icon") ? std::vector{row} : ShowChildren(row, count);
}
void ShowItems(WidgetOf<Node> row, const Things& things) {
  if (!row) return;
  const auto slots = SlotsOf(row, int(things.size()));
  for (size_t i = 0; i < slots.size() && i < things.size(); ++i) ShowItem(slots[i], things[i].thing, things[i].count);
}
