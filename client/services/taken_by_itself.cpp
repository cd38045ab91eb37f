/*
 * Reports things that were given away without asking, once they have left the bag. TellOnceGone
 * queues them with a deadline, and OnUpdate keeps them waiting until all are gone or the time is
 * up. Those gone by then are named in one system message in the chat.
 */
#include "services/taken_by_itself.h"

#include "base/clock.h"
#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "services/chat/chat_module_manager.h"
#include "things/parting.h"
#include "things/things.h"

// "Reed Hood ×2, Moth Wings"
static std::string NamesOf(const std::vector<Ref<NetObject>>& things) {
  // Kinds, not things: with eight kinds, six are named, and if the last two have 3 and 1 things,
  // `others` is 4.
  constexpr size_t most = 6;
  Things kinds;  // in the order of the bag
  // An amount below 1 still counts as one thing.
  for (auto& thing : things) kinds.Add({thing->ConfigID(), std::max(1, thing->GetPropInt("Amount"))});
  std::string names;
  int64_t others = 0;
  for (size_t i = 0; i < kinds.size(); ++i) {
    const auto [kind, count] = kinds[i];
    if (i >= most) {
      others += count;
      continue;
    }
    names += (names.empty() ? "" : ", ") + GameItemUtil::GetItemName(kind);
    if (count > 1) names += " ×" + std::to_string(count);
  }
  return WithOthers(names, others);
}

class TakenThings : public ManagerTemplate<TakenThings> {
 public:
  struct Taken {
    std::string told;
    // NamesOf reads their IDs and amounts only after they have left the bag.
    std::vector<Ref<NetObject>> things;
    double until = 0;  // what lies there still then hasn't been taken
  };
  void Add(Taken taken) { waiting_.push_back(std::move(taken)); }

 private:
  static bool LiesThere(const Ref<NetObject>& thing) { return NetObjectManager::GetViewObjectIndex(thing) > 0; }
  void OnUpdate() override {
    if (!NetworkManager::Connected()) waiting_.clear();  // nobody knows what has become of it
    std::erase_if(waiting_, [](Taken& taken) {
      if (FrameClock::Now() < taken.until && std::ranges::any_of(taken.things, LiesThere)) return false;
      // If one of three things still lies there at the deadline, only the other two are named.
      std::erase_if(taken.things, LiesThere);
      if (taken.things.empty()) return true;
      const std::string told = GameItemUtil::GetLanguageThenFormat(taken.told, {Markup(NamesOf(taken.things))});
      ChatModuleManager::AddSystemMsg(told, int(CHAT_CHANNEL::System));
      return true;
    });
  }
  std::vector<Taken> waiting_;
};
REGISTER(TakenThings);

void TellOnceGone(std::string_view told, const std::vector<Ref<NetObject>>& things) {
  constexpr double patience = 5;  // seconds
  TakenThings::Instance()->Add({std::string(told), things, FrameClock::Now() + patience});
}
