/*
 * Gathers what the makers plan, then makes single bundles from it and notes what they asked.
 * Several makers can add to the same bundle, whose key joins their versions, keys and asset names.
 * Making::Make runs these makers in the order of their plans, and their questions go through Note,
 * which stores a mark of the current answer for the next run. All planning must be over before
 * that, because marks are cached and the maps are read without a lock.
 */
#include "packer/plan.h"

#include <algorithm>

void PackPlan::Ask(Maker& maker, void (Maker::*step)(Packer&)) {
  // Stays set for all calls of Add and Check during this step, for example "11 " for version 11.
  makerKey_ = std::to_string(maker.Version()) + " ";
  (maker.*step)(*this);
}

bool PackPlan::IsPlanned(const std::string& bundle, std::string_view asset) const {
  auto planned = bundles.find(bundle);
  return planned != bundles.end() &&
      std::ranges::find(planned->second.assets, asset, &AssetName::name) != planned->second.assets.end();
}

void PackPlan::Add(const std::string& bundle, std::vector<AssetName> assets, std::function<void(NewBundle&)> make,
    const std::string& key) {
  Bundle& planned = bundles[bundle];
  planned.key += makerKey_ + key + "\n";
  // A duplicate is reported and left out of the plan, but its maker still runs. Making::Add then
  // ignores the second asset of the same name and kind.
  for (AssetName& asset : assets) {
    if (auto first = std::ranges::find(planned.assets, asset); first != planned.assets.end()) {  // it counts
      Complain(asset.file, 0,
          Format("the name \"{0}\" is already used in {1}. Choose another",
              {asset.name, first->file.empty() ? bundle : "content/" + first->file}));
      continue;
    }
    byAsset_[asset.name].push_back({asset.kind, bundle});
    planned.key += asset.kind + " " + asset.name + "\n";
    planned.assets.push_back(std::move(asset));
  }
  planned.makers.push_back(std::move(make));
}

void PackPlan::Check(const std::string& name, std::function<void(NewBundle&)> look, const std::string& key) {
  Bundle& planned = bundles[name];
  planned.key += makerKey_ + key + "\n";
  planned.makers.push_back(std::move(look));
}

void PackPlan::Keep(const std::string& bundle, AssetName asset) {
  std::vector<AssetName>& assets = bundles[bundle].assets;
  if (std::ranges::find(assets, asset) != assets.end()) return;
  byAsset_[asset.name].push_back({asset.kind, bundle});
  assets.push_back(std::move(asset));
}

static bool IsOfKind(const std::string& kind, std::string_view wanted) {  // or a class derived from it
  // Equal names are enough, even for kinds without a class. Otherwise it needs an object of the
  // asset's class to ask whether the wanted class covers it.
  const ClassInfo *itsClass = FindClass(kind), *wantedClass = FindClass(wanted);
  return kind == wanted || (itsClass && wantedClass && wantedClass->IsA(*itsClass->Make()));
}

std::string PackPlan::Find(std::string_view kind, std::string_view asset) const {
  // "ui/shop|Coin" is split into the name "Coin" and the ending "ui/shop.bundle". Without a bar
  // the ending is empty and fits every bundle.
  const size_t bar = asset.find('|');
  const std::string_view name = bar == asset.npos ? asset : asset.substr(bar + 1);
  const std::string ending = bar == asset.npos
      ? ""
      : std::string(asset.substr(0, bar)) + (asset.substr(0, bar).ends_with(".bundle") ? "" : ".bundle");
  auto named = byAsset_.find(name);
  if (named == byAsset_.end()) return "";
  std::string found;
  for (auto& [itsKind, bundle] : named->second) {
    if (!bundle.ends_with(ending) || !IsOfKind(itsKind, kind)) continue;
    // A second match is a mistake, not a choice, so the result can't depend on the order of
    // planning.
    if (!found.empty())
      throw std::runtime_error(std::string(name) + " is in " + found + " and in " + bundle + ". Say which, as in \"" +
          StemOf(bundle) + "|" + std::string(name) + "\"");
    found = bundle;
  }
  return found.empty() ? "" : found + "|" + std::string(name);
}

// Unlike Find, it wants exactly this kind. The names come sorted by bundle, so their hash in
// MarkAnew doesn't depend on which bundle was planned first.
std::vector<std::string> PackPlan::Assets(std::string_view kind, std::string_view in) const {
  std::vector<std::string> names;
  for (auto& [name, bundle] : bundles) {
    if (!name.starts_with(in)) continue;
    for (const AssetName& asset : bundle.assets)
      if (asset.kind == kind) names.push_back(asset.name);
  }
  return names;
}

std::string PackPlan::Mark(const Question& question) const {
  const std::pair key(question.Kind, question.What);
  {
    const std::lock_guard lock(marking_);
    if (auto known = marks_.find(key); known != marks_.end()) return known->second;
  }
  // Runs without the lock, so that reading a file doesn't hold up other threads. Two of them may
  // work out the same mark, but they get the same result.
  std::string mark = MarkAnew(question);
  const std::lock_guard lock(marking_);
  return marks_[key] = std::move(mark);
}

std::string PackPlan::MarkAnew(const Question& question) const {
  // Splits at the first space, so the second part may have spaces: ".json places/story" asks for
  // the ending ".json" in "places/story". Questions about a file or a class use the whole text.
  const size_t space = question.What.find(' ');
  const std::string first = question.What.substr(0, space),
                    second = space == std::string::npos ? "" : question.What.substr(space + 1);
  if (question.Kind == "file") return MarkOf(source.Read(question.What));
  if (question.Kind == "asset") return Find(first, second);
  auto markOfAll = [](const std::vector<std::string>& names) {
    std::string all;
    for (auto& name : names) all += name + "\n";
    return MarkOf(all);
  };
  if (question.Kind == "files") return markOfAll(source.Files(second, first));
  if (question.Kind == "assets") return markOfAll(Assets(first, second));
  const ClassInfo* info = FindClass(question.What);
  return info ? MarkOf(info->Declared()) : "";
}

// ---- a bundle

void Making::Make() {
  const PackPlan::Bundle& planned = plan_.bundles.at(result.Name);
  result.Key = MarkOf(planned.key);
  for (auto& make : planned.makers) {
    const size_t before = assets.size();
    const auto giveUp = [&](const ContentError& error) {
      mistakes.push_back(error);
      assets.resize(before);  // keep none of this maker's assets, because they belong together
    };
    try {
      make(*this);
    } catch (const ContentError& error) { giveUp(error); } catch (const std::exception& error) {
      giveUp({"", 0, error.what()});
    }
  }
  // Checked only without mistakes, because giveUp removes assets that would then be reported as
  // missing, too.
  if (mistakes.empty())
    for (const AssetName& asset : planned.assets)
      if (!IsMade(asset.name, asset.kind))
        mistakes.emplace_back(
            "", 0, asset.name + " is missing in " + result.Name + ", because its maker didn't add it");
  std::ranges::sort(assets, {}, &PackedAsset::name);
}

bool Making::IsMade(std::string_view name, std::string_view kind) const {
  return std::ranges::any_of(assets, [&](auto& made) { return made.name == name && made.kind == kind; });
}

bool Making::KeepRest(const std::string& file, const PackedBundle& before) {
  std::vector<PackedAsset> kept;
  try {
    const BundleFile old(file);
    for (const BundleEntry& entry : old.Entries())  // some belong to planned ones, such as the texture of a sprite
      if (!IsMade(entry.Name, entry.Kind)) kept.push_back({entry.Name, entry.Kind, old.Read(entry)});
  } catch (const std::runtime_error&) {}  // missing or damaged
  const bool isKept = !kept.empty();
  // Assets from AddIfNew give way to old ones of the same name.
  for (PackedAsset& asset : doubtful_)
    if (std::ranges::find(kept, asset.name, &PackedAsset::name) == kept.end()) assets.push_back(std::move(asset));
  // Must come before `kept` is added, or old assets would hide that nothing new was made.
  if (assets.empty()) return false;
  std::ranges::move(kept, std::back_inserter(assets));
  std::ranges::sort(assets, {}, &PackedAsset::name);
  // Old assets may need bundles that only the old result lists.
  for (const std::string& needed : before.Dependencies)
    if (isKept && std::ranges::find(result.Dependencies, needed) == result.Dependencies.end())
      result.Dependencies.push_back(needed);
  return true;
}

void Making::Note(std::string kind, std::string what) {
  Question question{std::move(kind), std::move(what)};
  if (std::ranges::any_of(
          result.Questions, [&](auto& known) { return known.Kind == question.Kind && known.What == question.What; }))
    return;
  question.Mark = plan_.Mark(question);
  result.Questions.push_back(std::move(question));
}

void Making::Add(std::string name, std::string_view kind, std::string data) {
  if (!IsMade(name, kind)) assets.push_back({std::move(name), std::string(kind), std::move(data)});
}
// Makers must read through these methods: they note the question, and without a question a change
// of the answer leaves no trace in the result.
std::string Making::Read(const std::string& file) {
  Note("file", file);
  return plan_.source.Read(file);
}
std::vector<std::string> Making::Files(const std::string& folder, std::string_view ending) {
  Note("files", std::string(ending) + " " + folder);
  return plan_.source.Files(folder, ending);
}
const ClassInfo* Making::Class(std::string_view name) {
  Note("class", std::string(name));
  return FindClass(name);
}
std::vector<std::string> Making::Assets(std::string_view kind, std::string_view bundles) {
  Note("assets", std::string(kind) + " " + std::string(bundles));
  return plan_.Assets(kind, bundles);
}
std::string Making::Find(std::string_view kind, std::string_view asset) {
  // Also noted if nothing is found, so the mark changes once somebody plans the asset.
  Note("asset", std::string(kind) + " " + std::string(asset));
  std::string found = plan_.Find(kind, asset);
  std::string bundle = found.substr(0, found.find('|'));
  auto& needed = result.Dependencies;
  if (!found.empty() && bundle != result.Name && std::ranges::find(needed, bundle) == needed.end())
    needed.push_back(bundle);
  return found;
}
