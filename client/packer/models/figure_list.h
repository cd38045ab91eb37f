#pragma once
#include <map>

#include "packer/models/gltf.h"

// content/figures/figures.json: which files make up which model, and under which names the game loads them.
struct FigureList {
  static constexpr const char* file = "figures/figures.json";

  struct Figure {
    std::string name;
    std::vector<std::string> files;  // "body_heron_m", "head_topknot"; the files share their bones
    std::string controller;          // "heron_boy"; empty: it has no animations
    // Instead of files: the names of parts that code shows and hides, and their files.
    std::vector<std::pair<std::string, std::string>> parts;
    std::string Text() const;        // the whole description, as a key for the packer
  };
  struct Controller {
    std::string name, graph, clips;  // its text in graphs/, and the file with its clips
  };
  using Events = std::map<std::string, std::vector<AnimationClip::Event>>;

  std::vector<Figure> models, worn, skeletons;
  std::vector<Controller> controllers;
  // By file, if the skills aren't named after the file itself.
  std::map<std::string, std::vector<std::string>> skillOwners;
  std::map<std::string, Events> events;                         // by file and clip
  // By file and clip: metres per second ahead, for a clip that stays in place.
  std::map<std::string, std::map<std::string, float>> travels;

  static FigureList Read(std::string_view text);  // throws a ContentError
};

// Returns the file of a model in content/figures.
inline std::string FigureFile(const std::string& stem) { return "figures/" + stem + ".glb"; }
inline Gltf OpenFigure(NewBundle& bundle, const std::string& stem) {
  return Gltf(FigureFile(stem), bundle.Read(FigureFile(stem)));
}
