#pragma once  // To show a guild's data and its members: GuildMemberPage
#include "services/guild.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/guild.h"
#include "ui/panel.h"

struct FactionMemberCellManifest {
  WIDGET(Rect, select);
  WIDGET(Rect, bg_tra);  // the background of every second row
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, position);
  WIDGET(Text, contribution);
  WIDGET(Text, time);  // tells that the member is online, or since when offline
  WIDGET(TriggerListener, ChuanGong);
};
class FactionMemberCell : public CellOf<FactionMemberCellManifest> {};

struct GuildCardManifest {
  WIDGET(Text, m_infoName, "Image/Info/name/Text");
  WIDGET(Text, m_infoLevel, "Image/Info/level/Text");
  WIDGET(Text, m_infoQuantity, "Image/Info/quantity/Text");
  WIDGET(Text, m_infoCaptain, "Image/Info/president/Text");
  WIDGET(Text, m_infoBuildup, "Image/Info/contribution/Text");
  WIDGET(Text, m_infoText, "Image/Info/Text");  // the guild's notice
  WIDGET(TriggerListener, m_infoModifyBtn, "Image/Info/modify_Button");
  WIDGET(LoopVerticalScrollView, m_guildMemLVSV, FactionMemberCell, "Image/member/VerticalScrollView");
};

// Shared by the guild hall and the page of members: the data of the player's guild, and its members, those online
// first. A member can give strength to another one a limited number of times, if their levels differ enough.
class GuildMemberPage : public UIBase {
 protected:
  HANDLER(OnClickChuanGong);
  HANDLER(OnClickEditGuildAnnounce);
  HANDLER(OnClickGuildMemItem);

  GuildCardManifest page_;
  GuildBaseInfo infoGuildBase_;
  ListRows<GuildMemItemInfo, &GuildMemItemInfo::m_roleGUID> members_;
  int ContributionDifference_ = 0, ContributionLimitTimes_ = 0, ContributionLevel_ = 0;

  void Init() override;
  void OnStart() override;
  void Register() override;
  virtual void ShowCard() {}                          // the guild's data has arrived
  virtual void ShowMembers();
  virtual void ShowRights();
  virtual void Choose(const GuildMemItemInfo&) {}     // the player has tapped a member
  virtual bool IsChosen(const GuildMemItemInfo&) const { return false; }
  const GuildMemItemInfo* MemberAt(const Ref<Node>& button) const;

 private:
  void Ask();
  void OnInfo(const GuildInfo& info);
  void OnMembers(const GuildMembersNow& now);
  void OnNotice(const GuildNotice& notice);
  void ReadMembers(std::vector<GuildMemItemInfo> all);
  void ShowMember(Ref<LoopViewPoolCell> cell, const GuildMemItemInfo& member, int index);
  bool CanShowContributionBtn(const GuildMemItemInfo& member) const;
  void OnClickChuanGong(int, Ref<Node> button);
  void OnClickGuildMemItem(int, Ref<Node> cell) {
    if (const GuildMemItemInfo* member = MemberAt(cell)) Choose(*member);
  }
  void OnClickEditGuildAnnounce() { OpenPanel(ChangeNotice{.notice = infoGuildBase_.m_guildNotice}); }
};
