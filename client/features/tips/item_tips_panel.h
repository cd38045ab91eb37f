#pragma once
#include "tables/items.h"
#include "tables/skills.h"
#include "tables/souls.h"
#include "ui/items/tips_util.h"
#include "ui/lists/plain_lists.h"

struct ItemTipsPanelManifest {
  WIDGET(Text, item_name);
  WIDGET(SImage, item_icon);
  WIDGET(SImage, item_frame);
  WIDGET(SImage, item_bg);
  WIDGET(Text, item_level);
  WIDGET(Text, item_type);
  WIDGET(Text, item_tips_1);
  WIDGET(Text, item_tips_2);
  WIDGET(Text, item_tips_3);
  WIDGET(TriggerListener, hrefEventTrigger);
  WIDGET(Rect, mask);
  WIDGET(Rect, bg);
  WIDGET(Rect, itemTips);
  WIDGET(Rect, hrefEventPanel);  // the ways to get it
  WIDGET(Rect, hrefEventContent);
  WIDGET(TriggerListener, m_btnUse);
  WIDGET(TriggerListener, m_btnResolve);
  WIDGET(TriggerListener, m_btnPuton);
  WIDGET(TriggerListener, m_btnPutoff);
  WIDGET(TriggerListener, m_btnUpgrade);
  WIDGET(TriggerListener, m_btnExit);
  WIDGET(Rect, btns);  // contains a button for each action, in order
  WIDGET(Text, propName);
  WIDGET(Text, prop);
  WIDGET(Text, resolveName);
  WIDGET(Rect, resolveValue);
  WIDGET(Text, resolveNum);
  WIDGET(ScrollViewContent, scrollContent);  // arranges these texts if nothing else does
  WIDGET(Text, warehouseScoreText);
  WIDGET(Text, qmshcompoundText);
};

// The tips of an item, soul, rune, skill or material: a description, possible actions, and ways to get it. If the panel
// is open, the new item replaces the old one.
class ItemTipsPanel : public TipsPanel {
 public:
  void ShowTips(const Tips& tips) override;

 private:
  HANDLER(OnHrefEventClick);
  OPERATION(DoHrefEvent);
  void Init() override;
  void OnClose() override;
  void OnDisable() override;
  void Fill(const Tips& tips);

  // ---- contents for each kind
  void InitTips(const Ref<NetObject>& thing, ITEM_CLASSIFY kind, const Variant& showsWays, int warehouseScore);
  void InitItemTips(
      const ItemMainCfg& item, int64_t curExp, int64_t maxExp, const Variant& showsWays, int warehouseScore);
  void InitMateriaTips(int id);
  void InitSoulTips(const Ref<NetObject>& soul);
  void InitSoulItem(int id);
  void InitRuneItem(int id);
  void ShowSkill(int id);

  // ---- parts
  void RefreshPanel();
  void MaskSet(bool shown);
  void ShowPicture(const std::string& photo, int quality);
  void SetItemDesAndDrop(const std::string& text, int64_t worth);
  void SetItemUseLevel(int needed);
  void ShowScoreOrPages(const ItemMainCfg& item, int warehouseScore);
  void ShowSoulHead(const SoulMainCfg& soul, const std::string& level, bool hasWorth, int64_t worth);
  void ShowProperties(const std::string& lines);
  std::string JadeOrStory(const ItemMainCfg& item, int64_t curExp, int64_t maxExp) const;

  // ---- actions
  void SetButtonCallBack(const std::vector<std::string>& names, const std::vector<TipsCallBack>& actions);
  void Run(size_t action);
  void DoResolve();
  void DoHrefEvent();
  void OnHrefEventClick(int, Ref<Node> way);
  void Leave();

  ItemTipsPanelManifest ui;
  std::vector<std::string> nameList_;
  std::vector<TipsCallBack> callBackList_;
  int ItemMainID_ = 0, itemPos_ = -1;
  bool isShowLink_ = true;  // shows the ways to get the item at once
  float y_ = 0;
  std::vector<int> hrefEventList_;
};
