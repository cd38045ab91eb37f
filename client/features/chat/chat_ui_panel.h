#pragma once
#include "kits/talk/chat_content_cell.h"
#include "kits/talk/talking_panel.h"
#include "hud/chat/chat_control.h"
#include "ui/motion/simple_tween.h"

// The chat: a tab for each channel, its messages, and a line to write in. Beside it are faces, items from the bag and
// ready phrases to add to the line. A tap on a portrait opens a menu for that player.
//
// Files: chat_ui_panel.cpp has the channels, chat_menu.cpp the other players.

struct ChatUIPanelManifest {
  WIDGET(LoopVerticalScrollView, tabscrollview, ChatTabCell);
  WIDGET(ChatControl, chatControl);
  WIDGET(TriggerListener, chatscrollctr);  // selected while the newest message is visible; a tap scrolls there
  WIDGET(UGUIRichText, richText);          // the last paid message

  WIDGET(Rect, InputObj);
  WIDGET(Text, Promit);  // replaces the input where players can't write
  WIDGET(TriggerListener, sendBtn);
  WIDGET(TriggerListener, m_paidTri);
  WIDGET(TriggerListener, closeBtn);
  WIDGET(SimpleTween, chatTween);  // opens the panel; played backwards, closes it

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
  void Destroy() override;

  // ---- channels and messages
  void ChangeChatChannel(int channel);
  void ShowTab(Ref<LoopViewPoolCell> cell, int index);
  void ShowLine(Ref<LoopViewPoolCell> cell, int index);
  void Follow();
  void Refill();
  void SelectTab(int, Ref<Node> tab);
  void Leave();
  void ShowPaid(const PaidChat& paid);

  int Channel() const override { return channelType_; }
  void OnIncreaseClick() override;
  bool MaySpeak() const override { return MayBeHeard(channelType_) && TalkingPanel::MaySpeak(); }
  bool MayBeHeard(int channel) const override {
    return channel != int(CHAT_CHANNEL::World) || ChatModuleManager::MayTalkToWorld();
  }

  // ---- the menu for other players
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
  int channelType_ = -1, seen_ = 0;  // the channel, and how many of its messages are in the list
  std::vector<int> chatTabList_;
  bool leaves_ = false;  // the panel closes at the end of its tween
  float wait_time_ = 0;  // seconds until the paid message disappears
  std::string target_;  // the player whom the menu is for
  int playerKey_ = -1;
};
