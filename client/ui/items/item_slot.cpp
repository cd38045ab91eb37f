#include "ui/items/item_slot.h"

#include "core/managers.h"
#include "core/texts/numbers.h"

ItemLook FindLook(const Ref<NetObject>& thing) {
  return {thing->GetPropString("Photo"), thing->GetPropInt("Color"), thing->GetPropInt("Star"), thing->GetPropInt("Rank")};
}
ItemLook FindLook(int configId) { return FindLook(New<NetObject>(0, configId)); }

void OnlyShowTipsByID(int id, const PooledList& args) {
  PooledList all{id};
  all->AddVarlist(args);
  CallManager("TipsUtil", "OnlyShowTipsByID", all);
}

SlotParts SlotParts::In(const Ref<Node>& slot) {
  auto part = [&]<class T>(std::initializer_list<std::string_view> names, Ref<T>) -> Ref<T> {
    for (std::string_view name : names) if (Ref<Node> found = slot->FindBelow(name)) return found->GetBelow<T>();
    return nullptr;
  };
  const Ref<SImage> picture;
  const Ref<Text> text;
  return {part({"icon"}, picture), part({"frame"}, picture), part({"bj", "bg"}, picture),
          part({"value", "num"}, text), part({"JieNum"}, text), slot->FindBelow("star")};
}

static void Show(const SlotParts& slot, const std::string& photo, const std::string& quality, const std::string& count, int stars, int rank) {
  SetPhoto(slot.icon, photo);
  SetPhoto(slot.frame, "quality_" + (quality.empty() ? "frame" : quality));
  SetPhoto(slot.ground, quality.empty() ? "quality_bg" : "quality_bg_" + quality);
  SetText(slot.count, count);
  SetText(slot.rank, rank > 0 ? GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {rank}) : "");
  if (slot.stars) for (auto& star : slot.stars->Children()) star->SetActive(star->SiblingIndex() < stars);
}

void ShowItem(const SlotParts& slot, const ItemLook& look, int64_t count) {
  Show(slot, look.photo, std::to_string(std::max(1, look.color)), count > 1 ? GameItemUtil::FormatMoneyToString(count, 0) : "", look.star, look.rank);
}
void ShowItem(const SlotParts& slot, const Ref<NetObject>& thing) {
  thing ? ShowItem(slot, FindLook(thing), thing->GetPropInt("Amount", 1)) : Show(slot, "", "", "", 0, 0);
}
void ShowItem(const SlotParts& slot, int configId, int64_t count) { ShowItem(slot, FindLook(configId), count); }
