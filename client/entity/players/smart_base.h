#pragma once
#include <map>

#include "core/config/loader.h"

class BaseEntity;

// What a behaviour tree knows while it runs: who acts, and numbers by name.
class SmartArgs : public Object {
 public:
  explicit SmartArgs(Ref<BaseEntity> owner) : Owner(std::move(owner)) {}
  Ref<BaseEntity> Owner;
  std::map<std::string, float, std::less<>> values;
  void ClearArgs() { values.clear(); }
};

// A node of a behaviour tree. Its root stands for the tree.
class SmartBase : public Object {
 public:
  using Family = SmartBase;
  virtual void OnEntry(SmartArgs&) {}
  virtual bool OnExecute(SmartArgs&) { return true; }  // every frame
  virtual void OnLevel(SmartArgs&) {}
};

// All behaviour trees, by their ids.
class SmartCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {}
  Ref<SmartBase> GetSmart(int id) const;  // the root; none without such a tree
  bool SameSmart(int id, const Ref<SmartBase>& root) const { return root && GetSmart(id) == root; }

 private:
  std::map<int, Ref<SmartBase>> trees_;
};
