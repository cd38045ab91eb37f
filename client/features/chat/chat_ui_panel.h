#pragma once
#include "kits/talk/chat_content_cell.h"
#include "kits/talk/talking_panel.h"
#include "hud/chat/chat_control.h"

// The chat: a tab for each channel, what has been said there, and a line to write in. Beside it stand faces, things of
// the bag and ready phrases to put into the line; a tap on somebody's portrait tells what one can do with him.
//
// Files: chat_ui_panel.cpp has the channels, chat_menu.cpp the other players.

struct ChatUIPanelManifest {
  WIDGET(LoopVerticalScrollView, tabscrollview, ChatTabCell);
  WIDGET(ChatControl, chatControl);
  WIDGET(TriggerListener, chatscrollctr);  // to the newest line, while the player reads older ones
  WIDGET(UGUIRichText, richText);          // what somebody has just paid for

  WIDGET(Rect, InputObj);
  WIDGET(Text, Promit);  // in its place where nobody can write
  WIDGET(TriggerListener, sendBtn);
  WIDGET(TriggerListener, m_paidTri);

  WIDGET(Rect, Menu);
  WIDGET(Text, targetName);
};

class ChatUIPanel : public TalkingPanel {
  HANDLER(SelectTab);
  HANDLER(ToNewest);

  HANDLER(CloseMenu);
  HANDLER(CopyName);
  HANDLER(CheckEquip);
  HANDLER(InviteToTeam);
  HANDLER(AddFriend);
  HANDLER(MoveToBlacklist);
  HANDLER(Unblock);
  HANDLER(GiveGift);
  HANDLER(ChatSecret);

  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnUpdate() override;

  // ---- channels and lines
  void ChangeChatChannel(int channel);
  void ShowWhoHears();  // in the empty line, and above the written one
  std::string WhyNobodyHears() const override;
  bool IsTooEarly() const;  // for the whole world
  const char* WithoutGroup() const;  // the text that says so, where only his own group hears him; else none
  void ShowTab(Ref<LoopViewPoolCell> cell, int index);
  void ShowLine(Ref<LoopViewPoolCell> cell, int index);
  void Follow();
  void Refill();
  void SelectTab(int, Ref<Node> tab);
  void ToNewest() { ui.chatControl->ToEnd(); }
  void ShowPaid(const PaidChat& paid);

  int Channel() const override { return m_channelType; }
  bool MaySpeak() const override;
  bool MayBeHeard() const override;

  // ---- other players
  void OnClickPlayer(int, Ref<Node> portrait);
  void CloseMenu() { SetActive(ui.Menu, false); }
  void CopyName();
  void CheckEquip();
  void InviteToTeam();
  void AddFriend();
  void MoveToBlacklist();
  void Unblock();
  void GiveGift();
  void ChatSecret();

  ChatUIPanelManifest ui;
  int m_channelType = -1, seen_ = 0;  // the channel, and how many of its lines are in the list
  std::vector<int> m_chatTabList;
  std::string target_;  // of the menu
  int playerKey = -1;
};
