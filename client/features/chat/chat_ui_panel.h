#pragma once
#include "kits/talk/chat_content_cell.h"
#include "kits/talk/chat_line.h"
#include "hud/chat/chat_control.h"
#include "services/chat/hold_to_talk.h"
#include "tables/chat.h"
#include "ui/panel.h"

struct ChatUIPanelManifest {
  WIDGET(LoopVerticalScrollView, tabscrollview, ChatTabCell);
  WIDGET(ChatControl, chatControl);
  WIDGET(TriggerListener, chatscrollctr);  // to the newest line, while the player reads older ones
  WIDGET(UGUIRichText, richText);          // what somebody has just paid for

  WIDGET(Rect, InputObj);
  WIDGET(Text, Promit);  // in its place where nobody can write
  WIDGET(InputField, chatInput);
  WIDGET(UGUIRichText, inputText);  // how it will look
  WIDGET(HoldToTalk, voiceBtn);
  WIDGET(TriggerListener, sendBtn);
  WIDGET(TriggerListener, m_paidTri);

  WIDGET(Rect, FunctionTrans);
  WIDGET(TriggerListener, m_faceBtn);
  WIDGET(TriggerListener, m_itemBtn);
  WIDGET(TriggerListener, m_quickBtn);
  WIDGET(LoopVerticalScrollView, facescrollview, FaceCell);
  WIDGET(LoopVerticalScrollView, PackbagScrollview, ChatItemCell);
  WIDGET(LoopVerticalScrollView, QuickLanguageTrans, ChatPhraseCell);
  WIDGET(Rect, QuickLanguageEdits);
  WIDGET(InputField, quickLanguageInput);

  WIDGET(Rect, Menu);
  WIDGET(Text, targetName);
};

// The chat: a tab for each channel, what has been said there, and a line to write in. Beside it stand faces, things of
// the bag and ready phrases to put into the line; a tap on somebody's portrait tells what one can do with him.
//
// Files: chat_ui_panel.cpp has the channels and the line, chat_additions.cpp what can be put into it, chat_menu.cpp
// the other players.
class ChatUIPanel : public UIBase {
  HANDLER(SelectTab);
  HANDLER(OnSend);
  HANDLER(ToNewest);

  HANDLER(ToggleFunctions);
  HANDLER(ShowFaces);
  HANDLER(ShowThings);
  HANDLER(ShowPhrases);
  HANDLER(AddThing);
  HANDLER(AddPlace);
  HANDLER(SayPhrase);
  HANDLER(EditPhrase);
  HANDLER(KeepPhrase);
  HANDLER(LeavePhrase);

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
  void ToNewest() { ui.chatControl->ToEnd(); }
  void ShowPaid();

  // ---- the line
  void OnValueChanged(const std::string& typed);
  void OnSend() { Send(ui.chatInput->text); }
  bool MaySpeak() const;
  void SendVoice(const std::string& said);
  void Send(const std::string& text);

  // ---- additions
  void ToggleFunctions();
  void ShowFaces() { ShowAdditions(ui.facescrollview); }
  void ShowThings();
  void ShowPhrases();
  void ShowAdditions(const Ref<LoopVerticalScrollView>& chosen);
  void AddThing(int, Ref<Node> cell);
  void AddPlace();
  std::string Phrase(int index) const;
  void SayPhrase(int, Ref<Node> cell) { Send(Phrase(ui.QuickLanguageTrans->GetIndex(cell))); }
  void EditPhrase(int, Ref<Node> button);
  void KeepPhrase();
  void LeavePhrase() { SetActive(ui.QuickLanguageEdits, false); }

  // ---- other players
  void OnClickPlayer(int, Ref<Node> portrait);
  void CloseMenu() { SetActive(ui.Menu, false); }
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
  std::vector<Row<FaceCfg>> m_faceList;
  std::vector<Ref<NetObject>> things_;
  int replaceLanguageIndex = 0;
  std::string target_;  // of the menu
  int playerKey = -1;
};
