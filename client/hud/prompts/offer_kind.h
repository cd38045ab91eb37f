#pragma once  // To offer the player something beside the fight buttons, such as a wish that he may make: derive an OfferKind
#include "hud/prompts/offer_card.h"
#include "net/subscriptions.h"

class OfferKind;
struct Offered;

// All that is offered now, for its kinds. The first one stands on the card.
class OfferList {
 public:
  virtual const std::vector<Offered>& All() const = 0;
  virtual void Add(const Offered& offer) = 0;
  virtual void Remove(const Offered& offer) = 0;  // one like it
  virtual void ShowAgain(const OfferKind& kind) = 0;

 protected:
  ~OfferList() = default;
};

// A kind of offer: when it is due, what stands on its card, and what the player's answer does. A
// class that is registered is all that it takes, here or in a feature; client/hud/README.md has an example. There is
// one object of it, which lives as long as the main screen; what is offered is kept for the next scene.
class OfferKind : public Object {
 public:
  using Family = OfferKind;
  static inline std::function<void(const Offered&)> shows;  // hears of each that the player sees
  void Begin(OfferList& list);
  void End() { changes_.EndAll(); }
  void Look() {
    for (auto& look : looks_) look();
  }  // at what it follows: its time may have come

  // ---- when it is due
  virtual void Follow() {}  // says FollowProperty or FollowRecord, or listens, see changes_, and adds what is due
  virtual void OnUpdate() {}  // every frame
  virtual bool IsStillMeant(const Offered&) = 0;  // or it goes by itself; true: its kind removes it
  virtual bool IsOfNoUseYet(const Offered&) { return false; }  // here, or at his level; it lets the others pass
  virtual bool IsKept() { return true; }  // for the next scene; or Follow finds it again there

  virtual bool ConfirmsItself(const Offered&) { return false; }  // after some seconds, which its button counts

  // ---- what he sees
  virtual void Show(const Offered& offer, OfferCard& card) = 0;
  virtual std::string Countdown(const std::string& yes, int seconds);  // on its button, instead of that
  virtual void ShowTips(const Offered&) {}  // at a tap on its picture

  // ---- his answer; it has left the list by then
  virtual void Accept(const Offered& offer) = 0;
  virtual bool StaysAccepted() { return false; }  // in the list, until its kind removes it
  virtual void Decline(const Offered&) {}

 protected:
  const std::vector<Offered>& All() const { return list_->All(); }  // of every kind
  void Add(int id = 0, const Ref<NetObject>& piece = nullptr);  // a second time changes nothing
  void AddAnother(int id);
  // Adds it whenever that property or record of the player changes, at first, and when its time has come, if it is
  // meant then. What he declines comes again with the next change, such as when the time in a second row has come.
  void FollowProperty(const std::string& property);
  template <class Rows>
  void FollowRecord() {
    changes_.Listen<Rows>(MainPlayer(), Looks(Rows::Record, [] {
      std::string all;
      for (const Rows& row : Rows::Of(MainPlayer()))
        for (auto& value : row.Cells()) all += InWords(value) + '\t';
      return all;
    }));
  }
  void Remove(int id = 0, const Ref<NetObject>& piece = nullptr);
  bool Has(int id = 0, const Ref<NetObject>& piece = nullptr) const;
  void ShowAgain() { list_->ShowAgain(*this); }  // what stands on its card has changed
  static int ItemOf(const Variant& rowOrId);  // of the table of items; 0: neither

  Subscriptions changes_;

 private:
  static std::string InWords(const Variant& value);
  Callback<void()> Looks(const std::string& name, std::function<std::string()> value);  // and has looked already

  std::vector<std::function<void()>> looks_;
  OfferList* list_ = nullptr;  // lives longer than what changes_ hears
};

// What is offered, as its kind means it.
struct Offered {
  Ref<OfferKind> kind;
  int id = 0;  // of a thing, an activity, a beast …
  Ref<NetObject> piece;  // this very one
  bool operator==(const Offered&) const = default;

  bool IsStillMeant() const { return kind->IsStillMeant(*this); }
  bool IsOfNoUseYet() const { return kind->IsOfNoUseYet(*this); }
  bool ConfirmsItself() const;
};
