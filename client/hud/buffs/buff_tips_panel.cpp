#include <cmath>

#include "hud/buffs/buff_rows.h"
#include "tables/properties.h"
#include "tables/rules.h"
#include "tables/skills.h"
#include "ui/lists/plain_lists.h"
#include "ui/panel.h"

// What works on the player now: the sign and name of each buff, what it does, and for how long.

struct BuffTipsPanelManifest {
  WIDGET(ItemPool, title_pool);
  WIDGET(ItemPool, desc_pool);
  WIDGET(ItemPool, time_pool);
  WIDGET(Rect, content);
};

struct BuffTipsInfo {
  Ref<Node> title;
  std::vector<Ref<Node>> descList;
  Ref<Node> time;
  int Index = 0;  // its row when the list was made
};

class BuffTipsPanel : public UIBase {
  BuffTipsPanelManifest manifest;
  std::vector<BuffTipsInfo> buffTipsList;
  Ref<NetObject> m_player = MainPlayer();
  Ref<RolePropCfgLoader> propLoader = ConfigManager::Get<RolePropCfgLoader>();
  Ref<SkillUpdateCfgLoader> m_skillUpdateCfgLoader = ConfigManager::Get<SkillUpdateCfgLoader>();

  void Init() override {
    ReadManifest(manifest);
    RefreshBuffer();
  }
  void Register() override {
    Listen<Buffs>(m_player, {this, &BuffTipsPanel::RefreshBuffer});
    if (buffTipsList.empty()) RefreshBuffer();  // Init comes too early to close it
  }
  void OnUpdate() override {
    for (auto& buff : buffTipsList) SetText(buff.time, BuffTimeText(Buffs::Of(m_player)[buff.Index]));
  }

  // ---- the list

  Ref<Node> FetchLine(const Ref<ItemPool>& pool, const std::string& text) {
    Ref<Node> line = pool->FetchItem();
    line->SetParent(manifest.content->node);
    line->SetLocalScale(Vec3(1));
    line->SetActive(true);
    SetText(line, text);
    return line;
  }

  void RefreshBuffer() {
    for (auto& buff : std::exchange(buffTipsList, {})) {
      manifest.title_pool->PutItem(buff.title);
      for (auto& line : buff.descList) manifest.desc_pool->PutItem(line);
      manifest.time_pool->PutItem(buff.time);
    }
    auto rows = Buffs::Of(m_player);
    if (rows.Count() == 0) return Close();
    for (int row = 0; row < rows.Count(); ++row) {
      const Buffs buff = rows[row];
      Ref<RuleCfg> rule = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(buff.buff);
      if (!rule || ParseInt(rule->GetProp("Invisible")) >= 1) continue;
      BuffTipsInfo info{.Index = row};
      const std::string name = GameItemUtil::GetLanguage(Format("buff_name_{0}", {buff.buff}));
      info.title = FetchLine(manifest.title_pool, Format("\t  " + name, {buff.name}));
      SetPhoto({info.title, "skill_icon"}, rule->GetProp("BufferIcon"));
      for (auto& text : Describe(*rule, buff)) info.descList.push_back(FetchLine(manifest.desc_pool, text));
      info.time = FetchLine(manifest.time_pool, BuffTimeText(buff));
      buffTipsList.push_back(std::move(info));
    }
  }

  // ---- what a buff does

  std::vector<std::string> Describe(const RuleCfg& rule, const Buffs& buff) const {
    auto description = [](const Variant& id) { return GameItemUtil::GetLanguage(Format("buff_description_{0}", {id})); };
    std::vector<std::string> lines;
    if (ParseBool(rule.GetProp("ShowAmount"))) {
      if (const RuleList texts = rule.RecursiveFindChildByExecute("exe_text"); !texts.empty()) lines.push_back(GetLanguageText(texts.front()->GetProp("text")));
      lines.push_back(GameItemUtil::GetLanguageThenFormat("BuffAmount", {std::max(buff.stack, 1)}));
      return lines;
    }
    const RuleList changes = ExeMidifyPropertyValid(rule.RecursiveFindChildByExecute("exe_modify_property"));
    if (changes.empty()) return {description(buff.buff)};
    for (auto& change : changes) {
      if (ParseInt(change->GetProp("noshow")) == 1) continue;
      if (const std::string whole = description(rule.GetProp("ID")); !whole.empty()) return {whole};
      lines.push_back(ChangeText(*change, buff.buff));
    }
    return lines;
  }
  static RuleList ExeMidifyPropertyValid(RuleList changes) {
    std::erase_if(changes, [](const Ref<RuleCfg>& change) { return ParseBool(change->GetProp("is_control")); });
    return changes;
  }

  std::string ChangeText(const RuleCfg& change, int buff) const {
    if (const std::string& key = change.GetProp("client_language_key"); !key.empty()) return GetLanguageText(key);
    const std::string &property = change.GetProp("prop"), &value = change.GetProp("value");
    const double amount = value.find("rule") != std::string::npos ? GetSkillUpgradeInfo(buff, value) : ParseDouble(value);
    const std::string name = GetLanguageText(property);
    if (propLoader->GetConfig(property) != 1) return Format("{0} <color=jade>+{1}</color>", {name, NumberText(float(amount))});
    constexpr double inexact = 1e-4;  // of 0.07 * 100
    return Format("{0} <color=jade>+{1}%</color>", {name, int(std::ceil(amount * 100 - inexact))});
  }

  // "rule.SkillValue": what the player's level of the skill gives.
  float GetSkillUpgradeInfo(int skillID, const std::string& allProp) const {
    enum { Skill = 1, Level };
    int level = -1;
    for (int row = m_player->GetRecordRowNum("faction_skill_rec") - 1; row >= 0; --row)
      if (m_player->GetRecordValue("faction_skill_rec", row, Skill).GetInt() == skillID) level = m_player->GetRecordValue("faction_skill_rec", row, Level).GetInt();
    const auto upgrade = m_skillUpdateCfgLoader->GetSkillUpdateCfg(skillID, level);
    if (!upgrade) return 0;
    const auto parts = Split(allProp, '.');
    if (parts.size() != 2) return LogError("rule.prop 不符合标准"), 0;
    if (parts[1] == upgrade->SkillProperty1) return upgrade->SkillValue1;
    return parts[1] == upgrade->SkillProperty2 ? upgrade->SkillValue2 : 0;
  }
};
REGISTER(BuffTipsPanel);
