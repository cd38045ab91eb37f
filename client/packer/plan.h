#pragma once
#include <map>
#include <mutex>
#include <set>

#include "packer/maker.h"
#include "packer/source.h"
#include "platform/assets/bundle_file.h"

// All bundles that the makers have planned.
class PackPlan : public Packer {
 public:
  struct Bundle {
    std::vector<AssetName> assets;
    std::vector<std::function<void(NewBundle&)>> makers;
    std::string key;
  };

  explicit PackPlan(std::string content) : source(std::move(content)) {}
  void Ask(Maker& maker, void (Maker::*step)(Packer&) = &Maker::Plan);  // lets a maker add its plans
  // Adds an asset that no maker has planned. Others can refer to it, and its bundle keeps the old version.
  void Keep(const std::string& bundle, AssetName asset);

  std::vector<std::string> Files(const std::string& folder, std::string_view ending) override {
    return source.Files(folder, ending);
  }
  std::string Read(const std::string& file) override { return source.Read(file); }
  void Add(const std::string& bundle, std::vector<AssetName> assets, std::function<void(NewBundle&)> make,
      const std::string& key) override;
  void Check(const std::string& name, std::function<void(NewBundle&)> look, const std::string& key) override;
  void Complain(const std::string& file, int line, const std::string& sentence) override {
    mistakes.emplace_back(file, line, sentence);
  }
  bool IsPlanned(const std::string& bundle, std::string_view asset) const override;

  std::string Find(std::string_view kind, std::string_view asset) const;  // see NewBundle
  std::vector<std::string> Assets(std::string_view kind, std::string_view bundles) const;
  std::string Mark(const Question& question) const;  // the hash of the current answer; it doesn't change after planning

  const Source source;
  std::map<std::string, Bundle> bundles;
  std::vector<ContentError> mistakes;

 private:
  // By name: kind and bundle.
  std::map<std::string, std::vector<std::pair<std::string, std::string>>, std::less<>> byAsset_;
  std::string makerKey_;
  std::string MarkAnew(const Question& question) const;
  mutable std::mutex marking_;
  // Cached, because many bundles ask the same.
  mutable std::map<std::pair<std::string, std::string>, std::string> marks_;
};

// The result of a bundle, for the next run. Checks have one, too, but no file.
struct PackedBundle {
  bool IsCheck() const { return !Name.ends_with(".bundle"); }
  FIELD(std::string, Name);
  FIELD(std::string, Key);
  FIELD(std::vector<Question>, Questions);
  FIELD(std::vector<std::string>, Dependencies);
};

// Makes a bundle.
class Making : public NewBundle {
 public:
  Making(const PackPlan& plan, const std::string& name) : plan_(plan) { result.Name = name; }
  void Make();
  // After mistakes: takes the assets that couldn't be made from the old `file`. Returns false if the whole old bundle
  // should stay.
  bool KeepRest(const std::string& file, const PackedBundle& before);

  void Add(std::string name, std::string_view kind, std::string data) override;
  void AddIfNew(std::string name, std::string_view kind, std::string data) override {
    doubtful_.push_back({std::move(name), std::string(kind), std::move(data)});
  }
  void Complain(const std::string& file, int line, const std::string& sentence) override {
    mistakes.emplace_back(file, line, sentence);
  }
  void ComplainOfCause(const std::string& file, int line, const std::string& sentence) override {
    mistakes.emplace_back(file, line, sentence).isCause = true;
  }
  std::string Read(const std::string& file) override;
  std::vector<std::string> Files(const std::string& folder, std::string_view ending) override;
  const ClassInfo* Class(std::string_view name) override;
  std::string Find(std::string_view kind, std::string_view asset) override;
  std::vector<std::string> Assets(std::string_view kind, std::string_view bundles) override;

  PackedBundle result;
  std::vector<PackedAsset> assets;
  std::vector<ContentError> mistakes;

 private:
  void Note(std::string kind, std::string what);
  bool IsMade(std::string_view name, std::string_view kind) const;
  std::vector<PackedAsset> doubtful_;
  const PackPlan& plan_;
};
