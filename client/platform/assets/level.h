#pragma once
#include "platform/assets/bundle.h"
#include "platform/scene/manager.h"
#include "platform/scene/template.h"

// A piece of the world that loads and unloads as a whole. Its light and its navigation mesh are components on its
// nodes, too.
class Level : public Asset {
 public:
  std::vector<NodeData> roots;
  void Load(std::string data) override;  // `data` is a list of NodeData

 private:
  std::vector<Ref<Asset>> needed_;  // the assets that its fields name
};

// A level that is being loaded. Done once all its nodes are created and shown, or once it has failed.
class LevelLoading : public Operation {
 public:
  bool IsDone() const override { return state_ != State::Loading; }
  bool HasFailed() const { return state_ == State::Failed; }
  float Progress() const;  // 0 to 1

 private:
  friend class Levels;
  enum class State { Loading, Done, Failed } state_ = State::Loading;
  std::string name_;
  bool additive_ = false;
  Ref<Async<Asset>> request_;
  size_t made_ = 0, count_ = 1;  // root nodes
  std::vector<Ref<Node>> roots_;
};

// Loads levels into the scene, one after the other, a few nodes each frame.
class Levels : public ManagerTemplate<Levels> {
 public:
  // Loads a level beside the others (`additive`) or in place of them. In place of them, all top nodes that don't
  // survive level changes go as soon as the new level has been read.
  static Ref<LevelLoading> Load(const Ref<Bundle>& bundle, const std::string& name, bool additive);
  static void LoadEmpty();  // removes all levels at once; levels that are still loading fail
  static void Unload(std::string_view name);  // removes an added level, also one that is still loading
  static bool IsLoaded(std::string_view name);

 private:
  void OnUpdate() override;
  void Advance(LevelLoading& loading);
  void DestroyAll();

  std::vector<Ref<LevelLoading>> waiting_;  // the first one is being made
  std::vector<Ref<LevelLoading>> loaded_;
};
