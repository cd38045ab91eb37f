#include "kits/companions/growth_shown.h"

#include "core/texts/language.h"
#include "tables/property_texts.h"
#include "ui/items/consume_helper.h"
#include "ui/widgets/node_looks.h"

void ShowProgressOf(const Companion& whom, const Ref<Rect>& schedule) {
  const int64_t has = whom.object->Get(prop::Exp), needs = whom.level->UpgradeExp;
  SetTextFormat({schedule->node, "value"}, "{0}/{1}", {has, needs});
  SetSlider({schedule->node, "Slider"}, needs > 0 ? float(has) / float(needs) : 0);
}

void ShowStepItem(const ItemInfo& step, const Ref<Rect>& place) {
  const auto item = GameItemUtil::GetItemMainCfg(step.configid);
  if (!item) return;
  for (auto& [part, count] : {std::pair("consume", int64_t(step.number)), {"possess", CountOf(step.configid)}}) {
    SetPhoto({place->node, std::string(part) + "/icon"}, item->SmallPhoto);
    SetTextFormat({place->node, std::string(part) + "/value"}, "X{0}", {count});
  }
}

void ShowPromise(const Companion& whom, const Ref<Rect>& lines) {
  const auto gains = whom.Gains();
  const auto places = ShowChildren(lines->node, int(gains.size()));
  for (size_t i = 0; i < gains.size(); ++i) {
    SetText({places[i], "attribute_name"}, GameItemUtil::GetPropertyLanguage(gains[i]).value_or(""));
    SetText({places[i], "value"}, GameItemUtil::GetProStr(gains[i]));
    SetActive({places[i], "increase"}, false);
  }
}
