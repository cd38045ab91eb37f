#pragma once
#include <deque>
#include <map>

#include "platform/scene/rect.h"
#include "ui/manifest.h"

class LoopViewPool;

// Base of the cells of a list. A cell is a copy of the list's pattern and shows one index after another.
//
//   Init      once, when the pool has created it; a CellOf already has its widgets
//   OnStart   before each use
//   Reset     after each use; returns the cells inside it to the pool
class LoopViewPoolCell : public Component {
 public:
  FIELD(std::string, panelData);  // the manifest text of the cell's template

  Ref<LoopViewPool> pool;
  std::vector<Ref<LoopViewPoolCell>> childcells;
  int childindex = -1;  // the kind of cell, if it is inside another one

  void Begin() {  // to be called once, by the code that creates the cell
    FindWidgets();
    Init();
  }
  virtual void OnStart() {}
  virtual void Reset();

  // Returns a cell of another kind inside this one, at its upper left corner.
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

// A cell with widgets. Often the panel fills them, and the class needs no more than this:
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

// Creates cells from patterns, and keeps unused ones for later: at most maxCount - 1 of each kind.
class LoopViewPool : public Component {
 public:
  FIELD(int, maxCount, 50);
  FIELD(Ref<LoopViewPoolCell>, cell);                     // the pattern of the list's cells, on a hidden node
  FIELD(Refs<LoopViewPoolCell>, childTemps);  // the patterns of cells inside cells, by kind

  // Returns none without a pattern. The node of a new cell is active, that of a reused one isn't yet.
  Ref<LoopViewPoolCell> FetchItem() { return Fetch(idle_, cell); }
  template <class T>
  Ref<T> FetchItem() {
    return FetchItem().template As<T>();
  }
  Ref<LoopViewPoolCell> MakeItem() { return Make(cell); }  // always creates a new one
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
