#pragma once  // To show all that there is to say about a piece of equipment: DescribeEquip, EquipTips, the part equip_tips
#include "net/net_object.h"
#include "ui/widgets/widget_of.h"

// All that there is to say about a piece of equipment besides its name, a text for each subject. An empty one takes no
// room.
struct EquipTexts {
  std::string name;  // with the name of its suit, and in its colour
  std::string strength;  // "+12", the level of its place
  std::string prof;  // for whom it is
  std::string needs;  // what its owner must have
  std::string passive;
  std::string basics;  // what it gives, line by line
  std::string rolls;  // what wings have got besides, and between what that may lie
  std::string grades;
  std::string legend;  // what it has by luck, or may have
  std::string gems;
  std::string suit;
  std::string washed;
  std::string warehouse;  // what the guild asks for it
};

// What is known of the piece: its kind alone, this very one, or its kind and a description of one in XML.
enum Equip_ID_Or_Net { Only_ID = -1, Only_Net = 1, Both = 2 };

struct EquipShown {
  Ref<NetObject> piece;  // of a kind alone: one that nobody has
  bool isWorn = false;  // by the player
  Equip_ID_Or_Net mode = Only_Net;
  std::string xml = {};  // "<Table><Row ID="1" Rec="legend_rec" Value="4,10120"/></Table>"
  Ref<NetObject> owner = {};  // another player
  int warehouseScore = -1;  // below 0: it doesn't lie there
  bool ofSuit = false;
};
EquipTexts DescribeEquip(const EquipShown& shown);

// On a column of the part "equip_tips": shows those texts.
class EquipTips : public Component {
 public:
  void InitEquip(const EquipShown& shown);
};
