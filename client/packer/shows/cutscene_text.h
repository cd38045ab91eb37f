#pragma once
#include <set>

#include "packer/models/figure_list.h"
#include "packer/models/tree.h"
#include "packer/sheets/sheet_text.h"
#include "packer/shows/show_ground.h"
#include "packer/texts.h"

// Makes the template of a cut-scene from its text; content/cutscenes/README.md explains the words.
//
//   Camera, or a node of a flight's own name
//   Stage              figures and pieces, each under its name; the figure "player" is whoever plays
//   Timelines for NAME what each of them does
//   Events             titles, texts, sounds
class CutsceneText {
 public:
  CutsceneText(NewBundle& bundle, const std::string& file) : bundle_(bundle), file_(file) {}
  void Make(const std::string& name);

  // its clip and its controller
  static std::string FlightOf(const std::string& cutscene) { return cutscene + "_flight"; }

 private:
  struct Time {
    float at, seconds;
  };
  struct Moves {  // of a figure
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
  void Add(NodeData node, const SheetLine& line);  // to the stage; what has its times there comes later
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
