#pragma once  // To resolve things of a bag, those that are chosen: DissolvePanel, the part dissolving
#include "records/kinds.h"
#include "things/bag_choice.h"
#include "things/things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct DissolveCellManifest {
  WIDGET(Rect, item);
  WIDGET(Text, name);
  WIDGET(Text, note);
  WIDGET(Rect, chosen);
};
class DissolveCell : public CellOf<DissolveCellManifest> {};

struct DissolveManifest {
  WIDGET(LoopVerticalScrollView, goods, DissolveCell);
  WIDGET(Text, into);
  WIDGET(Rect, worth);               // slots: what all that is chosen turns into
  WIDGET(TriggerListener, dissolve);
  WIDGET(Rect, effect);
};

// Base of the screens on which things are resolved: the part `dissolving`, with a tick on each thing that goes, and
// what comes of them.
//
//   class RuneDecomposePanel : public DissolvePanel {
//     RuneDecomposePanel() : DissolvePanel(VIEW_ID_STAMP_BAG) {}
//     void Resolve(BagChoice& choice) override { choice.Send<ResolveRunes>(); }
//     bool Offers(const Thing& thing) const override { return bool(RuneOf(thing)); }
//     Things WorthOf(const Thing& thing) const override { return {{CapitalType::RuneDust, ...}}; }
//   };
class DissolvePanel : public UIBase {
 protected:
  using Thing = Ref<NetObject>;
  explicit DissolvePanel(E_VIEW_ID_DEF bag) : bag_(bag) {}

  virtual bool Offers(const Thing& thing) const = 0;
  virtual Things WorthOf(const Thing& thing) const = 0;
  // When the screen opens, when the bag has changed, and at ChooseAgain.
  virtual bool Chooses(const Thing&) const { return true; }
  virtual void ShowWorth(const std::vector<Thing>& chosen);  // of all of it, unless that is no thing
  virtual std::string NoteOf(const Thing& thing) const;      // below its name: what it gives
  virtual void Resolve(BagChoice& choice) = 0;               // asks the server
  static std::vector<ThingsOfAKind> TakeKinds(BagChoice& choice);  // for Resolve: all of them, and none is chosen then
  virtual bool AsksFor(const Thing&) const { return false; }  // the first such thing is named in a question
  virtual void OnSent() {}

  void Init() override;
  void OnStart() override;
  void OnClose() override {
    choice_ = nullptr;
    rests_ = false;
  }
  void ChooseAgain();
  void Rest(bool rests);  // the list stays as it is, whatever happens to the bag
  const DissolveManifest& dissolving() const { return ui_; }

 private:
  HANDLER(ToggleThing);
  void ToggleThing(int, Ref<Node> cell);
  HANDLER(TellThing);
  void TellThing(int, Ref<Node> picture);
  void Dissolve(int, Ref<Node>);
  void Show();
  void ShowThing(Ref<LoopViewPoolCell> cell, int index);
  const E_VIEW_ID_DEF bag_;
  DissolveManifest ui_;
  Ref<BagChoice> choice_;
  bool rests_ = false;
};
