#include "hud/buffs/buff_rows.h"
#include "tables/rules.h"
#include "ui/lists/plain_lists.h"
#include "ui/panel.h"

// The player's current buffs: the icon and name of each, its effects, and the time left.

struct BuffTipsPanelManifest {
  WIDGET(ItemPool, title_pool);
  WIDGET(ItemPool, desc_pool);
  WIDGET(ItemPool, time_pool);
  WIDGET(Rect, content);
};

struct BuffTipsInfo {
  Ref<Node> title;
  Refs<Node> descList;
  Ref<Node> time;
  int Index = 0;  // its row when the list was made
};

class BuffTipsPanel : public UIBase {
  FIELD(Ref<Rect>, view);  // as high as the lines need, but it ends above the stick; longer lists scroll
  BuffTipsPanelManifest manifest_;
  std::vector<BuffTipsInfo> buffTipsList_;
  Ref<NetObject> player_ = MainPlayer();

  void Init() override {
    ReadManifest(manifest_);
    RefreshBuffer();
  }
  void Register() override {
    Listen<Buffs>(player_, {this, &BuffTipsPanel::RefreshBuffer});
    if (buffTipsList_.empty()) RefreshBuffer();  // here, because a panel can't close yet in Init
  }
  void OnUpdate() override {
    constexpr float most = 880;
    if (const float height = std::min(manifest_.content->Height(), most); view && view->Height() != height)
      view->SetHeight(height);
    for (auto& buff : buffTipsList_) SetText(buff.time, BuffTimeText(Buffs::Of(player_)[buff.Index]));
  }

  // ---- the list

  Ref<Node> FetchLine(const Ref<ItemPool>& pool, const std::string& text) {
    Ref<Node> line = pool->FetchItem();
    line->SetParent(manifest_.content->node);
    line->SetLocalScale(Vec3(1));
    line->SetActive(true);
    SetText(line, text);
    return line;
  }

  void RefreshBuffer() {
    for (auto& buff : std::exchange(buffTipsList_, {})) {
      manifest_.title_pool->PutItem(buff.title);
      for (auto& line : buff.descList) manifest_.desc_pool->PutItem(line);
      manifest_.time_pool->PutItem(buff.time);
    }
    auto rows = Buffs::Of(player_);
    if (rows.Count() == 0) return Close();
    for (int row = 0; row < rows.Count(); ++row) {
      const Buffs buff = rows[row];
      Ref<RuleCfg> rule = FindRule(buff.buff);
      if (!rule || rule->Int("Invisible") >= 1) continue;
      BuffTipsInfo info{.Index = row};
      const std::string name = GameItemUtil::GetLanguage(Format("buff_name_{0}", {buff.buff}));
      info.title = FetchLine(manifest_.title_pool, Format("\t  " + name, {buff.name}));
      SetPhoto({info.title, "skill_icon"}, rule->GetProp("BufferIcon"));
      for (auto& text : DescribeBuff(*rule, buff)) info.descList.push_back(FetchLine(manifest_.desc_pool, text));
      info.time = FetchLine(manifest_.time_pool, BuffTimeText(buff));
      buffTipsList_.push_back(std::move(info));
    }
  }
};
REGISTER(BuffTipsPanel);
