#pragma once
#include <map>

#include "net/for_role.h"
#include "platform/scene/manager.h"

// The gear that the player has weighed already: what he has worn, looked at, put away, or had no need of when it came.
// It isn't offered to him again, not even after a new start on this device, unless he can do more with it by then.
//
//   if (!KnownGear::Has(piece)) ...  // it is new, or he has reached its level, or has the points for it now
//   KnownGear::Add(piece);           // as he can use it today
class KnownGear : public ManagerTemplate<KnownGear> {
 public:
  static bool Has(const Ref<NetObject>& piece);
  static void Add(const Ref<NetObject>& piece);
  static void AddOnceHeard(const Ref<NetObject>& piece);  // a wish to wear it may be lost with the connection
  static void AddWorn();  // all that he wears
  static void Forget(const Ref<NetObject>& piece);  // and its like: another one has come, or he needs it after all

 private:
  enum Use { ForLater = 1, ForPoints, Now, RunOut };
  struct Key {  // what tells a piece apart
    int config = 0, grade = 0;
    int64_t lentUntil = 0;
    auto operator<=>(const Key&) const = default;
  };
  struct All {
    std::map<Key, int> uses;
    bool isRead = false;
  };
  static Key KeyOf(const Ref<NetObject>& piece);
  static int UseOf(const Ref<NetObject>& piece);
  struct Wish {
    Key key;
    int use = 0, request = 0;  // see ServerAnswers
  };
  void OnUpdate() override;
  std::map<Key, int>& Uses();
  void Keep();
  ForRole<All> all_;
  std::vector<Wish> wishes_;
};
