/*
 * Gives one thread its own config loaders, texts and rule lists, with every text read through the
 * source passed to the constructor. The constructor puts the object in a thread-local pointer and
 * opens TableGate for this thread, so rows can be found while loaders still fill. The destructor
 * undoes both for the thread it runs on, so it must run on the same one.
 */
#include "core/config/own_tables.h"

#include "platform/assets/kinds.h"

static thread_local OwnTables* ofThisThread = nullptr;
OwnTables* OwnTables::OfThisThread() { return ofThisThread; }

OwnTables::OwnTables(Source source) : source_(std::move(source)) {
  ofThisThread = this;
  TableGate::filling = true;
}
OwnTables::~OwnTables() {
  ofThisThread = nullptr;
  TableGate::filling = false;
}

Ref<ConfigLoaderBase> OwnTables::Find(const std::type_info& type) {
  if (auto known = loaders_.find(type); known != loaders_.end()) return known->second;
  const ClassInfo* info = FindClass(type);
  if (!info) return nullptr;
  // Stored before OnLoad runs, so a lookup of the same type during loading gets this object
  // instead of starting a second load.
  Ref<ConfigLoaderBase> loader = loaders_[type] = info->Make().As<ConfigLoaderBase>();
  // Text finds a table's description here by name, so this must come before OnLoad reads the
  // table.
  for (TableInfo& table : loader->Tables()) tables_[table.name] = table;
  Guarded([&] {
    loader->OnLoad();
    loader->DoUnpacker();
  });
  return loader;
}

Ref<TextAsset> OwnTables::Text(const std::string& bundle, const std::string& name) const {
  auto table = tables_.find(name);
  Ref<TextAsset> asset = New<TextAsset>();
  try {
    asset->text = source_(bundle, name, table == tables_.end() ? nullptr : &table->second);
    return asset;
  } catch (const std::exception& error) { return LogError(name + " of " + bundle + ": " + error.what()), nullptr; }
}

const RuleLists& OwnTables::Rules() {
  // If this leaves rules_ unset, an empty set is stored below, so later calls don't read again.
  if (!rules_) Guarded([&] { rules_ = ReadRuleLists(); });
  return rules_ ? *rules_ : rules_.emplace();
}
