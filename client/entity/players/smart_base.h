#pragma once
#include <map>

#include "core/config/loader.h"

class BaseEntity;
namespace pugi {
class xml_node;
}

// What a behaviour tree knows while it runs: who acts, and numbers by name.
class SmartArgs : public Object {
 public:
  explicit SmartArgs(Ref<BaseEntity> owner) : Owner(std::move(owner)) {}
  Ref<BaseEntity> Owner;

  float GetArg(const std::string& key) const {
    auto found = argsTable_.find(key);
    return found == argsTable_.end() ? 0 : found->second;
  }
  void SetArg(const std::string& key, float value) { argsTable_[key] = value; }
  void ClearArgs() { argsTable_.clear(); }  // lasting

 private:
  std::map<std::string, float> argsTable_;
};

// A node of a behaviour tree. Its root stands for the tree. The kinds of nodes are in behaviour/trees: the
// document names their classes, and sets their fields by attributes.
//
// All who run a tree share its nodes, so what belongs to one run stands in its SmartArgs.
class SmartBase : public Object {
 public:
  using Family = SmartBase;
  SmartBase* Parent = nullptr;                   // none of a root
  std::vector<Ref<SmartBase>> childSmartList;

  virtual Object& Attributes() { return *this; }  // whose fields the document sets
  // its fields and children are there; false: it cannot be used
  virtual bool OnLoad(bool /*hasChildren*/) { return true; }
  virtual void OnEntry(SmartArgs&) {}                         // the tree begins
  virtual bool OnExecute(SmartArgs&) { return true; }         // every frame; whether it could do what it should
  virtual void OnLevel(SmartArgs&) {}                         // the tree ends
};

// All behaviour trees of the document "smart", by their ids.
class SmartCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  bool IsLast() const override { return true; }
  void Read(const std::string& xml);      // more trees, in place of those with the same ids
  Ref<SmartBase> GetSmart(int id) const;  // the root; none without such a tree
  const std::vector<Ref<SmartBase>>& InOrder() const {
    return inOrder_;
  }  // as the document has them, replaced ones too
  bool SameSmart(int id, const Ref<SmartBase>& root) const { return root && GetSmart(id) == root; }

 private:
  void ReadTrees(const pugi::xml_node& root);
  std::map<int, Ref<SmartBase>> trees_;
  std::vector<Ref<SmartBase>> inOrder_;
};
