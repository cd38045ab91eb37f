#pragma once  // To show a guild's card and its members: GuildMemberPage
#include "services/guild.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/guild.h"
#include "ui/panel.h"

struct FactionMemberCellManifest {
  WIDGET(Rect, select);
  WIDGET(Rect, bg_tra);  // every second row has it
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, position);
  WIDGET(Text, contribution);
  WIDGET(Text, time);  // whether he is there, or since when he isn't
  WIDGET(TriggerListener, ChuanGong);
};
class FactionMemberCell : public CellOf<FactionMemberCellManifest> {};

struct GuildCardManifest {
  WIDGET(Text, m_infoName, "Image/Info/name/Text");
  WIDGET(Text, m_infoLevel, "Image/Info/level/Text");
  WIDGET(Text, m_infoQuantity, "Image/Info/quantity/Text");
  WIDGET(Text, m_infoCaptain, "Image/Info/president/Text");
  WIDGET(Text, m_infoBuildup, "Image/Info/contribution/Text");
  WIDGET(Text, m_infoText, "Image/Info/Text");  // the notice
  WIDGET(TriggerListener, m_infoModifyBtn, "Image/Info/modify_Button");
  WIDGET(LoopVerticalScrollView, m_guildMemLVSV, FactionMemberCell, "Image/member/VerticalScrollView");
};

// What the hall and the page of members share: the card of the player's guild, and all who are in it, those first who
// are there now. Strength can be passed on between two members whose levels are far enough apart, so often.
class GuildMemberPage : public UIBase {
 protected:
  HANDLER(OnClickChuanGong);
  HANDLER(OnClickEditGuildAnnounce);
  HANDLER(OnClickGuildMemItem);

  GuildCardManifest page;
  GuildBaseInfo m_infoGuildBase;
  std::vector<GuildMemItemInfo> members;
  int ContributionDifference = 0, ContributionLimitTimes = 0, ContributionLevel = 0;

  void Init() override;
  void OnStart() override;
  void Register() override;
  virtual void ShowCard() {}                          // it has come
  virtual void ShowMembers();
  virtual void ShowRights();
  virtual void Choose(const GuildMemItemInfo&) {}     // his row was tapped
  virtual bool IsChosen(const GuildMemItemInfo&) const { return false; }
  const GuildMemItemInfo* MemberAt(const Ref<Node>& button) const;
  static void ShowLevel(WidgetOf<Text> text, WidgetOf<Node> star, int level);  // high ones count anew, with a star

 private:
  void Ask();
  void OnInfo(const GuildInfo& info);
  void OnMembers(const GuildMembersNow& now);
  void OnNotice(const GuildNotice& notice);
  void ReadMembers(std::vector<GuildMemItemInfo> all);
  void ShowMember(Ref<LoopViewPoolCell> cell, int index);
  bool CanShowContributionBtn(const GuildMemItemInfo& member) const;
  void OnClickChuanGong(int, Ref<Node> button);
  void OnClickGuildMemItem(int, Ref<Node> cell) {
    if (const GuildMemItemInfo* member = MemberAt(cell)) Choose(*member);
  }
  void OnClickEditGuildAnnounce() { OpenPanel(ChangeNotice{.notice = m_infoGuildBase.m_guildNotice}); }
};
