#pragma once
#include <set>

#include "packer/models/figure_list.h"
#include "packer/models/tree.h"
#include "packer/sheets/sheet_text.h"
#include "packer/shows/show_ground.h"
#include "packer/texts.h"

// Makes the template of a cutscene from its text. content/cutscenes/README.md explains how to write one.
//
//   Camera, or a node with the name of the flight
//   Stage              characters and things by name; the character "player" is the player's own
//   Timelines for NAME the actions of each of them
//   Events             titles, texts, sounds
class CutsceneText {
 public:
  CutsceneText(NewBundle& bundle, const std::string& file) : bundle_(bundle), file_(file) {}
  void Make(const std::string& name);

  // Returns the name of the flight's clip and controller.
  static std::string FlightOf(const std::string& cutscene) { return cutscene + "_flight"; }

 private:
  struct Time {
    float at, seconds;
  };
  struct Moves {  // the animations of a character
    std::string controller;
    Gltf clips;
  };

  void Take(const SheetLine& line);
  void TakeCamera(const SheetLine& line);
  void TakeFlight(const SheetLine& line);
  void TakeFigure(const SheetLine& line);
  void TakePiece(const SheetLine& line);
  void TakeLight(const SheetLine& line);
  void TakeEvents(const SheetLine& line);
  void TakeDebut(const SheetLine& line);

  NodeData StandingAt(const SheetLine& line);
  void Add(NodeData node, const SheetLine& line);  // adds it to the stage; its actions can follow
  void TakeDoings(const SheetLine& figure, Vec3 start, const Moves* moves);
  std::string PaceOf(const SheetLine& line, const Gltf& clips, float speed) const;
  Moves MovesOf(const SheetLine& line, const std::string& figure);

  static Time TimeOf(const SheetLine& line);
  std::vector<Vec3> Points(const SheetLine& line, std::string_view value) const;
  ComponentData ReadShot(const SheetLine& line);
  void CheckText(const SheetLine& line, const std::string& field, const std::string& key);

  NewBundle& bundle_;
  const std::string file_;
  std::string name_;
  ShowGround ground_;
  NodeData root_;
  NodeData stage_ = MakeNode("Stage");
  KeyedTexts texts_;
};
