#pragma once
#include "kits/talk/chat_content_cell.h"
#include "kits/talk/talking_panel.h"
#include "hud/chat/chat_control.h"
#include "ui/motion/simple_tween.h"

// The chat: a tab for each channel, what has been said there, and a line to write in. Beside it stand faces, things of
// the bag and ready phrases to put into the line; a tap on somebody's portrait tells what one can do with him.
//
// Files: chat_ui_panel.cpp has the channels, chat_menu.cpp the other players.

struct ChatUIPanelManifest {
  WIDGET(LoopVerticalScrollView, tabscrollview, ChatTabCell);
  WIDGET(ChatControl, chatControl);
  WIDGET(TriggerListener, chatscrollctr);  // selected at the newest line; leads there
  WIDGET(UGUIRichText, richText);          // what somebody has just paid for

  WIDGET(Rect, InputObj);
  WIDGET(Text, Promit);  // in its place where nobody can write
  WIDGET(TriggerListener, sendBtn);
  WIDGET(TriggerListener, m_paidTri);
  WIDGET(TriggerListener, closeBtn);
  WIDGET(SimpleTween, chatTween);  // opens it, and backwards closes it

  WIDGET(Rect, Menu);
  WIDGET(Text, targetName);
};

class ChatUIPanel : public TalkingPanel {
  HANDLER(CloseMenu);
  HANDLER(CopyName);
  HANDLER(CheckEquip);
  HANDLER(InviteToTeam);
  HANDLER(AddFriend);
  HANDLER(MoveToBlacklist);
  HANDLER(GiveGift);
  HANDLER(ChatSecret);

  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnUpdate() override;

  // ---- channels and lines
  void ChangeChatChannel(int channel);
  void ShowTab(Ref<LoopViewPoolCell> cell, int index);
  void ShowLine(Ref<LoopViewPoolCell> cell, int index);
  void Follow();
  void Refill();
  void SelectTab(int, Ref<Node> tab);
  void Leave();
  void ShowPaid(const PaidChat& paid);

  int Channel() const override { return m_channelType; }
  void OnIncreaseClick() override;
  bool MaySpeak() const override { return MayBeHeard() && TalkingPanel::MaySpeak(); }
  bool MayBeHeard() const override {
    return m_channelType != int(CHAT_CHANNEL::World) || ChatModuleManager::MayTalkToWorld();
  }

  // ---- other players
  void OnClickPlayer(int, Ref<Node> portrait);
  void CloseMenu();
  void CopyName();
  void CheckEquip();
  void InviteToTeam();
  void AddFriend();
  void MoveToBlacklist();
  void GiveGift();
  void ChatSecret();

  ChatUIPanelManifest ui;
  int m_channelType = -1, seen_ = 0;  // the channel, and how many of its lines are in the list
  std::vector<int> m_chatTabList;
  bool leaves_ = false;  // at the end of its tween
  float wait_time = 0;  // seconds for which the paid line still stands there
  std::string target_;  // of the menu
  int playerKey = -1;
};
