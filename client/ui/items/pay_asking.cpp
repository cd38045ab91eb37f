/*
 * Adds up only the gold in `cost`, not the bound gold, to choose between paying at once and
 * asking.
 */
#include "ui/items/pay_asking.h"

#include "core/texts/language.h"

void PayAsking(const Ref<Object>& owner, const std::function<Things()>& cost, const std::function<void()>& pay) {
  const auto gold = [cost] {
    int64_t all = 0;
    for (const ThingCount& part : cost()) if (part.thing == ThingOf(CapitalType::Gold)) all += part.count;
    return all;
  };
  if (gold() == 0) return pay();
  // `gold` calls `cost` anew for the words, so they follow the price; empty words mean that no
  // gold is needed now.
  GameItemUtil::CommonMessage({owner.get(), pay}, {}, {owner.get(), [gold] {
    return gold() > 0 ? GameItemUtil::GetLanguageThenFormat("system_91000179", {gold()}) : "";
  }, "question_changed"});
}
