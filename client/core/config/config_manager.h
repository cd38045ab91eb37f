#pragma once
#include <functional>
#include <map>
#include <set>
#include <typeindex>
#include <unordered_map>

#include "core/config/loader.h"
#include "platform/device/threads.h"
#include "platform/scene/manager.h"

struct Document;
class TextAsset;

// The rule documents of a group, such as those of a scene or the main rules of all skills.
struct RuleReferenceInfo {
  FIELD(std::string, Name);
  FIELD(std::vector<std::string>, RuleList);
};
enum class RuleListType { SCENE_RULE, SKILL_MAIN, SKILL_ACTION, SKILL_SPHERE, OTHERS_RULE };

// Loads the game's tables at the start, behind the loading panel. After that, Get returns a loader:
// ConfigManager::Get<GiftCfgLoader>()->GetConfig(5).
//
// REGISTER(GiftCfgLoader) is enough to add a loader. Worker threads read the tables. On machines with few cores the
// main thread reads them, for up to 12 ms per frame. Loaders that need other tables come last. All tables look empty
// until every table is loaded.
class ConfigManager : public ManagerTemplate<ConfigManager> {
 public:
  // Returns the loader of exactly this class, or none if it isn't registered.
  template <class Loader>
  static Ref<Loader> Get() {
    return Find(typeid(Loader)).template As<Loader>();
  }

  static bool isDone();
  static float progress();  // the share of loaded tables, from 0 to 1
  static std::vector<RuleReferenceInfo> GetRuleList(RuleListType type);  // has a single entry, except for scenes

  // Returns a document from a bundle. If it is missing or damaged, returns none and logs it.
  static Ref<Document> GetDocument(const std::string& path, const std::string& bundle);
  static Ref<TextAsset> GetText(const std::string& name, const std::string& bundle);
  // Keeps the bundle open while tables load, because workers read from it.
  static void KeepOpen(const std::string& bundle);

  // For tests and tools: reads texts from `source` instead of the bundles.
  using Source = std::function<Ref<TextAsset>(const std::string& bundle, const std::string& name)>;
  static void SetSource(Source source);
  // Makes Get return none, for the packer, which only creates panels to see their declarations.
  static inline std::atomic<bool> off = false;
  static void UseWorkers(bool use);  // false: the main thread reads the tables

 private:
  static Ref<ConfigLoaderBase> Find(const std::type_info& type);
  void InitManager() override;
  void OnDestroy() override;
  Routine LoadAll();
  void ReadRuleList();

  std::vector<Ref<ConfigLoaderBase>> waiting_, dependent_;
  std::unordered_map<std::type_index, Ref<ConfigLoaderBase>> loaders_;
  std::map<RuleListType, std::vector<RuleReferenceInfo>> rules_;
  std::set<std::string> open_;  // bundles kept open while tables load
  std::vector<Ref<Work>> filling_;
  int filled_ = 0;
  bool done_ = false;
};
