/*
 * Does the common work of all kinds of offers: it keeps their entries in the shared list and
 * watches values of the player for them. Begin must set the list before Follow runs, because Looks
 * runs its watcher at once and that may add an offer. The same watcher runs again at each change
 * and from Look, and compares with the value it saw last, which is kept for each role.
 */
#include "hud/prompts/offer_kind.h"

#include <map>
#include <optional>

#include "core/texts/language.h"
#include "net/for_role.h"
#include "net/server_time_manager.h"
#include "properties/fishing.h"
#include "tables/items.h"

void OfferKind::Begin(OfferList& list) {
  list_ = &list;
  // Follow fills this anew; watchers left from the last Begin would run twice.
  looks_.clear();
  Follow();
}
std::string OfferKind::Countdown(const std::string& yes, int seconds) {
  return yes + " " + GameItemUtil::GetLanguageThenFormat("prompt_seconds", {seconds});
}

void OfferKind::Add(int id, const Ref<NetObject>& piece) {
  if (!Has(id, piece)) list_->Add({this, id, piece});
}
Callback<void()> OfferKind::Looks(const std::string& name, std::function<std::string()> value) {
  // Each scene begins anew, and so does he who has lost his line: it may have changed meanwhile.
  static ForRole<std::map<std::string, std::optional<std::string>>> seen;
  const auto look = [this, name, value = std::move(value)] {
    std::optional<std::string>& offered = (*seen)[Describe() + name];
    const std::string now = value();
    // While the offer isn't meant, the memory is wiped, so the same value can bring it later.
    // Otherwise only another value adds it: "3" after "3" does nothing, "4" after "3" does.
    if (!IsStillMeant({this})) offered.reset();
    else if (std::exchange(offered, now) != now) Add();
  };
  look();
  looks_.push_back(look);
  return {this, look};
}
std::string OfferKind::InWords(const Variant& value) {  // a time is another one once it has come
  constexpr int64_t leastTime = 1'000'000'000'000;      // milliseconds since 1970
  const bool isOver = value.type() == VariantType::INT64 && value.GetInt64() > leastTime &&
      value.GetInt64() <= ServerTimeManager::GetServerTime();
  // The stored number stays the same when its time comes; the added words make Looks see a change.
  return value.ToString() + (isOver ? " is over" : "");
}
void OfferKind::FollowProperty(const std::string& property) {
  changes_.Listen(
      MainPlayer(), property, Looks(property, [property] { return MainPlayer()->GetProp(property).ToString(); }));
}
void OfferKind::AddAnother(int id) { list_->Add({this, id}); }
void OfferKind::Remove(int id, const Ref<NetObject>& piece) { list_->Remove({this, id, piece}); }
bool OfferKind::Has(int id, const Ref<NetObject>& piece) const {
  return std::ranges::any_of(
      All(), [&](const Offered& offer) { return offer.kind.get() == this && offer.id == id && offer.piece == piece; });
}

int OfferKind::ItemOf(const Variant& rowOrId) {
  auto row = rowOrId.GetObject<Box<Row<ItemMainCfg>>>();
  return row && row->value ? row->value->ID : rowOrId.GetInt();
}

bool Offered::ConfirmsItself() const {
  const bool isFishing = MainPlayer()->Get(prop::StartGoFishingTime) > 0;
  return !isFishing && !IsOfNoUseYet() && IsStillMeant() && kind->ConfirmsItself(*this);
}
