#pragma once
#include <map>

#include "core/config/loader.h"

class BaseEntity;
namespace pugi {
class xml_node;
}

// The data of a running behaviour tree: the entity that acts, and numbers by name.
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

// A node of a behaviour tree; the root represents the tree. The classes of nodes are in behaviour/trees. The document
// lists them by class name, with their fields as attributes.
//
// All entities share the nodes of a tree, so data of a single run belongs in SmartArgs.
class SmartBase : public Object {
 public:
  using Family = SmartBase;
  SmartBase* Parent = nullptr;                   // none for a root
  std::vector<Ref<SmartBase>> childSmartList;

  virtual Object& Attributes() { return *this; }  // the object whose fields the document sets
  // Called when its fields and children are loaded. Return false if the node can't be used.
  virtual bool OnLoad(bool /*hasChildren*/) { return true; }
  virtual void OnEntry(SmartArgs&) {}                         // the tree starts
  // Called every frame; returns true if the node has done its work.
  virtual bool OnExecute(SmartArgs&) { return true; }
  virtual void OnLevel(SmartArgs&) {}                         // the tree ends
};

// All behaviour trees of the document "smart", by ID.
class SmartCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  bool IsLast() const override { return true; }
  void Read(const std::string& xml);      // adds trees, and replaces those with the same ID
  Ref<SmartBase> GetSmart(int id) const;  // returns the root, or none
  const std::vector<Ref<SmartBase>>& InOrder() const {
    return inOrder_;
  }  // in the document's order, with replaced trees
  bool SameSmart(int id, const Ref<SmartBase>& root) const { return root && GetSmart(id) == root; }

 private:
  void ReadTrees(const pugi::xml_node& root);
  std::map<int, Ref<SmartBase>> trees_;
  std::vector<Ref<SmartBase>> inOrder_;
};
