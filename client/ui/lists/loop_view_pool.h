#pragma once
#include <deque>
#include <map>

#include "platform/scene/rect.h"
#include "ui/manifest.h"

class LoopViewPool;

// Base of the cells of a list: one copy of the cell's pattern, shown for one index after another.
//
//   Init      once, when the pool has made it; a CellOf has its widgets by then
//   OnStart   at every use
//   Reset     at every return; it hands back the cells that it holds
class LoopViewPoolCell : public Component {
 public:
  FIELD(std::string, panelData);  // the manifest text of the cell's template

  Ref<LoopViewPool> pool;
  std::vector<Ref<LoopViewPoolCell>> childcells;
  int childindex = -1;  // its kind, when another cell holds it

  void Begin() {  // once, by whoever has made it
    FindWidgets();
    Init();
  }
  virtual void OnStart() {}
  virtual void Reset();

  // A cell of another kind within this one, at its upper left corner.
  Ref<LoopViewPoolCell> GetChild(int kind);
  template <class T>
  Ref<T> GetChild(int kind) {
    return GetChild(kind).template As<T>();
  }

 protected:
  virtual void Init() {}
  template <class Manifest>
  void ReadManifest(Manifest& ui) {
    ::ReadManifest(ui, panelData, *node);
  }

 private:
  virtual void FindWidgets() {}
};

// A cell that has widgets. Often it is no more than that, and the panel fills them:
//
//   class OfferCell : public CellOf<OfferCellManifest> {};
//   REGISTER(OfferCell);
template <class Manifest>
class CellOf : public LoopViewPoolCell {
 public:
  Manifest ui;

 private:
  void FindWidgets() final { ReadManifest(ui); }
};

// Makes cells from patterns and keeps those that are not in use, at most maxCount - 1 of a kind.
class LoopViewPool : public Component {
 public:
  FIELD(int, maxCount, 50);
  FIELD(Ref<LoopViewPoolCell>, cell);                     // the pattern of the list's cells, on a hidden node
  FIELD(Refs<LoopViewPoolCell>, childTemps);  // and of what cells hold, by kind

  // None without a pattern. The node of a new cell is shown, that of a used one is not yet.
  Ref<LoopViewPoolCell> FetchItem() { return Fetch(idle_, cell); }
  template <class T>
  Ref<T> FetchItem() {
    return FetchItem().template As<T>();
  }
  Ref<LoopViewPoolCell> MakeItem() { return Make(cell); }  // a new one, whoever is idle
  void PutItem(const Ref<Node>& cellNode, bool keepActive = false);
  Ref<LoopViewPoolCell> FetchChild(int kind);
  void PutChild(const Ref<LoopViewPoolCell>& child, int kind) {
    if (child) Put(idleChildren_[kind], child, false);
  }

 private:
  using Idle = std::deque<Ref<LoopViewPoolCell>>;
  Ref<LoopViewPoolCell> Fetch(Idle& idle, const Ref<LoopViewPoolCell>& pattern);
  Ref<LoopViewPoolCell> Make(const Ref<LoopViewPoolCell>& pattern);
  static Ref<LoopViewPoolCell> Start(const Ref<LoopViewPoolCell>& fetched);
  void Put(Idle& idle, const Ref<LoopViewPoolCell>& used, bool keepActive);

  Idle idle_;
  std::map<int, Idle> idleChildren_;
};
