#pragma once
#include <map>

#include "packer/models/gltf.h"

// content/figures/figures.json: which files make which figure, and under which names the game asks for them.
struct FigureList {
  static constexpr const char* file = "figures/figures.json";

  struct Figure {
    std::string name;
    std::vector<std::string> files;  // "body_heron_m", "head_topknot": they share their bones
    std::string controller;          // "heron_boy"; empty: it does not move by itself
    // instead of files: parts that code shows by name, and theirs
    std::vector<std::pair<std::string, std::string>> parts;
    std::string Text() const;        // all of it
  };
  struct Controller {
    std::string name, graph, clips;  // the text in graphs/, and the file with the clips
  };
  using Events = std::map<std::string, std::vector<AnimationClip::Event>>;

  std::vector<Figure> models, worn, skeletons;
  std::vector<Controller> controllers;
  std::map<std::string, std::vector<std::string>> skillOwners;  // by file, where it is not the file itself
  std::map<std::string, Events> events;                         // by file and clip
  // the same: metres a second ahead, for a clip that stays in place
  std::map<std::string, std::map<std::string, float>> travels;

  static FigureList Read(std::string_view text);  // ContentError
};

// The model with that name in content/figures.
inline std::string FigureFile(const std::string& stem) { return "figures/" + stem + ".glb"; }
inline Gltf OpenFigure(NewBundle& bundle, const std::string& stem) {
  return Gltf(FigureFile(stem), bundle.Read(FigureFile(stem)));
}
