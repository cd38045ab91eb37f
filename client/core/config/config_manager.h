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

// The rule documents of one group: all of a scene, all main rules of the skills ...
struct RuleReferenceInfo {
  FIELD(std::string, Name);
  FIELD(std::vector<std::string>, RuleList);
};
enum class RuleListType { SCENE_RULE, SKILL_MAIN, SKILL_ACTION, SKILL_SPHERE, OTHERS_RULE };

// Loads every table of the game while the loading panel shows the progress, and afterwards hands
// out the loaders: ConfigManager::Get<GiftCfgLoader>()->GetConfig(5).
//
// Loaders find themselves: REGISTER(GiftCfgLoader). Workers read their tables; on small machines the main
// thread does, as many as fit into 12 ms of each frame. Those that read other tables come last. Until all
// is done, tables look empty.
class ConfigManager : public ManagerTemplate<ConfigManager> {
 public:
  // The one loader of exactly this class; none when it is not registered.
  template <class Loader>
  static Ref<Loader> Get() {
    return Find(typeid(Loader)).template As<Loader>();
  }

  static bool isDone();
  static float progress();  // of the tables, 0 to 1
  static std::vector<RuleReferenceInfo> GetRuleList(RuleListType type);  // one entry, except for scenes

  // A document from a bundle; none, and a line in the log, when it is missing or damaged.
  static Ref<Document> GetDocument(const std::string& path, const std::string& bundle);
  static Ref<TextAsset> GetText(const std::string& name, const std::string& bundle);
  static void KeepOpen(const std::string& bundle);  // while the tables load: workers read from it

  // For tests and tools: other texts than those of the bundles.
  using Source = std::function<Ref<TextAsset>(const std::string& bundle, const std::string& name)>;
  static void SetSource(Source source);
  static inline std::atomic<bool> off = false;  // Get gives none: the packer makes panels only to see what they declare
  static void UseWorkers(bool use);  // otherwise the main thread fills the tables too

 private:
  static Ref<ConfigLoaderBase> Find(const std::type_info& type);
  void InitManager() override;
  void OnDestroy() override;
  Routine LoadAll();
  void ReadRuleList();

  std::vector<Ref<ConfigLoaderBase>> waiting_, last_;
  std::unordered_map<std::type_index, Ref<ConfigLoaderBase>> loaders_;
  std::map<RuleListType, std::vector<RuleReferenceInfo>> rules_;
  std::set<std::string> open_;  // bundles that tables come from, while they load
  std::vector<Ref<Work>> filling_;
  int filled_ = 0;
  bool done_ = false;
};
