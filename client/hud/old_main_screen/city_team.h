#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "hud/tracker/cells.h"

// The members of the player's team, and how far away they are.
class CityTeam : public Object {
 public:
  struct Manifest {
    WIDGET(Rect, m_teamView);
    WIDGET(LoopVerticalScrollView, m_teamList, CityPanelTeamCell);
    WIDGET(TriggerListener, m_createTeamBtn);
    WIDGET(TriggerListener, m_leaveTeamBtn);
    WIDGET(Rect, m_teamMember);  // the marks of the members, each with "show" and "far"
    WIDGET(Rect, m_teamMember1);
    WIDGET(Rect, m_teamMember2);
    WIDGET(Rect, m_teamMember3);
    WIDGET(Rect, m_teamMember4);
    WIDGET(Text, m_teamExp);
    WIDGET(Rect, m_teamRed);     // somebody has invited the player
  };
  void SetUp(const Manifest& widgets, const Ref<Node>& tab);
  void Begin();
  void Show(bool show);
  int Count() const { return Team::Count(); }
  bool IsInvited() const;

 private:
  void Draw();
  void ShowMember(Ref<LoopViewPoolCell> cell, int index);

  Manifest ui;
  Ref<Node> tab_;
  Subscriptions changes_;
};
